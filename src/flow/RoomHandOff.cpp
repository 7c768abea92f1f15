// Starts the online round of a group. Every client gets the same list of drivers.
#include "combat/PowerUpsManager.h"
#include "engine/core/Templates.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/UI_GlobalMultiplayerMode.h"
#include "modes/GameMissionController.h"
#include "modes/PreloaderMapSet.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/MultiplayerController.h"
#include "multiplayer/RoomManager.h"
#include "profile/DriverData.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

using namespace Dromvex::Client;

struct PlayerToDriver
{
    static std::unique_ptr<Driver> CreateDriver(const RoomConfig::Player& player);
};

std::unique_ptr<Driver> PlayerToDriver::CreateDriver(const RoomConfig::Player& player)
{
    DriverData brings = DriverData::Parse(player.VehicleConfig.GetByteArray());
    brings.Validate();
    brings.name = player.Name;
    auto driver = std::make_unique<Driver>(Join(player.UserId), brings);
    driver->SetMultiplayerID(player.UserId);
    return driver;
}

static void BeginRound(const RoomConfig& config)
{
    PlayerScript::playerScript().returningFromGame = PlayerScript::OnlineMenu;
    const GameMissionController* const prefab =
        GameMissionController::GetQuickRace(config.MapConfig.Name, config.MapConfig.Prefix);
    if (!prefab)
        throw std::runtime_error(Join("there is no round for the map ", config.MapConfig.Name));
    MultiplayerController::Instance().BeginRound();
    GameMissionController& round = Copy(*prefab);
    round.isNetwork = true;
    round.SetDuration(config.MapConfig.Duration);
    for (const RoomConfig::Player& player : config.Players)
    {
        const Driver& driver = round.ClientDriverRegistration(PlayerToDriver::CreateDriver(player));
        if (player.IsHero)
            round.me = driver.index;
    }
    round.settings = std::make_shared<PreloaderMapSet>(round);
    round.settings->SetGlobalMultiplayer();
    round.settings->laps = round.GetLaps();
    if (const auto window = BoxholdUI::UI_GlobalMultiplayerMode::instance)
        window->SetVisible(false); // while a round loads, it ignores the command that closes the other windows
    Preloader::preloader().ShowWithoutLobby(round.settings);
    round.StartLoadingLevel(false);
}

static void OnRoomJoined(RoomJoinedEvent& joined)
{
    try
    {
        BeginRound(joined.Config);
    }
    catch (const std::exception& error) // a newer server might have chosen a map that is missing here
    {
        LogError(error.what());
        LobbyManager::Instance().ReturnToLobby(); // otherwise the other players would wait for this one
        ModalWindows::Message(Texts::Get("ID_ui_online", "ui"), Texts::Get("ID_mp_version", "mp"));
    }
}

static Vek::EventObserver<RoomJoinedEvent> onRoomJoined;
static const Vek::InvokeOnceHelper listen([] { onRoomJoined.Subscribe({OnRoomJoined}); });
