#pragma once
#include "modes/GameMissionController.h"

class Graph;
class RespawnPoint;
class TreasureHuntItem;

// The treasure hunt: one treasure at a time falls from the sky. Bringing it to the lit delivery place scores a point;
// ramming the carrier takes it away. When the clock has run out, the next delivery ends the round.
class TreasureHuntGameController : public GameMissionController
{
public:
    static TreasureHuntGameController* Instance(); // null in other modes
    Ref<TreasureHuntItem> treasure;
    Ref<Graph> graph; // the level's roads

    // --- places; each one registers itself
    void AddHuntDropPlace(TreasureHuntDropPlace& place);
    void AddTreausreRespawnPoint(RespawnPoint& point);
    const std::vector<Ref<TreasureHuntDropPlace>>& GetDropPlaces() const { return dropPlaces; }
    int GetIndexOfDropPlace(const TreasureHuntDropPlace* place) const; // or -1
    bool FallsAt(Vector3 place) const;                                 // true if treasures can land here
    int GetCurrentDropPlace() const { return currentDropPlace; }
    void SetCurrentDropPlace(int place) { currentDropPlace = place; }
    TreasureHuntDropPlace* CurrentDropPlace() const override;
    void HideAllDropPlaces();

    // --- treasure, in calling order
    void RespawnTreasure();                 // drops the next one
    void ShowTreasureRespawnPoint();        // recharges all power-ups; called when the treasure begins to fall
    void ChooseDropPlace(int respawnPoint); // called when the treasure has landed there
    void CarCatchedTreasure(CarScript& car, int dropPlace, bool isFromNet);
    void CarCollectTreasure(CarScript& car); // the treasure has been delivered
    void FreezeMeteorChange();               // for a moment, rams don't take the treasure away
    static bool IsOnMeteorFreez();
    std::optional<Vector3> Aim(const CarScript& car) const override;
    bool CarriesTreasure(const CarScript& car) const override;
    void DropTreasure(Vector3 place) override;
    Vector3 OnRoad(Vector3 place) const override;
    void TryToChange(Driver& from, Driver& to) override;

    // --- ranking: deliveries, then kills, then fewest deaths
    bool AmoreB(const Driver& a, const Driver& b) const;
    int GetDriverPos(const Driver& driver); // 1 is first

    const CarScript* LeadingCar() override; // null before the first delivery
    std::string_view NameIcon(const CarScript& car) override;

    ::GameType GameType() const override { return ::GameType::hunt; }
    bool isTreasureHunt() const override { return true; }
    std::string GetModeName() const override;
    std::string GetModeDescription() const override;
    std::string GetModeIcon() const override { return "chest"; }
    std::string GetRecordText(int record) const override;
    int StarColumn() const override;
    bool IsEndOfGameCondition() const override;
    void CompileLevel() override;
    void StartGame() override;
    void InitTutorial() override;
    void OnStartGame() override;
    void OnFrame() override;
    void OnRestartActions() override;
    const Object& GetRespawnForPlayer(int index) override;
    Quaternion respawnRotation(const Object& point) const override;
    void DriverKillDriver(int killer, int victim, DamageType type, float eventTime, bool isFromNet) override;
    void SortRacers() override;
    const std::vector<Ref<Driver>>& GetRacers() override;
    Driver& ApplyFinishGameValue(Driver& driver, float deliveries) override;
    void SortResults() override;
    int GetMyFinishPosition() const override { return MyPlaceInResults(); }
    bool IsCompleteContract() const override { return GetMyFinishPosition() < 3; }
    int GetMapRecord() const override; // number of deliveries
    void ShowEndWindow() override;
    std::string ResultWindow() const override { return "EndHunt"; }
    void ReciveRewards() override;
    int GetRewardGoldBonus() const override;
    std::string CustomReplayHeader() const override;
    std::map<std::string, std::string> GetReplayMetadata() const override;

private:
    Routine DelaySpawn(float respTime);
    void RespawnMissingTreasure();
    float missingFor = 0; // online: seconds without any treasure
    Routine FreezChange();
    void ShowClock();
    void ShowPlace();
    void EveryoneFinishes();
    Routine ShowFinish();

    std::vector<Ref<RespawnPoint>> treasureRespawnPoints; // sorted by pos
    std::vector<Ref<TreasureHuntDropPlace>> dropPlaces;   // clients refer to a place by its index here
    std::vector<Ref<Driver>> racers;                      // as last sorted
    std::vector<Ref<Object>> sortedRespawns;              // spawn points, shuffled for this round
    int currentDropPlace = 0;
    int lastRespId = 0; // 0 is the middle of the arena: the first treasure always lands elsewhere
    RoutineHandle freez;
    bool _lastMeteor = false;   // the last treasure has been announced
    bool _isCanEndGame = false; // offline: the last treasure has been delivered
};
