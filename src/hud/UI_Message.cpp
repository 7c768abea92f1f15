#include "hud/UI_Message.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"

static constexpr float ReadingTime = 1.5f, HurriedTime = 0.5f; // seconds per message; HurriedTime while several wait

void UI_Message::Message(std::string_view message, int score, std::string_view icon)
{
    if (!root->Parent()->IsActive())
        return;
    if (listOfMessages.size() == MostWaiting)
        listOfMessages.erase(listOfMessages.begin());
    listOfMessages.push_back({std::string(message), std::max(0, score), std::string(icon)});
}

void UI_Message::OnFrame()
{
    const bool isMoving = anim->IsPlaying();
    if (hide)
    {
        if (!isMoving && !listOfMessages.empty())
            ShowNext();
        else if (!isMoving)
            HideM();
    }
    else if (show)
    {
        show = isMoving;
        timerForWait = listOfMessages.size() > 1 ? HurriedTime : ReadingTime;
    }
    else if (timerForWait < 0)
    {
        hide = true;
        anim->Restart("anim_Messager_end");
    }
    else
        timerForWait -= Clock::FrameTime() * Clock::Scale();
}

void UI_Message::ShowNext()
{
    const Toast toast = std::move(listOfMessages.front());
    listOfMessages.erase(listOfMessages.begin());
    text->SetText(toast.message);
    text->icon = toast.icon;
    scoreText->SetText(Join('+', toast.score));
    scoreText->Owner().SetActive(toast.score > 0);
    // A treasure earns points of the hunt instead of XP.
    xpText->Owner().SetActive(toast.score > 0 && toast.message != Texts::Get("ID_message_Hunt_Collected"));
    show = true;
    hide = false;
    ShowM();
    anim->Restart("anim_Messager_start");
}

DESCRIBE(UI_Message, Component, root, anim, text, scoreText, xpText);
