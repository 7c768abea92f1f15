#include "hud/EndGameWindow.h"

#include "app/AudioSystemManager.h"
#include "app/TextTools.h"
#include "engine/interface/Image.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "flow/LevelRestarter.h"
#include "garage/BoxholdWindow.h"
#include "garage/lessons/ShopTutorial.h"
#include "garage/PopUpManager.h"
#include "hud/ResultTable.h"
#include "hud/UI_InGameUIs.h"
#include "modes/GameMissionController.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "round/OnlineRound.h"
#include "ui/CarPicture.h"
#include "ui/ModalWindows.h"

void EndGameWindow::InitThis()
{
    const GameMissionController* round = GameMissionController::Instance();
    if (!round)
        return;
    table->Clear();
    buttonNext->SetActive(false);
    wasCountsRacers = -1;
    wasComplete = false;
    helpMassege->SetActive(UI_InGameUIs::IsTimeToShowHelpMessage());
    Owner().SetActive(true);
    ShowHeader(*round);
    OnFrame();
}

void EndGameWindow::ShowHeader(const GameMissionController& round)
{
    mapName->SetKey(round.nameDecorative());
    const Driver& driver = *round.Me();
    if (const auto* car = static_cast<const ShopCar*>(
            Library::instance().GetShopItemOfTypeByIndex(ShopItemTypes::car, driver.carModel)))
        myCar->sprite =
            Sprites::Large(CarPicture(*car, driver.customization, PlayerScript::playerScript().data.weaponSkill));
}

static bool IsSomebodyDriving(const GameMissionController& round)
{
    return round.gameState != GameMissionController::GameState::EndGame &&
           std::ranges::any_of(round.players, [&](const auto& driver)
                               { return !round.IsDriverFinished(driver->index) && !round.IsLost(*driver); });
}

void EndGameWindow::OnFrame()
{
    const GameMissionController* round = GameMissionController::Instance();
    if (!round)
        return;
    stillDriving->SetActive(IsSomebodyDriving(*round));
    const int count = int(round->GetRacersResult().size() + round->networkLost.size());
    const bool isComplete = IsComplete(*round);
    if (count == wasCountsRacers && isComplete == wasComplete)
        return;
    wasCountsRacers = count;
    wasComplete = isComplete;
    // Update the place, too: online, the result of a faster driver can arrive later.
    MyPosition->SetText(Join(round->GetMyFinishPosition() + 1));
    table->Build(*round, [this](const Driver& driver) { return ValueOf(driver); });
    buttonNext->SetActive(isComplete);
}

bool EndGameWindow::IsComplete(const GameMissionController& round) const
{
    return round.gameState == GameMissionController::GameState::EndGame ||
           round.GetRacersResult().size() == round.players.size() || OnlineRound::Now();
}

// The first lessons in the garage open a loot box. New players who haven't won one may repeat a round once.
void EndGameWindow::Next()
{
    AudioSystemManager::ClickSound();
    PlayerScript& player = PlayerScript::playerScript();
    if (player.inventory().GetBox(0) || player.cariera.CheckTutorial(PlayerScriptCariera::Tutorials::NewModes) ||
        !ShopTutorial::TakeAnotherTry())
        return Continue();
    const auto again = []
    {
        if (GameMissionController* round = GameMissionController::Instance())
            round->Owner().Add<LevelRestarter>().Launch(*round);
    };
    const int coins = GameMissionController::Instance()->pay.GoldSum();
    ModalWindows::Confirm(Texts::Get("ID_tutor_try_again", "tutor"),
                          Join(WithNumber(Texts::Get("ID_tutor_earned", "tutor"), Join(coins)), "\n",
                               Texts::Get("ID_tutor_try_again1", "tutor")),
                          again, [this] { Continue(); });
}

void EndGameWindow::Continue()
{
    Owner().SetActive(false);
    UI_InGameUIs::instance().ShowRewards();
}

void EndGameWindow::GoToMenu(bool isReturn)
{
    using namespace BoxholdUI;
    if (!isReturn)
        return;
    StopRoutines();
    UI_InGameUIs::HideLevel();
    BoxholdWindow::ClearStack(); // Back leads from the game selection to the garage
    BoxholdWindow::Push(BoxholdCommands::selectGame);
    UI_InGameUIs::CloseAll();
    PopUpManager::CheckWindows();
}

// ---------------------------------------------------------------------------------------------------------------- race
// Remote clients can send invalid times. They are replaced by 2 s more than the time in the row above.
std::string EndRaceGameWindow::ValueOf(const Driver& driver)
{
    constexpr float longest = 9e11f;                             // seconds that fit into a TimeSpan
    const bool isValid = std::abs(driver.endRaceTime) < longest; // false for NaN
    lastTime = isValid ? driver.endRaceTime : lastTime + 2;
    return driver.DNF ? Texts::Get("ID_sh2_did_not_finish") : TimeText(lastTime);
}

std::string EndRaceGameWindow::TimeText(float seconds)
{
    const auto milliseconds = std::llround(seconds * 1000);
    return milliseconds > 0 ? PlayerScript::FormatTimeString(milliseconds * (OneSecond / 1000)) : "00:00:00";
}

// ------------------------------------------------------------------------------------------------------- treasure hunt
std::string EndTreasureGameWindow::ValueOf(const Driver& driver)
{
    constexpr int room = 5;
    std::string value = Join(driver.laps, ' ');
    for (int i = 0; i < std::min(driver.laps, room); ++i)
        value += "<sprite=treasure>";
    return value;
}

DESCRIBE(EndGameWindow, Component, table, buttonNext, helpMassege, stillDriving, MyPosition, mapName, myCar, Next);
DESCRIBE(EndRaceGameWindow, EndGameWindow);
DESCRIBE(EndTreasureGameWindow, EndGameWindow);
