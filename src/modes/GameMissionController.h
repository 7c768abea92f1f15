#pragma once
// The round controller: runs a round from loading its level through briefing, countdown and play to the results.
// EndGame destroys it when the player leaves. Every mode derives from it and overrides functions of Mode.h; every map
// has a template of one.
//
// Menus, HUD, bots and online code use the public part. Cars, weapons and effects ask RoundView::Now() instead.
// Headings name the source file if it isn't GameMissionController.cpp.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"
#include "modes/Mode.h"
#include "modes/RoundMap.h"
#include "modes/RoundRewards.h"
#include "profile/PlayerScriptCariera.h"
#include "protocol/GameConfig.h"
#include "rendering/EnvironmentSetting.h"
#include "round/RoundTimer.h"

#include <array>

struct BotLineUp;
class CameraCar;
class CarScript;
class Collider;
class MapInfo;
class PreloaderMapSet;
struct QuickRaceMap;
class Scene;
class SubContractCondition;
class TrafficLight;
class WayFlyerAnimate;
enum class DamageType;

class GameMissionController : public Component, public Mode, public RoundMap, public RoundRewards
{
public:
    GameMissionController();
    ~GameMissionController() override;

    enum class GameState
    {
        Loading,
        Briffing, // includes the countdown
        Play,
        Pause, // never set, only checked
        EndGame
    };
    enum class DurationsEnum // length of an online round
    {
        quickGame,
        mediumGame,
        longGame
    };

    static GameMissionController* Instance() { return instance.Get(); } // the running round, or null
    // Returns the template of a map or, with any postfix, of its alternative environment. Returns null and logs an
    // error if there is none.
    static const GameMissionController* GetQuickRace(std::string_view name, std::string_view postfix);

    // --- settings from the menus or the online lobby
    std::shared_ptr<PreloaderMapSet> settings; // may be null
    int cupIndex() const;                      // -1 outside the campaign, like the next two
    int contractIndex() const;
    int subContractIndex() const;
    const SubContractCondition* subContractCondition() const;
    bool isNetwork = false;  // online round: no ads, and leaving costs trophies only during play
    int willCustomLaps = -1; // laps of the campaign level, if above 0; races ignore it
    bool isTestCar = false;  // test drive in a car that the player doesn't own

    // --- drivers: RoundDrivers.cpp
    std::vector<std::unique_ptr<Driver>> players;
    int me = 0; // index of the local player, or -1
    Driver* Me() const;
    CarScript* MyCar() const override;
    static Driver* Player(int index); // in the running round; null for invalid indices
    Driver* GetDriverByCar(const CarScript* car) const override;
    CarScript* GetCarByCollider(const Collider* collider) const;
    Driver& ClientDriverRegistration(std::unique_ptr<Driver> driver); // appends it; humans come before bots
    void NewDriverWasRegistered(std::unique_ptr<Driver> driver);      // at driver->index, or at the end if that is -1
    static inline Signal<> onNewDriver;                               // raised by NewDriverWasRegistered()
    void UnregisterDriver(int index) override;
    void UpdateME();
    void SetLineUp(const BotLineUp& lineUp);
    const std::vector<Ref<Driver>>& GetRacers() override;

    // --- course of the round, in calling order
    GameState gameState = GameState::Loading;
    bool IsPlay() const override { return gameState == GameState::Play; }
    bool HasBegun() const override { return gameState >= GameState::Play; }
    bool HasPlayed() const { return _localGamePlayTime > 0; } // also true during later kick-offs
    static bool isPreloder();                                 // true while the loading screen is visible
    void StartLoadingLevel(bool isRestart, std::string_view splash = "");
    static EnvironmentSetting* InitEnviromentSettings(const Object* prefab, CameraCar& camera);
    Ref<EnvironmentSetting> environmentSetting; // child of the camera; null in the default environment
    bool environmentInits = false;              // environmentSetting has its final value
    void CompileLevel() override;
    void StartGame() override;
    // Starts the camera flight over the level. PreFirstTap ends it.
    void InitWayFlyer(const std::vector<Vector3>& placesToSee, float pace = 1);
    void ReadyForStart(int index);
    bool AllReady() const; // offline only: the player has finished loading
    bool isWaitForTapBriffing = true;
    void PreFirstTap();                       // ends the camera flight over the level, then the briefing
    void FirstTap() override;                 // starts the countdown; online, FirstTapConfirm does
    bool isGameCounterStarted = false;        // the countdown has started; stays false in the practice round
    float briffingTime = kBriffingTimeNormal; // seconds left in the countdown
    RoundTimer gameTime;                      // round clock: seconds left
    bool timeControl = true; // gameTime runs; false in deliveries, after goals, and in races until all humans finish
    float maxGameTime = 0;   // gameTime at the start of play; in football, at the last kick-off
    void SetGameTimeFromNet(float seconds) { gameTime.SetValue(seconds); }
    void SetDuration(int duration) override;
    float gamePlayeTime() const override; // seconds of play; online, the same on all clients and 0 outside play
    void CarActivateAnility(int slot, int participant) override;
    int GetLaps() const override;
    int GasCount() const override;
    bool isNeedToDisableRestart() const;
    void RestartLevel() override;
    void ClearScores(); // resets to the state before the countdown
    void EndGame(bool withDisconection);
    void DestroyGMC();

    // --- cars: RoundCars.cpp
    const Object& GetRespawnForPlayer(int index) override;
    void SpawnCar(int index, bool isFromNet) override;
    void RespawnCar(int index) { SpawnCar(index, false); }
    void RespawnCar(CarScript& car) override;
    void RebornExistedCar(int index, Vector3 position, Quaternion rotation, bool isFromNet) override;
    void SetPlayerCurrentCarLocaly(int index, CarScript& car);
    void SetPlayerCurrentCar(int index, CarScript& car) { SetPlayerCurrentCarLocaly(index, car); }
    static void PlayerReciveAI(); // an autopilot takes over the player's car

    // --- kills and scores: RoundScores.cpp
    static constexpr float killPanelTime = 3; // seconds that a kill stays in the list
    void DriverKillDriver(int killer, int victim, DamageType type, float eventTime, bool isFromNet) override;
    void KillMessageIfNeeded(DamageType type, int killer, int power);
    void AddMultiFrag(int killer);
    void Message(const std::string& text, int score, const std::string& icon = "aim") override;
    void SetScoreToDriver(int index, int score); // adds `score` to the driver's score
    void AddScore(int index, int score) { SetScoreToDriver(index, score); }
    static void SetScoreNetwork(Driver& driver, float score) { driver.scores = score; }
    static float ScoresForDmg(float share); // share: part of the victim's health that one hit took
    Routine Title(int count, int bonus);    // not used; score above the player's car, once the previous one is gone

    // --- results and rewards: RoundResults.cpp
    std::vector<std::unique_ptr<Driver>> resultPlayers; // drivers as they were at their finish, see SortResults
    const std::vector<std::unique_ptr<Driver>>& GetRacersResult() const override { return resultPlayers; }
    void DriverFinishedGame(int index, float value, bool isFromNet); // value: the result, as time, goals or deliveries
    bool IsDriverFinished(int index) const;
    virtual bool IsOver() const; // the player's result is final, even if it isn't shown yet
    virtual void EndGameLocaly() { gameState = GameState::EndGame; }
    void EndGameFin() { gameState = GameState::EndGame; }
    void EndGameActions();
    void ReciveRewards() override;
    void ReciveRewardsOnlyItems(); // money, XP, loot box, trophies; called again if the player doubles them
    static inline Signal<::GameType> onWinGame; // the local player finished in the top three; not in deliveries
    Signal<> onEndGame;             // raised after the rewards have been paid, then cleared; not in deliveries
    static void SetOnGame(bool on); // true: quitting now costs trophies, even if the game is killed
    int GetRewardGold() const override;
    int GetRewardGoldBonus() const override;
    int GetRewardXP() const override;
    int GetRewardXPBonus() const override;
    int GetRewardXPPerkBonus() const override;
    int GetRewardXPPerkCoins() const override;
    int rewardMoney = 0, rewardXP = 0; // for the winner
    Pay ComputePay() const;            // call it at the player's finish: places and boosters can change later
    static int KillScoreToGoldReward(int score) { return score; }

    // --- star tasks and missions: RoundResults.cpp
    static inline Signal<int, int, int> onMissionComplete; // new stars in this cup, contract and sub-contract
    void CheckContractMissions();
    void CheckCarMission();
    void CheckQuickRaceFinisher();

    // --- online rounds: RoundOnline.cpp
    std::vector<Ref<Driver>> networkLost; // drivers who have left or lost their connection; `players` also keeps them
    bool IsLost(const Driver& driver) const override;
    void SetServerStartTime(std::int64_t milliseconds) { _startMultiplayerTime = milliseconds; }
    float ServerTimeToGameTime(std::int64_t milliseconds) const;
    std::int64_t GameTimeToServerTime(float seconds) const;
    void LevelLoaded(int index); // marks the driver as ready
    void ReadyForHide(int index);
    bool AllReadyForHide() const;
    void FirstTapConfirm() { isWaitForTapBriffing = false; }
    void CountReportedDeath(int killer, int victim); // reported by the victim's client; killer -1: an accident
    void SettleResult(Driver& driver);               // the server has confirmed the finish: kills and deaths are final
    void ServerFinishedGame(int index, float value, bool isFromNet);
    void PlayerWasDisconnected(int index);
    void DriverLost(int index);      // not used; for clients that no longer respond: destroys the car at once
    void OnDisconnectedFromServer(); // returns to the garage, unless the player has already finished
    void InstantEndGame() override;
    bool isInstantEndGameOnNetwork() const { return isInstantEndGame; }

protected:
    // --- helpers for modes
    static constexpr float kBriffingTimeNormal = Dromvex::Gameplay::GameConfig::Round::Countdown / 1000.f; // seconds
    virtual void EquipCar(int index, CarScript& car); // upgrades, gear and paint
    virtual bool HasOpponents() const;                // online: false once all opponents have left
    void ShowFirstTime(PlayerScriptCariera::Tutorials lesson, std::string_view comics);
    void PlaySoundForPlayer(const char* sound) const;
    int MyPlaceInResults() const;     // 0 is first; also 0 before the player has finished. Not for football
    const Driver& MyResult() const;   // the local player's result; their current state before the finish
    int GoldOfPlace(int place) const; // 0 is first
    int XPOfPlace(int place) const;

    // --- defaults for all modes; documented in Mode.h and RoundView.h
    void OnCreated() override;
    void OnFrame() override;
    void OnStartGame() override;
    void OnRestartActions() override;
    bool IsEndOfGameCondition() const override;
    void ShowEndWindow() override;
    std::map<std::string, std::string> GetReplayMetadata() const override;
    Quaternion respawnRotation(const Object& point) const override;
    const CarScript* LeadingCar() override; // null until a car has crossed the start line, or without a ranking
    std::string_view NameIcon(const CarScript& car) override;
    bool CarsDrive() const override;
    bool CarsLive() const override { return CarsDrive(); }

private:
    void OnPaused(bool paused) override;
    void OnQuit() override;
    bool IsRound() const override { return true; }
    bool CountsHits() const override { return true; }
    bool isTutorialRound() const override { return isTutorial; }
    std::span<const std::unique_ptr<Driver>> Drivers() const override { return players; }
    CarScript* GetPlayerCarByRigidbody(const Body* body) override;
    const Object* PlaceOf(const Driver& driver) override { return &GetRespawnForPlayer(driver.index); }
    bool IsLastDamagerMe(int index) const override { return index == me; }
    void AddScoreOther(int index, float score) override;
    bool KnowsEnvironment() const override { return environmentInits; }
    EnvironmentSetting* Environment() const override { return environmentSetting.Get(); }
    std::string_view LevelVariant() const override;
    const Object* LightBeam() const override;
    const Object* ShadowQuad() const override;
    const Object& Barrel() const override;

    void RegisterBots();
    void UnregisterBots();
    void OnLevelFinishedLoading(Scene& scene, bool additive);
    Routine OnLevelLoadedRoutine();
    CameraCar* FindCamera();
    void CountDown();
    void Play();
    bool CanBePaused() const;
    Routine WaitPowerUps();
    void OnFinishStartWaitPowerUps();
    void DestroyCars();
    void RememberStars();
    void PayIfOver(); // pays a player who has finished, but leaves before the results are shown
    bool IsKnockOut(int killer, int victim) const;
    Routine AddMultikill(float window);
    void PayMultikill();
    RoutineHandle multikill; // runs while the player can still extend a kill chain

    static inline Ref<GameMissionController> instance; // the most recent one
    std::string LevelToLoad;
    bool botsAlreadyAdded = false;
    Ref<WayFlyerAnimate> wfa;
    Ref<TrafficLight> trafficLight;
    RoutineHandle waitPU;
    float _localGamePlayTime = 0;           // seconds
    std::int64_t _startMultiplayerTime = 0; // on the server's clock, milliseconds
    bool isInstantEndGame = false;
    bool isRewarded = false;
    bool wasQRBotLosses = false;
};
