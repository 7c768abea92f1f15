#pragma once
#include "modes/GameMissionController.h"

class AI_Endless;
class EndlessModeSection;
class TuckTrailer;

// The delivery mode: the player drives a truck with a trailer along a road that is built ahead of it. Water cools
// the trailer, fire and explosions heat it until it explodes. The cooler it arrives, the better the place and the pay.
// Other cars are parked when out of play. At checkpoints, one of them can return to the road ahead of the truck.
class EndlessModeGameController : public GameMissionController
{
public:
    static EndlessModeGameController* Instance(); // null in other modes
    CarScript* truck() const { return MyCar(); }
    Ref<TuckTrailer> trailer;
    void SetTruckTrailer(TuckTrailer* towed);
    float currentTemperature() const; // 0 to 1
    float Progress() const;           // 0 to 1

    // --- road
    void TruckGetCheckpoint(const EndlessModeSection& section);
    void DeliveryDeath(); // the trailer explodes
    void Arrive();        // from now on, nothing heats the trailer
    void DriveHome();     // the truck drives the last metres by itself

    // --- other cars
    void Park(CarScript& car); // hides the car; it can return when the truck reaches a checkpoint
    void RespawnNewCar(CarScript& car, const Object& place, float aside); // aside: metres
    std::vector<AI_Endless*> BotsOnRoad() const;
    bool checkBehavior(int code) const; // true if a car on the road has this AI_Endless::Behavior

    // --- overrides
    std::string GetModeName() const override;
    std::string GetModeDescription() const override;
    std::string GetModeIcon() const override { return "truck"; }
    std::string GetRecordText(int record) const override;
    int StarColumn() const override;
    bool TruckCar() const override { return TruckCarRespaun; }
    bool BriffingDrive() const override { return !isWaitForTapBriffing; } // true once the countdown has started
    bool WeaponsWaitAtStart() const override { return false; }
    bool GivesControlAtOnce() const override { return false; }
    bool Reborned() const override { return false; }
    bool SetName() const override { return false; }
    bool RespaunAfter() const override { return isTutorial; }
    bool IsDeliveryWay() const override { return true; }
    bool HasAutoThrottle() const override { return true; }
    bool CanBrake() const override { return !TruckCarRespaun; }
    bool CarsCarryWeapons() const override { return !TruckCarRespaun; }
    bool SpawnProtects() const override { return false; }
    bool FallCountsAsRam() const override { return true; }
    bool WrecksAreSolid() const override { return false; }
    bool TakesPowerUps(const CarScript& car) const override { return truck() == &car; }

    void Rage(CarScript& car, bool left) override;
    void BlowHorn(CarScript& car) override;
    void StopAllBot(); // keeps bots from ramming the truck for a while
    void HeatTrailer() override;

    void InitTutorial() override;
    void StartGame() override;
    void OnFrame() override;
    const std::vector<Ref<Driver>>& GetRacers() override;
    void SpawnCar(int index, bool isFromNet) override;
    void RespawnCar(CarScript& car) override;
    void RebornExistedCar(int index, Vector3 position, Quaternion rotation, bool isFromNet) override;
    void OnRestartActions() override;

    bool IsCompleteContract() const override { return !subContractCondition() || !fail; }
    int GetMapRecord() const override;
    int GetMyFinishPosition() const override;
    bool IsOver() const override { return (finish || fail) && TruckCarRespaun; } // even before the results are shown
    void ReciveRewards() override;
    void ShowEndWindow() override;
    int GetRewardGold() const override;
    int GetRewardGoldBonus() const override;
    // Excludes the part of the bonus that depends on the trailer's temperature on arrival.
    int GoldBonusSoFar() const override { return 10 * MyResult().LvlKill; }
    int GetRewardXP() const override;
    int GetRewardXPBonus() const override;
    std::string CustomReplayHeader() const override { return "Delivery replay"; }

    bool TruckCarRespaun = true; // false in the practice round: the player drives a car and delivers nothing
    Ref<Object> FireForAiPrefab; // template: flames behind a burning car
    Ref<Object> trailerBlast;    // template: explosion of the trailer
    bool fail = false;           // the trailer has exploded

private:
    void SpawnFirstCar(int index);
    void EquipCar(int index, CarScript& car) override;
    Routine WaitHidePreloader();
    void SetAutopilot(bool on);
    void SetGuide(bool on);
    void FreeTruck();
    void BringBackCar();
    Routine DiseableBot(float time, Ref<CarScript> car);
    Routine Explode();

    Ref<CarScript> taxiCar, burrelCar;
    std::vector<Ref<Driver>> racers; // only the player
    int checkpointsCount = 0;        // on the planned sections
    float stuckTime = 0;             // seconds that the truck has been stuck or facing backwards
    bool isAutopilot = false;        // before the green light and at the depot
    Ref<Object> guide;               // practice round: bot that drives the player's car until the green light
    bool finish = false;             // the truck has arrived, or the results are shown
};
