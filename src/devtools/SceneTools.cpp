#include "devtools/SceneTools.h"

#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "hud/DemoAutopilot.h"
#include "modes/GameMissionController.h"
#include "modes/PreloaderMapSet.h"
#include "profile/PlayerScript.h"
#include <set>

// -------------------------------------------------------------------------------------------------------- quick rounds
void UI_QuickMapItem::Init(const GameMissionController& map)
{
    gmc = map;
    mapText->SetText(Texts::Get(map.nameDecorative()));
}

void UI_QuickMapItem::Click()
{
    if (Canvas* list = Owner().GetAbove<Canvas>())
        list->SetOn(false);
    Preloader::LobbyForMap(PreloaderMapSet(*gmc), /*isAnimated*/ true).ButtonPlay();
}

void UI_QuickMapStarter::OnStarted()
{
    std::set<std::string> known;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (known.insert(map.levelName).second)
            Copy(*btnPrafab, &Owner()).Get<UI_QuickMapItem>()->Init(Template<GameMissionController>(map.levelName));
    btnPrafab->Destroy();
}

void UI_QuickMapStarter::ShowHide()
{
    Owner().SetActive(!Owner().IsActive());
}

// -------------------------------------------------------------------------------------------------------------- scenes
void SceneLoader::OnStarted()
{
    for (const std::string& scene : scenesToLoad)
    {
        Object& button = Copy(*btnPrafab, root.Get());
        button.SetActive(true);
        button.GetBelow<Text>()->SetText(scene);
        button.Get<Button>()->onTap.Add(this, [this, scene] { Clck(scene); });
    }
}

void SceneLoader::Clck(const std::string& scene)
{
    StartRoutine(Toggle(scene));
}

Routine SceneLoader::Toggle(std::string scene)
{
    blockAll->SetActive(true);
    if (const auto loaded = std::ranges::find(loadedScenes, scene); loaded != loadedScenes.end())
    {
        loadedScenes.erase(loaded);
        World::Unload(scene);
        co_yield NextFrame();
    }
    else
    {
        loadedScenes.push_back(scene);
        const SceneLoad load = World::Load(scene, /*additive=*/true);
        co_yield load.Finished();
    }
    blockAll->SetActive(false);
}

void RestartSceneScr::RestartScene()
{
    World::Load(World::ActiveScene().Name());
}

void DemoStarter::StartDemoAutopilot()
{
    LogInfo("Settings: Start Demo");
    DemoAutopilot::StartAutopilot();
    Preloader::LoadBoxhold();
}

// ------------------------------------------------------------------------------------------------------ named progress
void SaveCustomNameProgress::Save()
{
    PlayerScript& player = PlayerScript::playerScript();
    PlayerScript::specialKey = NameSave->GetText();
    const bool wasOpen = player.data.isSavesEnabled(); // saving is disabled during the tutorials
    player.data.SetSavesEnabled(true);
    player.Save();
    player.data.SetSavesEnabled(wasOpen);
}

void SaveCustomNameProgress::Load()
{
    PlayerScript& player = PlayerScript::playerScript();
    PlayerScript::specialKey = NameSave->GetText();
    if (!player.LoadCariera())
        player.cariera.UseDefaultSettings();
    if (!player.LoadData())
        player.data.UseDefaultSettings();
    PlayerScript::specialKey.clear();
    player.Replace(std::move(player.data), std::move(player.cariera));
    World::Load(World::ActiveScene().Name());
}

DESCRIBE(UI_QuickMapItem, Component, mapText, Click);
DESCRIBE(UI_QuickMapStarter, Component, btnPrafab, ShowHide);
DESCRIBE(SceneLoader, Component, scenesToLoad, btnPrafab, blockAll, root);
DESCRIBE(RestartSceneScr, Component, RestartScene);
DESCRIBE(DemoStarter, Component, StartDemoAutopilot);
DESCRIBE(SaveCustomNameProgress, Component, NameSave, Save, Load);
