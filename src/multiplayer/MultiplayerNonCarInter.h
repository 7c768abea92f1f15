#pragma once
#include "multiplayer/MultiplayerCarUDPInter.h"

// Synchronises an explosive barrel. Once it has moved, one client owns and simulates it, usually the client whose car
// touched it last. The others follow.
class MultiplayerNonCarInter : public MultiplayerCarUDPInter
{
public:
    int networkSyncIndex() const { return _networkSyncIndex; }
    void SetNetworkSyncIndex(int index) { _networkSyncIndex = index; } // the same on all clients
    void SetNewOwner(int owner);                                       // user id
    bool IsMyObject() const;
    void Take(); // makes this client the owner, and notifies the others
    void SendNonCarMessageIfCan(std::string_view keyMessage);
    // `age` is when the message was sent, in seconds relative to now: 0 or negative. `newOwner` is a driver index.
    void ReciveMessage(const std::string& message, float age, int newOwner);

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
