// Registration and lookup of the drivers who take part in a round.
#include "ai/AI_Deathmatch.h"
#include "ai/AI_Generator.h"
#include "combat/DamagerRootNode.h"
#include "engine/core/World.h"
#include "modes/GameMissionController.h"
#include "profile/PlayerScript.h"
#include "round/OnlineRound.h"
#include "vehicle/CarScript.h"

void GameMissionController::SetLineUp(const BotLineUp& lineUp)
{
    const std::vector<AI_Deathmatch*> bots = Owner().GetAll<AI_Deathmatch>();
    for (std::size_t i = 0; i < std::min(bots.size(), lineUp.bots.size()); ++i)
    {
        bots[i]->data = lineUp.bots[i];
        bots[i]->botFavoriteSpeedMin = lineUp.SpeedOf(int(i));
    }
}

Driver& GameMissionController::ClientDriverRegistration(std::unique_ptr<Driver> driver)
{
    LogInfo("ClientDriverRegistration ", players.size(), " : ", driver->name);
    driver->index = int(players.size());
    Driver& registered = *players.emplace_back(std::move(driver));
    AfterRegisterActions(registered);
    return registered;
}

void GameMissionController::NewDriverWasRegistered(std::unique_ptr<Driver> driver)
{
    const auto count = int(players.size());
    const int index = driver->index < 0 ? count : std::min(driver->index, count); // without gaps
    driver->index = index;
    if (index == count)
        players.emplace_back();
    Driver& registered = *(players[std::size_t(index)] = std::move(driver));
    AfterRegisterActions(registered);
    onNewDriver();
    UpdateME();
    LogInfo("generatedPower ", registered.generatedPower());
}

void GameMissionController::UnregisterDriver(int index)
{
    if (index < 0 || index >= int(players.size()))
        return;
    players.erase(players.begin() + index);
    for (std::size_t i = 0; i < players.size(); ++i)
        players[i]->index = int(i);
}

// Returns the bots in the scene, except those on cars, which are autopilots.
static std::vector<AI_Deathmatch*> BotsOfScene()
{
    std::vector<AI_Deathmatch*> bots = World::FindAll<AI_Deathmatch>();
    std::erase_if(bots, [](const AI_Deathmatch* bot) { return bot->Owner().Get<CarScript>(); });
    if (!bots.empty())
        LogWarning("The round has no bots, so it uses ", bots.size(), " from the scene");
    return bots;
}

// Registers the bots on this object or, if there are none, those in the scene. Humans replace the first ones.
void GameMissionController::RegisterBots()
{
    if (std::exchange(botsAlreadyAdded, true))
        return;
    BotsPreregisterAction();
    std::vector<AI_Deathmatch*> bots = Owner().GetAll<AI_Deathmatch>();
    if (bots.empty())
        bots = BotsOfScene();
    const std::size_t humans = players.size();
    for (std::size_t i = 0; i < bots.size(); ++i)
    {
        if (i < humans)
            bots[i]->SetOn(false);
        if (!bots[i]->IsOn())
            continue;
        std::unique_ptr<Driver> driver = bots[i]->CreateDriver(int(i));
        driver->ready = true;
        bots[i]->botPlayerIndex = ClientDriverRegistration(std::move(driver));
        bots[i]->InitBot();
    }
    int power = 0;
    for (const auto& driver : players)
        power += driver->generatedPower();
    LogInfo("generatedPower of all ", power);
}

void GameMissionController::UnregisterBots()
{
    for (AI_Deathmatch* bot : World::FindAll<AI_Deathmatch>())
        bot->botPlayerIndex = nullptr;
    for (int i = int(players.size()) - 1; i >= 0; --i)
        if (players[std::size_t(i)]->isAI)
            UnregisterDriver(i);
    botsAlreadyAdded = false;
}

void GameMissionController::UpdateME()
{
    const OnlineRound* const online = OnlineRound::Now();
    auto found = players.end();
    if (online)
        found = std::ranges::find(players, online->myNetID(), [](const auto& driver) { return driver->netPlayerID(); });
    if (found == players.end())
        found = std::ranges::find(players, PlayerScript::ID(), &Driver::udid);
    me = found == players.end() ? -1 : int(found - players.begin());
}

Driver* GameMissionController::Player(int index)
{
    const GameMissionController* const round = Instance();
    return round && index >= 0 && index < int(round->players.size()) ? round->players[std::size_t(index)].get()
                                                                     : nullptr;
}

Driver* GameMissionController::Me() const
{
    return me >= 0 && me < int(players.size()) ? players[std::size_t(me)].get() : nullptr;
}

CarScript* GameMissionController::MyCar() const
{
    const Driver* driver = Me();
    return driver ? driver->currentCar.Get() : nullptr;
}

Driver* GameMissionController::GetDriverByCar(const CarScript* car) const
{
    const auto found = std::ranges::find_if(players, [=](const auto& driver) { return driver->currentCar == car; });
    return car && found != players.end() ? found->get() : nullptr;
}

CarScript* GameMissionController::GetCarByCollider(const Collider* collider) const
{
    for (const auto& driver : players)
        if (CarScript* car = driver->currentCar.Get(); car && car->GetRootNode()->IsMineCollider(collider))
            return car;
    return nullptr;
}

const std::vector<Ref<Driver>>& GameMissionController::GetRacers()
{
    static const std::vector<Ref<Driver>> none;
    return none;
}

const CarScript* GameMissionController::LeadingCar()
{
    const std::vector<Ref<Driver>>& racers = GetRacers();
    return !racers.empty() && racers.front()->laps >= 0 ? racers.front()->currentCar.Get() : nullptr;
}

std::string_view GameMissionController::NameIcon(const CarScript& car)
{
    return LeadingCar() == &car ? "trophy" : "";
}

CarScript* GameMissionController::GetPlayerCarByRigidbody(const Body* body)
{
    for (const Ref<Driver>& racer : GetRacers())
        if (CarScript* car = racer->currentCar.Get(); car && body && car->cachedRigidBody() == body)
            return car;
    return nullptr;
}
