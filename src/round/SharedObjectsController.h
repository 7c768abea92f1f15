#pragma once
#include "framework/network/NetworkEngine.h"
#include "framework/shared_objects/ShareObject.h"

#include <optional>

// The ball belongs to nobody: the server makes one game its master, the others follow. The master also runs the
// treasure and the round's clock.
class SharedObjectsController : public Referable
{
public:
    enum ObjectId
    {
        FootballItem = 1
    };
    static constexpr float AverageDelay = 0.2f; // seconds that a state is under way
    static SharedObjectsController& Instance();
    bool HeroSlave() const { return _previosHeroSlaveState.value_or(false); }
    void SetHeroSlave(bool isSlave);
    const std::string& MasterPlayerName() const { return _masterPlayerName; }
    void RegisterSharedObject(Vek::ShareObject& object) { _sharedObjects.push_back(&object); }
    void UnregisterSharedObject(Vek::ShareObject& object) { std::erase(_sharedObjects, &object); }
    Vek::ShareObject* GetShareObject(int uid) const; // none when there is none
    void SuspendObject(int uid, float seconds);      // it follows nobody
    static void SendInfo(const Vek::State& state);
    void TellTouch(bool collided); // this player's car touches the ball, and becomes its master, or leaves it
    void Reset();

private:
    SharedObjectsController();
    void OnNetworkEvent(Vek::Client::NetworkEventReceived& received);
    std::string _masterPlayerName;
    std::optional<bool> _previosHeroSlaveState;
    std::vector<Vek::ShareObject*> _sharedObjects;
    Vek::EventObserver<Vek::Client::NetworkEventReceived> _onNetworkEvent;
};
