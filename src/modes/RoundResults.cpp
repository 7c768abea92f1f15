// Results of a round, and the player's rewards.
#include "ai/AI_Deathmatch.h"
#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "app/ProfileStatistic.h"
#include "combat/BoosterManager.h"
#include "combat/DamagerRootNode.h"
#include "framework/core/TimeInfo.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "modes/PreloaderMapSet.h"
#include "profile/GlobalCalculator.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "round/OnlineRound.h"
#include "vehicle/CarScript.h"

namespace
{
// By place, first place first. The last value applies to all further places.
constexpr std::array placeScores = {1.f, 0.5f, 0.25f, 0.15f};
constexpr std::array placeGold = {1.f, 0.5f, 0.25f, 0.2f};
constexpr std::array placeTrophyFactors = {1.f, 0.8f, 0.5f, -0.5f, -0.8f, -1.f};

float At(const auto& byPlace, int place)
{
    return place >= 0 && place < int(byPlace.size()) ? byPlace[std::size_t(place)] : byPlace.back();
}
}

// ---------------------------------------------------------------------------------------------------------- finishing
// Waits for results that are still on their way. Otherwise two players could be paid for the same place.
static Routine EndOnlineGame(GameMissionController& round)
{
    constexpr double Patience = 7;      // s: by then, a stalled connection has recovered or failed
    constexpr double WordsFollow = 0.5; // s: after a stall, car updates arrive before the other messages
    const std::int64_t finished = Vek::TimeInfo::LocalTimestamp();

    // The result is safe: leaving no longer costs anything, and the car can't be damaged.
    GameMissionController::SetOnGame(false);
    if (const CarScript* car = round.MyCar())
        car->GetRootNode()->undestracted = true;

    // If the round is over for everyone, wait for all drivers. Otherwise, only wait for silent ones who might have been
    // faster.
    const auto isAwaited = [&round, finished](const auto& driver)
    {
        if (round.IsDriverFinished(driver->index) || round.IsLost(*driver))
            return false;
        const std::int64_t heard = driver->netPlayer ? driver->netPlayer->lastUpdateLocalTimestamp : 0;
        return round.gameState == GameMissionController::GameState::EndGame || (heard > 0 && heard < finished);
    };
    const auto isOpen = [&]
    {
        return OnlineRound::Now() && !round.isInstantEndGameOnNetwork() && // otherwise no more results can arrive
               (!round.Me()->finalTally || std::ranges::any_of(round.players, isAwaited));
    };
    co_yield Seconds(1);
    const double latest = Clock::Now() + Patience - 1;
    for (double known = Clock::Now(); Clock::Now() <= std::min(known, latest); co_yield NextFrame())
        if (isOpen())
            known = Clock::Now() + WordsFollow;
    round.EndGameActions();
}

void GameMissionController::DriverFinishedGame(int index, float value, bool isFromNet)
{
    if (index < 0 || index >= int(players.size()))
        return;
    const Driver& driver = *players[std::size_t(index)];
    if (OnlineRound* online = OnlineRound::Now();
        online && !isFromNet && driver.currentCar && driver.currentCar->isMy())
        online->DriverFinishedGame(index, value);
    if (IsDriverFinished(index))
        return;
    if (index == me && multikill.IsRunning()) // paid now, because it wouldn't count after the finish
    {
        multikill.Stop();
        PayMultikill();
    }
    if (!IsLost(driver))
    {
        auto result = std::make_unique<Driver>(driver.udid);
        result->CopyDriver(driver);
        ApplyFinishGameValue(*result, value);
        resultPlayers.push_back(std::move(result));
        LogInfo(driver.name, " finished with ", value);
    }
    SortResults();
    if (index == me && OnlineRound::Now())
        StartRoutine(EndOnlineGame(*this));
    else if (index == me)
        EndGameActions();
    EndRaceCheck();
}

bool GameMissionController::IsDriverFinished(int index) const
{
    return std::ranges::any_of(resultPlayers, [=](const auto& result) { return result->index == index; });
}

bool GameMissionController::IsOver() const
{
    return IsDriverFinished(me);
}

void GameMissionController::EndGameActions()
{
    if (isRewarded) // already ended in another way
        return;
    if (AudioSystemManager* audio = AudioSystemManager::musicManager.Get())
    {
        audio->PlayWinMusic();
        audio->MuteInGame(true);
    }
    ReciveRewards();
    CheckContractMissions();
    ShowEndWindow();
    BoosterManager::BoosterConsumed();
}

void GameMissionController::SetOnGame(bool on)
{
    PlayerScript& player = PlayerScript::playerScript();
    player.cariera.SetOnGame(on);
    player.Save();
}

void GameMissionController::PayIfOver()
{
    if (!IsOver() || isRewarded)
        return;
    ReciveRewards();
    CheckContractMissions();
}

void GameMissionController::CheckQuickRaceFinisher()
{
    if (resultPlayers.empty() || wasQRBotLosses)
        return;
    const CarScript* last = resultPlayers.back()->currentCar.Get();
    if (!last || !last->myAi)
        return;
    wasQRBotLosses = true;
    ++last->myAi->data.looseCount;
}

// ------------------------------------------------------------------------------------------------------------ rewards
void GameMissionController::ReciveRewards()
{
    PlayerScript& player = PlayerScript::playerScript();
    const Driver& driver = MyResult();
    for (const Achievement& achievement : {Constants::kAchDestroy1, Constants::kAchDestroy2, Constants::kAchDestroy3})
        PluginsManager::AddAchivment(achievement, driver.LvlKill);
    player.data.scrapsCount += driver.LvlKill;
    player.winSubContract = false;
    const int place = GetMyFinishPosition();
    if (contractIndex() >= 0)
    {
        player.SetContractMapComplete(contractIndex(), subContractIndex(), cupIndex(), place);
        isCompleteContractAtFinish = true;
    }
    if (const int record = GetMapRecord(); record != NoRecord && cupIndex() < 0)
        player.SetNewMapRecord(recordName(), record, place);
    CheckQuickRaceFinisher();
    ProfileStatistic::AddStatisticForKey("ID_race_results_Deaths", driver.LvlDeath);
    ProfileStatistic::AddStatisticForKey("ID_race_results_Kills", driver.LvlKill);
    ReciveRewardsOnlyItems();
    LogInfo(" ||||| |||| |||| |||| Recive REWARD");

    if (!IsDeliveryWay())
    {
        MissionManager::instance().SetEventAction(MissionManager::kFinalPlace, float(6 - place));
        if (IsWon())
            player.cariera.AddGameTypeWin(GameType()); // also ends the protection for beginners in this mode
        if (place < 3)
            onWinGame(GameType());
    }
    onEndGame();
    onEndGame.Clear();
}

int RoundRewards::BoxForPlace(int place)
{
    constexpr int round = 0, winner = 1; // indices in the table of boxes
    return place == 0 ? winner : place < 3 ? round : -1;
}

void GameMissionController::ReciveRewardsOnlyItems()
{
    PlayerScript& player = PlayerScript::playerScript();
    PlayerScriptCariera& cariera = player.cariera;
    const bool isAgain = std::exchange(isRewarded, true); // the player doubles the reward; lost trophies aren't doubled
    const int place = GetMyFinishPosition();

    wonLootBox = recivedLootBox = -1;
    isMVP = false;
    if (place < 3)
    {
        if (cariera.trophies() > 0)
            cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::ShowMVP);
        wonLootBox = BoxForPlace(place);
        if (player.inventory().AddLootBox(wonLootBox))
            recivedLootBox = wonLootBox;
        cariera.TryReciveWin();
        isMVP = place == 0 && cariera.TryReciveMVP(levelName);
    }
    cariera.SetOnGame(false);
    const float factor = At(placeTrophyFactors, place);
    if (factor > 0 || !isAgain)
    {
        const int before = cariera.trophies();
        trophiesAtStake = cariera.CostOfLosing();
        cariera.AddTrophys(factor);
        trophiesGet = (isAgain ? trophiesGet : 0) + cariera.trophies() - before; // trophies never go below 0
    }
    if (!isAgain)
        pay = ComputePay();
    player.AddGold(pay.GoldSum(), false);
    player.AddRate(pay.XPSum());
    cariera.SaveTutorialProgress(); // until the last tutorial is completed, Save() does nothing
}

int GameMissionController::MyPlaceInResults() const
{
    const auto mine = std::ranges::find_if(resultPlayers, [this](const auto& result) { return result->index == me; });
    return mine == resultPlayers.end() ? 0 : int(mine - resultPlayers.begin());
}

// The state at the player's finish. The car drives on and may still destroy others.
const Driver& GameMissionController::MyResult() const
{
    for (const auto& result : resultPlayers)
        if (result->index == me)
            return *result;
    return *Me();
}

GameMissionController::Pay GameMissionController::ComputePay() const
{
    return {GetRewardGold(), GetRewardGoldBonus(), GetRewardXPPerkCoins(),
            GetRewardXP(),   GetRewardXPBonus(),   GetRewardXPPerkBonus()};
}

int GameMissionController::GoldOfPlace(int place) const
{
    return GlobalCalculator::GetGoodMoneyCostFor10(At(placeGold, place) * float(rewardMoney));
}

int GameMissionController::XPOfPlace(int place) const
{
    return Truncate(At(placeScores, place) * float(rewardXP));
}

int GameMissionController::GetRewardGold() const
{
    return GoldOfPlace(GetMyFinishPosition());
}

int GameMissionController::GetRewardXP() const
{
    return XPOfPlace(GetMyFinishPosition());
}

int GameMissionController::GetRewardGoldBonus() const
{
    return KillScoreToGoldReward(MyResult().LvlKillScore);
}

int GameMissionController::GetRewardXPBonus() const
{
    return Truncate(MyResult().scores);
}

int GameMissionController::GetRewardXPPerkBonus() const
{
    return MyResult().GetPerkValue(Perk::BonusType::BonusXP);
}

int GameMissionController::GetRewardXPPerkCoins() const
{
    return MyResult().GetPerkValue(Perk::BonusType::BonusCoins);
}

// -------------------------------------------------------------------------------------------------------------- stars
// Stores which stars were already won, so that the results can show the new ones.
void GameMissionController::RememberStars()
{
    PlayerScript& player = PlayerScript::playerScript();
    onStartSave = {};
    if (cupIndex() >= 0)
    {
        player.cariera.currentCup = cupIndex();
        player.cariera.currentContract = contractIndex();
        if (ContractSave* save = player.GetContractSave(contractIndex(), cupIndex()))
            onStartSave = save->GetSubContractSave(subContractIndex());
    }
    else if (settings && settings->challengeMap >= 0)
        onStartSave.tasksProgress = player.cariera.GetChallengeCompleteList(settings->challengeMap);

    // A restart has reset all star tasks. Those already won stay won.
    const std::vector<TaskItemSubMission*> stars = Owner().GetAll<TaskItemSubMission>();
    for (std::size_t i = 0; i < stars.size(); ++i)
        if (onStartSave.IsTaskComplete(int(i)))
            stars[i]->ForceSkip();
}

void GameMissionController::CheckContractMissions()
{
    MissionManager& missions = MissionManager::instance();
    _nowStars = missions.GetCompleteContractTasks();
    if (!settings || settings->saves.empty() || onStartSave.starsCount() == _nowStars)
        return;
    missions.SaveContractMissions();
    if (cupIndex() < 0)
        return;
    for (const Achievement& achievement : {Constants::kAchWinContract1, Constants::kAchWinContract2})
        PluginsManager::SubmitAchivment(achievement, PlayerScript::playerScript().GetTotalContractStarsCount());
    onMissionComplete(cupIndex(), contractIndex(), subContractIndex());
}

void GameMissionController::CheckCarMission()
{
    const char* const byModel[] = {nullptr,
                                   MissionManager::kWinImpaler,
                                   MissionManager::kWinKickUp,
                                   MissionManager::kWinMadDog,
                                   MissionManager::kWinMinivan,
                                   MissionManager::kWinSnake,
                                   nullptr,
                                   MissionManager::kWinRogue,
                                   MissionManager::kWinPhantom};
    const int model = Me()->carModel;
    if (model >= 0 && model < int(std::size(byModel)) && byModel[model])
        MissionManager::instance().AddEventAction(byModel[model], 1);
}
