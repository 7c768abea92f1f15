#pragma once
#include "ai/AI_Deathmatch.h"

class FootBallItem;
class FootBallMissionController;

// Plays football. The car's position between the two goals decides how it plays the ball. One bot per team at a time
// goes for an opponent or a power-up instead. The bot steers directly at a point instead of planning a route.
class AI_Football : public AI_Deathmatch
{
public:
    enum class aiMode
    {
        Sleep,
        Front,  // near the opponents' goal; doesn't use weapons
        Mid,    // near neither goal
        Back,   // near its own goal, and everywhere just after a kick-off
        Hunt,   // chases an opponent
        PowerUp // fetches a power-up orb
    };
    aiMode currentState = aiMode::Sleep;
    void DropInit() { _isInited = false; } // makes the bot look up its team again

    void RamWith(CarScript& other, float damage) override;
    void OnFrame() override;
    void CheckSituation() override;
    void DrawWay(Blends& blends) override;

private:
    void InitFootbalBasics();
    bool HasOtherPlans() const { return currentState == aiMode::Hunt || currentState == aiMode::PowerUp; }
    bool IsCanBeDump() const;
    void GiveUp(); // ends Hunt or PowerUp

    void Front();
    void Mid();
    void Back();
    void Hunt();
    void Powerup();
    void Sleep();
    bool IsBehindBall() const; // further from the opponents' goal than the ball, or carrying it
    void MoveBall();           // drives at the ball, or with it to the opponents' goal
    void MoveBehindBall();     // drives to the side of the ball that is away from the opponents' goal
    void MoveToPoint(Vector3 point);

    Ref<FootBallMissionController> match;
    Ref<FootBallItem> ball;
    bool _isInited = false;
    int myTeamIndex = -1;
    Vector3 myGatePos{0}, theyGatePos{0};
    float zoneSizeSQRT = 0; // square of half the distance between the goals, in m²
    Ref<CarScript> huntTarget;
    Vector3 powerUpPoint{0}, _behindPoint{0};
    bool _isPowerUpPointValid = false, _isBehindPointValid = false;
    float currentMoveDelay = 0; // sixtieths of a second until the bot checks the ball's position again
    Vector3 currentBallMovePoint{0};
    Vector3 moveToPoint{0};
};
