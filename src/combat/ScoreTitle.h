#pragma once
#include "combat/ObjectCacheItem.h"

class AnimationPlayer;
class Text;

// "+50" over the player's car: the score first, then the bonus is counted in.
class ScoreTitle : public SimpleCachedObject
{
public:
    static inline bool enableAllScores = true;
    Ref<AnimationPlayer> animationTitle;
    Ref<Text> text;

    void SetCountValues(int score, int bonusScore);
    void OCShow() override;
    void OCHide() override;

private:
    void OnLateFrame() override; // stays upright over a car that turns
    Routine CountUp(int score, int bonusScore);
};
