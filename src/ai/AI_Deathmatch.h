#pragma once
// The base of all bots. It drives as a player does, through heading, gas and brake of its car, and fires through the
// round. The round's bots sit on the round controller's object, the autopilots on the car's own.
#include "ai/AI_BotData.h"
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <limits>

class CarScript;
class Driver;
class GameMissionController;
class Graph;
class WayPoint;

class AI_Deathmatch : public Component
{
public:
    AI_BotData data;
    float botFavoriteSpeedMin = 1; // share of the car's top speed that it uses
    Ref<Driver> botPlayerIndex;    // the participant it drives for

    std::unique_ptr<Driver> CreateDriver(int index); // its participant; index: its place among the round's bots
    void ResetWay();                                 // plans anew; the car asks for it after a respawn
    void OnNitroStart();

    Graph* publucGraph() const;
    void SetPublucGraph(Graph* roads);
    void CheckGraph(); // takes the level's, if it has none

    virtual void DamageMassage(float /*damage*/) {} // its car was hurt
    virtual std::vector<Ref<Driver>> CompletePlayers() { return {}; }
    virtual void InitBot();
    virtual CarScript* car();
    virtual void RamWith(CarScript& /*other*/, float /*damage*/) {}
    void OnFrame() override;
    virtual void CheckSituation();                    // chooses a target and plans the way there
    virtual float CheckPosDelta() const { return 1; } // seconds between two looks whether it is stuck
    virtual bool Stuck();
    virtual bool IsCatchWayPoint(const Object& car, const WayPoint& point) const;
    virtual float CalculateSpeed(float firstAngle, float multipler);
    virtual float CalculateSpeedOnTurn(float speed, Vector3 car, Vector3 target, Vector3 toTarget);
    virtual std::vector<Ref<Driver>> GetPlayers();
    virtual void CheckAbilitysUse();
    virtual void LaunchRocket();
    virtual void LaunchMine();

protected:
    Ref<Graph> graph;
    Ref<GameMissionController> missionController;
    Ref<CarScript> wasCar;
    std::vector<int> way; // way points
    int curpos = 0;       // of the next one in `way`
    int myPos = -1;       // the way point it stands at
};
