#pragma once
#include "engine/interface/Graphic.h"

class Confetti;
class Text;

// Shield in the colour of a team.
class TeamEmblem : public Graphic
{
public:
    Color color;
    void Draw(Painter& paint, const Rect& r) const override;
};

// Large banner between finish and results: the player's place, or the team that has won.
class UI_TrashBallFinishScreen : public Component
{
public:
    void InitThis();

private:
    Routine ShowPlace();
    void ShowWinners(int team);
    Ref<Text> message, positionValue;
    Ref<Object> animatedRoot, othersLeft;
    Ref<Object> blueIcon, redIcon;
    Ref<Confetti> confetti;
};
