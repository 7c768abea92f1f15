#pragma once
// Combines all controls of the player's car: touch, keyboard and gamepad. Each of them sets a heading and gas with a
// priority, and the highest one is passed to the car. Without input, the car keeps its heading.
#include "engine/core/Component.h"
#include "vehicle/WallAssist.h"

class CarScript;
class Text;

class PlayerInputReciver : public Component
{
public:
    static constexpr int INPUT_PRIORITY_CAR = 0, INPUT_PRIORITY_KEYBOARD = 1, INPUT_PRIORITY_GAMEPAD = 2,
                         INPUT_PRIORITY_TOUCH = 3; // -1 resets the gas: any other input overrides it
    static inline Ref<PlayerInputReciver> instance;
    static inline void (*onControlTouch)() = nullptr; // called when touch controls steer; not set by the game
    Ref<Text> aiText;

    void SetTargetAngle(float newAngle, int prior); // world yaw, degrees
    void SetAcceleration(float newAcc, int prior);  // 0 to 1
    void StartTormoz(int prior);                    // brakes, then reverses
    void StopTormoz(int prior);                     // ignored while a higher priority brakes
    void DropHold(int prior);                       // steers straight ahead
    void DropPedals(int prior);                     // releases gas and brake
    static void CheckCarRespawn(const CarScript& car, int prior);
    bool IsUseAutomove() const;        // the car accelerates automatically
    void PauseThrottle(bool isPaused); // releases the gas, and suspends automatic acceleration
    bool isBackPressed() const { return backPressMaxPrior >= 0; }
    CarScript* targetCar() const;
    float SteeringTarget() const { return targetAngle.value; }
    bool IsSteered() const { return targetAngle.proirity > INPUT_PRIORITY_CAR; } // by the player
    bool IsPointed() const; // true while a gamepad stick sets the heading
    float lastInputAngleJoystick = 0;
    void Autopilot(); // toggles a bot as the driver

private:
    struct InputPack
    {
        double time = -1; // last write
        float value = 0;
        int proirity = -1;
        void Write(float newValue, int prior); // within a frame, the higher priority wins
    };
    void OnCreated() override;
    static void SteerAll();
    void PassOn();
    static const bool joined;
    InputPack targetAngle, acceleration;
    WallAssist wallAssist;
    int backPressMaxPrior = -1, maxAccelerationPtior = -1; // highest active priority, or -1
    bool isThrottlePaused = false;
};
