#pragma once
#include "engine/core/Component.h"

class Driver;
class GameMissionController;
class Image;
class ResultTable;
class Text;

// What a round has brought everybody. Each mode has its own window with its own table.
class EndGameWindow : public Component
{
public:
    virtual void InitThis();      // opens it for the running round
    virtual void Next();          // on to the rewards
    void GoToMenu(bool isReturn); // true: on to the choice of games at once; nothing calls it

protected:
    void OnFrame() override;
    virtual std::string ValueOf(const Driver& driver) = 0; // the column in which modes differ
    virtual bool IsComplete(const GameMissionController& round) const;
    void ShowHeader(const GameMissionController& round); // map and car

private:
    void GoOn();
    Ref<ResultTable> table;
    Ref<Object> buttonNext, helpMassege, stillDriving;
    Ref<Text> MyPosition, mapName;
    Ref<Image> myCar;
    int wasCountsRacers = -1; // results in the table
    bool wasComplete = false;
};

class EndRaceGameWindow : public EndGameWindow
{
public:
    static std::string TimeText(float seconds); // 1:23.45

private:
    std::string ValueOf(const Driver& driver) override;
    float lastTime = 0; // seconds, as written last
};

class EndTreasureGameWindow : public EndGameWindow
{
private:
    std::string ValueOf(const Driver& driver) override;
};
