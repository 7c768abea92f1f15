#include "round/MultiplayerAgentCar.h"

#include "combat/DamagerRootNodeBase.h"

void MultiplayerAgentCar::InitNetwork(int netID, NetState newState)
{
    _netID = netID;
    _currentState = newState;
    if (DamagerRootNodeBase* health = Owner().Get<DamagerRootNodeBase>())
        health->mpAgentUDP = *this;
}

DESCRIBE(MultiplayerAgentCar, Component);
