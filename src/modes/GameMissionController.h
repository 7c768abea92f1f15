#pragma once
// The round controller: runs a round from loading its level through briefing, countdown and play to the results.
// EndGame destroys it when the player leaves. Every mode derives from it and overrides functions of Mode.h; every map
// has a template of one. Menus, HUD and online code access the round through this class.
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

    // --- map data, from the template
    std::string levelName;               // name of the scene and of the template
    const QuickRaceMap* mapData() const; // for this level and environment; null for lessons and tests
    std::string postFix() const;         // of the environment; empty for the default one
    std::string recordName() const { return levelName + postFix(); } // key of the player's best result
    const std::string& nameDecorative() const;                       // text key of the displayed name
    EnviromentEnum env = EnviromentEnum::Day;
    Ref<Object> environmentPrefab;              // template with an EnvironmentSetting: different light or weather
    Ref<EnvironmentSetting> environmentSetting; // child of the camera; null in the default environment
    bool environmentInits = false;              // environmentSetting has its final value
    static EnvironmentSetting* InitEnviromentSettings(const Object* prefab, CameraCar& camera);
    Ref<MapInfo> levelInfo;   // template with chase camera and laps, for levels without a MapInfo
    Ref<Object> barrelObject; // template for the level's barrels
    struct Rule               // explained in the lobby, except online
    {
        std::string icon, text;
    };
    std::vector<Rule> rules;
    std::string stake = "race";                // suffix of the text ID_ui_stake_*: what trophies depend on
    std::string StakeText(int trophies) const; // that text, with the number of trophies the player can lose
    int rewardMoney = 0, rewardXP = 0;         // for the winner
    bool isTutorial = false;
    bool isNetwork = false;  // online round: no ads, and leaving costs trophies only during play
    bool timeControl = true; // the clock ends the round; not in deliveries, nor in races until all players finish
    void SetLineUp(const BotLineUp& lineUp);

    // --- state
    GameState gameState = GameState::Loading;
    RoundTimer gameTime; // round clock: seconds left
    void SetGameTimeFromNet(float seconds) { gameTime.SetValue(seconds); }
    float maxGameTime = 0;                     // gameTime at the start of play; in football, at the last kick-off
    std::shared_ptr<PreloaderMapSet> settings; // what the player chose in the menus; may be null
    int cupIndex() const;                      // -1 outside the campaign, like the next two
    int contractIndex() const;
    int subContractIndex() const;
    const SubContractCondition* subContractCondition() const;
    bool isWaitForTapBriffing = true;
    bool isGameCounterStarted = false;        // the countdown has started; stays false in lessons
    float briffingTime = kBriffingTimeNormal; // seconds left in the countdown
    bool isTestCar = false;                   // test drive in a car that the player doesn't own
    int willCustomLaps = -1;                  // laps of the campaign level, if above 0; races ignore it
    Signal<> onEndGame;                   // raised after the rewards have been paid, then cleared; not in deliveries
    float gamePlayeTime() const override; // seconds of play; online, the same on all clients and 0 outside play
    static bool isPreloder();             // true while the loading screen is visible

    // --- participants
    std::vector<std::unique_ptr<Driver>> players;
    std::span<const std::unique_ptr<Driver>> Drivers() const override { return players; }
    std::vector<std::unique_ptr<Driver>> resultPlayers; // drivers as they were at their finish, see SortResults
    int MyPlaceInResults() const; // 0 is first; also 0 before the player has finished. Not for football
    std::vector<Ref<Driver>> networkLost;
    int me = 0; // index of the local player, or -1
    Driver* Me() const;
    static Driver* Player(int index); // in the running round; null for invalid indices
    CarScript* MyCar() const override;
    Driver& ClientDriverRegistration(std::unique_ptr<Driver> driver); // appends it; humans come before bots
    void NewDriverWasRegistered(std::unique_ptr<Driver> driver);      // at driver->index, or at the end if that is -1
    void UpdateME();
    Driver* GetDriverByCar(const CarScript* car) const override;
    CarScript* GetCarByCollider(const Collider* collider) const;
    bool IsDriverFinished(int index) const;
    virtual bool IsOver() const; // the player's result is final, even if it isn't shown yet
    bool IsLastDamagerMe(int index) const override { return index == me; }

    // --- life cycle, in calling order
    void StartLoadingLevel(bool isRestart, std::string_view splash = "");
    void ReadyForStart(int index);
    bool AllReady() const;    // no human is still loading
    void PreFirstTap();       // ends the camera flight over the level, then the briefing
    void FirstTap() override; // ends the briefing; further calls do nothing
    void EndGame(bool withDisconection);
    void DestroyGMC();

    // --- defaults for all modes; documented in Mode.h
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
    void ClearScores(); // resets to the state before the countdown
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
    static void PlayerReciveAI();           // an autopilot takes over the player's car
    const CarScript* LeadingCar() override; // null until a car has crossed the start line, or without a ranking
    std::string_view NameIcon(const CarScript& car) const override;

    // --- kills and scores
    static constexpr float killPanelTime = 3; // seconds that a kill stays in the list
    void Message(const std::string& text, int score, const std::string& icon = "aim") override;
    void SetScoreToDriver(int index, int score); // adds it
    void AddScore(int index, int score) { SetScoreToDriver(index, score); }
    static void SetScoreNetwork(Driver& driver, float score) { driver.scores = score; } // received from another client
    void AddScoreOther(int index, float score) override;
    void KillMessageIfNeeded(DamageType type, int killer, int power);
    void AddMultiFrag(int killer);
    static float ScoresForDmg(float share); // share: part of the victim's health that one hit took
    Routine Title(int count, int bonus);    // score above the player's car; waits until the previous one is gone

    // --- results and rewards
    static inline Signal<int, int, int> onMissionComplete; // new stars in this cup, contract and sub-contract
    static inline Signal<::GameType> onWinGame; // the local player finished in the top three; not in deliveries
    void DriverFinishedGame(int index, float value, bool isFromNet); // value: the result, as time, goals or deliveries
    void ServerFinishedGame(int index, float value, bool isFromNet);
    void EndGameActions();
    virtual void EndGameLocaly() { gameState = GameState::EndGame; }
    void EndGameFin() { gameState = GameState::EndGame; }
    void ReciveRewardsOnlyItems(); // money, XP, loot box, trophies; called again if the player doubles them
    void CheckContractMissions();
    void PayIfOver();               // if the player leaves before the results are shown
    static void SetOnGame(bool on); // true: quitting now costs trophies, even if the game is killed
    void CheckCarMission();
    void CheckQuickRaceFinisher();
    static int KillScoreToGoldReward(int score) { return score; }
    static int BoxForPlace(int place);                     // place 0 is first; returns the type of the box, or -1
    int wonLootBox() const { return _wonLootBox; }         // type of the box that the player's place earned, or -1
    int recivedLootBox() const { return _recivedLootBox; } // the same, but also -1 if there was no room for the box
    int trophiesGet() const { return _trophiesGet; }
    int TrophiesAtStake() const { return _trophiesAtStake; } // what last place costs, as shown in the lobby
    int rateInStart = 0;                                     // the player's XP at the start of the round
    bool isCompleteContractAtFinish = false;
    MapInfoSave onStartSave; // the player's stars at the start of the round
    int _nowStars = 0;       // stars at the player's finish; the car drives on and could still complete other tasks
    struct Pay
    {
        int gold = 0, goldBonus = 0, goldPerks = 0, xp = 0, xpBonus = 0, xpPerks = 0;
        int GoldSum() const { return gold + goldBonus + goldPerks; }
        int XPSum() const { return xp + xpBonus + xpPerks; }
    };
    Pay ComputePay() const; // for the current standings
    Pay pay;                // what the player was paid; ComputePay can change later, with boosters and places
    bool isMVP = false;     // first win on this map while it is a challenge
    bool isNeedToDisableRestart() const;

    // --- online rounds
    void SetServerStartTime(std::int64_t milliseconds) { _startMultiplayerTime = milliseconds; }
    float ServerTimeToGameTime(std::int64_t milliseconds) const;
    std::int64_t GameTimeToServerTime(float seconds) const;
    void FirstTapConfirm() { isWaitForTapBriffing = false; }
    void ReadyForHide(int index);
    bool AllReadyForHide() const;
    void PlayerWasDisconnected(int index);
    void LevelLoaded(int index);     // marks the driver as ready
    void DriverLost(int index);      // the client no longer responds: destroys its car at once
    void OnDisconnectedFromServer(); // returns to the garage, unless the player has already finished
    bool isInstantEndGameOnNetwork() const { return isInstantEndGame; }
    bool IsKnockOut(int killer, int victim) const;
    void CountReportedDeath(int killer, int victim); // reported by the victim's client; killer -1: an accident
    void SettleResult(Driver& driver);               // the server has confirmed the finish: kills and deaths are final

    // --- queries from cars and weapons
    bool IsRound() const override { return true; }
    bool CountsHits() const override { return true; }
    bool isTutorialRound() const override { return isTutorial; }
    bool IsPlay() const override { return gameState == GameState::Play; }
    bool HasBegun() const override { return gameState >= GameState::Play; }
    bool HasPlayed() const { return _localGamePlayTime > 0; } // also true during later kick-offs
    bool CarsDrive() const override;
    bool CarsLive() const override { return CarsDrive(); }
    bool IsLost(const Driver& driver) const override;

    // --- environment
    // Starts the camera flight over the level that lasts until the first tap.
    void InitWayFlyer(const std::vector<Vector3>& placesToSee, float pace = 1);
    std::string_view LevelVariant() const override;
    const Object* LightBeam() const override;
    const Object* ShadowQuad() const override;
    const Object& Barrel() const override;
    bool KnowsEnvironment() const override { return environmentInits; }
    EnvironmentSetting* Environment() const override { return environmentSetting.Get(); }
    std::string GetMapSprite() const;

protected:
    static constexpr float kBriffingTimeNormal = Dromvex::Gameplay::GameConfig::Round::Countdown / 1000.f; // seconds
    void OnCreated() override;
    void OnPaused(bool paused) override;
    void OnQuit() override;
    virtual void EquipCar(int index, CarScript& car); // upgrades, gear and paint
    virtual bool HasOpponents() const;                // online: false once all opponents have left
    void ShowFirstTime(PlayerScriptCariera::Tutorials lesson, std::string_view comics);
    const Driver& MyResult() const;   // the local player's result; their current state before the finish
    int GoldOfPlace(int place) const; // 0 is first
    int XPOfPlace(int place) const;
    void PlaySoundForPlayer(const char* sound) const;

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
    int _wonLootBox = -1, _recivedLootBox = -1, _trophiesGet = 0, _trophiesAtStake = 0;
};
