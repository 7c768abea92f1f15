#include "round/Driver.h"

#include "app/Constants.h"
#include "combat/PowerUpsManager.h"
#include "engine/maths/Dice.h"
#include "profile/DriverData.h"
#include "profile/PlayerScript.h"
#include "profile/TestDriveOffer.h"
#include "round/DriverPower.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"

Driver::Driver(std::string udid) : udid(std::move(udid)) {}

Driver::Driver(std::string udid, const DriverData& brings)
    : index(-1), name(brings.name), udid(std::move(udid)), carModel(brings.carModel),
      customization(brings.customization),
      powerups(std::make_unique<PowerUpsManager>(brings.fireWeapIndex, brings.dropWeapIndex, brings.buffWeapIndex,
                                                 brings.fireWeapLvl, brings.dropWeapLvl, brings.buffWeapLvl, *this))
{
    UpdatePerkList();
}

Driver::~Driver() = default;

std::unique_ptr<Driver> Driver::CreateDriver(bool truck)
{
    return std::make_unique<Driver>(PlayerScript::ID(), DriverData::OfPlayer(truck));
}

std::unique_ptr<Driver> Driver::CreateTestDriver()
{
    PlayerScript& player = PlayerScript::playerScript();
    DriverData driver = DriverData::OfPlayer();
    driver.carModel = player.testCarIndex;
    driver.customization = CarCustomization(player.testCustomization, player.testCarIndex);
    player.testDrive = false;
    TestDriveOffer::Begin(player.testCarIndex, player.testCustomization);
    player.data.NeedShowCar();
    return std::make_unique<Driver>(PlayerScript::ID(), driver);
}

bool Driver::IsHero() const
{
    return RoundView::Now().IsLastDamagerMe(index);
}

void Driver::UpdatePerkList()
{
    customization.UpdatePerkList(carModel);
}

int Driver::generatedPower() const
{
    if (__generatedPower < 0)
        __generatedPower = DriverPower::GetDriverCost(*this);
    return __generatedPower;
}

int Driver::materialsForKillCount() const
{
    return Truncate(std::max(1.f, GetMaterialsCountForKill(float(generatedPower())) + Dice::Float()));
}

float Driver::GetMaterialsCountForKill(float power)
{
    const float most = float(Constants::instance().kMaterialsForKillAtBigLvl);
    const float t = (Clamp(power, 30, 400) - 30) / 370;
    return t * (Clamp(1 + (most - 1) / 370 * (power - 30), 0, most) - 1) + 1;
}

int Driver::netPlayerID() const
{
    return netPlayer ? netPlayer->networkID : _multiplayerID;
}

int Driver::CompareTo(const Driver* other) const
{
    if (!other || scores > other->scores)
        return -1;
    return scores < other->scores ? 1 : 0;
}

void Driver::CopyDriver(const Driver& from)
{
    index = from.index, name = from.name, isAI = from.isAI;
    carModel = from.carModel, customization = from.customization, currentCar = from.currentCar;
    scores = from.scores, laps = from.laps, lastCheckpoint = from.lastCheckpoint, endRaceTime = from.endRaceTime;
    DNF = from.DNF;
    LvlDeath = from.LvlDeath, LvlKill = from.LvlKill, LvlKillScore = from.LvlKillScore;
    if (from.finalTally)
        LvlDeath = from.finalTally->deaths, LvlKill = from.finalTally->kills;
    multikilCount = from.multikilCount, lastKillTime = from.lastKillTime;
    ready = from.ready, readyForStart = from.readyForStart, readyForHide = from.readyForHide;
}

void Driver::ClearRaceStats()
{
    scores = 0, laps = -1, lastCheckpoint = -1, lastCheckpointTime = -1000, goals = 0;
    DNF = false;
    LvlDeath = 0, LvlKill = 0, LvlKillScore = 0, multikilCount = 0, lastKillTime = 0;
    ready = false, readyForStart = false, readyForHide = false;
    if (powerups)
        powerups->ClearPowerUps(*this);
}
