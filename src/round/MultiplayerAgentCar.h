#pragma once
#include "engine/core/Component.h"
#include "framework/core/Event.h"

class CarScript;
class DamagerRootNodeBase;

// On each car of an online round: whether this device simulates it or follows another that does.
class MultiplayerAgentCar : public Component
{
public:
    enum class NetState
    {
        None,
        Master,
        Slave
    };
    void InitNetwork(int netID, NetState newState); // and makes itself known to the car's health

    NetState currentState() const { return _currentState; }
    bool isMy() const { return _currentState != NetState::Slave; }
    int netID() const { return _netID; } // its player's user id on the game server
    CarScript* thisCar() const;          // loose things have none
    DamagerRootNodeBase* thisRootNode() const;

private:
    NetState _currentState = NetState::None;
    int _netID = -1;
};

// Copies of cars stop following, or jump to each new state, for a while: around a goal.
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
