#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class AnimationPlayer;
class Driver;
class GameMissionController;
class Image;
class Shape;
class Text;

// One line of a table of results.
class ResultLine : public Component
{
public:
    Ref<Shape> fon;
    Ref<Text> place, driver, value, kills, deaths, car;
    Ref<Object> mvpIcon; // of the winner
    Ref<Image> winIcon;  // the box that the place brings
    Ref<AnimationPlayer> appearance;
};

// What everybody achieved in a round. The player's own line stands out.
class ResultTable : public Component
{
public:
    std::vector<Ref<ResultLine>> lines; // a round has no more participants
    using ValueOf = std::function<std::string(const Driver&)>;

    static Color PlaceColor(int place); // from 0: gold, silver, bronze, and white for all others

    void Clear();
    // In the round's order; those who lost their connection follow. `valueOf` writes the column in which modes differ.
    void Build(const GameMissionController& round, const ValueOf& valueOf);

private:
    struct Row
    {
        const Driver& driver;
        int place; // from 1
        bool isMe, isLost;
    };
    void Write(const GameMissionController& round, const Row& row, const std::string& value);
    Routine Appear();
    int shown = 0, filled = 0; // lines
    RoutineHandle appearing;
};
