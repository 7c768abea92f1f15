#pragma once
#include "engine/core/Component.h"
#include <deque>
#include <string>

class AnimationPlayer;
class Image;
class Rectangle;
class TaskReward;
class Text;

// Notification of a completed task, mission or event, with its reward. Works in every scene; one at a time.
class UI_MissionCompleteMessage : public Component
{
public:
    static constexpr int NoNumber = -1;
    static void MessageStack(std::string_view title, std::string_view disc, std::string_view sprite, int num,
                             const TaskReward* rew);

private:
    struct Message
    {
        std::string title, disc, icon, reward;
    };
    Routine ShowAll();
    Ref<Rectangle> place; // moved to avoid other notifications
    Ref<Object> messageObj;
    Ref<AnimationPlayer> anim;
    Ref<Text> titleM, discM, rewardText;
    Ref<Image> iconMessage;
    std::deque<Message> waiting;
    RoutineHandle showMessage;
    static inline Ref<UI_MissionCompleteMessage> instance;
};
