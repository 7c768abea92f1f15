#include "combat/ObjectCacheItem.h"

#include "combat/ObjectCache.h"
#include "engine/sound/AudioSource.h"

// --- plain effects

void SimpleCachedObject::OCBorn()
{
    SaveLocalVars();
    OCHide();
}

void SimpleCachedObject::SaveLocalVars()
{
    _audio = Owner().Get<AudioSource>();
}

void SimpleCachedObject::OCShow()
{
    OCHide(); // ends the previous use
    Owner().SetActive(true);
    if (_audio)
        _audio->Play();
}

void SimpleCachedObject::OCHide()
{
    Owner().SetActive(false);
    Owner().SetParent(&ObjectCache::instance().Owner());
}

// The parent was hidden. The effect ends here, and must not restart when the parent is shown again.
void SimpleCachedObject::OnDisabled()
{
    if (Owner().IsSwitchedOn())
        Owner().SetActive(false);
}

void SimpleCachedObject::SetAutohideTime(float seconds)
{
    if (!Owner().IsSwitchedOn())
        return;
    if (Owner().IsActive())
        StartRoutine(Autohide(seconds));
    else
        OCHide();
}

Routine SimpleCachedObject::Autohide(float seconds)
{
    co_yield Seconds(seconds);
    OCHide();
}

// --- effects with their own countdown

// --- objects that every device shows

void ObjectCacheNetItem::SetAutohideTime(float seconds)
{
    autohideRoutine.Stop();
    if (seconds > 0)
        autohideRoutine = StartRoutine(AutohideRoutine(seconds));
}

Routine ObjectCacheNetItem::AutohideRoutine(float seconds)
{
    co_yield Seconds(seconds);
    OCHide();
}

void ObjectCacheNetItem::SetPlayerAndObjectIndexes(int owner, int object)
{
    playerOwner = owner;
    objectIndex = object;
}

bool ObjectCacheNetItem::IsThisObjectWithPlayerAndObjIndexes(int owner, int object) const
{
    return playerOwner == owner && objectIndex == object;
}

DESCRIBE(ObjectCacheItem, Component);
DESCRIBE(SimpleCachedObject, ObjectCacheItem);
DESCRIBE(ObjectCacheNetItem, ObjectCacheItem);
