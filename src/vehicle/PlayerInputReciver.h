#pragma once
// Where all that steers the player's car meets: touch, keyboard, gamepad. Each writes a heading and gas with a
// priority, and the car gets what has won. Without anybody steering it keeps its own heading.
#include "engine/core/Component.h"
#include "vehicle/PastWalls.h"

class CarScript;
class Text;

class PlayerInputReciver : public Component
{
public:
    static constexpr int INPUT_PRIORITY_CAR = 0, INPUT_PRIORITY_KEYBOARD = 1, INPUT_PRIORITY_GAMEPAD = 2,
                         INPUT_PRIORITY_TOUCH = 3; // -1: gas by itself
    static inline Ref<PlayerInputReciver> instance;
    static inline void (*onControlTouch)() = nullptr; // touch steers; for the tutorials
    Ref<Text> aiText;

    void SetTargetAngle(float newAngle, int prior); // world yaw, degrees
    void SetAcceleration(float newAcc, int prior);  // 0 to 1
    void StartTormoz(int prior);                    // brakes, then drives backwards
    void StopTormoz(int prior);                     // lets go, unless a higher priority holds the brake
    void DropHold(int prior);                       // straight on
    void DropPedals(int prior);                     // gas and brake
    static void CheckCarRespawn(const CarScript& car, int prior);
    bool IsUseAutomove() const;                                   // the car gives gas by itself
    void Rest(bool on);                                           // nobody is at the wheel: no gas by itself
    bool isBackPressed() const { return backPressMaxPrior >= 0; } // somebody holds the brake
    CarScript* targetCar() const;
    float SteeringTarget() const { return targetAngle.value; }
    bool IsSteered() const { return targetAngle.proirity > INPUT_PRIORITY_CAR; } // by the player
    bool IsPointed() const;                                                      // by a stick that tells the heading
    float lastInputAngleJoystick = 0;
    void Autopilot(); // a bot takes the wheel, or gives it back

private:
    struct InputPack
    {
        double time = -1; // of the last write
        float value = 0;
        int proirity = -1;
        void Write(float newValue, int prior); // within a frame the higher priority wins
    };
    void OnCreated() override;
    static void SteerAll();
    void PassOn();
    static const bool joined;
    InputPack targetAngle, acceleration;
    PastWalls pastWalls;
    int backPressMaxPrior = -1, maxAccelerationPtior = -1; // who holds them
    bool rests = false;
};
