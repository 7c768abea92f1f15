#pragma once
// The loading screen: every change of scene goes through it. Before a round it is also the lobby, where the player
// looks at the map and presses play.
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

    static Preloader& preloader(); // made on first use
    static bool IsAlive() { return bool(_p); }
    static bool isVisibleNow() { return preloader().Owner().IsActive(); }
    static bool isInBoxhold(); // the garage is shown
    static bool IsRoundOnItsWay() { return isVisibleNow() && _p->mapSet; }

    // --- loads. Only one runs at a time; of those asked for meanwhile the last one follows.
    // A round's level comes beside the hidden garage; every other scene stands alone.
    static Preloader& LoadScene(std::string_view level, GameMissionController* gmc = nullptr, bool netDisconect = false,
                                bool isShowAd = false, std::string_view forceSprite = "");
    static void LoadSceneWithSprite(std::string_view level, std::string_view sprite);
    static void LoadBoxholdWithSprite(std::string_view sprite);
    static void LoadBoxhold();  // the garage; ends a round that still exists
    static void LoadTutorial(); // the first lesson
    static void LoadEmptySceneAndBoxhold();
    void DropMap(); // the level goes
    RoutineHandle WaitForScreenLoad() const { return __FirstLaunch; }

    // --- the new scene is ready to be seen: the picture of the old one dissolves
    void HidePreloader();
    static void HidePreloaderStatic();
    static void NotShowAdNow();         // puts the next advertisement off by one round
    static inline std::string nextHint; // of a lesson; shown once, instead of one by chance

    // --- what it shows
    static constexpr float kBetweenBars = 40, kWholeScreen = 0;
    void SetSplashScreenSprite(std::string_view sprite, float offset);       // offset: kBetweenBars or kWholeScreen
    void ForceSetSprite(std::string_view sprite) { __forceSprite = sprite; } // instead of the next load's own
    const std::string& forcedSprite() const { return __forceSprite; }
    void ApplyLevelSplashScreenByName(std::string_view levelName);
    static void CacheSplashScreens();                    // of all maps, so that their lobbies open at once
    void SetMinimapForLevel(std::string_view levelName); // none without a track
    void ApplyGMCorCupInfo();
    void SetOffset(float ww); // units that it stands right of its place

    // --- the lobby: PreloaderLobby.cpp
    void ShowWithoutLobby(std::shared_ptr<PreloaderMapSet> map); // online, while the map that was voted for loads
    static Preloader& LobbyForMap(const PreloaderMapSet& map, bool isAnimated);
    static void LobbyForQuickRace(std::string_view levelName, bool isAnimated); // in plain surroundings
    void ButtonPlay();
    void ButtonBack();
    Button& PlayWithoutLobby(); // the large button alone
    int GasCount() const;       // that a round costs
    void PlaySoloRace(const PreloaderMapSet& set);
    void PlayContract();
    static inline Signal<GameMissionController&> onStartGame; // the next round exists; once, then forgotten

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
    void VisualUpdate(); // of the dissolve
    void OnDissolved();
    void OnEndHideAction();
    void SetInput(bool on);
    void ShowLoadInformation(bool shown);

    Routine ShowLobby(bool isAnimated);
    Routine PlayClickRoutine();
    void ShowMe(const Object& place) const;
    void ShowPlayers(int count);
    void ShowLabel(bool shown); // the mode, with its rules; without them, what he has to do goes, too
    void ShowRules(const GameMissionController& gmc);
    void ShowMission(bool shown);
    void ShowLobbyPanel(bool shown);
    Routine DelayedStart(std::string nameOfMap, std::string postfix, int contractIndex, int subcontractIndex,
                         int cupIndex);
    void InstallContractTasks(GameMissionController& gmc);

    // --- of the template
    Ref<Object> staticPanel, backButton; // the lobby, until the player presses play
    Ref<Button> playButton;              // alone, in place of the lobby, for beginners
    Ref<Rectangle> dynamicPanel;
    Ref<AnimationPlayer> drift; // a picture of a map is never quite still
    Ref<Object> loadIndicatorObject, content, topPanelLabel;
    Ref<UI_PreloaderMissionShower> cupMissions;
    Ref<Object> missionObj; // instead of the stars, where there are none to win
    Ref<Text> missionIndexText;
    std::vector<Ref<UI_SubMissionItem>> submissions;
    std::vector<Ref<Object>> allOnLoadIndormaionObjects;
    std::vector<Ref<Object>> plates; // of the players who have come, each with Picture, Name and Waiting
    Ref<Image> modeIcon, spriteImage, burnImage;
    Ref<Rectangle> rectImage;
    Ref<PathLine> miniMap, finishLine;
    std::string boxholdSprite = "Splash_ShopScene";
    Ref<Object> rulesPanel;
    std::vector<Ref<Object>> rules;
    Ref<Object> stake, boxesFull; // trophies that can be lost; no room for another box
    Ref<Text> modeNameText, mapNameText, playersCountText, hintText, carText, recordText, gasText;
    std::vector<std::string> hints;
    Ref<AudioSource> startSound;

    // --- state
    static inline Ref<Preloader> _p;
    Request now;           // the last one that was begun
    std::string raceLevel; // that is loaded
    std::shared_ptr<PreloaderMapSet> mapSet;
    std::shared_ptr<Material> m; // of the picture that dissolves
    bool andBoxhold = false;
    bool hidePreloader = false;
    bool isInputOff = false, isPlayPressed = false;
    float progress = -1; // of the dissolve; nothing happens below 0
    std::string __forceSprite;
    RoutineHandle __FirstLaunch, hideEffent;
    std::optional<Request> next;
    static constexpr int showsBeforeAdMax = 2, kNotCounting = -2;
    static inline int showsBeforeAd = kNotCounting;
    bool ifWaitAd = false;
};
