#pragma once
#include "engine/core/Component.h"
#include <string>

class AnimationPlayer;
class Text;

// Toasts: short messages at the top of the screen, one at a time, with the points they earned.
class UI_Message : public Component
{
public:
    static constexpr std::size_t MostWaiting = 6; // messages that can wait; the oldest are dropped first

    // Ignored while the HUD is hidden.
    void Message(std::string_view message, int score, std::string_view icon = "aim");

    void ShowM() { root->SetActive(true); }
    void HideM() { root->SetActive(false); }

    Ref<Object> root; // the toast
    Ref<AnimationPlayer> anim;
    Ref<Text> text, scoreText, xpText;

private:
    struct Toast
    {
        std::string message;
        int score = 0;
        std::string icon;
    };
    void OnFrame() override;
    void ShowNext();

    std::vector<Toast> listOfMessages; // oldest first
    float timerForWait = 0;            // seconds
    bool show = false, hide = true;    // `show`: slides in; `hide`: slides out or is hidden
};
