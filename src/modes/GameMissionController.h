#pragma once
// The round controller: carries a round from the loading of its level through briefing, countdown and play to the
// results, and then destroys itself. Every mode derives from it and replaces some of the operations of Mode.h; every
// map has a template of one. Everybody else meets the round here.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"
#include "modes/Mode.h"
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

class GameMissionController : public Component, public Mode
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
    // The template of a map, in its plain surroundings or, with any postfix, in its others; none is logged.
    static const GameMissionController* GetQuickRace(std::string_view name, std::string_view postfix);

    // --- of the map's template
    std::string levelName;               // its scene and its template
    const QuickRaceMap* mapData() const; // its row in the table of maps, in its light; lessons and tests have none
    std::string postFix() const;         // of its environment; empty for the plain one
    std::string recordName() const { return levelName + postFix(); } // under which the player's best is kept
    const std::string& nameDecorative() const;                       // key of the name that players read
    EnviromentEnum env = EnviromentEnum::Day;
    Ref<Object> environmentPrefab;              // template with an EnvironmentSetting: another light or weather
    Ref<EnvironmentSetting> environmentSetting; // placed below the camera; none in plain surroundings
    bool environmentInits = false;              // it is known whether there is one
    static EnvironmentSetting* InitEnviromentSettings(const Object* prefab, CameraCar& camera);
    Ref<MapInfo> levelInfo;   // template: chase camera and laps; placed where a level has none
    Ref<Object> barrelObject; // template for the level's barrel places
    struct Rule               // that a newcomer must know; the lobby tells them
    {
        std::string icon, text;
    };
    std::vector<Rule> rules;
    std::string stake = "race";                // names the text that tells what trophies depend on: ID_ui_stake_race
    std::string StakeText(int trophies) const; // that text, with the trophies that can be lost
    int rewardMoney = 0, rewardXP = 0;         // the winner's
    bool isTutorial = false;
    bool isNetwork = false;  // for online play: no videos, no easier bots
    bool timeControl = true; // the round clock runs and ends the round; off in races and deliveries
    // Other bots than the map's own.
    void SetLineUp(const BotLineUp& lineUp);

    // --- state
    GameState gameState = GameState::Loading;
    RoundTimer gameTime; // the round clock, seconds left
    void SetGameTimeFromNet(float seconds) { gameTime.SetValue(seconds); }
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
    Signal<> onEndGame;                       // once, when the rewards have been received
    float gamePlayeTime() const override;     // the same on all devices
    static bool isPreloder();                 // the loading screen shows

    // --- participants
    std::vector<std::unique_ptr<Driver>> players;
    std::span<const std::unique_ptr<Driver>> Drivers() const override { return players; }
    std::vector<std::unique_ptr<Driver>> resultPlayers; // frozen copies, in finishing order
    int MyPlaceInResults() const;                       // from 0, also before he has finished
    std::vector<Ref<Driver>> networkLost;
    int me = 0; // the player at this device
    Driver* Me() const;
    static Driver* Player(int index); // of the running round; none for other numbers
    CarScript* MyCar() const override;
    Driver& ClientDriverRegistration(std::unique_ptr<Driver> driver); // humans first, the player at this device leads
    void NewDriverWasRegistered(std::unique_ptr<Driver> driver);      // one who knows his place already; -1: the last
    void UpdateME();
    Driver* GetDriverByCar(const CarScript* car) const override;
    CarScript* GetCarByCollider(const Collider* collider) const;
    bool IsDriverFinished(int index) const;
    virtual bool IsOver() const; // for the player: nothing can change his result, whether it is shown or not
    bool IsLastDamagerMe(int index) const override { return index == me; }

    // --- the round's life, in this order
    void StartLoadingLevel(bool isRestart, std::string_view splash = "");
    void ReadyForStart(int index);
    bool AllReady() const;    // the humans see the level
    void PreFirstTap();       // ends the flight over the level, then the briefing
    void FirstTap() override; // ends the briefing; further ones do nothing
    void EndGame(bool withDisconection);
    void DestroyGMC();

    // --- what holds in every mode that doesn't say otherwise: Mode.h tells them all
    int GasCount() const override;
    int GetLaps() const override;
    void SetDuration(int duration) override;
    bool IsEndOfGameCondition() const override;
    void UnregisterDriver(int index) override;
    void CompileLevel() override;
    void StartGame() override;
    void OnStartGame() override;
    void OnFrame() override;
    void InstantEndGame() override;
    void OnRestartActions() override;
    void RestartLevel() override;
    void ClearScores(); // as before the countdown
    const Object& GetRespawnForPlayer(int index) override;
    Quaternion respawnRotation(const Object& point) const override;
    void SpawnCar(int index, bool isFromNet) override;
    void RebornExistedCar(int index, Vector3 position, Quaternion rotation, bool isFromNet) override;
    CarScript* GetPlayerCarByRigidbody(const Body* body) override;
    void CarActivateAnility(int slot, int participant) override;
    void DriverKillDriver(int killer, int victim, DamageType type, float eventTime, bool isFromNet) override;
    const std::vector<Ref<Driver>>& GetRacers() override;
    const std::vector<std::unique_ptr<Driver>>& GetRacersResult() const override { return resultPlayers; }
    void ShowEndWindow() override;
    void ReciveRewards() override;
    int GetRewardGold() const override;
    int GetRewardGoldBonus() const override;
    int GetRewardXP() const override;
    int GetRewardXPBonus() const override;
    int GetRewardXPPerkBonus() const override;
    int GetRewardXPPerkCoins() const override;
    std::map<std::string, std::string> GetReplayMetadata() const override;

    // --- cars
    void SetPlayerCurrentCarLocaly(int index, CarScript& car);
    void SetPlayerCurrentCar(int index, CarScript& car) { SetPlayerCurrentCarLocaly(index, car); }
    void RespawnCar(int index) { SpawnCar(index, false); }
    void RespawnCar(CarScript& car) override;
    const Object* PlaceOf(const Driver& driver) override { return &GetRespawnForPlayer(driver.index); }
    static void PlayerReciveAI();           // the player's car drives by itself from now on
    const CarScript* LeadingCar() override; // none until somebody has crossed the start line
    std::string_view NameIcon(const CarScript& car) const override;

    // --- knock-outs and scores
    static constexpr float killPanelTime = 3; // seconds that each stands in the list
    // To the player at this device, as a toast.
    void Message(const std::string& text, int score, const std::string& icon = "aim") override;
    void SetScoreToDriver(int index, int score); // adds it
    void AddScore(int index, int score) { SetScoreToDriver(index, score); }
    static void SetScoreNetwork(Driver& driver, float score) { driver.scores = score; } // as another device says
    void AddScoreOther(int index, float score) override;
    void KillMessageIfNeeded(DamageType type, int killer, int power);
    void AddMultiFrag(int killer);
    static float ScoresForDmg(float share); // of the victim's health, by one hit
    Routine Title(int count, int bonus);    // above the player's car, after the one that is shown

    // --- results and rewards
    static inline Signal<int, int, int> onMissionComplete; // cup, contract, sub-contract: further stars were won
    static inline Signal<::GameType> onWinGame;            // the player at this device came in among the first three
    void DriverFinishedGame(int index, float value, bool isFromNet); // the value is the mode's: time, score, deliveries
    void ServerFinishedGame(int index, float value, bool isFromNet);
    void EndGameActions();
    virtual void EndGameLocaly() { gameState = GameState::EndGame; }
    void EndGameFin() { gameState = GameState::EndGame; }
    void ReciveRewardsOnlyItems(); // money, XP, box, trophies; a second time when the player doubles them
    void CheckContractMissions();
    void PayIfOver();               // for a player who leaves before the results are shown
    static void SetOnGame(bool on); // from now on leaving costs trophies, or no longer; also if the game ends at once
    void CheckCarMission();
    void CheckQuickRaceFinisher();
    static int KillScoreToGoldReward(int score) { return score; }
    static int BoxForPlace(int place);                     // place from 0; the type of the box, or -1
    int wonLootBox() const { return _wonLootBox; }         // type of the box that his place has won, or -1
    int recivedLootBox() const { return _recivedLootBox; } // the same, but -1 too if there was no room for it
    int trophiesGet() const { return _trophiesGet; }
    int TrophiesAtStake() const { return _trophiesAtStake; } // as the lobby told
    int rateInStart = 0;                                     // the player's XP as the round began
    bool isCompleteContractAtFinish = false;
    MapInfoSave onStartSave; // the stars as the round began
    int _nowStars = 0;       // as the player finished: his car drives on, and may still do what others are for
    struct Pay
    {
        int gold = 0, goldBonus = 0, goldPerks = 0, xp = 0, xpBonus = 0, xpPerks = 0;
        int GoldSum() const { return gold + goldBonus + goldPerks; }
        int XPSum() const { return xp + xpBonus + xpPerks; }
    };
    Pay CountPay() const; // as things stand
    Pay pay;              // what the player has got: later the booster is over, and places may still change
    bool isMVP = false;   // the first win on this map
    bool isNeedToDisableRestart() const;

    // --- online rounds
    void SetServerStartTime(std::int64_t milliseconds) { _startMultiplayerTime = milliseconds; }
    float ServerTimeToGameTime(std::int64_t milliseconds) const;
    std::int64_t GameTimeToServerTime(float seconds) const;
    void FirstTapConfirm() { isWaitForTapBriffing = false; }
    void ReadyForHide(int index);
    bool AllReadyForHide() const;
    void PlayerWasDisconnected(int index);
    void LevelLoaded(int index);     // nobody waits for this one any more
    void DriverLost(int index);      // his device is silent: the car goes at once
    void OnDisconnectedFromServer(); // back to the garage, unless the results are read
    bool isInstantEndGameOnNetwork() const { return isInstantEndGame; }
    bool IsKnockOut(int killer, int victim) const;
    void CountToldDeath(int killer, int victim); // as the server tells it to all; killer: -1 when nobody is to blame
    void SettleResult(Driver& driver);           // he has finished, also for the server

    // --- what cars ask
    bool IsRound() const override { return true; }
    bool CountsHits() const override { return true; }
    bool isTutorialRound() const override { return isTutorial; }
    bool IsPlay() const override { return gameState == GameState::Play; }
    bool HasBegun() const override { return gameState >= GameState::Play; }
    bool HasPlayed() const { return _localGamePlayTime > 0; } // also at a further kick-off
    bool CarsDrive() const override;
    bool CarsLive() const override { return CarsDrive(); }
    bool IsLost(const Driver& driver) const override;

    // --- surroundings
    // The flight over the level that waits for the first tap.
    void InitWayFlyer(const std::vector<Vector3>& placesToSee, float pace = 1);
    std::string_view LevelVariant() const override;
    const Object* LightBeam() const override;
    const Object* ShadowQuad() const override;
    const Object& Barrel() const override;
    bool KnowsEnvironment() const override { return environmentInits; }
    EnvironmentSetting* Environment() const override { return environmentSetting.Get(); }
    std::string GetMapSprite() const; // the map's picture

protected:
    static constexpr float kBriffingTimeNormal = Dromvex::Gameplay::GameConfig::Round::Countdown / 1000.f; // seconds
    void OnCreated() override;
    void OnPaused(bool paused) override;
    void OnQuit() override;
    virtual void DressCar(int index, CarScript& car); // its upgrades and all that it wears
    virtual bool HasOpponents() const;                // online, somebody is left to play against
    void ShowFirstTime(PlayerScriptCariera::Tutorials lesson, std::string_view comics); // how this mode is played
    const Driver& MyResult() const;   // as the player was when he finished
    int GoldOfPlace(int place) const; // from 0
    int XPOfPlace(int place) const;
    void SayToPlayer(const char* sound) const;

private:
    void RegisterBots();
    void UnregisterBots();
    void OnLevelFinishedLoading(Scene& scene, bool additive);
    Routine OnLevelLoadedRoutine();
    CameraCar* FindCamera();
    void RememberStars();
    void CountDown();
    void Play();
    bool CanBePaused() const;
    Routine WaitPowerUps();
    void OnFinishStartWaitPowerUps();
    Routine AddMultikill(float window);
    void PayMultikill();
    RoutineHandle multikill; // the player's chain, as long as it may go on

    static inline Ref<GameMissionController> instance; // the newest
    std::string LevelToLoad;
    bool botsAlreadyAdded = false;
    Ref<WayFlyerAnimate> wfa;
    Ref<TrafficLight> trafficLight;
    RoutineHandle waitPU;
    float _localGamePlayTime = 0;           // seconds
    std::int64_t _startMultiplayerTime = 0; // of the server's clock, milliseconds
    bool isInstantEndGame = false;
    bool isRewarded = false;
    bool wasQRBotLosses = false;
    int _wonLootBox = -1, _recivedLootBox = -1, _trophiesGet = 0, _trophiesAtStake = 0;
};
