#pragma once
#include "combat/ObjectCacheItem.h"

class AnimationPlayer;
class Text;

// Score above the player's car, such as "+50". After a moment, the number increases by the bonus.
class ScoreTitle : public SimpleCachedObject
{
public:
    static inline bool enableAllScores = true;
    Ref<AnimationPlayer> animationTitle;
    Ref<Text> text;

    void SetCountValues(int score, int bonusScore);
    void OCShow() override;

private:
    void OnLateFrame() override; // stays upright when the car turns
    Routine CountUp(int score, int bonusScore);
};
