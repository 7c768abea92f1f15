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
    static inline std::vector<std::string> wantedTasks; // of the mission that leads here: it opens a moment later
    void InitThisPanel();                               // only once
    void SelectMode(int index);
    int CurrentMode() const { return currentSelectMod; }
    void UpdateQuickRaces();                                    // which maps are open, and what was done there
    Button* FirstChoice() const;                                // for keys and gamepads
    void UpdateMapButton(int cupID, int contractID, int mapID); // stars were won there
    void SetCurrentSingleMapSelected(std::string_view levelName);
    void SetCurrentSingleMapSelected(int index);

    // --- the campaign: a page for each cup
    UI_Cup* FirstCup() const; // none before the menu was open
    void ScrollToCup(int cup);
    void CupScrollNext() { ScrollToCup(currentCup + 1); }
    void CupScrollPrev() { ScrollToCup(currentCup - 1); }

    void Begin();                           // the menu opens: at a wanted map, or at the player's own contract
    bool ShowMapFor(std::string_view task); // of the only mode that can do it; false: any can, or none is open

    // --- games on the same network
    void ShowLobby(bool isShow);
    bool Back(bool toGarage); // false: only one page back in there

    // Pictures of a map, by the names of its level and its weather; none where it has none.
    static std::string GetMapSplash(std::string_view levelName); // over the whole screen
    static std::string GetMapIcon(std::string_view levelName);

    // A tile for each map, in their order.
    static std::vector<Ref<UI_PlayMenuMap>> ConfigMaps(Object& parent, const Object& prefab,
                                                       const std::vector<const GameMissionController*>& maps);

private:
    void OnCreated() override;
    static constexpr int kCampaign = 0, kQuickRace = 1, kChallenges = 2, kSameNetwork = 3; // places of their pages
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
    Ref<UI_ContractsBotIndicator> contractBotIndicator; // not seen while there is only one
    std::vector<Ref<UI_Cup>> cups;
    int currentCup = 0;
    bool isPageLoose = false; // a finger has moved it, and it has not come to rest
    RoutineHandle lerpPos;
    Ref<UI_MultiplayerMode> multiplayerPanel;
    Ref<UI_ChallengePanel> challengePanel;
    std::vector<Ref<UI_PlayMenuMap>> singleMaps;
    int currentSelectedSingleMap = 0, currentSelectMod = 0;
    bool _isInited = false;
};

// The screen that the play button opens.
class UI_SelectModePanel : public BoxholdUI::BoxholdWindow
{
public:
    static inline Ref<UI_SelectModePanel> instance;
    void SelectCampain();
    void ApplyComand(BoxholdUI::BoxholdCommands command) override;
    Object* GetCarrieraBtn() const { return carrieraBtn.Get(); }

private:
    void OnCreated() override { StayAsOnly(instance); }
    Ref<Object> carrieraBtn;
    Ref<UI_GameSelectMenu> gameSelectMenu;
};
