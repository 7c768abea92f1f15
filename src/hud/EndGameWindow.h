#pragma once
#include "engine/core/Component.h"

class Driver;
class GameMissionController;
class Image;
class ResultTable;
class Text;

// Results of a round. Races, hunts and matches have a subclass each; deliveries use EndDeliveryWindow.
class EndGameWindow : public Component
{
public:
    virtual void InitThis();      // opens the window for the current round
    virtual void Next();          // continues with the rewards, or offers new players another try
    void GoToMenu(bool isReturn); // true: opens the game selection at once; not used at present

protected:
    void OnFrame() override;
    virtual std::string ValueOf(const Driver& driver) = 0; // text of the column that differs between modes
    virtual bool IsComplete(const GameMissionController& round) const;
    void ShowHeader(const GameMissionController& round); // map and car

private:
    void Continue();
    Ref<ResultTable> table;
    Ref<Object> buttonNext, helpMassege, stillDriving;
    Ref<Text> MyPosition, mapName;
    Ref<Image> myCar;
    int wasCountsRacers = -1; // number of finished and lost drivers when the table was last built, or -1
    bool wasComplete = false;
};

class EndRaceGameWindow : public EndGameWindow
{
public:
    static std::string TimeText(float seconds); // 01:23.45

private:
    std::string ValueOf(const Driver& driver) override;
    float lastTime = 0; // seconds, in the row above
};

class EndTreasureGameWindow : public EndGameWindow
{
private:
    std::string ValueOf(const Driver& driver) override;
};
