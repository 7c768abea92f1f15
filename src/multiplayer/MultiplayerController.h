#pragma once
#include "engine/core/Ref.h"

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
    static constexpr bool isGlobalMultiplayerMode() { return false; } // the round is played online
    static constexpr int myNetID() { return -1; }                     // this client's user id on the game server
};
