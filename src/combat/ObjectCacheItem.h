#pragma once
#include "engine/core/Component.h"

class AudioSource;
class Body;

// What every object of the pool carries: how it comes out and goes back.
class ObjectCacheItem : public Component
{
public:
    virtual void OCBorn() = 0; // once, after it was made
    virtual void OCShow() = 0; // handed out; also when it is shown already: begins anew
    virtual void OCHide() = 0; // back into the pool
    Object& MyGameObject() const { return Owner(); }
    virtual void SetAutohideTime(float seconds) = 0;
    int GetCategoryID() const { return _catID; }
    void SetCatID(int id) { _catID = id; }

private:
    int _catID = -1;
};

// A plain effect. The pool adds one to templates without an item.
class SimpleCachedObject : public ObjectCacheItem
{
public:
    void OCBorn() override;
    void OCShow() override;
    void OCHide() override;
    void SetAutohideTime(float seconds) override;
    virtual void SaveLocalVars();

protected:
    Ref<AudioSource> _audio;

private:
    void OnDisabled() override;
    Routine Autohide(float seconds);
};

// One without sound that counts its own time: pausing its object pauses it.
class SimpleNetCachedObject : public ObjectCacheItem // placed by nobody
{
public:
    void OCBorn() override { OCHide(); }
    void OCShow() override;
    void OCHide() override;
    void SetAutohideTime(float seconds) override { _autohideTime = seconds; }

private:
    void OnFrame() override;
    float _autohideTime = -1; // seconds left; below 0: stays
};

// One that is the same object on every device of an online round.
class ObjectCacheNetItem : public ObjectCacheItem
{
public:
    void OCBorn() override;
    void OCShow() override {}
    void OCHide() override {}
    void SetAutohideTime(float seconds) override; // 0: stays
    virtual void ReciveNetMessage(const std::string& /*message*/) {}

    void SetPlayerAndObjectIndexes(int owner, int object); // the owner's place among the players, and his car's count
    int GetPlayerOwnerIndex() const { return playerOwner; }
    int netIndex() const { return objectIndex + 1000 * playerOwner; }
    bool IsThisObjectWithPlayerAndObjIndexes(int owner, int object) const;

protected:
    Ref<Body> localRigid;
    int playerOwner = -1, objectIndex = -1;
    RoutineHandle autohideRoutine;

private:
    Routine AutohideRoutine(float seconds);
};
