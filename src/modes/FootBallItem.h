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

// The ball or puck of a match. A car that touches the ball carries it on its roof. A puck can't be carried, only
// pushed: aim assist turns it toward the other team's goal, unless it moves away from that goal. The object's origin is
// at the bottom of the ball.
class FootBallItem : public Component
{
public:
    static inline Ref<FootBallItem> instance; // null in other modes
    FootBallItem();
    ~FootBallItem() override;

    // --- properties
    bool isCanBeOwned = true;
    float hitPower = 1000;      // of a kick with full power, N s
    float maxCarrierSpeed = 10; // m/s, so that others can catch up
    float maxSpeed = 52;        // m/s: squeezed between cars, a faster ball would go through the boards
    Vector2 field{46, 18.5f};   // metres from the centre to the ends and sides; a ball outside is put back
    Ref<AudioSource> collisionAudio;
    Ref<Object> visibleItem, buffObject; // free ball, and ball on a roof
    Ref<AnimationPlayer> additivaAnimationOnAppear;
    Ref<InvulBall> Invul; // online only

    // --- possession
    Ref<Driver> owner;
    int lastHiter = -1; // participant who last touched or pushed the ball
    // Returns the participant who gets the credit for a goal: the shooter, even if a defender has just deflected the
    // ball.
    int Scorer(int loserTeam) const;
    bool IsHidden() const { return isHidden; } // after a goal
    Body& localRigidbody() const;
    Collider& localCollider() const;

    void PickUp(Driver& driver, bool isFromNet);
    void Kick(Vector3 direction, float power, bool isFromNet);
    // Pushes the ball away from an explosion. Without a kicker, the ball starts at `from`.
    void ExplosionKick(Vector3 direction, Driver* kicker, float power, bool isFromNet, Vector3 from = Vector3(0));
    void Drop(Vector3 position); // keeps the speed of the carrier
    void Drop();
    void Hide();   // also stops the ball
    void Appear(); // at rest on the centre spot

    // --- preparing a match
    void UpdateGates();
    static void PopulateForBallColliders(); // adds the parts of cars that the ball collides with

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
    bool isUntouchible() const; // true just after a release, so that the last carrier doesn't catch the ball again
    Vector3 ModifyKick(const Driver& driver, Vector3 velocity) const;
    void ReportTouch(CarScript& car, bool collided);
    bool IsLost(Vector3 place) const;
    Vector3 CentreSpot() const;

    struct Hit
    {
        int driver = -1;
        double time = 0;
    } lastHits[2]; // for team 1 and team 2
    bool isHidden = false;
    double untouchibleUntil = 0;
    Vector3 team1GatePosition{0}, team2GatePosition{0};
    std::vector<Ref<Driver>> touching;                                      // during the last physics step
    std::unique_ptr<Vek::VelocityBasedShareObject> MultiplayerSharedObject; // online only
};
