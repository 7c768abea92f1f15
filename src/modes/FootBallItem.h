#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <memory>

class AnimationPlayer;
class AudioSource;
class Body;
class CarScript;
class Collider;
class Driver;
class InvulBall;
namespace Vek
{
class VelocityBasedShareObject;
}

// The ball of a match, or its puck. A free ball rolls by itself. A car that touches it takes it onto its roof, or,
// where it can't be carried, bends its way toward the other goal. Its object's place is below it.
class FootBallItem : public Component
{
public:
    static inline Ref<FootBallItem> instance; // none in other rounds
    FootBallItem();
    ~FootBallItem() override;

    // --- what it is
    bool isCanBeOwned = true;
    float hitPower = 1000;               // of a full kick, N s
    float carried = 10;                  // m/s, at most: whoever has it can be caught
    float fastest = 52;                  // m/s: squeezed between cars it would jump through the boards
    Vector2 field{46, 18.5f};            // metres from the middle to its ends and sides; beyond, it is lost
    Ref<AudioSource> collisionAudio;     // a bump
    Ref<Object> visibleItem, buffObject; // free, and on a roof
    Ref<AnimationPlayer> additivaAnimationOnAppear;
    Ref<InvulBall> Invul; // online only

    // --- who has it
    Ref<Driver> owner;
    int lastHiter = -1;                        // participant who touched or pushed it last
    int Scorer(int loserTeam) const;           // of a goal now: a save that fails is still the goal of who shot
    bool IsHidden() const { return isHidden; } // after a goal
    Body& localRigidbody() const;
    Collider& localCollider() const;

    void PickUp(Driver& driver, bool isFromNet);
    void Kick(Vector3 direction, float power, bool isFromNet);
    // By a weapon. Without a kicker it starts from the given place.
    void ExplosionKick(Vector3 direction, Driver* kicker, float power, bool isFromNet, Vector3 from = Vector3(0));
    void Drop(Vector3 position); // with the speed of whoever had it
    void Drop();
    void Hide();   // and stops it
    void Appear(); // at rest on the centre spot

    // --- with each kick-off
    void UpdateGates();
    static void PopulateForBallColliders(); // what it meets at cars

private:
    void SlowDown(CarScript& carrier) const;
    void OnCreated() override;
    void OnStarted() override;
    void OnStep() override;
    void OnFrame() override;
    void OnContactBegan(const Contact& hit) override;
    void OnContactEnded(const Contact& hit) override;
    void OnDestroyed() override;
    void TouchedBy(Driver& driver);
    void HitBy(const Driver& driver);
    void KickFreeBall(Driver& driver);
    void PickUpAction(Driver& driver);
    void AppearAnimation();
    bool isUntouchible() const; // its last owner would catch it again
    Vector3 ModifyKick(const Driver& driver, Vector3 velocity) const;
    void TellTouch(CarScript& car, bool collided);
    bool IsLost(Vector3 place) const;
    Vector3 CentreSpot() const;

    struct Hit
    {
        int driver = -1;
        double time = 0;
    } lastHits[2]; // of team 1 and team 2
    bool isHidden = false;
    double untouchibleUntil = 0;
    Vector3 team1GatePosition{0}, team2GatePosition{0};
    std::vector<Ref<Driver>> touching;                                      // since the last step
    std::unique_ptr<Vek::VelocityBasedShareObject> MultiplayerSharedObject; // online only
};
