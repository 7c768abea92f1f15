#pragma once
#include "ai/AI_Deathmatch.h"

class FootBallItem;
class FootBallMissionController;

// Plays football. In each team one bot goes for the ball, one keeps the goal, and the third is free to be passed to, or
// cuts off whoever attacks. Now and then it has something else in mind. A player who is at the ball is left to it.
class AI_Football : public AI_Deathmatch
{
public:
    enum class aiMode
    {
        Sleep,
        Front,  // at the ball, or with it
        Mid,    // where the ball is wanted next
        Back,   // in the goal
        Hunt,   // after a rival's car
        PowerUp // to an orb
    };
    aiMode currentState = aiMode::Sleep;
    float aimError = 16; // degrees that its kicks go astray, at most

    void RamWith(CarScript& other, float damage) override;
    void OnFrame() override;
    void CheckSituation() override;
    bool Stuck() override;
    std::vector<Ref<Driver>> GetPlayers() override; // only the other team
    void DrawWay(Blends& blends) override;

private:
    void InitFootbalBasics();
    aiMode ChooseRole();
    bool IsCanBeDump() const;
    void GiveUp(); // what it had in mind beside the game

    void Front();
    void Mid();
    void Back();
    void Hunt();
    void Powerup();
    void Sleep();
    void Carry();
    bool IsKickWorth(float aside);
    bool PassIfPressed();
    void MoveBall();
    void MoveBehindPuck();
    bool LeavesScrum();
    void MoveToPoint(Vector3 point);
    void KeepLine(Vector3 ball);

    // --- what it sees
    Vector3 Place() const;
    Vector3 BallSoon(float seconds) const;
    bool IsBehindBall(Vector3 ball) const; // the ball lies between it and the other goal
    float Reach(const Driver& driver) const;
    const CarScript* Nearest(Vector3 to, int team, const CarScript* except = nullptr) const;
    bool IsShotAtUs() const;
    Vector3 OpenMouth() const;
    Vector3 MeetingPoint() const;
    Vector3 ShotFrom(Vector3 ball) const; // direction in which it would hit the puck
    Vector3 PastPuck(Vector3 point) const;
    bool PushesPuckHome() const;
    bool IsMineCarrying() const; // somebody of its team

    Ref<FootBallMissionController> match;
    Ref<FootBallItem> ball;
    int myTeamIndex = 0;
    Vector3 myGatePos{0}, theyGatePos{0}, ahead{1, 0, 0}; // ahead: from the one to the other
    Ref<CarScript> huntTarget;
    Vector3 powerUpPoint{0};
    bool _isPowerUpPointValid = false;
    Vector3 moveToPoint{0};   // where it is going
    int currentMoveDelay = 0; // frames until it looks at the ball again
    Vector3 currentBallMovePoint{0};
    float aim = 0;          // degrees that its next kick goes astray
    float blocked = 0;      // seconds that it has not got on along its line
    float kickThink = 0;    // seconds until it thinks of a kick again
    bool isWaiting = false; // it stands where it wants to
    Vector3 liesAt{1000};   // where the ball is since
    float lies = 0;         // seconds
};
