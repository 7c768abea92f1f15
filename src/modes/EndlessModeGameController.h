#pragma once
#include "modes/GameMissionController.h"

class AI_Endless;
class EndlessModeSection;
class TuckTrailer;

// The delivery: the player drives a truck with a hot trailer along a road that is laid ahead of him. Water cools the
// trailer, fire and explosions heat it; too hot, it explodes, and the cooler it comes in, the better the place and the
// pay. Others are on the road too, parked until a new piece of it brings them back ahead of the truck.
class EndlessModeGameController : public GameMissionController
{
public:
    static EndlessModeGameController* Instance(); // none in rounds of other modes
    CarScript* truck() const { return MyCar(); }
    Ref<TuckTrailer> trailer;
    void SetTruckTrailer(TuckTrailer* towed);
    float currentTemperature() const; // 0 to 1
    float Progress() const;           // share of the way

    // --- the road
    void TruckGetCheckpoint(const EndlessModeSection& section);
    void DeliveryDeath(); // the trailer explodes
    void Arrive();        // from now on no fire counts
    void DriveHome();     // the truck finds the last metres alone

    // --- who else is on it
    void Park(CarScript& car); // out of play, until a new piece of the road brings it back
    void RespawnNewCar(CarScript& car, const Object& place, float aside); // metres
    std::vector<AI_Endless*> BotsOnRoad() const;
    bool checkBehavior(int code) const; // one of them has this part, an AI_Endless::Behavior

    // --- the mode
    std::string GetModeName() const override;
    std::string GetModeDescription() const override;
    std::string GetModeIcon() const override { return "truck"; }
    std::string GetRecordText(int record) const override;
    int StarColumn() const override;
    bool TruckCar() const override { return TruckCarRespaun; }
    bool BriffingDrive() const override { return !isWaitForTapBriffing; } // as soon as it counts down
    bool WeaponsWaitAtStart() const override { return false; }
    bool GivesControlAtOnce() const override { return false; }
    bool Reborned() const override { return false; }
    bool SetName() const override { return false; }
    bool RespaunAfter() const override { return isTutorial; }
    bool IsDeliveryWay() const override { return true; }
    bool GasByItself() const override { return true; }
    bool CanBrake() const override { return !TruckCarRespaun; }
    bool CarsCarryWeapons() const override { return !TruckCarRespaun; }
    bool SpawnProtects() const override { return false; }
    bool FallCountsAsRam() const override { return true; }
    bool WrecksAreSolid() const override { return false; }
    bool TakesPowerUps(const CarScript& car) const override { return truck() == &car; }

    void Rage(CarScript& car, bool left) override;
    void BlowHorn(CarScript& car) override;
    void StopAllBot(); // they let go of the truck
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
    bool IsOver() const override { return (finish || fail) && TruckCarRespaun; } // before it is shown, too
    void ReciveRewards() override;
    void ShowEndWindow() override;
    int GetRewardGold() const override;
    int GetRewardGoldBonus() const override;
    int GoldBonusSoFar() const override { return 10 * MyResult().LvlKill; } // the rest is for a load that arrives cool
    int GetRewardXP() const override;
    int GetRewardXPBonus() const override;
    std::string CustomReplayHeader() const override { return "Delivery replay"; }

    bool TruckCarRespaun = true; // else nothing has to be delivered: a newcomer drives a car along the road
    Ref<Object> FireForAiPrefab; // template: the flames that a burning car trails
    Ref<Object> trailerBlast;    // template: how the trailer ends
    bool fail = false;           // it has exploded

private:
    void SpawnFirstCar(int index);
    void DressCar(int index, CarScript& car) override;
    Routine WaitHidePreloader();
    void SwitchAutopilot();
    void GiveGuide();
    void FreeTruck();
    void BringBackCar();
    Routine DiseableBot(float time, Ref<CarScript> car);
    Routine Explode();

    Ref<CarScript> taxiCar, burrelCar;
    std::vector<Ref<Driver>> racers; // the player alone
    int checkpointsCount = 0;        // of the planned pieces
    float lost = 0;                  // seconds that the truck has stood, or gone the wrong way
    bool isAutopilot = false;        // drives the truck during the countdown
    Ref<Object> guide;               // drives the newcomer's car as long
    bool finish = false;             // delivered, or the results are shown
};
