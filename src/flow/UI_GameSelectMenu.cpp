#include "flow/UI_GameSelectMenu.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/Widgets.h"
#include "flow/Preloader.h"
#include "flow/UI_ChallengePanel.h"
#include "flow/UI_ContractsBotIndicator.h"
#include "flow/UI_Cup.h"
#include "flow/UI_MultiplayerMode.h"
#include "flow/UI_PlayMenuMap.h"
#include "modes/GameMissionController.h"
#include "modes/StarSystemTasks.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"
#include "ui/KeyMenu.h"

using namespace BoxholdUI;

// --------------------------------------------------------------------------------------------------------- quick races
// The default stadium isn't offered as a quick race. Open maps come first, so that players find them.
std::vector<const GameMissionController*> UI_GameSelectMenu::QuickRaces()
{
    std::vector<const GameMissionController*> maps;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.levelName != "Football_00")
            maps.push_back(GameMissionController::GetQuickRace(map.levelName, map.postFix));
    std::ranges::stable_partition(maps, [](const GameMissionController* map)
                                  { return PlayerScript::playerScript().IsQuickRaceOpened(map->nameDecorative()); });
    return maps;
}

void UI_GameSelectMenu::OnCreated()
{
    UI_ChallengePanel::instance = challengePanel; // lessons start rounds with it before the menu was ever opened
}

void UI_GameSelectMenu::InitThisPanel()
{
    if (std::exchange(_isInited, true))
        return;
    instance = this;
    Preloader::CacheSplashScreens();
    singleMaps = ConfigMaps(*scrollContentSingle, *mapPanelPrefab, QuickRaces());
    MakeCups();
}

void UI_GameSelectMenu::OnEnabled()
{
    GameMissionController::onMissionComplete.Add(this, &UI_GameSelectMenu::UpdateMapButton);
}

void UI_GameSelectMenu::OnDisabled()
{
    GameMissionController::onMissionComplete.RemoveAll(this);
}

void UI_GameSelectMenu::UpdateMapButton(int, int, int)
{
    if (_isInited)
        CheckCups();
}

// --------------------------------------------------------------------------------------------------------------- cups
void UI_GameSelectMenu::MakeCups()
{
    const int count = MapsHolderData::instance().cupsCount();
    scrollContentCampain->SetAnchors({0, 0}, {float(count), 1}); // each cup is as wide as the visible area
    for (int cup = 0; cup < count; ++cup)
    {
        cups.emplace_back(Copy(*cupPanelPrefab, &scrollContentCampain->Owner()).Get<UI_Cup>());
        cups.back()->SetCup(cup);
    }
    contractsScroller->horizontal = count > 1;
    contractBotIndicator->Owner().SetActive(count > 1);
    const PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    ScrollToCup(cariera.currentCup);
}

void UI_GameSelectMenu::Begin()
{
    // The level that was just won loses the focus. Quick races keep the focus on the last track, so that players can
    // drive it again at once.
    if (currentSelectMod != kQuickRace || !wantedTasks.empty())
        Owner().GetAbove<KeyMenu>()->ResetFocus();
    UpdateQuickRaces();
    for (const std::string& task : std::exchange(wantedTasks, {}))
        if (ShowMapFor(task))
            return;
    if (currentSelectMod == kCampaign)
        StartRoutine(ScrollToOwnContract());
    else if (currentSelectMod == kChallenges)
        challengePanel->Rest();
}

Routine UI_GameSelectMenu::ScrollToOwnContract()
{
    co_yield NextFrame(); // wait for the layout
    UI_Cup& cup = *cups.at(std::size_t(currentCup));
    cup.ScrollToContract(cup.OwnContract());
}

void UI_GameSelectMenu::CheckCups()
{
    for (const Ref<UI_Cup>& cup : cups)
        cup->CheckUpdateCUP();
    for (const Ref<UI_Cup>& cup : cups)
        if (!cup->CheckContracts()) // all later ones are locked, too
            break;
    if (cups.size() < 2)
        return;
    contractBotIndicator->UpdateIndicatorsState();
    contractBotIndicator->SetCurrentItem(currentCup);
}

UI_Cup* UI_GameSelectMenu::FirstCup() const
{
    return cups.empty() ? nullptr : cups.front().Get();
}

void UI_GameSelectMenu::ScrollToCup(int cup)
{
    const int last = int(cups.size()) - 1;
    currentCup = std::clamp(cup, 0, last);
    if (last < 1)
        return;
    contractBotIndicator->SetCurrentItem(currentCup);
    lerpPos.Stop();
    lerpPos = StartRoutine(Glide(float(currentCup) / float(last)));
}

void UI_GameSelectMenu::OnFrame()
{
    if (contractsScroller->IsDragged())
        ContractsBeginDrag();
    else if (std::exchange(isPageLoose, false))
        ContractsEndDrag();
}

void UI_GameSelectMenu::ContractsBeginDrag()
{
    lerpPos.Stop();
    isPageLoose = true;
}

void UI_GameSelectMenu::ContractsEndDrag()
{
    constexpr float enough = 1 / 12.f; // fraction of the page width that the player must drag to turn the page
    const float moved = contractsScroller->Position().x * float(cups.size() - 1) - float(currentCup);
    ScrollToCup(currentCup + (moved > enough) - (moved < -enough));
}

Routine UI_GameSelectMenu::Glide(float to)
{
    while (std::abs(contractsScroller->Position().x - to) > 0.001f)
    {
        contractsScroller->velocity = {0, 0};
        contractsScroller->SetHorizontal(Lerp(contractsScroller->Position().x, to, Clock::FrameTime() * 5));
        co_yield NextFrame();
    }
    contractsScroller->SetHorizontal(to);
}

// --------------------------------------------------------------------------------------------------------------- tiles
static std::string IfThere(std::string picture)
{
    return Sprites::Exists(picture) ? picture : "";
}

std::string UI_GameSelectMenu::GetMapSplash(std::string_view levelName)
{
    return IfThere(Join("splash/Splash_", levelName));
}

std::string UI_GameSelectMenu::GetMapIcon(std::string_view levelName)
{
    return IfThere(Join("maps/", levelName));
}

std::vector<Ref<UI_PlayMenuMap>> UI_GameSelectMenu::ConfigMaps(Object& parent, const Object& prefab,
                                                               const std::vector<const GameMissionController*>& maps)
{
    std::vector<Ref<UI_PlayMenuMap>> tiles;
    for (const GameMissionController* map : maps)
    {
        Object& tile = Copy(prefab, &parent);
        tile.SetName(map->levelName);
        tiles.emplace_back(tile.Get<UI_PlayMenuMap>());
        tiles.back()->SetGameMissionController(*map);
        tiles.back()->SetSelected(false);
    }
    return tiles;
}

void UI_GameSelectMenu::UpdateQuickRaces()
{
    int open = 0;
    for (const Ref<UI_PlayMenuMap>& tile : singleMaps)
    {
        const bool isOpen = PlayerScript::playerScript().IsQuickRaceOpened(tile->levelName());
        tile->SetLocked(!isOpen); // also refreshes the displayed record
        open += isOpen;
    }
    PluginsManager::SubmitAchivment(Constants::kAchOpenMap, open);
}

Button* UI_GameSelectMenu::FirstChoice() const
{
    if (currentSelectMod == kChallenges)
        return challengePanel->FirstChoice();
    if (currentSelectMod == kSameNetwork)
        return nullptr;
    const UI_PlayMenuMap& first =
        currentSelectMod == kCampaign ? cups.at(std::size_t(currentCup))->NextMap() : *singleMaps.at(0);
    return first.Owner().Get<Button>();
}

bool UI_GameSelectMenu::ShowMapFor(std::string_view task)
{
    using enum StarSystemTasks::GameType;
    static constexpr std::pair<std::string_view, StarSystemTasks::GameType> own[] = {
        {"Hunt", Hunt}, {"Meteorites", Hunt}, {"Deliver", Delivery}, {"Smash", Delivery}, {"Goal", Trashball}};
    const auto mode = std::ranges::find_if(own, [&](const auto& one) { return task.find(one.first) != task.npos; });
    const auto tile = std::ranges::find_if(singleMaps, [&](const Ref<UI_PlayMenuMap>& map)
                                           { return mode != std::end(own) && map->IsOpenFor(mode->second); });
    if (tile == singleMaps.end())
        return false;
    SelectMode(kQuickRace);
    Ref<Button> button = (*tile)->Owner().Get<Button>();
    Owner().GetAbove<KeyMenu>()->first = button;
    StartRoutine(ScrollTo(button));
    return true;
}

Routine UI_GameSelectMenu::ScrollTo(Ref<Button> tile)
{
    co_yield NextFrame();
    co_yield EndOfFrame(); // wait for the layout
    KeyMenu::BringIntoView(*tile);
}

void UI_GameSelectMenu::SetCurrentSingleMapSelected(std::string_view levelName)
{
    for (std::size_t i = 0; i < singleMaps.size(); ++i)
        if (singleMaps[i]->levelName() == levelName)
            return SetCurrentSingleMapSelected(int(i));
}

void UI_GameSelectMenu::SetCurrentSingleMapSelected(int index)
{
    singleMaps.at(std::size_t(currentSelectedSingleMap))->SetSelected(false);
    singleMaps.at(std::size_t(index))->SetSelected(true);
    currentSelectedSingleMap = index;
}

void UI_GameSelectMenu::SelectMode(int index)
{
    if (index != std::exchange(currentSelectMod, index))
        AudioSystemManager::ClickSound("ui_tab");
    for (std::size_t i = 0; i < modePanels.size(); ++i)
        modePanels[i]->SetActive(int(i) == index);
    for (std::size_t i = 0; i < topButtons.size(); ++i)
        topButtons[i]->interactable = int(i) != index;
    if (index == kCampaign)
        CheckCups();
    else if (index == kQuickRace)
        UpdateQuickRaces();
    else if (index == kChallenges)
    {
        challengePanel->LoadItems();
        challengePanel->LeaveWon();
    }
    Owner().GetAbove<KeyMenu>()->first = FirstChoice();
}

void UI_GameSelectMenu::ShowLobby(bool isShow)
{
    SelectMode(kSameNetwork);
    multiplayerPanel->ShowLobby(isShow);
}

bool UI_GameSelectMenu::Back(bool toGarage)
{
    if (currentSelectMod != kSameNetwork)
        return true;
    if (multiplayerPanel->Back() && !toGarage)
        return false;
    SelectMode(kCampaign);
    return true;
}

// -------------------------------------------------------------------------------------------------------------- window
void UI_SelectModePanel::SelectCampain()
{
    Push(BoxholdCommands::campain);
}

void UI_SelectModePanel::ApplyComand(BoxholdCommands command)
{
    if (command != BoxholdCommands::selectGame)
        return BoxholdWindow::ApplyComand(command);
    gameSelectMenu->InitThisPanel();
    gameSelectMenu->SelectMode(gameSelectMenu->CurrentMode());
    SetVisible(true);
    gameSelectMenu->Begin();
    AnimationPlayer& way = *Owner().Get<AnimationPlayer>();
    way.Restart(way.clip);
}

DESCRIBE(UI_GameSelectMenu, Component, topButtons, modePanels, mapPanelPrefab, scrollContentSingle, cupPanelPrefab,
         scrollContentCampain, contractsScroller, contractBotIndicator, challengePanel, multiplayerPanel, SelectMode,
         CupScrollNext, CupScrollPrev);
DESCRIBE(UI_SelectModePanel, BoxholdWindow, carrieraBtn, gameSelectMenu, SelectCampain);
