#pragma once
#include "ai/AI_Deathmatch.h"

class FootBallItem;
class FootBallMissionController;

// Plays football. Where its car stands between the two goals decides what it does at the ball; one of each team at a
// time has something else in mind. It drives straight at one point, with full gas.
class AI_Football : public AI_Deathmatch
{
public:
    enum class aiMode
    {
        Sleep,
        Front,  // in the other team's half: it keeps its weapons, and with them the ball
        Mid,    // between the halves
        Back,   // in its own half, and everywhere just after a kick-off
        Hunt,   // after a rival's car
        PowerUp // to an orb
    };
    aiMode currentState = aiMode::Sleep;
    void DropInit() { _isInited = false; } // it looks anew on whose side it is

    void RamWith(CarScript& other, float damage) override;
    void OnFrame() override;
    void CheckSituation() override;
    void DrawWay(Blends& blends) override;

private:
    void InitFootbalBasics();
    bool IsCanBeDump() const;
    void GiveUp(); // what it had in mind beside the game

    void Front();
    void Mid();
    void Back();
    void Hunt();
    void Powerup();
    void Sleep();
    bool IsBehindBall() const; // the ball lies between it and the other goal
    void MoveBall();           // with it, to the other goal
    void MoveBehindBall();
    void MoveToPoint(Vector3 point);

    Ref<FootBallMissionController> match;
    Ref<FootBallItem> ball;
    bool _isInited = false;
    int myTeamIndex = -1;
    Vector3 myGatePos{0}, theyGatePos{0};
    float zoneSizeSQRT = 0; // squared metres: half the way between the gates
    Ref<CarScript> huntTarget;
    Vector3 powerUpPoint{0}, _behindPoint{0};
    bool _isPowerUpPointValid = false, _isBehindPointValid = false;
    float currentMoveDelay = 0; // frames until it looks at the ball again
    Vector3 currentBallMovePoint{0};
    Vector3 moveToPoint{0}; // where it is going
};
