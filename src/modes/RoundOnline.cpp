// The part of the round controller for online rounds.
#include "modes/GameMissionController.h"
#include "modes/RoundHud.h"
#include "round/OnlineRound.h"
#include "vehicle/CarScript.h"

float GameMissionController::ServerTimeToGameTime(std::int64_t milliseconds) const
{
    return float(milliseconds - _startMultiplayerTime) / 1000;
}

std::int64_t GameMissionController::GameTimeToServerTime(float seconds) const
{
    return _startMultiplayerTime + std::int64_t(double(seconds) * 1000);
}

void GameMissionController::ServerFinishedGame(int index, float value, bool isFromNet)
{
    LogInfo("ServerFinishedGame driverIndex = ", index);
    if (OnlineRound* online = OnlineRound::Now(); online && !isFromNet)
        online->ServerFinishedGame(index, value);
    if (!IsDriverFinished(index))
        LogInfo(" >>>> EndRaceCheck \ttry EndGameActions\tServer");
    DriverFinishedGame(index, value, /*isFromNet*/ true);
}

// Counts the messages about destroyed cars. All clients receive them in the same order, so the results agree, while the
// cars that a client sees can differ in the last moments.
void GameMissionController::CountReportedDeath(int killer, int victim)
{
    if (Driver* loser = Player(victim))
        ++loser->serverTally.deaths;
    if (IsKnockOut(killer, victim))
        ++Player(killer)->serverTally.kills;
}

void GameMissionController::SettleResult(Driver& driver)
{
    if (driver.finalTally)
        return;
    driver.finalTally = driver.serverTally;
    for (const auto& result : resultPlayers)
        if (result->index == driver.index)
            result->LvlKill = driver.serverTally.kills, result->LvlDeath = driver.serverTally.deaths;
    SortResults();
}

void GameMissionController::ReadyForHide(int index)
{
    LogInfo("------ ReadyForHide ", index);
    players.at(std::size_t(index))->readyForHide = true;
    GetReadyForGameActions();
}

bool GameMissionController::AllReadyForHide() const
{
    return std::ranges::all_of(players, [this](const auto& driver)
                               { return driver->isAI || driver->readyForHide || IsLost(*driver); });
}

bool GameMissionController::IsLost(const Driver& driver) const
{
    return std::ranges::any_of(networkLost, [&](const auto& lost) { return lost == &driver; });
}

// Drivers who leave stay in the list, because drivers are identified by their index in it.
void GameMissionController::PlayerWasDisconnected(int index)
{
    constexpr float earliestWin = 15; // seconds of play
    Driver& driver = *players.at(std::size_t(index));
    if (!IsLost(driver))
    {
        networkLost.emplace_back(driver);
        if (!IsDriverFinished(index))
            RoundHud::ShowDisconnected(driver.name);
    }
    LevelLoaded(index);
    driver.isAI = true;
    if (_localGamePlayTime == 0) // left before the start
        DropFromTeam(driver);
    UpdateME();
    LogInfo(" >>>>> CHECK INSTANT GAME END ", players.size() - networkLost.size());
    if (HasOpponents() || IsDriverFinished(me)) // a player who has finished keeps the result
        EndRaceCheck();                         // perhaps only one driver is still racing
    else if (_localGamePlayTime < earliestWin)  // too early to win, or two friends could take turns at leaving
        OnDisconnectedFromServer();
    else
        InstantEndGame();
}

void GameMissionController::OnDisconnectedFromServer()
{
    LogInfo("OnDisconnectedFromServer");
    gameState = GameState::EndGame;
    if (!IsDriverFinished(me))
    {
        SetOnGame(false); // a round that breaks off costs no trophies
        EndGame(/*withDisconection*/ true);
        RoundHud::LeaveLostRound();
        return;
    }
    for (const auto& driver : players)
        if (!IsDriverFinished(driver->index) && !IsLost(*driver))
            networkLost.emplace_back(*driver);
}

bool GameMissionController::HasOpponents() const
{
    return int(players.size()) - int(networkLost.size()) > 1;
}

void GameMissionController::LevelLoaded(int index)
{
    players.at(std::size_t(index))->ready = true;
}

void GameMissionController::DriverLost(int index)
{
    LogInfo("DriverLost ", index);
    Driver& driver = *players.at(std::size_t(index));
    if (!IsLost(driver))
        networkLost.emplace_back(driver);
    if (driver.currentCar)
        driver.currentCar->DestroyCar(0, /*isFromNet*/ true);
    LevelLoaded(index);
    EndRaceCheck();
}

void GameMissionController::InstantEndGame()
{
    LogInfo("<color=red>InstantEndGame</color>");
    isInstantEndGame = true;
    gameState = GameState::EndGame;
    EndRaceCheck();
}
