#pragma once
#include "modes/GameMissionController.h"

class Graph;
class RespawnPoint;
class TreasureHuntItem;

// The treasure hunt: one treasure at a time falls from the sky, and whoever brings it to the place that is lit has a
// point. A ram takes it away. When the clock has run out, the treasure that is still about ends the round.
class TreasureHuntGameController : public GameMissionController
{
public:
    static TreasureHuntGameController* Instance(); // none in rounds of other modes
    Ref<TreasureHuntItem> treasure;                // the level's only one
    Ref<Graph> graph;                              // its roads

    // --- the level's places; each of them adds itself
    void AddHuntDropPlace(TreasureHuntDropPlace& place);
    void AddTreausreRespawnPoint(RespawnPoint& point);
    const std::vector<Ref<TreasureHuntDropPlace>>& GetDropPlaces() const { return dropPlaces; }
    int GetIndexOfDropPlace(const TreasureHuntDropPlace* place) const; // or -1
    bool FallsAt(Vector3 place) const;                                 // a treasure, in this level
    int GetCurrentDropPlace() const { return currentDropPlace; }
    void SetCurrentDropPlace(int place) { currentDropPlace = place; }
    TreasureHuntDropPlace* CurrentDropPlace() const override;
    void HideAllDropPlaces();

    // --- the way of a treasure
    void RespawnTreasure();                 // the next one falls
    void ShowTreasureRespawnPoint();        // meanwhile everybody's weapons are loaded
    void ChooseDropPlace(int respawnPoint); // it lies there now
    void CarCatchedTreasure(CarScript& car, int dropPlace, bool isFromNet);
    void CarCollectTreasure(CarScript& car); // it is home
    void FreezeMeteorChange();               // for a moment nobody can take it away
    static bool IsOnMeteorFreez();
    std::optional<Vector3> Aim(const CarScript& car) const override;
    bool CarriesTreasure(const CarScript& car) const override;
    void DropTreasure(Vector3 place) override;
    Vector3 OnRoad(Vector3 place) const override;
    void TryToChange(Driver& from, Driver& to) override;

    // --- the order: deliveries, then knock-outs, then fewer deaths
    bool AmoreB(const Driver& a, const Driver& b) const;
    int GetDriverPos(const Driver& driver); // from 1

    const CarScript* LeadingCar() override; // none before the first delivery
    std::string_view NameIcon(const CarScript& car) const override;

    ::GameType GameType() const override { return ::GameType::hunt; }
    bool isTreasureHunt() const override { return true; }
    std::string GetModeName() const override;
    std::string GetModeDescription() const override;
    std::string GetModeIcon() const override { return "chest"; }
    std::string GetRecordText(int record) const override;
    int StarColumn() const override { return 1; }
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
    int GetMapRecord() const override; // treasures
    void ShowEndWindow() override;
    std::string ResultWindow() const override { return "EndHunt"; }
    void ReciveRewards() override;
    int GetRewardGoldBonus() const override;
    std::string CustomReplayHeader() const override;
    std::map<std::string, std::string> GetReplayMetadata() const override;

private:
    Routine DelaySpawn(float respTime);
    void LookForTreasure();
    float missingFor = 0; // seconds, online
    Routine FreezChange();
    void ShowClock();
    void ShowPlace();
    void EveryoneFinishes();
    Routine ShowFinish();

    std::vector<Ref<RespawnPoint>> treasureRespawnPoints; // by their pos
    std::vector<Ref<TreasureHuntDropPlace>> dropPlaces;   // devices know a place by its index here
    std::vector<Ref<Driver>> racers;                      // as sorted last
    std::vector<Ref<Object>> sortedRespawns;              // start places, mixed for this round
    int currentDropPlace = 0;
    int lastRespId = 0; // the first treasure never falls in the middle
    RoutineHandle freez;
    bool _lastMeteor = false;   // it has been announced
    bool _isCanEndGame = false; // the last treasure is home
};
