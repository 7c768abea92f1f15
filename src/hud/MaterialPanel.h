#pragma once
#include "engine/core/Component.h"
#include <string>

class AnimationPlayer;
class Text;

// Message or countdown that slides in for some seconds.
class MaterialPanel : public Component
{
public:
    bool isFree = true;
    void Show(float seconds, const std::string& text, int timer, int size); // timer: if not 0, show the seconds left
    void Leave() { end = 0; }

    Ref<AnimationPlayer> myAnim;
    Ref<Text> messageUI, textUI; // textUI: the countdown

private:
    void OnStarted() override;
    void OnFrame() override;
    void ShowSeconds();
    static std::string getTime(float seconds); // 0:06

    double end = 0; // game time at which the message leaves
    bool isLeaving = false;
};
