#pragma once
// Loading screen. Players also start offline rounds from it: it contains the lobby, with the map and the Play button.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"

class AnimationPlayer;
class AudioSource;
class Button;
class GameMissionController;
class Image;
class PathLine;
class PreloaderMapSet;
class Rectangle;
class Text;
class UI_PreloaderMissionShower;
class UI_SubMissionItem;
struct Material;

class Preloader : public Component
{
public:
    static constexpr const char *kShopScene = "scene_UI_template", *kEmptyScene = "drOMvex_test_empty",
                                *kTutorialScene = "scene_Tutorial_Intro", *kTutorialPowerUps = "Tutorial_PowerUps";

    static Preloader& preloader(); // created on first use
    static bool IsAlive() { return bool(_p); }
    static bool isVisibleNow() { return preloader().Owner().IsActive(); }
    static bool isInBoxhold(); // the garage is shown
    static bool IsRoundOnItsWay() { return isVisibleNow() && _p->mapSet; }

    // --- loading: one scene at a time; of the requests that come meanwhile, only the last is kept
    // The level of a round is loaded beside the garage, which is hidden and shown again afterwards. Other scenes
    // replace all loaded scenes; only persistent objects stay.
    static Preloader& LoadScene(std::string_view level, GameMissionController* gmc = nullptr, bool netDisconect = false,
                                bool isShowAd = false, std::string_view forceSprite = "");
    static void LoadSceneWithSprite(std::string_view level, std::string_view sprite);
    static void LoadBoxholdWithSprite(std::string_view sprite);
    static void LoadBoxhold();  // the garage; ends the current round
    static void LoadTutorial(); // the first lesson
    static void LoadEmptySceneAndBoxhold();
    void DropMap(); // unloads the level
    RoutineHandle WaitForScreenLoad() const { return __FirstLaunch; }

    // --- hiding: a screenshot of the old scene dissolves
    void HidePreloader();
    static void HidePreloaderStatic();
    static void NotShowAdNow();
    static inline std::string nextHint; // hint of a lesson, shown once instead of a random one

    // --- contents
    static constexpr float kBetweenBars = 40, kWholeScreen = 0;
    void SetSplashScreenSprite(std::string_view sprite, float offset);       // offset: kBetweenBars or kWholeScreen
    void ForceSetSprite(std::string_view sprite) { __forceSprite = sprite; } // replaces the image of the next load
    const std::string& forcedSprite() const { return __forceSprite; }
    void ApplyLevelSplashScreenByName(std::string_view levelName);
    static void CacheSplashScreens(); // preloads the images of all maps, so that lobbies open at once
    void SetMinimapForLevel(std::string_view levelName); // hidden if the level has no track
    void ApplyGMCorCupInfo();
    void SetOffset(float ww); // units to the right of its normal position

    // --- the lobby: PreloaderLobby.cpp
    void ShowWithoutLobby(std::shared_ptr<PreloaderMapSet> map); // online, while the chosen map loads
    static Preloader& LobbyForMap(const PreloaderMapSet& map, bool isAnimated);
    static void LobbyForQuickRace(std::string_view levelName, bool isAnimated); // with the default environment
    void ButtonPlay();
    void ButtonBack();
    Button& PlayWithoutLobby(); // shows only the large Play button
    int GasCount() const;       // fuel for one round
    void PlaySoloRace(const PreloaderMapSet& set);
    void PlayContract();
    // Called when the next offline round has been created. The handlers are removed afterwards.
    static inline Signal<GameMissionController&> onStartGame;

private:
    void OnCreated() override;
    struct Request
    {
        std::string level;
        bool isAdditive = false, netDisconect = false;
        std::string forceSprite;
    };
    void OnFrame() override;
    void OnDisabled() override;
    void Load(const Request& request);
    void StartOnInit();
    void StartPreloader();
    Routine FirstLaunch();
    void ShowCapturedScreen();
    Routine HideEffect();
    Routine InterstitialAd();
    void VisualUpdate(); // animates the dissolve
    void OnDissolved();
    void OnEndHideAction();
    void SetInput(bool on);
    void ShowLoadInformation(bool shown);

    Routine ShowLobby(bool isAnimated);
    Routine PlayClickRoutine();
    void ShowMe(const Object& place) const;
    void ShowPlayers(int count);
    void ShowLabel(bool shown); // mode and rules; hiding them also hides the goals
    void ShowRules(const GameMissionController& gmc);
    void ShowMission(bool shown);
    void ShowLobbyPanel(bool shown);
    Routine DelayedStart(std::string nameOfMap, std::string postfix, int contractIndex, int subcontractIndex,
                         int cupIndex);
    void InstallContractTasks(GameMissionController& gmc);

    // --- from the template
    Ref<Object> staticPanel, backButton; // the lobby, until Play is pressed
    Ref<Button> playButton;              // replaces the lobby until the loot box tutorial is completed
    Ref<Rectangle> dynamicPanel;
    Ref<AnimationPlayer> drift; // slow movement of the map's image
    Ref<Object> loadIndicatorObject, content, topPanelLabel;
    Ref<UI_PreloaderMissionShower> cupMissions;
    Ref<Object> missionObj; // the player's mission; only shown if there are no stars to win
    Ref<Text> missionIndexText;
    std::vector<Ref<UI_SubMissionItem>> submissions;
    std::vector<Ref<Object>> allOnLoadIndormaionObjects;
    std::vector<Ref<Object>> plates; // one for each player, with Picture, Name and Waiting
    Ref<Image> modeIcon, spriteImage, burnImage;
    Ref<Rectangle> rectImage;
    Ref<PathLine> miniMap, finishLine;
    std::string boxholdSprite = "Splash_ShopScene";
    Ref<Object> rulesPanel;
    std::vector<Ref<Object>> rules;
    Ref<Object> stake, boxesFull; // labels: trophies that can be lost; no free slot for a loot box
    Ref<Text> modeNameText, mapNameText, playersCountText, hintText, carText, recordText, gasText;
    std::vector<std::string> hints;
    Ref<AudioSource> startSound;

    // --- state
    static inline Ref<Preloader> _p;
    Request now;           // the last load that was started
    std::string raceLevel; // the last scene that was loaded, except for the garage
    std::shared_ptr<PreloaderMapSet> mapSet;
    std::shared_ptr<Material> m; // material of the screenshot that dissolves
    bool andBoxhold = false;
    bool hidePreloader = false;
    bool isInputOff = false, isPlayPressed = false;
    float progress = -1; // progress of the dissolve, from -1 to 1; only visible from 0 on
    std::string __forceSprite;
    RoutineHandle __FirstLaunch, hideEffent;
    std::optional<Request> next;
    static constexpr int showsBeforeAdMax = 2, kNotCounting = -2;
    static inline int showsBeforeAd = kNotCounting;
    bool ifWaitAd = false;
};
