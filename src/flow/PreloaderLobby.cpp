// The lobby of the Preloader: shows the map and the players, and creates the round.
#include "ai/AI_BotData.h"
#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/PluginsManagerTracker.h"
#include "engine/core/World.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/maths/Dice.h"
#include "engine/sound/AudioSource.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/UI_BlackPanelsController.h"
#include "flow/UI_PlayMenuMap.h"
#include "flow/UI_PreloaderMissionShower.h"
#include "garage/TopPanelWindow.h"
#include "garage/UI_GasRefillWindow.h"
#include "garage/UI_MissionWindow.h"
#include "modes/GameMissionController.h"
#include "modes/PreloaderMapSet.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "round/OnlineRound.h"
#include "ui/CarPicture.h"
#include "ui/ModalWindows.h"
#include "ui/ShownName.h"

using namespace BoxholdUI;

Preloader& Preloader::LobbyForMap(const PreloaderMapSet& map, bool isAnimated)
{
    Preloader& p = preloader();
    p.mapSet = std::make_shared<PreloaderMapSet>(map);
    p.Owner().SetActive(true);
    UI_BlackPanelsController::ShowPanelsPreloaderStatic();
    p.content->SetActive(true);
    p.SetOffset(Canvas::ScreenSize().x);
    p.playButton->Owner().SetActive(false);
    p.isPlayPressed = false;
    p.ShowLobbyPanel(PlayerScript::playerScript().cariera.CheckTutorial(PlayerScriptCariera::Tutorials::Lootbox));
    p.loadIndicatorObject->SetActive(false);
    p.ShowLoadInformation(false);
    p.ShowLabel(false);
    p.ApplyGMCorCupInfo();
    if (map.winCondition.Count() > 0)
        p.cupMissions->Show(map.winCondition, map.saves);
    p.ShowMission(map.winCondition.Count() == 0 && p.staticPanel->IsSwitchedOn());
    p.SetMinimapForLevel(map.lobbyLevelName());
    p.StartOnInit();
    p.burnImage->Owner().SetActive(false);
    p.StartRoutine(p.ShowLobby(isAnimated));
    return p;
}

void Preloader::LobbyForQuickRace(std::string_view levelName, bool isAnimated)
{
    if (const GameMissionController* round = GameMissionController::GetQuickRace(levelName, ""))
        LobbyForMap(PreloaderMapSet(*round), isAnimated);
}

void Preloader::ShowWithoutLobby(std::shared_ptr<PreloaderMapSet> map)
{
    mapSet = std::move(map);
    ShowLabel(false);
    ApplyLevelSplashScreenByName(Join(mapSet->lobbyLevelName(), mapSet->postFix()));
}

// ------------------------------------------------------------------------------------------------------------- players
static const ShopCar& CarOf(int index)
{
    return Library::instance().GetCar(index);
}

static void ShowPlayer(const Object& place, const ShopCar& car, const CarCustomization& loadout, int weapon,
                       const std::string& name)
{
    place.Find("Here/Picture")->Get<Image>()->sprite = CarPicture(car, loadout, weapon);
    place.Find("Here/Name")->Get<Text>()->SetText(ShownName(name));
}

void Preloader::ShowMe(const Object& place) const
{
    PlayerScriptData& data = PlayerScript::playerScript().data;
    ShowPlayer(place, CarOf(data.currentCar), data.GetCurrentCarCustomization(), data.weaponSkill, data.name);
    if (mapSet->gmc->TruckCar()) // the player drives the truck instead
        place.Find("Here/Picture")->Get<Image>()->sprite = "models/truck+trailer";
}

void Preloader::ShowLobbyPanel(bool shown)
{
    staticPanel->SetActive(shown);
    backButton->SetActive(shown);
    if (!shown || !mapSet)
        return;
    PlayerScript& player = PlayerScript::playerScript();
    carText->SetText(mapSet->gmc->TruckCar() ? "" : CarOf(player.data.currentCar).itemNameTranslated());
    const int record = player.GetMapRecord(mapSet->gmc->recordName());
    recordText->SetText(mapSet->gmc->GetRecordText(record));
    recordText->Owner().SetActive(record != 0); // 0: no record yet
    gasText->SetText(Join(GasCount()));
    ShowMe(*staticPanel);
}

void Preloader::ShowMission(bool shown)
{
    Mission* mission = shown ? MissionManager::instance().GetMission() : nullptr;
    const bool isLeft = mission && !mission->reward().recived(); // the last mission stays after its reward was paid
    missionObj->SetActive(isLeft);
    if (!isLeft)
        return;
    missionIndexText->SetText(
        Join(Texts::Get("ID_ui_mission", "ui"), " ", PlayerScript::playerScript().data.missionsCompleted + 1));
    const std::vector<TaskItemSubMission*> tasks = mission->submissions();
    for (std::size_t i = 0; i < submissions.size(); ++i)
    {
        submissions[i]->Owner().SetActive(i < tasks.size());
        if (i < tasks.size())
            submissions[i]->SetValues(*tasks[i]);
    }
}

Routine Preloader::ShowLobby(bool isAnimated)
{
    ApplyLevelSplashScreenByName(Join(mapSet->lobbyLevelName(), mapSet->postFix()));
    // The hint is already visible in the lobby, because the round loads too fast to read it.
    hintText->Owner().SetActive(true);
    const std::string lesson = std::exchange(nextHint, "");
    hintText->SetText(lesson.empty() ? Texts::Get(hints.at(std::size_t(Dice::Int(0, int(hints.size())))))
                                     : Texts::Get(lesson, "tutor"));
    const float width = Canvas::ScreenSize().x;
    if (isAnimated)
    {
        SetInput(false);
        for (float s = 1; s > 0;)
        {
            co_yield NextFrame();
            s = Clamp01(s - 5 * Clock::FrameTime());
            SetOffset(s * width);
        }
        SetInput(true);
    }
    SetOffset(0);
    playButton->Owner().SetActive(!staticPanel->IsSwitchedOn() && !isPlayPressed);
}

Button& Preloader::PlayWithoutLobby()
{
    staticPanel->SetActive(false);
    playButton->Owner().SetActive(!isPlayPressed);
    return *playButton;
}

int Preloader::GasCount() const
{
    return Constants::instance().kGasPerRace;
}

void Preloader::ButtonPlay()
{
    AudioSystemManager::ClickSound();
    if (isPlayPressed || !mapSet)
        return;
    if (!GameMissionController::GetQuickRace(mapSet->lobbyLevelName(), mapSet->postFix()))
    {
        ModalWindows::Message(Texts::Get("ID_sh2_left_game"), Texts::Get("ID_sh2_connect_try_again"));
        return ButtonBack();
    }
    if (!PlayerScript::playerScript().data.gas().Consume(GasCount()))
        return UI_GasRefillWindow::ShowWindow([] { preloader().ButtonPlay(); });
    isPlayPressed = true;
    StartRoutine(PlayClickRoutine());
}

void Preloader::ButtonBack()
{
    if (OnlineRound::Now()) // a round is loading: the others play it without this player
        return LoadBoxhold();
    if (!staticPanel->IsActive() || isPlayPressed)
        return;
    AudioSystemManager::ClickSound("ui_back");
    onStartGame.Clear(); // handlers for this round must not get the next one
    mapSet = nullptr;
    playButton->Owner().SetActive(false);
    ShowLobbyPanel(false);
    UI_BlackPanelsController::HidePanelsStatic(false);
    Owner().SetActive(false);
}

Routine Preloader::PlayClickRoutine()
{
    constexpr int players = 6;
    Clock::SetScale(1);
    ShowLobbyPanel(false);
    playButton->Owner().SetActive(false);
    ShowLoadInformation(true);
    loadIndicatorObject->SetActive(true);
    ShowPlayers(1);
    if (TopPanelWindow* bar = TopPanelWindow::instance.Get())
        bar->SetVisible(false);
    if (GameMissionController* round = GameMissionController::Instance())
        round->EndGame(true);
    startSound->Play();
    SetInput(false);
    co_yield Seconds(0.3f);
    SetInput(true);
    for (int i = 2; i <= players; ++i)
    {
        co_yield Seconds(Dice::Float(0, 0.2f));
        if (!mapSet) // something else has been loaded meanwhile
            co_return;
        ShowPlayers(i);
    }
    if (mapSet->lobbyCup < 0)
        PlaySoloRace(*mapSet);
    else
        PlayContract();
}

// The first plate is for the player, the others are for the bots of the map.
void Preloader::ShowPlayers(int count)
{
    playersCountText->SetText(
        Join("<size=34>", Texts::Get("ID_players", "MainMenu"), "</size>\n<b>", count, "</b>/", plates.size()));
    const std::vector<AI_BotData>& bots = mapSet->Bots().bots;
    for (std::size_t i = 0; i < plates.size(); ++i)
    {
        const bool isHere = int(i) < count;
        plates[i]->Find("Here")->SetActive(isHere);
        plates[i]->Find("Waiting")->SetActive(!isHere);
        if (!isHere)
            continue;
        if (i == 0)
            ShowMe(*plates[i]);
        else if (i < bots.size())
            ShowPlayer(*plates[i], CarOf(bots[i].carProfile.index), bots[i].carProfile.customization,
                       bots[i].weaponSkill, bots[i].botName);
    }
}

// -------------------------------------------------------------------------------------------------- starting the round
void Preloader::PlaySoloRace(const PreloaderMapSet& set)
{
    mapSet = std::make_shared<PreloaderMapSet>(set); // `set` can refer to the old mapSet, so don't use it from here on
    Owner().SetActive(true);
    StartRoutine(DelayedStart(mapSet->lobbyLevelName(), mapSet->postFix(), -1, -1, -1));
}

void Preloader::PlayContract()
{
    StartRoutine(
        DelayedStart(mapSet->lobbyLevelName(), "", mapSet->lobbyContract, mapSet->lobbySubContract, mapSet->lobbyCup));
}

Routine Preloader::DelayedStart(std::string nameOfMap, std::string postfix, int contractIndex, int subcontractIndex,
                                int cupIndex)
{
    co_yield Seconds(0.05f);
    const ContractData* contract =
        cupIndex < 0
            ? nullptr
            : &MapsHolderData::instance().cups.at(std::size_t(cupIndex)).contracts.at(std::size_t(contractIndex));
    const SubContract* level = contract ? &contract->subContracts.at(std::size_t(subcontractIndex)) : nullptr;
    const GameMissionController* prefab =
        GameMissionController::GetQuickRace(level ? level->missionController : nameOfMap, postfix);
    if (!prefab)
        co_return;

    GameMissionController& gmc = Copy(*prefab);
    gmc.settings = mapSet;
    onStartGame(gmc);
    onStartGame.Clear();
    PlayerScript& player = PlayerScript::playerScript();
    if (level)
    {
        gmc.willCustomLaps = level->lapCount;
        gmc.rewardXP = contract->rewardXPforSubContract();
        gmc.rewardMoney = contract->rewardMoneyforSubContract();
    }
    if (mapSet->winCondition.Count() > 0)
        InstallContractTasks(gmc);
    gmc.ClientDriverRegistration(Driver::CreateDriver(gmc.TruckCar()));
    if (level)
        PluginsManagerTracker::StartCampainLevel(cupIndex, contractIndex, subcontractIndex, player.level(),
                                                 CarOf(player.data.currentCar).itemName);
    gmc.StartLoadingLevel(false);
}

static void AddContractTask(GameMissionController& gmc, const SubContractCondition::ListOfTasks& task, bool isComplete,
                            std::function<void()> onComplete)
{
    TaskItemSubMission& added = gmc.Owner().Add<TaskItemSubMission>();
    for (const MissionManager::TaskPreset& preset : task.list)
        added.TaskItem::InitWithValues(preset.key, preset.goal, isComplete ? preset.goal : 0);
    added.isChecked = isComplete;
    added.onCompleteAction = std::move(onComplete);
    MissionManager::instance().AddContractTask(added);
}

// Adds a task for each star that can be won. When the round is over, a completed task marks its star as won.
void Preloader::InstallContractTasks(GameMissionController& gmc)
{
    MissionManager::instance().CheckAliveContractTasks();
    for (int i = 0; i < mapSet->winCondition.Count(); ++i)
    {
        const bool isComplete = std::size_t(i) < mapSet->saves.size() && mapSet->saves[std::size_t(i)];
        AddContractTask(gmc, *mapSet->winCondition[i], isComplete,
                        [i, set = mapSet]
                        {
                            PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
                            if (set->lobbyCup < 0)
                                cariera.CompleteChallengeTawk(set->challengeMap, i);
                            else
                                cariera.SetContractTaskComplete(set->lobbyCup, set->lobbyContract,
                                                                set->lobbySubContract, i);
                        });
    }
}
