// Loading scenes, and showing and hiding the loading screen. The lobby is in PreloaderLobby.cpp.
#include "flow/Preloader.h"

#include "app/AudioSystemManager.h"
#include "app/Screens.h"
#include "app/TextTools.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/app/Screen.h"
#include "engine/core/FirstCopy.h"
#include "engine/core/World.h"
#include "engine/drawing/Material.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/AdsController.h"
#include "flow/UI_BlackPanelsController.h"
#include "flow/UI_GameSelectMenu.h"
#include "flow/UI_PreloaderMissionShower.h"
#include "garage/BoxholdWindow.h"
#include "garage/DontDestroy.h"
#include "garage/TopPanelWindow.h"
#include "levels/LevelRecipe.h"
#include "modes/GameMissionController.h"
#include "modes/MapView.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RoundHud.h"
#include "multiplayer/ConnectionManager.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"
#include "round/OnlineRound.h"
#include "ui/ModalWindows.h"

using namespace BoxholdUI;

static constexpr const char* CapturedScreen = "loading/screen"; // screenshot of the old scene, which dissolves

Preloader& Preloader::preloader()
{
    return FirstCopy(_p, "Preloader", /*active*/ false);
}

void Preloader::OnCreated()
{
    Screens::loading = &Owner();
}

bool Preloader::isInBoxhold()
{
    return DontDestroyBoxhold::IsInBoxhold();
}

// ------------------------------------------------------------------------------------------------------------- loading
Preloader& Preloader::LoadScene(std::string_view level, GameMissionController* gmc, bool netDisconect,
                                bool /*isShowAd*/, std::string_view forceSprite)
{
    Preloader& p = preloader();
    const Request request{std::string(level), gmc != nullptr, netDisconect, std::string(forceSprite)};
    if (p.__FirstLaunch.IsRunning())
        p.next = request;
    else
        p.Load(request);
    return p;
}

void Preloader::LoadSceneWithSprite(std::string_view level, std::string_view sprite)
{
    LoadScene(level, nullptr, false, false, sprite);
}

void Preloader::LoadBoxholdWithSprite(std::string_view sprite)
{
    LoadSceneWithSprite(kShopScene, sprite);
}

void Preloader::LoadBoxhold()
{
    if (GameMissionController* round = GameMissionController::Instance())
        round->EndGame(true);
    LoadScene(kShopScene);
}

void Preloader::LoadTutorial()
{
    LoadScene(kTutorialScene);
}

void Preloader::LoadEmptySceneAndBoxhold()
{
    preloader().andBoxhold = true;
    LoadScene(kEmptyScene);
}

void Preloader::DropMap()
{
    if (World::IsLoaded(raceLevel))
        World::Unload(raceLevel);
    raceLevel.clear();
}

void Preloader::Load(const Request& request)
{
    now = request;
    Owner().SetActive(true);
    hideEffent.Stop();
    StartOnInit();
    ShowLobbyPanel(false);
    playButton->Owner().SetActive(false);
    if (now.level == kShopScene)
        mapSet = nullptr; // still set if the player left a round while it was loading
    if (now.level == kShopScene && DontDestroyBoxhold::IsLoaded())
    {
        ShowLabel(false);
        SetMinimapForLevel("");
        return StartPreloader();
    }

    LogInfo("SplashScreenWithSprite ", now.level);
    Screen::neverSleeps = true;
    if (!now.forceSprite.empty())
        __forceSprite = now.forceSprite;
    hintText->Owner().SetActive(!hintText->GetText().empty()); // empty until a lobby has opened
    SetMinimapForLevel(mapSet ? mapSet->lobbyLevelName() : "");
    if (mapSet)
        ApplyGMCorCupInfo();
    else
    {
        ShowLabel(false);
        playersCountText->SetText("");
    }
    StartPreloader();
}

void Preloader::StartOnInit()
{
    if (!m)
        burnImage->material = m = std::make_shared<Material>();
    progress = -1;
    hidePreloader = false;
    m->cutoff = 0;
    burnImage->Owner().SetLocalScale(Vector3(1));
}

void Preloader::StartPreloader()
{
    if (AudioSystemManager* audio = AudioSystemManager::musicManager.Get())
        audio->StopMusic();
    BoxholdWindow::ClearStack();
    UI_BlackPanelsController::ShowPanelsPreloaderStatic();
    if (TopPanelWindow* bar = TopPanelWindow::instance.Get())
        bar->SetVisible(false);
    __FirstLaunch = StartRoutine(FirstLaunch());
}

Routine Preloader::FirstLaunch()
{
    const std::string level = now.level;
    const bool isGarage = level == kShopScene, isThereAlready = isGarage && DontDestroyBoxhold::IsLoaded();
    content->SetActive(true);
    if (isGarage)
        playersCountText->SetText("");
    if (isThereAlready) // takes only two frames: show black instead of an image that would flash
    {
        ShowLoadInformation(false);
        SetSplashScreenSprite("", kWholeScreen);
    }
    else if (isGarage || !__forceSprite.empty())
        ApplyLevelSplashScreenByName(level);
    Clock::SetScale(1);
    if (!isGarage)
        BoxholdWindow::Push(BoxholdCommands::inGame); // closes all windows of the garage
    loadIndicatorObject->SetActive(false);
    co_yield EndOfFrame();

    ShowCapturedScreen();
    if (isThereAlready)
    {
        DropMap();
        DontDestroyBoxhold::SetVisible(true);
        BoxholdWindow::GoToRoot();
    }
    else
    {
        loadIndicatorObject->SetActive(true);
        const SceneLoad load = World::Load(level, now.isAdditive);
        if (!isGarage)
            DontDestroyBoxhold::SetVisible(false);
        while (!load.IsDone())
            co_yield NextFrame();
    }
    if (!isGarage)
        raceLevel = level;
    __FirstLaunch = {};

    if (next)
        Load(*std::exchange(next, std::nullopt));
    else if (level == kEmptyScene && std::exchange(andBoxhold, false))
        LoadBoxhold();
}

// Replaces the old scene by a screenshot before it is unloaded.
void Preloader::ShowCapturedScreen()
{
    Sprites::SetToScreen(CapturedScreen);
    burnImage->sprite = Sprites::Exists(CapturedScreen) ? CapturedScreen : "";
    burnImage->Owner().SetActive(true);
    content->SetActive(false);
    UI_BlackPanelsController::HidePanelsStatic(false);
}

// ------------------------------------------------------------------------------------------------------------ contents
void Preloader::SetSplashScreenSprite(std::string_view sprite, float offset)
{
    spriteImage->sprite = sprite;
    Rectangle& picture = Rectangle::Of(spriteImage->Owner());
    drift->Sample(0);
    picture.Fill();
    if (offset == kWholeScreen)
    {
        drift->Stop();
        return rectImage->Fill();
    }
    drift->Play();
    constexpr float bars = 225, way = 80; // units: height of a bar, drift of the image to each side
    rectImage->SetAnchors({0, 0}, {1, 1});
    rectImage->SetOffsets({0, offset / 2 + bars}, {0, offset / 2 - bars});
    picture.SetOffsets({-way, 0}, {way, 0});
}

void Preloader::ApplyLevelSplashScreenByName(std::string_view levelName)
{
    const std::string wanted = levelName == kShopScene ? boxholdSprite : Join("Splash_", levelName);
    const std::string picture = Join("splash/", wanted);
    if (__forceSprite.empty() && spriteImage->sprite == picture)
        return LogInfo("Drop");
    ShowLoadInformation(false);
    if (!__forceSprite.empty())
        SetSplashScreenSprite(std::exchange(__forceSprite, ""), kWholeScreen);
    else if (Sprites::Exists(picture))
        SetSplashScreenSprite(picture, kBetweenBars);
    else if (levelName != kShopScene)
        ApplyLevelSplashScreenByName(kShopScene); // better than no image
}

void Preloader::CacheSplashScreens()
{
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (const std::string picture = UI_GameSelectMenu::GetMapSplash(map.levelName + map.postFix); !picture.empty())
            Sprites::Expect(picture);
    Sprites::Expect(Join("splash/", preloader().boxholdSprite));
}

void Preloader::SetMinimapForLevel(std::string_view levelName)
{
    const QuickRaceMap* map = MapsHolderData::instance().Find(levelName);
    const LevelRecipe recipe = map && !map->track.empty() ? LevelRecipe::Read(map->track) : LevelRecipe();
    const std::vector<Vector2> road(recipe.points.begin(), recipe.points.end());
    miniMap->Owner().Parent()->SetActive(!road.empty());
    if (road.empty())
        return;
    const MapView view(road, miniMap->Owner().Get<Rectangle>()->OwnSize());
    // The finish line is at the first point, even if no checkpoint is there.
    const Vector2 line = road[0], ahead = road[1] - line;
    miniMap->points = view(road);
    finishLine->points = view.Across(line, Heading({ahead.x, 0, ahead.y}), 40);
}

void Preloader::ApplyGMCorCupInfo()
{
    const GameMissionController& gmc = *mapSet->gmc;
    ShowLabel(!gmc.isTutorial);
    modeNameText->SetText(gmc.GetModeName());
    modeIcon->sprite = gmc.GetModeIcon();
    std::string name = Texts::Get(gmc.nameDecorative());
    if (const QuickRaceMap* map = gmc.mapData(); map && map->IsRace())
        name += " · " + WithNumber(Texts::Get("ID_ui_laps", "ui"), Join(mapSet->laps > 0 ? mapSet->laps : map->laps));
    mapNameText->SetText(name);
    ShowRules(gmc);
    if (mapSet->isGMP) // trashball's rules say that the player is blue, which can be wrong online
        rulesPanel->SetActive(false);
}

void Preloader::ShowLabel(bool shown)
{
    topPanelLabel->SetActive(shown);
    rulesPanel->SetActive(shown);
    if (shown)
        return; // the goals stay visible until the round starts
    cupMissions->Hide(false);
    missionObj->SetActive(false);
}

void Preloader::ShowRules(const GameMissionController& gmc)
{
    for (std::size_t i = 0; i < rules.size(); ++i)
    {
        rules[i]->SetActive(i < gmc.rules.size());
        if (i >= gmc.rules.size())
            continue;
        rules[i]->Find("Icon")->Get<Image>()->sprite = gmc.rules[i].icon;
        rules[i]->Find("Words")->Get<Text>()->SetKey(gmc.rules[i].text);
    }
    PlayerScript& player = PlayerScript::playerScript();
    boxesFull->SetActive(!player.inventory().isCanAddLootBox());
    const int trophies = player.cariera.CostOfLosing();
    stake->SetActive(trophies > 0);
    stake->Find("Words")->Get<Text>()->SetText(gmc.StakeText(trophies));
}

void Preloader::SetOffset(float ww)
{
    dynamicPanel->SetOffsets({ww, 0}, {ww, 0});
    UI_BlackPanelsController::MoveByPreloader(ww);
}

void Preloader::ShowLoadInformation(bool shown)
{
    for (const Ref<Object>& one : allOnLoadIndormaionObjects)
        one->SetActive(shown);
}

// -------------------------------------------------------------------------------------------------------------- hiding
void Preloader::HidePreloaderStatic()
{
    LogInfo(" === HIDE PRELOADER");
    if (IsAlive())
        _p->HidePreloader();
}

void Preloader::HidePreloader()
{
    if (!Owner().IsActive() || __FirstLaunch.IsRunning()) // while loading, the caller's scene is about to be unloaded
        return;
    mapSet = nullptr;
    if (Screens::IsGarageShown())
        return OnEndHideAction();
    loadIndicatorObject->SetActive(false);
    RoundHud::ShowBars();
    hidePreloader = true;
    if (now.level == "GameCacher")
        return;
    LogInfo("HidePreloader");
    if (now.level == kShopScene)
        SetInput(false);
    hideEffent = StartRoutine(HideEffect());
}

// Runs during the dissolve, and stops with it.
Routine Preloader::HideEffect()
{
    const Ref<GameMissionController> round = GameMissionController::Instance();
    if (round && round->isTutorial)
        showsBeforeAd = kNotCounting;
    else if (round && !OnlineRound::Now())
        co_yield StartRoutine(InterstitialAd());
    cupMissions->Hide(true);
}

// Requests an advertisement in every third offline round. Tutorials reset the count.
Routine Preloader::InterstitialAd()
{
    LogInfo("=== InterstitialAd");
    if (showsBeforeAd == kNotCounting)
        showsBeforeAd = showsBeforeAdMax;
    LogInfo("Interstitial ", showsBeforeAd);
    ifWaitAd = --showsBeforeAd < 0;
    if (ifWaitAd)
    {
        showsBeforeAd = showsBeforeAdMax;
        AdsController::ShowInterstitial([self = Ref<Preloader>(this)] { self->ifWaitAd = false; });
    }
    while (ifWaitAd)
        co_yield NextFrame();
}

void Preloader::NotShowAdNow()
{
    LogInfo("NotShowAdNow");
    ++showsBeforeAd;
}

void Preloader::OnFrame()
{
    if (hidePreloader)
        VisualUpdate();
}

void Preloader::VisualUpdate()
{
    hintText->Owner().SetActive(false);
    progress += Clock::UnscaledFrameTime() * 1.25f;
    m->cutoff = Clamp01(progress);
    burnImage->Owner().SetLocalScale(burnImage->Owner().LocalScale() * 1.0001f);
    if (m->cutoff >= 1)
        OnDissolved();
}

void Preloader::OnDissolved()
{
    OnEndHideAction();
    if (GameMissionController* round = GameMissionController::Instance())
    {
        round->InitTutorial();
        round->ReadyForStart(round->me);
        if (round->GivesControlAtOnce())
            RoundHud::GiveControl(true);
    }
}

void Preloader::OnEndHideAction()
{
    hidePreloader = false;
    burnImage->Owner().SetActive(false);
    ShowLoadInformation(false);
    UI_BlackPanelsController::HidePanelsStatic(false);
    Owner().SetActive(false);
    if (std::exchange(now.netDisconect, false))
        ModalWindows::Message(Texts::Get("ID_sh2_left_game"),
                              Dromvex::Client::ConnectionManager::Instance().IsConnectedProperly()
                                  ? Texts::Get("ID_ui_others_left", "ui")
                                  : Texts::Get("ID_sh2_connection_lost"));
}

// Unblocks the input after the dissolve, and if a routine was stopped before it could do so.
void Preloader::OnDisabled()
{
    SetInput(true);
}

void Preloader::SetInput(bool on)
{
    if (isInputOff != on)
        return;
    isInputOff = !on;
    if (isInputOff)
        Interface::Block(*this);
    else
        Interface::Unblock(*this);
}

DESCRIBE(Preloader, Component, rulesPanel, rules, stake, boxesFull, staticPanel, backButton, playButton, dynamicPanel,
         drift, loadIndicatorObject, content, topPanelLabel, cupMissions, missionObj, missionIndexText, submissions,
         allOnLoadIndormaionObjects, plates, modeIcon, spriteImage, burnImage, rectImage, miniMap, finishLine,
         boxholdSprite, modeNameText, mapNameText, playersCountText, hintText, carText, recordText, gasText, hints,
         startSound, ButtonPlay, ButtonBack);
