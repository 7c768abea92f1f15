#pragma once
#include "engine/core/Component.h"

class AudioSource;

// Base component of all pooled objects. Defines what happens when they are taken from the pool and returned to it.
class ObjectCacheItem : public Component
{
public:
    virtual void OCBorn() = 0; // called once, after creation
    virtual void OCShow() = 0; // called when taken from the pool; restarts the object if it is still in use
    virtual void OCHide() = 0; // returns the object to the pool
    Object& MyGameObject() const { return Owner(); }
    virtual void SetAutohideTime(float seconds) = 0;
    int GetCategoryID() const { return _catID; }
    void SetCatID(int id) { _catID = id; }

private:
    int _catID = -1;
};

// Plain effect. The pool adds this component to templates that have no ObjectCacheItem.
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

// Object that every device of an online round shows. Mines and puddles have the same indexes on all devices;
// other objects have none. Messages refer to a mine by its category and index.
class ObjectCacheNetItem : public ObjectCacheItem
{
public:
    void OCBorn() override {}
    void OCShow() override {}
    void OCHide() override {}
    void SetAutohideTime(float seconds) override; // 0: stays visible
    virtual void ReciveNetMessage(const std::string& /*message*/) {}

    void SetPlayerAndObjectIndexes(int owner, int object); // owner: participant index; object: from abstractIndex
    int GetPlayerOwnerIndex() const { return playerOwner; }
    int netIndex() const { return objectIndex + 1000 * playerOwner; }
    bool IsThisObjectWithPlayerAndObjIndexes(int owner, int object) const;

protected:
    int playerOwner = -1, objectIndex = -1;
    RoutineHandle autohideRoutine;

private:
    Routine AutohideRoutine(float seconds);
};
