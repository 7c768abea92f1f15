#pragma once
// Three single rounds, each on offer for a while, against opponents as strong as the player.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/storage/DateTime.h"
#include <vector>

class Button;
class GameMissionController;
class Image;
class PreloaderMapSet;
class PreloaderMissionItem;
class SubContractCondition;
class Text;

class UI_ChallengeItem : public Component // one of them
{
public:
    static inline Signal<> onNeedUpdate; // the time of one has ended
    void SetMap(const GameMissionController& gmc, DateTime expireDate);
    void SetSelected(bool isSelected);
    const GameMissionController* currentGMC() const { return _gmc.Get(); }

private:
    void OnFrame() override;
    Routine Countdown(DateTime end);
    Ref<const GameMissionController> _gmc;
    Ref<Image> mapImage, mapIcon;
    Ref<Text> mapName, timeText;
    Ref<Object> mvpIcon, mvpIconComplete; // whether a win here still counts for the box
    Ref<Object> borderObject;
    RoutineHandle countdown;
    float size = 0, wantedSize = 0; // 0 one of the others, 1 the chosen one
};

class UI_ChallengePanel : public Component
{
public:
    static inline Ref<UI_ChallengePanel> instance;
    static inline Ref<const GameMissionController> customGMC; // a round of the lessons, instead of the chosen one, once
    static inline int customLaps = 0;                         // laps of customGMC
    void LoadItems();
    void PlayMap(int index); // chooses it
    void UpdateSelected();
    void BeginLoad(bool isAnimated = true);
    void Play();
    void Rest(); // the menu opens, by a button in the same place: who presses that twice has chosen nothing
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
    std::vector<Ref<PreloaderMissionItem>> missionItems; // the stars of the chosen one
    Ref<Text> modeDescription, modeNameDescription, gasText;
    Ref<Image> modeIcon;
    Ref<Button> playButton;
    int selectedItem = 0;
    double restsUntil = 0; // by the unscaled clock
};
