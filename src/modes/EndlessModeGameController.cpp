#include "modes/EndlessModeGameController.h"

#include "ai/AI_Endless.h"
#include "ai/AI_Tutorial.h"
#include "ai/Graph.h"
#include "app/Constants.h"
#include "app/ProfileStatistic.h"
#include "app/Screens.h"
#include "combat/BoosterManager.h"
#include "combat/DamagerRootNode.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/storage/Texts.h"
#include "modes/EndlessMap_Info.h"
#include "modes/EndlessModeSection.h"
#include "modes/Generator.h"
#include "modes/RoundHud.h"
#include "modes/StarSystemTasks.h"
#include "modes/TuckTrailer.h"
#include "profile/GlobalCalculator.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"
#include "vehicle/PlayerInputReciver.h"

static constexpr float RoadHealth = 200; // of each car on the delivery road

EndlessModeGameController* EndlessModeGameController::Instance()
{
    return dynamic_cast<EndlessModeGameController*>(GameMissionController::Instance());
}

static const EndlessMap_Info& Map()
{
    return dynamic_cast<const EndlessMap_Info&>(*MapInfo::instance());
}

// --------------------------------------------------------------------------------------------------------------- start
void EndlessModeGameController::InitTutorial()
{
    if (isTutorial)
        return PlayerScript::playerScript().Save();
    ShowFirstTime(PlayerScriptCariera::Tutorials::Delivery, "Tutorial_Delivery");
}

void EndlessModeGameController::StartGame()
{
    if (const Object* set = FindTemplate("DeliverySet"))
        Copy(*set);
    GameMissionController::StartGame();
    RoundHud::ShowMap(false);
    RoundHud::GiveControl(false);
    SetAutopilot(true);
    StartRoutine(WaitHidePreloader());
    checkpointsCount = Generator::instance->CheckpointsOfPlan();
}

Routine EndlessModeGameController::WaitHidePreloader()
{
    while (Screens::isPreloaderShowed())
        co_yield NextFrame();
    RoundHud::EndlessModStart();
}

void EndlessModeGameController::SetAutopilot(bool on)
{
    if (std::exchange(isAutopilot, on) == on)
        return;
    if (!TruckCarRespaun)
        SetGuide(on);
    else if (PlayerInputReciver::instance)
        PlayerInputReciver::instance->Autopilot(); // toggles it
}

void EndlessModeGameController::SetGuide(bool on)
{
    CarScript& car = *MyCar();
    if (PlayerInputReciver::instance)
        PlayerInputReciver::instance->SetOn(!on);
    car.myAi = nullptr;
    if (guide)
        guide->Destroy();
    if (!on)
        return;
    guide = NewObject("Guide");
    AI_Tutorial& bot = guide->Add<AI_Tutorial>();
    bot.behavior = AI_Tutorial::Autopilot;
    bot.botPlayerIndex = Me();
    car.myAi = bot;
    bot.InitBot();
}

void EndlessModeGameController::OnFrame()
{
    if (isAutopilot && briffingTime <= 0 && !finish)
    {
        SetAutopilot(false);
        RoundHud::GiveControl(true);
    }
    GameMissionController::OnFrame();
    if (gameState != GameState::Play)
        return;
    RoundHud::ShowTime(gamePlayeTime());
    FreeTruck();
}

// Respawns the truck if it is stuck or faces backwards, because its touch controls have no brake to reverse with.
void EndlessModeGameController::FreeTruck()
{
    constexpr float patience = 2.5f, still = 1.5f, turnedAway = 110; // seconds, m/s, degrees
    const Object& mine = truck()->Owner();
    const Graph& roads = *Generator::instance->Roads();
    const WayPoint* const near = roads.Point(roads.FindClosestPoint(mine.Position()));
    const bool isCaught = truck()->isAcceleration() && Length(truck()->cachedRigidBody()->Velocity()) < still;
    const bool isLost = isCaught || (near && AngleBetween(mine.Forward(), near->Owner().Forward()) > turnedAway);
    stuckTime = isLost && !fail ? stuckTime + Clock::FrameTime() : 0;
    if (stuckTime < patience)
        return;
    stuckTime = 0;
    RespawnCar(*truck());
}

const std::vector<Ref<Driver>>& EndlessModeGameController::GetRacers()
{
    racers.clear();
    if (Driver* mine = Me())
        racers.emplace_back(mine);
    return racers;
}

void EndlessModeGameController::OnRestartActions()
{
    GameMissionController::OnRestartActions();
    isAutopilot = finish = fail = timeControl = false;
    ClientDriverRegistration(Driver::CreateDriver(TruckCar()));
}

// ---------------------------------------------------------------------------------------------------------------- cars
void EndlessModeGameController::SpawnCar(int index, bool isFromNet)
{
    const Driver& driver = *players.at(std::size_t(index));
    if (driver.currentCar)
        return GameMissionController::SpawnCar(index, isFromNet);
    if (!TruckCarRespaun)
        return SpawnFirstCar(index);
    const Object& point = GetRespawnForPlayer(index);
    const auto spawn = [&](const char* model)
    { return Copy(Template(model), point.Position(), respawnRotation(point)).Get<CarScript>(); };
    CarScript* car;
    if (driver.carModel == -1)
        car = spawn("truck_0");
    else if (!taxiCar)
        taxiCar = car = spawn("endlessTaxi_0");
    else if (!burrelCar)
        burrelCar = car = spawn("endlessBurrel_0");
    else
        car = spawn("endlessFire_0");
    SetPlayerCurrentCarLocaly(index, *car);
    if (index == me)
    {
        car->GetRootNode()->undestracted = true;
        car->GetRootNode()->SetMaxHP(RoadHealth); // with 0 health, the truck couldn't ram other cars
    }
    PlayerInputReciver::CheckCarRespawn(*car, 0);
}

// In the practice round, all drivers have the same car in different colours.
void EndlessModeGameController::SpawnFirstCar(int index)
{
    players.at(std::size_t(index))->customization.usedColor = index;
    const ShopCar& model = Library::instance().shop_Cars.front();
    const Object& point = GetRespawnForPlayer(index);
    CarScript& car = *Copy(*model.cachedItem(), point.Position(), respawnRotation(point)).Get<CarScript>();
    car.carData = &model;
    SetPlayerCurrentCarLocaly(index, car);
    car.GetRootNode()->undestracted = index == me;
    PlayerInputReciver::CheckCarRespawn(car, 0);
}

void EndlessModeGameController::EquipCar(int index, CarScript& car)
{
    if (!TruckCarRespaun)
        return GameMissionController::EquipCar(index, car);
    const EndlessMap_Info& map = Map();
    if (index == me)
        return car.DirectCarParamSet(map.truckSpeed, map.truckPower, map.truckHandling);
    const CarCustomization& wears = taxiCar == &car ? map.taxiCust : burrelCar == &car ? map.burrelCust : map.fireCust;
    car.Owner().Get<CarCustomizer>()->SetCustomization(car.carData, wears, /*weapon*/ -1, burrelCar == &car);
}

void EndlessModeGameController::RebornExistedCar(int index, Vector3 position, Quaternion rotation, bool isFromNet)
{
    GameMissionController::RebornExistedCar(index, position, rotation, isFromNet);
    if (index == me && trailer)
        trailer->Respawn();
}

void EndlessModeGameController::RespawnCar(CarScript& car)
{
    const Driver* const driver = GetDriverByCar(&car);
    if (!driver)
        return;
    if (driver->index == me)
        return GameMissionController::RespawnCar(car);
    if (AI_Endless* bot = dynamic_cast<AI_Endless*>(car.myAi.Get()))
    {
        bot->ResetRope();
        bot->behavior = AI_Endless::Dead;
    }
    StartRoutine(DiseableBot(3, car));
}

Routine EndlessModeGameController::DiseableBot(float time, Ref<CarScript> car)
{
    if (car)
        car->GetRootNode()->LeaveDeathEffect();
    co_yield Seconds(time);
    if (gameState == GameState::EndGame || !car || !car->isDestroyed)
        co_return;
    car->NetRespawnSync(Up, NoTurn); // the position doesn't matter: Park hides the car
    car->CarReborn(/*withoutInvul=*/true);
    Park(*car);
}

void EndlessModeGameController::Park(CarScript& car)
{
    car.isDestroyed = true;
    car.Owner().SetActive(false);
}

// ---------------------------------------------------------------------------------------------------------------- road
void EndlessModeGameController::TruckGetCheckpoint(const EndlessModeSection& section)
{
    LogInfo(Owner().Name(), " get Checkpoint");
    Generator::instance->TruckEnterSection(section);
    if (&section != Generator::instance->Road().back()) // the road continues ahead
        BringBackCar();
}

float EndlessModeGameController::Progress() const
{
    const Driver* const driver = Me();
    return driver && checkpointsCount > 0 ? Clamp01(float(driver->lastCheckpoint) / float(checkpointsCount)) : 0;
}

std::vector<AI_Endless*> EndlessModeGameController::BotsOnRoad() const
{
    std::vector<AI_Endless*> bots;
    for (const auto& driver : players)
        if (const CarScript* car = driver->currentCar.Get(); car && car->Owner().IsActive() && !car->isDestroyed)
            if (auto* bot = dynamic_cast<AI_Endless*>(car->myAi.Get()))
                bots.push_back(bot);
    return bots;
}

bool EndlessModeGameController::checkBehavior(int code) const
{
    return std::ranges::any_of(BotsOnRoad(), [code](const AI_Endless* bot) { return bot->behavior == code; });
}

// Puts a random parked car back on the road, ahead of the truck and out of view.
void EndlessModeGameController::BringBackCar()
{
    constexpr int most = 4;
    constexpr float lane = 4;          // metres
    constexpr float untilFire = 0.25f; // fraction of the road without burning cars
    const std::vector<Ref<EndlessModeSection>>& road = Generator::instance->Road();
    if (!TruckCarRespaun || int(BotsOnRoad().size()) >= most || road.size() < 3)
        return;
    std::vector<CarScript*> parked;
    const bool isEasy = Progress() < untilFire;
    for (const auto& driver : players)
        if (CarScript* car = driver->currentCar.Get(); car && !car->Owner().IsActive() && driver->isAI)
            if (!isEasy || taxiCar == car || burrelCar == car)
                parked.push_back(car);
    const std::vector<Ref<WayPoint>>& way = road[2]->Way;
    if (!parked.empty() && way.size() > 1)
        RespawnNewCar(*parked[std::size_t(Dice::Int(0, int(parked.size())))], way[1]->Owner(),
                      lane * float(Dice::Int(-1, 2)));
}

void EndlessModeGameController::RespawnNewCar(CarScript& car, const Object& place, float aside)
{
    constexpr float speed = 10; // m/s
    car.Owner().SetActive(true);
    car.GetRootNode()->SetMaxHP(RoadHealth);
    car.CarReborn(/*withoutInvul=*/true);
    car.NetRespawnSync(place.ToWorld({aside, 0, 0}), place.Rotation());
    car.DropBodyRoll();
    car.cachedRigidBody()->SetVelocity(place.Forward() * speed);
    AI_Endless& bot = dynamic_cast<AI_Endless&>(*car.myAi);
    bot.behavior = taxiCar == &car ? AI_Endless::Taxi : burrelCar == &car ? AI_Endless::Barrels : AI_Endless::Burning;
    bot.Begin();
}

// ---------------------------------------------------------------------------------------------------------- power-ups
static Vector3 Aside(const Object& object, bool left)
{
    const Vector3 turn = object.Euler();
    return FromEuler(turn.x, turn.y, 0) * (left ? -Right : Right);
}

void EndlessModeGameController::Rage(CarScript& car, bool left)
{
    const float power = Constants::instance().RagePower;
    car.cachedRigidBody()->Add(Aside(car.Owner(), left) * power, Push::Velocity);
    if (!trailer)
        return;
    Body& body = trailer->cachedRigidbody();
    body.AddAt(Aside(trailer->Owner(), left) * (power * 1.2f), trailer->Owner().ToWorld(body.MassCenter()),
               Push::Velocity);
}

void EndlessModeGameController::BlowHorn(CarScript& car)
{
    if (car.localAudio)
        car.localAudio->Say("car_horn");
    StopAllBot();
}

void EndlessModeGameController::StopAllBot()
{
    for (AI_Endless* bot : BotsOnRoad())
        bot->ResetRope();
}

// ------------------------------------------------------------------------------------------------------------- trailer
void EndlessModeGameController::SetTruckTrailer(TuckTrailer* towed)
{
    trailer = towed;
    if (trailer)
        trailer->onExplode.Add(this, &EndlessModeGameController::DeliveryDeath);
}

float EndlessModeGameController::currentTemperature() const
{
    return trailer ? trailer->temperature() : 0;
}

void EndlessModeGameController::HeatTrailer()
{
    if (!trailer || fail || finish)
        return;
    trailer->Heat();
    Message(Texts::Get("ID_message_Delivery_Fire"), 0, "heat");
}

void EndlessModeGameController::Arrive()
{
    if (fail || std::exchange(finish, true))
        return;
    SetOnGame(false); // leaving no longer costs trophies
    if (trailer)
        trailer->StopRoutines();
}

// Takes away the controls and the HUD, including the pause button.
static void ClearScreen()
{
    RoundHud::GiveControl(false);
    RoundHud::CloseWindows();
    RoundHud::Hide();
}

void EndlessModeGameController::DriveHome()
{
    Arrive();
    for (const auto& driver : players)
        if (driver->isAI && driver->currentCar) // otherwise the truck could respawn on top of another car
            Park(*driver->currentCar);
    const float speed = Length(truck()->cachedRigidBody()->Velocity());
    RespawnCar(*truck()); // puts truck and trailer straight in front of the gate
    for (Body* body : {truck()->cachedRigidBody(), trailer ? &trailer->cachedRigidbody() : nullptr})
        if (body)
            body->SetVelocity(truck()->Owner().Forward() * speed);
    ClearScreen();
    SetAutopilot(true);
}

void EndlessModeGameController::DeliveryDeath()
{
    if (std::exchange(fail, true))
        return;
    LogInfo("<color=red>DELIVERY FAIL</color>");
    StartRoutine(Explode());
}

Routine EndlessModeGameController::Explode()
{
    constexpr float seen = 1.8f, slow = 3; // seconds until the results appear; m/s at which to release the brake
    trailer->Explode(trailerBlast.Get());
    CameraCar::Shake(true);
    ClearScreen();
    if (PlayerInputReciver::instance)
        PlayerInputReciver::instance->SetOn(false);
    truck()->SetAcceleration(false, true);
    for (const double end = Clock::Now() + double(seen); Clock::Now() < end; co_yield NextFrame())
        if (Dot(truck()->cachedRigidBody()->Velocity(), truck()->Owner().Forward()) < slow)
            truck()->SetAcceleration(false, false); // the brake lags, and the truck would reverse into the flames
    EndGameActions();
}

// ------------------------------------------------------------------------------------------------------------- results
void EndlessModeGameController::ShowEndWindow()
{
    GameMissionController::ShowEndWindow();
    if (trailer && !truck()->Owner().IsActive()) // the truck has driven into the depot
        trailer->Owner().SetActive(false);
    gameState = GameState::EndGame;
    finish = true;
    RoundHud::GiveControl(false);
    RoundHud::ShowDelivery(fail);
}

int EndlessModeGameController::GetMapRecord() const
{
    const int record = Truncate(currentTemperature() * 1000);
    LogInfo("Delivery Record: ", record);
    return record;
}

int EndlessModeGameController::GetMyFinishPosition() const
{
    constexpr int failed = 5;
    const int heat = GetMapRecord();
    return fail ? failed : heat <= 300 ? 0 : heat <= 700 ? 1 : 2;
}

void EndlessModeGameController::ReciveRewards()
{
    LogInfo(">> Delivery Recive Reward");
    PlayerScript& player = PlayerScript::playerScript();
    player.winSubContract = false;
    resultPlayers.push_back(std::make_unique<Driver>(Me()->udid));
    resultPlayers.back()->CopyDriver(*Me());
    if (trailer)
        trailer->StopRoutines();
    if (contractIndex() >= 0)
    {
        player.SetContractMapComplete(contractIndex(), subContractIndex(), cupIndex(), GetMyFinishPosition());
        isCompleteContractAtFinish = true;
    }
    ProfileStatistic::AddStatisticForKey("ID_Delivery_Welcome_Pop_up", 1);
    MissionManager& missions = MissionManager::instance();
    missions.AddEventAction("FinishDelivery", 1);
    if (!fail)
    {
        constexpr int noPlace = 1000;
        player.SetNewMapRecord(recordName(), std::min(-1, -GetMapRecord()), noPlace); // 0 means no record
    }
    LogInfo("Delivery is Fail? ", fail, '\t', 1 - currentTemperature());
    if (fail)
        LogInfo("DELIVERY FAILED!");
    else
        missions.SetEventAction(MissionManager::kDelivered, 1 - currentTemperature());
    ReciveRewardsOnlyItems();
}

int EndlessModeGameController::GetRewardGold() const
{
    if (fail)
        return 0;
    const float money = float(rewardMoney), cool = 1 - currentTemperature();
    const int gold = GlobalCalculator::GetGoodMoneyCostFor10(money * 0.33f + money * 0.67f * cool);
    return BoosterManager::IsBoosterEnabled(BoosterType::rewards)
               ? Truncate(float(gold) * BoosterManager::GetBoosterValue(BoosterType::rewards))
               : gold;
}

int EndlessModeGameController::GetRewardGoldBonus() const
{
    return Truncate(float(rewardMoney) * 0.33f * (1 - currentTemperature()) + float(GoldBonusSoFar()));
}

int EndlessModeGameController::GetRewardXP() const
{
    return fail ? 0 : Truncate(((1 - currentTemperature()) * 0.67f + 0.33f) * float(rewardXP));
}

int EndlessModeGameController::GetRewardXPBonus() const
{
    return Truncate(MyResult().scores);
}

// -------------------------------------------------------------------------------------------------------- presentation
std::string EndlessModeGameController::GetModeName() const
{
    return Texts::Get("ID_mode_Delivery", "MainMenu");
}

std::string EndlessModeGameController::GetModeDescription() const
{
    return Texts::Get("ID_Hint_Delivery_Mode");
}

std::string EndlessModeGameController::GetRecordText(int record) const
{
    if (!record)
        return Texts::Get("ID_ui_no_record", "ui");
    return Join(Texts::Get("ID_record_Delivery"), "\n<b>", Texts::Get("ID_ui_heat", "ui"), " ",
                RoundHalfEven(float(record) / 10), "%</b>");
}

int EndlessModeGameController::StarColumn() const
{
    return int(StarSystemTasks::GameType::Delivery);
}

DESCRIBE(EndlessModeGameController, GameMissionController, TruckCarRespaun, FireForAiPrefab, trailerBlast);
