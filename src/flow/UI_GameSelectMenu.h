#pragma once
#include "garage/BoxholdWindow.h"

class Button;
class GameMissionController;
class Rectangle;
class ScrollView;
class UI_ChallengePanel;
class UI_ContractsBotIndicator;
class UI_Cup;
class UI_MultiplayerMode;
class UI_PlayMenuMap;

// The play menu: a page for each way to play.
class UI_GameSelectMenu : public Component
{
public:
    static inline Ref<UI_GameSelectMenu> instance;
    static inline std::vector<std::string> wantedTasks; // tasks of the mission or event that opens the menu
    void InitThisPanel();                               // only the first call has an effect
    void SelectMode(int index);
    int CurrentMode() const { return currentSelectMod; }
    void UpdateQuickRaces();                                    // shows which maps are open, and the player's results
    Button* FirstChoice() const;                                // gets the keyboard focus first; may be null
    void UpdateMapButton(int cupID, int contractID, int mapID); // shows new stars in all cups
    void SetCurrentSingleMapSelected(std::string_view levelName);
    void SetCurrentSingleMapSelected(int index);

    // --- the campaign: a page for each cup
    UI_Cup* FirstCup() const; // null before the menu was opened
    void ScrollToCup(int cup);
    void CupScrollNext() { ScrollToCup(currentCup + 1); }
    void CupScrollPrev() { ScrollToCup(currentCup - 1); }

    // Call it when the menu opens. Shows a map for one of the wanted tasks. Otherwise, the campaign page scrolls to the
    // player's current contract.
    void Begin();
    // For tasks in hunts, deliveries or trashball: opens the page of quick races and moves the focus to an open map of
    // that mode. Returns false for other tasks, and if the mode has no open map.
    bool ShowMapFor(std::string_view task);

    // --- games on the local network
    void ShowLobby(bool isShow);
    bool Back(bool toGarage); // returns true if the caller must close the menu, false if it went back one page

    // Return the image of a map, or an empty string. The level's name can be followed by the suffix of an environment.
    static std::string GetMapSplash(std::string_view levelName); // full screen
    static std::string GetMapIcon(std::string_view levelName);

    // Creates a tile for each map, in the same order.
    static std::vector<Ref<UI_PlayMenuMap>> ConfigMaps(Object& parent, const Object& prefab,
                                                       const std::vector<const GameMissionController*>& maps);

private:
    void OnCreated() override;
    static constexpr int kCampaign = 0, kQuickRace = 1, kChallenges = 2, kSameNetwork = 3; // page indices
    void OnEnabled() override;
    void OnDisabled() override;
    static std::vector<const GameMissionController*> QuickRaces();
    void OnFrame() override;
    void MakeCups();
    void ContractsBeginDrag();
    void ContractsEndDrag();
    void CheckCups();
    Routine Glide(float to);
    Routine ScrollToOwnContract();
    Routine ScrollTo(Ref<Button> tile);
    std::vector<Ref<Button>> topButtons;
    std::vector<Ref<Object>> modePanels;
    Ref<Object> mapPanelPrefab;
    Ref<Object> scrollContentSingle;
    Ref<Object> cupPanelPrefab;
    Ref<Rectangle> scrollContentCampain;
    Ref<ScrollView> contractsScroller;
    Ref<UI_ContractsBotIndicator> contractBotIndicator; // hidden if there is only one cup
    std::vector<Ref<UI_Cup>> cups;
    int currentCup = 0;
    bool isPageLoose = false; // dragged, and not yet snapped to a cup
    RoutineHandle lerpPos;
    Ref<UI_MultiplayerMode> multiplayerPanel;
    Ref<UI_ChallengePanel> challengePanel;
    std::vector<Ref<UI_PlayMenuMap>> singleMaps;
    int currentSelectedSingleMap = 0, currentSelectMod = 0;
    bool _isInited = false;
};

// Window that the Play button of the garage opens.
class UI_SelectModePanel : public BoxholdUI::BoxholdWindow
{
public:
    static inline Ref<UI_SelectModePanel> instance;
    void SelectCampain();
    void ApplyComand(BoxholdUI::BoxholdCommands command) override;
    Object* GetCarrieraBtn() const { return carrieraBtn.Get(); }

private:
    void OnCreated() override { KeepSingleInstance(instance); }
    Ref<Object> carrieraBtn;
    Ref<UI_GameSelectMenu> gameSelectMenu;
};
