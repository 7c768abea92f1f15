#pragma once
// Challenges: three single rounds, each available for a limited time. Bots are generated for the player's trophies.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/DateTime.h"
#include "modes/GameMissionController.h"
#include <vector>

class Image;
class PreloaderMapSet;
class PreloaderMissionItem;
class SubContractCondition;
class Text;

class UI_ChallengeItem : public Component
{
public:
    static inline Signal<> onNeedUpdate; // a challenge has expired
    void SetMap(const GameMissionController& gmc, DateTime expireDate);
    void SetSelected(bool isSelected);
    const GameMissionController& currentGMC() const { return *_gmc; }
    bool IsWon() const; // a win here no longer counts for the MVP box

private:
    void OnFrame() override;
    Routine Countdown(DateTime end);
    Ref<const GameMissionController> _gmc;
    Ref<Image> mapImage, mapIcon;
    Ref<Text> mapName, timeText;
    Ref<Object> mvpIcon, mvpIconComplete; // whether a win here still counts for the MVP box
    Ref<Object> borderObject;
    RoutineHandle countdown;
    float size = 0, wantedSize = 0; // 0 normal, 1 selected
};

class UI_ChallengePanel : public Component
{
public:
    static inline Ref<UI_ChallengePanel> instance;
    static inline Ref<const GameMissionController> customGMC; // round of a lesson; used once, instead of a challenge
    static inline int customLaps = 0;
    void LoadItems();
    void PlayMap(int index); // selects the challenge
    void LeaveWon();         // if the selected challenge is won, selects the next one that isn't
    void UpdateSelected();
    void BeginLoad(bool isAnimated = true);
    void Play();
    // Ignores Play for a second. Call it when the menu opens, because players might impatiently click the button that
    // opens the menu again, and Play is in the same place.
    void Rest();
    PreloaderMapSet GetCurrentMapSet();
    void GenerateBots(GameMissionController& gmc);
    Button* FirstChoice() const { return playButton.Get(); }

private:
    void OnCreated() override { instance = this; }
    void OnEnabled() override;
    void OnDisabled() override;
    static SubContractCondition Stars(const GameMissionController& gmc);
    std::vector<bool> WonStars(int count) const;
    std::vector<Ref<UI_ChallengeItem>> mapItems;
    std::vector<Ref<PreloaderMissionItem>> missionItems; // stars of the selected challenge
    Ref<Text> modeDescription, modeNameDescription, gasText;
    Ref<Image> modeIcon;
    Ref<Button> playButton;
    int selectedItem = 0;
    double restsUntil = 0; // unscaled time
};
