#pragma once
// A level in which somebody learns to drive. No round is played there: this one stands in for it towards cars, weapons
// and the HUD. It builds the player's car, lets an autopilot drive it from lesson to lesson, and runs those one after
// another. Whoever dies or lies on his roof is back on the road soon, so that no lesson can be lost.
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
    int startStepIndex = 0;                         // for whoever works on a later lesson
    Ref<CameraCar> cameraCar;
    Camera& inGameCamera() const;

    // --- participants; the player is the first
    const std::vector<std::unique_ptr<Driver>>& players() const { return _players; }
    Driver* Me() const { return _players.empty() ? nullptr : _players.front().get(); }
    CarScript& playerCar() const;
    PowerUpsManager::PowerUp& GetAbilityButton(PowerUpType slot) const; // the player's
    Driver& AddDriver(int carID); // each in another colour, where the controller stands
    // The autopilot drives, or the player.
    void EnableAI(bool isEnable);
    struct Comeback
    {
        Vector3 place;
        float heading;
    };
    std::optional<Comeback> comesBack; // where the player does after a mishap; none: at his last checkpoint
    std::optional<Vector3> aim;        // where he shall drive now, off the road

    // --- what lessons wait for. The player may use a finger, keys or a gamepad.
    Routine WaitForCheckpoint(int index);
    bool SteersToward(float heading, bool isRight) const; // what he does now turns the car there
    bool IsSteered() const;
    bool IsBraking() const;
    Routine WaitForPress(PowerUpType slot);                // its button has been pressed, whether it fired or not
    Routine AskFor(PowerUpType slot, std::string message); // shows that button, and all stands still until then

    // --- the screen
    LessonScreen& screen() const { return *_screen; }
    PauseTutorialSystem& pause() const;
    void ShowAbilityButton(PowerUpType slot); // it alone, and loaded

    const std::vector<Ref<RaceCheckpoint>>& checkpoints() const;
    int lastCheckpoint() const { return int(checkpoints().size()) - 1; }
    static Vector3 Spot(std::string_view name);       // a place of the level
    Routine DelayDisable(Ref<Object> go, float time); // seconds of game time

    // --- what cars and weapons ask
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
    Routine BringBack(); // the player, soon
    void LookForStuck();
    void CarEnterCheckpoint(CarScript& car, RaceCheckpoint& checkpoint);
    void AbilityPressed(int slot, int participant);
    void ActivateAbulity(int abilIndex);

    std::vector<std::unique_ptr<Driver>> _players;
    Ref<PauseTutorialSystem> _pauseControler;
    Ref<LessonScreen> _screen;
    Ref<AI_TutorialPlayer> playerAI;
    Ref<Graph> graph;
    Ref<RaceCheckpoint> witCP; // awaited
    std::optional<int> awaitedSlot;
    float stuckFor = 0;    // seconds
    Vector3 stuckAt{0};    // where he began to stand
    CarCustomization cust; // of every car, but for its colour
};
