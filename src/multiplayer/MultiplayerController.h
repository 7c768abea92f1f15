#pragma once
#include "multiplayer/OnlineRound.h"

class MultiplayerAgentCar;

class NetPlayer : public Referable // one player of an online room
{
public:
    int networkID = -1;
    Ref<MultiplayerAgentCar> mpCar;
    bool isLoaded = false;
};

class MultiplayerController
{
public:
    using NetPlayer = ::NetPlayer;
    static bool isGlobalMultiplayerMode() { return OnlineRound::Now(); } // the round is played online
};
