#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "protocol/GameConfig.h"

class AudioSource;
class CarScript;
class Driver;
class MassiveExplosion;
class Text;
class TreasureHuntGameController;

// The treasure of a hunt. It is hidden, falling, on the ground or on a car. It follows its carrier, but is never a
// child of the car, because it would disappear together with the car.
class TreasureHuntItem : public Component
{
public:
    bool IsMeteorMode() const; // falling; its landing spot is marked
    bool IsOnMap() const;      // on the ground; any car can pick it up
    Ref<CarScript> ownerCar;   // the carrier, or null
    bool IsHidden() const { return !IsMeteorMode() && !IsOnMap() && !ownerCar; }
    int respauntID = 0; // RespawnPoint::pos of its landing spot

    void Hide();
    void Drop(Vector3 place, bool isWithDelay); // isWithDelay: it falls from the sky first
    void Buff(CarScript& car);                  // puts it on the car; offline, ignored while it falls
    // Gives it to this driver in the next frame; the last call wins. Ignored just after a change.
    void ToChange(Driver& driver);
    void ApplyOwnerDriver(Driver& driver, bool isFromServer);

    // Seconds. The treasure lands 2 s after `dropDeleyTime`. Its fall is visible for the last `dropMeteorTime`.
    static constexpr float dropDeleyTime = Dromvex::Gameplay::GameConfig::Round::TreasureFalls / 1000.f - 2,
                           dropMeteorTime = 1;

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    Routine DropCoroutine(Vector3 place);
    Routine ToChangeRoutine();
    void Strike();
    void Lie();
    void DropFromCar(); // puts it on the ground
    void LeaveWreck();
    void CheckPickup(TreasureHuntGameController& hunt);
    static void ShowCarrier(const Driver& driver);
    void Say(const char* sound) const;

    float reach = 2.4f;                           // metres from its centre
    Ref<Object> dropModel, buffModel, buffMeteor; // treasure on the ground; on a car; the part of it on the car's roof
    Ref<Object> dropIndicator, meteorObject;      // landing spot, and the treasure in the air
    Ref<Text> dropCounter;                        // seconds until it lands
    Ref<Object> explosionEffect;                  // stays at the point of impact
    Ref<MassiveExplosion> explosion;
    Ref<AudioSource> sound;
    Ref<Driver> willReciveDriver;
    Ref<CarScript> pendingCarrier; // last remote car seen at the treasure, so that it is logged only once
    RoutineHandle falling, toChangeRoutine;
};
