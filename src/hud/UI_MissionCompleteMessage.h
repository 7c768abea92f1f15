#pragma once
#include "engine/core/Component.h"
#include <deque>
#include <string>

class AnimationPlayer;
class Image;
class Rectangle;
class TaskReward;
class Text;

// Notifications of completed tasks, missions and events, one at a time. Work in every scene.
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
    Ref<Rectangle> place; // positioned to suit the current screen
    Ref<Object> messageObj;
    Ref<AnimationPlayer> anim;
    Ref<Text> titleM, discM, rewardText;
    Ref<Image> iconMessage;
    std::deque<Message> waiting;
    RoutineHandle showMessage;
    static inline Ref<UI_MissionCompleteMessage> instance;
};
