#pragma once
#include "engine/core/Component.h"
#include "framework/core/Event.h"

class CarScript;
class DamagerRootNodeBase;

// Attached to the cars and explosive barrels of an online round. Says whether this device simulates the object or
// follows a remote client.
class MultiplayerAgentCar : public Component
{
public:
    enum class NetState
    {
        None,
        Master,
        Slave
    };
    void InitNetwork(int netID, NetState newState); // also registers with the object's damage node

    NetState currentState() const { return _currentState; }
    bool isMy() const { return _currentState != NetState::Slave; }
    int netID() const { return _netID; } // user id of the player whose client simulates the object; -1 if unknown
    CarScript* thisCar() const;          // null for barrels
    DamagerRootNodeBase* thisRootNode() const;

private:
    NetState _currentState = NetState::None;
    int _netID = -1;
};

// For a while, remote cars ignore network updates or jump to each new state. Used around goals and when a driver
// changes teams.
class InstantCarSyncEvent : public Vek::Event
{
public:
    enum class SyncType
    {
        NoSync,
        Instant
    };
    SyncType Type;
    float Delta; // seconds
    InstantCarSyncEvent(SyncType type, float delta) : Type(type), Delta(delta) {}
};
