#pragma once
#include "framework/network/NetworkEngine.h"
#include "framework/shared_objects/ShareObject.h"

#include <optional>

// Tracks which client simulates the ball. The server picks one client as the master; the others follow it. The master
// also runs the treasure and the round clock.
class SharedObjectsController : public Referable
{
public:
    enum ObjectId
    {
        FootballItem = 1
    };
    static constexpr float AverageDelay = 0.2f; // assumed seconds between sending and receiving a state
    static SharedObjectsController& Instance();
    bool HeroSlave() const { return _previosHeroSlaveState.value_or(false); }
    void SetHeroSlave(bool isSlave);
    const std::string& MasterPlayerName() const { return _masterPlayerName; }
    void RegisterSharedObject(Vek::ShareObject& object) { _sharedObjects.push_back(&object); }
    void UnregisterSharedObject(Vek::ShareObject& object) { std::erase(_sharedObjects, &object); }
    Vek::ShareObject* GetShareObject(int uid) const; // or null
    void SuspendObject(int uid, float seconds);      // the object ignores network updates for this time
    static void SendInfo(const Vek::State& state);
    // Call it with true when the local player touches or pushes the ball, and with false when the contact ends. True
    // makes this client the master, unless the server refuses.
    void ReportTouch(bool collided);
    void Reset();

private:
    SharedObjectsController();
    void OnNetworkEvent(Vek::Client::NetworkEventReceived& received);
    std::string _masterPlayerName;
    std::optional<bool> _previosHeroSlaveState;
    std::vector<Vek::ShareObject*> _sharedObjects;
    Vek::EventObserver<Vek::Client::NetworkEventReceived> _onNetworkEvent;
};
