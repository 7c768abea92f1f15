// Kills, kill chains and the score of the round.
#include "app/Constants.h"
#include "combat/BoosterManager.h"
#include "combat/Damage.h"
#include "combat/ObjectCache.h"
#include "combat/ScoreTitle.h"
#include "engine/core/Clock.h"
#include "engine/storage/Texts.h"
#include "modes/GameMissionController.h"
#include "modes/RoundHud.h"
#include "profile/MissionManager.h"
#include "vehicle/CarScript.h"

namespace
{
struct KillReward
{
    std::array<const char*, 2> events{}; // for missions
    const char* message = nullptr;       // null: no toast and no score
    int factor = 0;                      // multiplied by the victim's power
};

KillReward RewardFor(DamageType type)
{
    using Missions = MissionManager;
    switch (type)
    {
    case DamageType::car:
        return {{Missions::kKillRam}, "ID_message_Ram_kill", 2};
    case DamageType::rocket:
        return {{Missions::kKillFireWeapon, Missions::kKillRocket}, "ID_message_Rocket_kill", 1};
    case DamageType::tesla:
        return {{Missions::kKillFireWeapon, Missions::kKillTesla}, "ID_message_Tesla_kill", 1};
    case DamageType::gatling:
        return {{Missions::kKillFireWeapon, Missions::kKillGatling}, "ID_message_Gatling_kill", 1};
    case DamageType::mine:
        return {{Missions::kKillDropWeapon, Missions::kKillMine}, "ID_message_Mine_kill", 1};
    case DamageType::splash:
        return {{Missions::kKillDropWeapon, Missions::kKillM15}, "ID_message_Splash_kill", 1};
    case DamageType::emp:
        return {{Missions::kKillDropWeapon, Missions::kKillEMP}, "ID_message_EMPMine_kill", 1};
    case DamageType::barrel:
        return {{Missions::kKillBarrel}, "ID_message_Barell_kill", 2};
    case DamageType::deepDeath:
    case DamageType::waterDeath:
        return {{Missions::kKillFall}, "ID_message_Deep_death", 4};
    case DamageType::meteorit:
        break;
    }
    return {};
}

// The longer the chain, the sooner the next kill must follow.
constexpr std::array chainWindows = {3.f, 2.f, 1.5f, 1.f, 0.5f}; // seconds
constexpr std::array chainScores = {100, 200, 400, 800, 1600};
}

// Killing yourself or a team member doesn't count.
bool GameMissionController::IsKnockOut(int killer, int victim) const
{
    const Driver *winner = Player(killer), *loser = Player(victim);
    return winner && loser && winner != loser && !(HasTeams() && winner->teamIndex == loser->teamIndex);
}

void GameMissionController::DriverKillDriver(int killer, int victim, DamageType type, float, bool)
{
    const Driver& loser = *players.at(std::size_t(victim));
    Driver& winner = *players.at(std::size_t(killer));
    if (IsKnockOut(killer, victim))
    {
        const int power = loser.generatedPower();
        winner.LvlKill += 1;
        winner.LvlKillScore += power;
        if (BoosterManager::IsBoosterEnabled(BoosterType::rewards))
            winner.LvlKillScore += RoundHalfEven(BoosterManager::GetBoosterValue(BoosterType::rewards) * float(power));
        KillMessageIfNeeded(type, killer, power);
    }
    if (gameState == GameState::Play)
        RoundHud::ShowKill(killer == victim ? nullptr : &winner, loser, type);
}

void GameMissionController::KillMessageIfNeeded(DamageType type, int killer, int power)
{
    if (killer != me)
        return;
    MissionManager& missions = MissionManager::instance();
    KillReward reward = RewardFor(type);
    if (!IsDeliveryWay())
    {
        missions.AddEventAction(MissionManager::kKillCars, 1);
        AddMultiFrag(killer);
    }
    else if (type == DamageType::car)
        reward = {{MissionManager::kKillSmash}};
    for (const char* event : reward.events)
        if (event)
            missions.AddEventAction(event, 1);
    if (reward.message)
        Message(Texts::Get(reward.message), reward.factor * power);
    CounterKills();
}

void GameMissionController::AddMultiFrag(int killer)
{
    Driver& driver = *players.at(std::size_t(killer));
    const float now = float(Clock::Now());
    const std::size_t chain = std::size_t(driver.multikilCount);
    const float window = chain < chainWindows.size() ? chainWindows[chain] : 0;
    const bool goesOn = now - driver.lastKillTime < window;
    if (!goesOn && multikill.IsRunning()) // the previous chain has ended
        PayMultikill();
    driver.multikilCount = goesOn ? driver.multikilCount + 1 : 0;
    driver.lastKillTime = now;
    multikill.Stop(); // the payment waits for the end of the chain
    if (goesOn)
        multikill = StartRoutine(AddMultikill(window));
}

Routine GameMissionController::AddMultikill(float window)
{
    co_yield Seconds(window);
    PayMultikill();
}

void GameMissionController::PayMultikill()
{
    Message(Texts::Get("ID_message_Multikill"), chainScores[std::size_t(Me()->multikilCount) - 1]);
    MissionManager::instance().AddEventAction(MissionManager::kKillMultikill, 1);
}

void GameMissionController::Message(const std::string& text, int score, const std::string& icon)
{
    SetScoreToDriver(me, score);
    RoundHud::Toast(text, score, icon);
}

void GameMissionController::SetScoreToDriver(int index, int score)
{
    if (index < 0 || index >= int(players.size()))
        return;
    float& scores = players[std::size_t(index)]->scores;
    scores = std::max(0.f, scores + float(score));
}

void GameMissionController::AddScoreOther(int index, float score)
{
    SetScoreToDriver(index, Truncate(score));
}

float GameMissionController::ScoresForDmg(float share)
{
    const Constants& scores = Constants::instance();
    return share >= 0.75f   ? scores.DeathMatch_Damage3bonus
           : share >= 0.5f  ? scores.DeathMatch_Damage2bonus
           : share >= 0.25f ? scores.DeathMatch_Damage1bonus
                            : 0;
}

Routine GameMissionController::Title(int count, int bonus)
{
    const auto place = [this] { return MyCar() ? MyCar()->myTitle.Get() : nullptr; };
    const auto isShown = [](const Object& child) { return child.Get<ScoreTitle>() && child.IsActive(); };
    while (place() && std::ranges::any_of(place()->Children(), [&](const Object* child) { return isShown(*child); }))
        co_yield NextFrame();
    if (place())
        ObjectCache::ScoreTitle(*place(), count, bonus);
}
