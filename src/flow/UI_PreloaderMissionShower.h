#pragma once
#include "engine/core/Component.h"

class AnimationPlayer;
class SubContractCondition;
class Text;
class UI_StarOne;

// One star of the next round, and its condition.
class PreloaderMissionItem : public Component
{
public:
    Ref<UI_StarOne> star;
    Ref<Text> description;
    void SetValues(const std::string& text, bool isComplete);
};

// All stars that can be won in the next round.
class UI_PreloaderMissionShower : public Component
{
public:
    Ref<AnimationPlayer> anim; // slides the list out
    std::vector<Ref<PreloaderMissionItem>> missionPresets;
    void Show(const SubContractCondition& condition, const std::vector<bool>& saves);
    void Hide(bool isAnimated);
};
