#pragma once
#include "engine/core/Component.h"

class AnimationPlayer;
class SubContractCondition;
class Text;
class UI_StarOne;

// One star of the coming round, and what it takes.
class PreloaderMissionItem : public Component
{
public:
    Ref<UI_StarOne> star;
    Ref<Text> description;
    void SetValues(const std::string& text, bool isComplete);
};

// All stars that can be won in the coming round.
class UI_PreloaderMissionShower : public Component
{
public:
    Ref<AnimationPlayer> anim; // moves the list away
    std::vector<Ref<PreloaderMissionItem>> missionPresets;
    void Show(const SubContractCondition& condition, const std::vector<bool>& saves);
    void Hide(bool isAnimated);
};
