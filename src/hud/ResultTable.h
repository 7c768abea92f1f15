#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class AnimationPlayer;
class Driver;
class GameMissionController;
class Image;
class Shape;
class Text;

class ResultLine : public Component
{
public:
    Ref<Shape> fon;
    Ref<Text> place, driver, value, kills, deaths, car;
    Ref<Object> mvpIcon; // first win on the map of a current challenge, which counts for a loot box
    Ref<Image> winIcon;  // loot box for the place; in the player's row only if there was a free slot for it
    Ref<AnimationPlayer> appearance;
    // Writes the columns that all tables share. itsPlace and row start at 0; who: null if the team has fewer drivers.
    void Write(const GameMissionController& round, const Driver* who, int itsPlace, int row);
};

// Table with results of a round. The player's row is highlighted.
class ResultTable : public Component
{
public:
    std::vector<Ref<ResultLine>> lines; // unused ones are hidden
    using ValueOf = std::function<std::string(const Driver&)>;

    static Color PlaceColor(int place); // from 0: gold, silver, bronze; further places have the default color of texts

    void Clear();
    // Lists the drivers who have finished by place, then those who lost their connection. `valueOf` returns the text of
    // the column that differs between modes.
    void Build(const GameMissionController& round, const ValueOf& valueOf);

protected:
    void ShowFilled();
    int filled = 0; // rows in use

private:
    void Add(const GameMissionController& round, const Driver& driver, const std::string& value, bool isLost);
    Routine Appear();
    int shown = 0; // rows that have appeared
    RoutineHandle appearing;
};
