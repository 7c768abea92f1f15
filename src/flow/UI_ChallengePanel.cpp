#include "flow/UI_ChallengePanel.h"

#include "ai/AI_Deathmatch.h"
#include "ai/AI_Generator.h"
#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/CountdownText.h"
#include "app/RealTimeManager.h"
#include "app/Screens.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "flow/Preloader.h"
#include "flow/UI_GameSelectMenu.h"
#include "flow/UI_PreloaderMissionShower.h"
#include "modes/FootBallMissionController.h"
#include "modes/PreloaderMapSet.h"
#include "profile/PlayerScript.h"

// ------------------------------------------------------------------------------------------------------- one challenge
void UI_ChallengeItem::SetMap(const GameMissionController& gmc, DateTime expireDate)
{
    _gmc = gmc;
    mapName->SetKey(gmc.nameDecorative());
    mapIcon->sprite = gmc.GetModeIcon();
    mapImage->sprite = UI_GameSelectMenu::GetMapIcon(gmc.levelName);
    mvpIcon->SetActive(!IsWon());
    mvpIconComplete->SetActive(IsWon());
    countdown.Stop();
    countdown = StartRoutine(Countdown(expireDate));
}

bool UI_ChallengeItem::IsWon() const
{
    return PlayerScript::playerScript().cariera.IsRecivedMVP(_gmc->levelName);
}

Routine UI_ChallengeItem::Countdown(DateTime end)
{
    const auto isDriven = [] { return !Screens::IsGarageShown() || Screens::isPreloaderShowed(); };
    while (end >= RealTimeManager::Now() || isDriven()) // an expired challenge stays until its stars are counted
    {
        timeText->SetText(CountdownText(end - RealTimeManager::Now()));
        co_yield Seconds(1);
    }
    AudioSystemManager::ClickSound("ui_timer");
    onNeedUpdate();
}

void UI_ChallengeItem::SetSelected(bool isSelected)
{
    borderObject->SetActive(isSelected);
    wantedSize = isSelected;
}

void UI_ChallengeItem::OnFrame()
{
    constexpr float growTime = 0.25f, rest = 0.9f, raised = 30; // seconds, fraction of the full size, units
    const float step = Clock::FrameTime() / growTime;
    size = std::clamp(wantedSize, size - step, size + step);
    Owner().SetLocalScale(Vector3(rest + (1 - rest) * size));
    Rectangle::Of(Owner()).shift = {0, raised * size};
}

// --------------------------------------------------------------------------------------------------------------- panel
void UI_ChallengePanel::OnEnabled()
{
    UI_ChallengeItem::onNeedUpdate.Add(this, &UI_ChallengePanel::LoadItems);
}

void UI_ChallengePanel::OnDisabled()
{
    UI_ChallengeItem::onNeedUpdate.RemoveAll(this);
}

void UI_ChallengePanel::LoadItems()
{
    const auto& challenges = PlayerScript::playerScript().cariera.GetCurrentChallengeMaps(MapsHolderData::instance());
    for (std::size_t i = 0; i < mapItems.size(); ++i)
        mapItems[i]->SetMap(Template<GameMissionController>(challenges.at(i).mapIndex()), challenges[i].expireDate());
    gasText->SetText(Join(Constants::instance().kGasPerRace));
    UpdateSelected();
}

void UI_ChallengePanel::PlayMap(int index)
{
    AudioSystemManager::ClickSound("ui_tab");
    selectedItem = index;
    UpdateSelected();
}

void UI_ChallengePanel::LeaveWon()
{
    const int count = int(mapItems.size());
    for (int i = 0; i < count; ++i)
        if (const int next = (selectedItem + i) % count; !mapItems[std::size_t(next)]->IsWon())
        {
            selectedItem = next;
            return UpdateSelected();
        }
}

void UI_ChallengePanel::Rest()
{
    constexpr double impatience = 1; // seconds
    restsUntil = Clock::UnscaledNow() + impatience;
}

void UI_ChallengePanel::Play()
{
    if (Clock::UnscaledNow() > restsUntil)
        BeginLoad();
}

void UI_ChallengePanel::UpdateSelected()
{
    for (std::size_t i = 0; i < mapItems.size(); ++i)
        mapItems[i]->SetSelected(int(i) == selectedItem);
    const GameMissionController& gmc = mapItems.at(std::size_t(selectedItem))->currentGMC();
    modeIcon->sprite = gmc.GetModeIcon();
    modeNameDescription->SetText(gmc.GetModeName());
    modeDescription->SetText(gmc.GetModeDescription());
    const std::vector<std::string> texts = Stars(gmc).GetListOfTexts();
    const std::vector<bool> won = WonStars(int(texts.size()));
    for (std::size_t i = 0; i < missionItems.size(); ++i)
        missionItems[i]->SetValues(texts.at(i), won[i]);
}

// ---------------------------------------------------------------------------------------------------- starting a round
SubContractCondition UI_ChallengePanel::Stars(const GameMissionController& gmc)
{
    SubContractCondition stars;
    stars.InitSubContractCondition(gmc.IsDeliveryWay());
    if (dynamic_cast<const FootBallMissionController*>(&gmc))
        stars.NameTeamPlaces();
    stars.AddTask("KillCars", 3, 3);
    stars.AddTask("KillFireWeapon", 3, 4);
    return stars;
}

std::vector<bool> UI_ChallengePanel::WonStars(int count) const
{
    std::vector<bool> won;
    for (int star = 0; star < count; ++star)
        won.push_back(PlayerScript::playerScript().cariera.IsChallengeComplete(selectedItem, star));
    return won;
}

PreloaderMapSet UI_ChallengePanel::GetCurrentMapSet()
{
    if (const auto custom = std::exchange(customGMC, {}))
    {
        PreloaderMapSet map(*custom);
        map.laps = std::exchange(customLaps, 0);
        return map;
    }
    const GameMissionController& gmc = mapItems.at(std::size_t(selectedItem))->currentGMC();
    const SubContractCondition stars = Stars(gmc);
    PreloaderMapSet map(gmc, stars, WonStars(stars.Count()));
    map.SetChallengeMap(selectedItem);
    return map;
}

void UI_ChallengePanel::BeginLoad(bool isAnimated)
{
    Preloader::onStartGame.RemoveAll(this);
    Preloader::onStartGame.Add(this, &UI_ChallengePanel::GenerateBots);
    const bool isLesson = bool(customGMC); // lessons use the bots of a quick race
    PreloaderMapSet map = GetCurrentMapSet();
    if (!isLesson)
        map.SetBots(AI_Generator::ForChallenge());
    Preloader::LobbyForMap(map, isAnimated).ButtonPlay();
}

void UI_ChallengePanel::GenerateBots(GameMissionController& gmc)
{
    gmc.environmentPrefab = nullptr; // default environment
    if (!gmc.IsDeliveryWay())
        gmc.SetLineUp(gmc.settings->Bots()); // the bots shown in the lobby
    else                                     // deliveries spawn their own bots along the road
        for (AI_Deathmatch* bot : gmc.Owner().GetAll<AI_Deathmatch>())
            bot->SetOn(false);
    constexpr float firstRound = 60; // seconds; length of each round until the player has won this mode once
    if (gmc.timeControl && PlayerScript::playerScript().cariera.GetGameTypeWins(gmc.GameType()) == 0)
        gmc.gameTime.SetValue(firstRound);
}

DESCRIBE(UI_ChallengeItem, Component, mapImage, mapIcon, mapName, timeText, mvpIcon, mvpIconComplete, borderObject,
         size, wantedSize);
DESCRIBE(UI_ChallengePanel, Component, mapItems, missionItems, modeDescription, modeNameDescription, gasText, modeIcon,
         playButton, PlayMap, Play);
