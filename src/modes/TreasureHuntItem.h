#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "protocol/GameConfig.h"

class AudioSource;
class CarScript;
class Driver;
class MassiveExplosion;
class Text;

// The treasure of a hunt. It is hidden, falls out of the sky, lies, or rides on a car: it only follows its carrier and
// never hangs on him, so that nobody takes it out of the round.
class TreasureHuntItem : public Component
{
public:
    bool IsMeteorMode() const; // it falls: where it will land is shown
    bool IsOnMap() const;      // it lies: whoever touches it has it
    Ref<CarScript> ownerCar;   // the carrier
    int respauntID = 0;        // of the place that it falls onto, RespawnPoint::pos

    void Hide();
    void Drop(Vector3 place, bool isWithDelay); // with it: out of the sky, onto that place
    void Buff(CarScript& car);                  // onto the car; a falling one can't be taken
    void ToChange(Driver& driver);              // in the next frame; the last one asked for gets it
    void ApplyOwnerDriver(Driver& driver, bool isFromServer);

    // Seconds. It can be taken 2 s after `dropDeleyTime`, and is seen to fall for `dropMeteorTime` before that.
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
    void DropFromCar(); // it can be taken
    void LeaveWreck();
    void CheckPickup();
    void ShowCarrier() const;
    void Say(const char* sound) const;

    float reach = 2.4f;                           // metres from its middle
    Ref<Object> dropModel, buffModel, buffMeteor; // lying, carried, and what sits on the roof
    Ref<Object> dropIndicator, meteorObject;      // where it will land, and what comes down
    Ref<Text> dropCounter;                        // seconds until then
    Ref<Object> explosionEffect;                  // stays where it struck
    Ref<MassiveExplosion> explosion;
    Ref<AudioSource> sound;
    Ref<Driver> willReciveDriver;
    Ref<CarScript> awaited; // has reached it; another game tells whether it gets it
    RoutineHandle falling, toChangeRoutine;
};
