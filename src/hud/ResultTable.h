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
    // What every table tells of a driver. Places count from 0, rows too; nobody: his team had fewer.
    void Write(const GameMissionController& round, const Driver* who, int itsPlace, int row);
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

protected:
    void ShowFilled();
    int filled = 0; // lines

private:
    void Add(const GameMissionController& round, const Driver& driver, const std::string& value, bool isLost);
    Routine Appear();
    int shown = 0; // of those
    RoutineHandle appearing;
};
