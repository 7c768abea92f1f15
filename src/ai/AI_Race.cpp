#include "ai/AI_Race.h"

#include "ai/Graph.h"
#include "engine/core/Clock.h"
#include "engine/maths/Dice.h"
#include "modes/RaceMissionController.h"
#include "vehicle/CarScript.h"

void AI_Race::InitBot()
{
    shootPlayerIgnoreCountMax = 3;
    AI_Deathmatch::InitBot();
}

void AI_Race::OnFrame()
{
    if (!graph)
        CheckGraph();
    if (!missionController)
    {
        missionController = GameMissionController::Instance();
        return;
    }
    using State = GameMissionController::GameState;
    const State state = missionController->gameState; // cars drive on after the end of the race
    const CarScript* mine = state == State::Briffing || state == State::Pause ? nullptr : car();
    if (mine && !mine->isDestroyed)
        Drive(/*withStart*/ true);
}

void AI_Race::Drive(bool withStart)
{
    const float time = Clock::FrameTime() * Clock::Scale();
    dumping -= time;
    onStartDumpTime -= time;
    isStarting = withStart && onStartDumpTime > 0;
    if (Stuck() || WalkAway())
        return;
    WalkProblemsTest();
    LookAround();
    car()->AImaxSpeedLimit = personalSpeedChange * ease;
    RunByWay();
    CheckAbilitysUse();
}

// -------------------------------------------------------------------------------------------------------------- speed
void AI_Race::CheckSituation()
{
    personalSpeedChange = ChooseSpeed();
    CheckWayEnd();
}

float AI_Race::ChooseSpeed()
{
    constexpr float near = 50; // metres
    if (isStarting)
        return std::max(0.5f, botFavoriteSpeedMin - 0.08f * float(botPlayerIndex->index));

    const GameMissionController* round = missionController.Get();
    const CarScript* player = round ? round->MyCar() : nullptr;
    if (player && LengthSquared(player->Owner().Position() - car()->Owner().Position()) < near * near)
        return botFavoriteSpeedMin;

    if (isTimeToChangeSpeed-- > 0)
        return personalSpeedChange;
    isTimeToChangeSpeed = Dice::Int(1, 5);
    const auto* race = dynamic_cast<const RaceMissionController*>(round);
    const int place = race && botPlayerIndex ? std::max(1, race->GetDriverPos(*botPlayerIndex)) : 1;
    return botFavoriteSpeedMin * (1.1f - 0.05f * float(place));
}

std::vector<Ref<Driver>> AI_Race::GetRacers()
{
    return missionController ? missionController->GetRacers() : std::vector<Ref<Driver>>();
}

// -------------------------------------------------------------------------------------------------------------- route
void AI_Race::CheckWayEnd()
{
    if (WayError())
        PlanAnywhere();
}

Vector3 AI_Race::Passing(const WayPoint& point) const
{
    const Vector3 middle = AI_Deathmatch::Passing(point);
    const auto* race = dynamic_cast<const RaceMissionController*>(missionController.Get());
    const Driver* const player = race ? race->Me() : nullptr;
    if (!player || !botPlayerIndex || botPlayerIndex == player || isStarting)
        return middle;
    const CarScript *const mine = botPlayerIndex->currentCar.Get(), *const playersCar = player->currentCar.Get();
    if (!mine || !playersCar)
        return middle;
    const float gap = Distance(mine->Owner().Position(), playersCar->Owner().Position());
    const Vector3 inside = graph->Inside(point.myIndex) * BotTable::instance().raceLineOfGap.At(gap);
    return race->GetDriverPos(*botPlayerIndex) > race->GetDriverPos(*player) ? middle + inside : middle - inside;
}

// Checks a square that is about as wide as the road, not the distance to the point.
bool AI_Race::IsCatchWayPoint(const Object& car, const WayPoint& point) const
{
    constexpr float half = 10;
    const Vector3 place = point.Owner().ToLocal(car.Position());
    return std::abs(place.x) < half && std::abs(place.z) < half;
}

DESCRIBE(AI_Race, AI_Deathmatch, onStartDumpTime);
