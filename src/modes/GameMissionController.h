#pragma once
// The round controller: carries a round from the loading of its level through briefing, countdown and play to the
// results, and then destroys itself. Every mode derives from it and replaces some of its operations; every map has a
// template of one. Everybody else meets the round here.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"
#include "modes/Driver.h"
#include "modes/RoundView.h"
#include "multiplayer/RoundTimer.h"
#include "profile/GameType.h"
#include "profile/PlayerScriptCariera.h"
#include "rendering/EnvironmentSetting.h"

#include <array>
#include <limits>
#include <map>

class Body;
struct BotLineUp;
class CameraCar;
class CarScript;
class Collider;
class MapInfo;
class PreloaderMapSet;
class Scene;
class SubContractCondition;
class TrafficLight;
class TreasureHuntDropPlace;
class WayFlyerAnimate;
enum class DamageType;

class GameMissionController : public Component, public RoundView
{
public:
    GameMissionController();
    ~GameMissionController() override;

    enum class GameState
    {
        Loading,
        Briffing, // also the countdown
        Play,
        Pause, // for those who ask; no round enters it
        EndGame
    };
    enum class DurationsEnum // of an online round
    {
        quickGame,
        mediumGame,
        longGame
    };

    static GameMissionController* Instance() { return instance.Get(); } // the running round; none outside of rounds
    // The template of a map, in its plain surroundings or in another; none, and logged, when there is none.
    static const GameMissionController* GetQuickRace(std::string_view name, std::string_view postfix);
    static float inGameTimeFloat(); // play time, the same on all devices; without a round, since the level loaded

    // --- of the map's template
    std::string levelName;                     // its scene, its template, and the map's key in records
    const std::string& nameDecorative() const; // key of the name that players read
    EnviromentEnum env = EnviromentEnum::Day;
    Ref<Object> environmentPrefab;              // template with an EnvironmentSetting: another light or weather
    Ref<EnvironmentSetting> environmentSetting; // placed below the camera; none in plain surroundings
    bool environmentInits = false;              // it is known whether there is one
    static EnvironmentSetting* InitEnviromentSettings(const Object* prefab, CameraCar& camera);
    Ref<MapInfo> levelInfo;            // template: chase camera and laps; placed where a level has none
    Ref<Object> barrelObject;          // template for the level's barrel places
    int rewardMoney = 0, rewardXP = 0; // the winner's
    bool isTutorial = false;
    bool isNetwork = false;     // for online play: no videos, no easier bots
    bool timeControl = true;    // the round clock runs and ends the round; off in races and deliveries
    // Other bots than the map's own.
    void SetLineUp(const BotLineUp& lineUp);

    // --- state
    GameState gameState = GameState::Loading;
    RoundTimer gameTime;                       // the round clock, seconds left
    float maxGameTime = 0;                     // of the round clock, as play began
    std::shared_ptr<PreloaderMapSet> settings; // what was chosen; none in a plain round
    int cupIndex() const;                      // -1 outside the campaign, as the next two
    int contractIndex() const;
    int subContractIndex() const;
    const SubContractCondition* subContractCondition() const;
    bool isWaitForTapBriffing = true;
    bool isGameCounterStarted = false;        // the countdown
    float briffingTime = kBriffingTimeNormal; // of the countdown, left
    bool isTestCar = false;                   // a drive in a car that the player does not have
    int willCustomLaps = -1;                  // chosen by the launcher
    float killPanelTime = 3;                  // of a row in the kill feed
    Signal<> onEndGame;                       // once, when the rewards have been received
    float gamePlayeTime() const;              // seconds of play
    static bool isPreloder();                 // the loading screen shows

    // --- participants
    std::vector<std::unique_ptr<Driver>> players;
    std::vector<std::unique_ptr<Driver>> resultPlayers; // frozen copies, in finishing order
    std::vector<Ref<Driver>> networkLost;
    int me = 0; // the player at this device
    Driver* Me() const;
    static Driver* Player(int index); // of the running round; none for other numbers
    CarScript* MyCar() const override;
    Driver& ClientDriverRegistration(std::unique_ptr<Driver> driver); // humans first, the player at this device leads
    void UpdateME();
    Driver* GetDriverByCar(const CarScript* car) const override;
    CarScript* GetCarByCollider(const Collider* collider) const;
    bool IsDriverFinished(int index) const;
    bool IsLastDamagerMe(int index) const { return index == me; }

    // --- the round's life, in this order
    void StartLoadingLevel(bool isRestart, std::string_view splash = "");
    void PreFirstTap();       // ends the flight over the level, then the briefing
    void FirstTap() override; // ends the briefing; further ones do nothing
    void EndGame(bool withDisconection);
    void DestroyGMC();

    // --- what the modes replace
    virtual int GasCount() const; // fuel for a restart
    virtual ::GameType GameType() const { return ::GameType::error; }
    virtual void InitTutorial() {} // the loading screen is gone
    virtual TreasureHuntDropPlace* CurrentDropPlace() const { return nullptr; }
    virtual bool Reborned() const { return true; } // parts of a car fly back to it
    bool IsDeliveryWay() const override { return false; }
    virtual bool TruckCar() const { return false; }      // the player drives a truck
    virtual const std::vector<Ref<Driver>>& GetRacers(); // in the mode's order; empty where it has none
    const CarScript* LeadingCar();                       // none until somebody has crossed the start line
    virtual bool isTreasureHunt() const { return false; }
    virtual void UnregisterDriver(int index);
    virtual void AfterRegisterActions(Driver& driver) { TeamRegistration(driver); }
    virtual void TeamRegistration(Driver&) {}
    virtual void ReturnToLobby() {}
    void RespawnCar(CarScript& car) override;
    virtual Routine PlayerReciveDamage(Ref<CarScript> from, float percent, bool isFromNet);
    virtual const Object& GetRespawnForPlayer(int index);
    bool SetName() const override { return true; } // cars show names
    virtual Quaternion respawnRotation(const Object& point) const;
    virtual void SpawnCar(int index, bool isFromNet);
    virtual void RebornExistedCar(int index, Vector3 position, Quaternion rotation, bool isFromNet);
    virtual bool BriffingDrive() const { return false; } // cars drive during the briefing
    virtual void CounterKills() {}                       // the player at this device knocked somebody out
    virtual bool StandartEndWindow() const { return true; }
    virtual void StartGame();
    virtual void DropFromTeam(Driver&) {}
    virtual void CompileLevel();
    virtual void OnLevelWasLoadedAction() {}
    virtual void BotsPreregisterAction() {}
    virtual void SortResults() {}
    virtual const std::vector<std::unique_ptr<Driver>>& GetRacersResult() const { return resultPlayers; }
    virtual void SortRacers() {}
    virtual void ShowEndWindow();
    virtual void OnStartGame();
    virtual void GetReadyForGameActions() {}
    void OnFrame() override;
    virtual bool IsEndOfGameCondition() const;
    virtual void CarActivateAnility(int slot, int participant); // the HUD's buttons and the bots fire power-ups here
    virtual CarScript* GetPlayerCarByRigidbody(const Body* body);
    bool RespaunAfter() const override { return true; } // a dead car waits before it comes back
    virtual void OnRestartActions();
    virtual void RestartLevel();
    static constexpr int NoRecord = std::numeric_limits<int>::min();
    virtual int GetMapRecord() const { return 0; } // higher is better
    virtual bool IsCompleteContract() const { return true; }
    virtual void ReciveRewards();
    virtual int GetRewardXPPerkBonus() const;
    virtual int GetRewardXPPerkCoins() const;
    virtual int GetMyFinishPosition() const { return 0; } // from 0
    virtual int GetRewardGoldBonus() const;
    virtual int GetRewardGold() const;
    virtual int GetRewardXPBonus() const;
    virtual int GetRewardXP() const;
    virtual void EndRaceCheck() {}
    virtual Driver& ApplyFinishGameValue(Driver& driver, float /*value*/) { return driver; }
    virtual int GetLaps() const;
    virtual void DriverKillDriver(int killer, int victim, DamageType type, float eventTime, bool isFromNet);
    virtual std::string CustomReplayHeader() const { return "drOMvex replay"; }
    virtual std::map<std::string, std::string> GetReplayMetadata() const;
    virtual void SetDuration(int duration);
    virtual void InstantEndGame();
    virtual std::string GetModeName() const { return "ERROR"; }
    virtual std::string GetModeDescription() const { return "ERROR"; }

    // --- cars
    void SetPlayerCurrentCarLocaly(int index, CarScript& car);
    void RespawnCar(int index) { SpawnCar(index, false); }

    // --- knock-outs and scores
    // To the player at this device, as a toast.
    void Message(const std::string& text, int score, const std::string& icon = "aim") override;
    void SetScoreToDriver(int index, int score); // adds it
    static void AddScoreOther(int index, float score);
    void KillMessageIfNeeded(DamageType type, int killer, int power);
    void AddMultiFrag(int killer);

    // --- results and rewards
    static inline Signal<int, int, int> onMissionComplete; // cup, contract, sub-contract: further stars were won
    static inline Signal<::GameType> onWinGame;            // the player at this device came in among the first three
    void DriverFinishedGame(int index, float value, bool isFromNet); // the value is the mode's: time, score, deliveries
    void ServerFinishedGame(int index, float value, bool isFromNet);
    void EndGameActions();
    void EndGameLocaly() { gameState = GameState::EndGame; }
    void ReciveRewardsOnlyItems(); // money, XP, box, trophies; a second time when the player doubles them
    void CheckContractMissions();
    void CheckCarMission();
    void CheckQuickRaceFinisher();
    static int KillScoreToGoldReward(int score) { return score; }
    int recivedLootBox() const { return _recivedLootBox; } // type of the box that was won, or -1
    int trophiesGet() const { return _trophiesGet; }
    int rateInStart = 0; // the player's XP as the round began
    bool isCompleteContractAtFinish = false;
    MapInfoSave onStartSave; // the stars as the round began
    int GetGoldSum() const;  // what a round pays in all
    int GetXPSum() const;
    bool isMVP = false;                  // the first win on this map
    bool isNeedToDisableRestart() const;

    // --- online rounds
    void SetServerStartTime(std::int64_t milliseconds) { _startMultiplayerTime = milliseconds; }
    float ServerTimeToGameTime(std::int64_t milliseconds) const;
    void FirstTapConfirm() { isWaitForTapBriffing = false; }
    void ReadyForHide(int index);
    bool AllReadyForHide() const;
    void PlayerWasDisconnected(int index);
    void OnDisconnectedFromServer(); // back to the garage, unless the results are read
    bool isInstantEndGameOnNetwork() const { return isInstantEndGame; }

    // --- what cars ask
    bool IsRound() const override { return true; }
    bool isTutorialRound() const override { return isTutorial; }
    bool IsPlay() const override { return gameState == GameState::Play; }
    bool CarsDrive() const override;
    bool CarsLive() const override { return CarsDrive(); }
    bool IsLost(const Driver& driver) const override;

    // --- surroundings
    void InitWayFlyer(); // the flight over the level that waits for the first tap
    std::string_view LevelVariant() const override;
    const Object* LightBeam() const override;
    const Object* ShadowQuad() const override;
    Vector3 GetFakeShadowVector() override;
    static void ShackeCamera(Vector3 position, bool highPriority); // by something that happens there
    std::string GetMapSprite() const;                              // the map's picture

protected:
    static constexpr float kBriffingTimeNormal = 3.1f; // seconds
    void OnCreated() override;
    void OnPaused(bool paused) override;
    void OnFocus(bool focused) override;
    void ShowFirstTime(PlayerScriptCariera::Tutorials lesson, std::string_view comics); // how this mode is played
    const Driver& MyResult() const; // as the player was when he finished

private:
    void RegisterBots();
    void UnregisterBots();
    void OnLevelFinishedLoading(Scene& scene, bool additive);
    Routine OnLevelLoadedRoutine();
    CameraCar* FindCamera();
    void RememberStars();
    void CountDown();
    void Play();
    Routine WaitPowerUps();
    Routine AddMultikill(float window, Ref<Driver> driver, int count);

    static inline Ref<GameMissionController> instance; // the newest
    std::string levelToLoad;
    bool botsAlreadyAdded = false;
    Ref<WayFlyerAnimate> wfa;
    Ref<TrafficLight> trafficLight;
    RoutineHandle waitPU;
    float _localGamePlayTime = 0;           // seconds
    std::int64_t _startMultiplayerTime = 0; // of the server's clock, milliseconds
    bool isInstantEndGame = false;
    Ref<Object> shadowLight;
    bool isRewarded = false;
    bool wasQRBotLosses = false;
    int _recivedLootBox = -1, _trophiesGet = 0;
};
