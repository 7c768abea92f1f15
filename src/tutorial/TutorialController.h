#pragma once
// Runs a tutorial level: creates the player's car, runs the steps one after another, and lets an autopilot drive except
// in steps that practise driving. There is no round, so this is the RoundView for cars, weapons and the HUD. Players
// who crash or end up on their roof are soon back on the road, so no lesson can be lost.
#include "combat/PowerUpsManager.h"
#include "engine/core/Component.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "tutorial/LessonScreen.h"
#include <optional>

class AI_TutorialPlayer;
class Camera;
class CameraCar;
class Graph;
class PauseTutorialSystem;
class RaceCheckpoint;

class TutorialController : public Component, public RoundView
{
public:
    static inline Ref<TutorialController> instance; // of the running level
    int startStepIndex = 0;                         // for developers: skips earlier steps
    Ref<CameraCar> cameraCar;
    Camera& inGameCamera() const;

    // --- participants; the player is the first
    const std::vector<std::unique_ptr<Driver>>& players() const { return _players; }
    Driver* Me() const { return _players.empty() ? nullptr : _players.front().get(); }
    CarScript& playerCar() const;
    PowerUpsManager::PowerUp& GetAbilityButton(PowerUpType slot) const; // the player's
    Driver& AddDriver(int carID); // at the controller's position, each in another colour
    void EnableAI(bool isEnable); // true: the autopilot drives, false: the player
    struct Comeback
    {
        Vector3 place;
        float heading;
    };
    std::optional<Comeback> comesBack; // where the player respawns; empty: last checkpoint or start
    std::optional<Vector3> aim;        // where to drive next, off the road

    // --- input and events that lessons wait for; touch, keys and gamepad all count
    Routine WaitForCheckpoint(int index);
    // Returns true if the player steers to that side, or points a stick towards the heading.
    bool SteersToward(float heading, bool isRight) const;
    bool IsSteered() const;
    bool IsBraking() const;
    Routine WaitForPress(PowerUpType slot); // until the button is pressed, whether it fires or not
    // Pauses the game, shows a message and the button, and waits until it is pressed. The caller ends the pause.
    Routine AskFor(PowerUpType slot, std::string message);

    // --- screen
    LessonScreen& screen() const { return *_screen; }
    PauseTutorialSystem& pause() const;
    void ShowAbilityButton(PowerUpType slot); // shows only this button, ready to use

    const std::vector<Ref<RaceCheckpoint>>& checkpoints() const;
    int lastCheckpoint() const { return int(checkpoints().size()) - 1; }
    static Vector3 Spot(std::string_view name);       // position of an object in the level; throws if it is missing
    Routine DelayDisable(Ref<Object> go, float time); // seconds of game time

    // --- RoundView, for cars and weapons
    bool IsRound() const override { return true; }
    bool isTutorialRound() const override { return true; }
    CarScript* MyCar() const override;
    Driver* GetDriverByCar(const CarScript* car) const override;
    void RespawnCar(CarScript& car) override;
    bool SetName() const override { return false; }
    std::optional<Vector3> Aim(const CarScript& /*car*/) const override { return aim; }

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    Routine Begin();
    Routine BringBack(); // respawns the player after 2 s
    void LookForStuck();
    void CarEnterCheckpoint(CarScript& car, RaceCheckpoint& checkpoint);
    void AbilityPressed(int slot, int participant);
    void ActivateAbulity(int abilIndex);

    std::vector<std::unique_ptr<Driver>> _players;
    Ref<PauseTutorialSystem> _pauseControler;
    Ref<LessonScreen> _screen;
    Ref<AI_TutorialPlayer> playerAI;
    Ref<Graph> graph;
    Ref<RaceCheckpoint> witCP;      // checkpoint that a step waits for, or null
    std::optional<int> awaitedSlot; // power-up button that a step waits for
    float stuckFor = 0;             // seconds that the car has stayed near `stuckAt` while accelerating
    Vector3 stuckAt{0};
    CarCustomization cust; // for all cars, except for the colour
};
