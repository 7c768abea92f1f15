#pragma once
#include "engine/core/Component.h"
#include <deque>
#include <string>

class AnimationPlayer;
class Image;
class Rectangle;
class TaskReward;
class Text;

// Tells over every scene that a task, a mission or an event is done, and what it brought. One at a time.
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
    Ref<Rectangle> place; // where it makes way for what else is told in a round
    Ref<Object> messageObj;
    Ref<AnimationPlayer> anim;
    Ref<Text> titleM, discM, rewardText;
    Ref<Image> iconMessage;
    std::deque<Message> waiting;
    RoutineHandle showMessage;
    static inline Ref<UI_MissionCompleteMessage> instance; // made on first use
};
