#pragma once
#include "multiplayer/MultiplayerCarUDPInter.h"

// A loose thing of the level, a barrel above all: it belongs to whose car touched it last. His game moves it, the
// others follow.
class MultiplayerNonCarInter : public MultiplayerCarUDPInter
{
public:
    int networkSyncIndex() const { return _networkSyncIndex; }
    void SetNetworkSyncIndex(int index) { _networkSyncIndex = index; } // the same on all devices
    void SetNewOwner(int owner);                                       // his user id
    bool IsMyObject() const;
    void Take(); // this game moves it from now on, and tells the others
    void SendNonCarMessageIfCan(std::string_view keyMessage);
    void ReciveMessage(const std::string& message, float age, int newOwner); // s, 0 or less; his place in the round

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnContactBegan(const Contact& hit) override;
    void OnContactStays(const Contact&) override {}
    void SendInfo() override;
    float AddTorqueMultipler() const override { return 0.02f; }
    Routine Register();
    int _networkSyncIndex = 0;
    int _ownerNetID = -1;
};
