#include "round/MultiplayerAgentCar.h"

#include "combat/DamagerRootNodeBase.h"
#include "vehicle/CarScript.h"

CarScript* MultiplayerAgentCar::thisCar() const
{
    return Owner().Get<CarScript>();
}

DamagerRootNodeBase* MultiplayerAgentCar::thisRootNode() const
{
    return Owner().Get<DamagerRootNodeBase>();
}

void MultiplayerAgentCar::InitNetwork(int netID, NetState newState)
{
    _netID = netID;
    _currentState = newState;
    if (DamagerRootNodeBase* health = thisRootNode())
        health->mpAgentUDP = *this;
}

DESCRIBE(MultiplayerAgentCar, Component);
