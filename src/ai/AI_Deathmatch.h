#pragma once
// The base of all bots. It drives as a player does, through heading, gas and brake of its car, and fires through the
// round. The round's bots sit on the round controller's object, the autopilots on the car's own. How it drives is in
// AI_Driving.cpp, how it fights in AI_Weapons.cpp.
#include "ai/AI_BotData.h"
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <limits>

class Blends;
class CarScript;
class Driver;
class GameMissionController;
class Graph;
class WayPoint;
enum class PowerUpType;

class AI_Deathmatch : public Component
{
public:
    struct OponentData
    {
        Ref<Driver> car;
        float agrr = 0; // how much the bot wants this one, besides being near
    };

    AI_BotData data;
    float botFavoriteSpeedMin = 1; // share of the car's top speed that it uses
    float ease = 1;                // share of its pace while it waits for somebody
    float timeAbilitysUse = 2;     // seconds between two thoughts of its weapons, at most
    float abilitysRandom = 0.2f;   // share of them in which it looks for a target
    bool _isCanShoot = true, _isCanDromMine = true;
    Ref<Driver> botPlayerIndex; // the participant it drives for

    std::unique_ptr<Driver> CreateDriver(int index); // its participant; index: its place among the round's bots
    void ResetWay();                                 // plans anew; after a respawn and when the roads have changed
    void ResetEndlessWay();                          // to the end of an endless road
    void BuildWayTo(Vector3 position);
    void OnNitroStart(); // it does not brake for a moment
    bool IsOnLastLap() const;
    bool IsWillUseNitro() const { return !IsOnLastLap(); }
    virtual void GoAway(); // gives up: its car is gone three seconds later
    const std::vector<OponentData>& GetMemoty() const { return oponents; }
    void SetMemmory(std::vector<OponentData> known) { oponents = std::move(known); } // of another bot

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
    virtual bool Stuck();                             // backs out of wherever it got caught
    virtual bool IsCatchWayPoint(const Object& car, const WayPoint& point) const;
    virtual Vector3 Passing(const WayPoint& point) const;            // where it wants to
    virtual float CalculateSpeed(float firstAngle, float multipler); // a share of full gas: 1 up to 90 degrees
    float CalculateSpeed(float angle) { return CalculateSpeed(angle, 1); }
    virtual float CalculateSpeedOnTurn(float speed, Vector3 car, Vector3 target, Vector3 toTarget);
    virtual const std::vector<Ref<Driver>>& GetPlayers(); // until it is asked again
    virtual void CheckAbilitysUse();
    virtual void LaunchRocket();
    virtual void LaunchMine();
    virtual void DrawWay(Blends& blends);     // where it is going, for developers
    void DrawLastPoint(Blends& blends) const; // a box around the end of its way
    int publicCurpos() const { return curpos; }
    Vector3 GetTargetForAI() const; // the next point of its way; without any, where its car is

protected:
    // --- on the way
    bool WayError() const { return curpos < 0 || curpos >= int(way.size()); } // the route is used up
    int PosOnGraph();                                                         // -1 without roads
    void PlanWayTo(int point);                                                // keeps the old way if there is none
    void PlanAnywhere();
    void PlanToRoadEnd(); // of an endless road, as far as it is built
    void RunByWay();
    void LookAround();       // checks the situation when it is time to
    bool WalkAway();         // the first step leads anywhere, away from the crowd
    void WalkProblemsTest(); // leaves a route that it does not get on with
    void Ram(const CarScript& target);
    float NeedAngle(Vector3 position); // heading toward it
    static void DrawLine(Blends& blends, Vector3 from, Vector3 to, const Color& color);

    // --- opponents, the most wanted first
    std::vector<OponentData> oponents;
    void UpdateEnemysRaring();
    bool CompareCarAwithB(const OponentData& a, const OponentData& b) { return CollectAgrData(a) > CollectAgrData(b); }
    float CollectAgrData(const OponentData& oponent);

    Ref<Graph> graph;
    Ref<GameMissionController> missionController;
    Ref<CarScript> wasCar;
    std::vector<int> way; // way points
    int curpos = 0;       // of the next one in `way`
    int myPos = -1;       // the way point it stands at
    float dumping = 0;    // seconds to the next look at the situation
    float walkTime = 0;
    bool _OnNitro = false;              // it does not brake then
    static constexpr float maxDump = 1; // seconds; up to one more by chance

    // --- caught somewhere
    static constexpr float backRideTime = 1.5f; // seconds
    bool isStuck = false, angelCheck = false;   // angelCheck: it faced away from its target at the last look
    float lastCheckTime = 0;                    // seconds to the next look, or left of backing out
    Vector3 lastPos{0};

    // --- weapons
    int shootPlayerIgnoreCountMax = 0; // a human is fired at on every so manyth chance
    int shootPlayerIgnoreCount = -1;
    float aimWidth = 1.3f;            // times the rockets' own angle
    std::vector<Ref<Driver>> players; // as asked for last, kept for their memory

private:
    std::vector<CarScript*> carBodys; // whom it can hit, while it thinks of its weapons
    void TakeCar(CarScript& mine);
    void Reborn(CarScript&) { ResetWay(); }
    void ReadOponents();
    CarScript* FindVictim(); // among `carBodys`
    void UseSlot(PowerUpType slot);
    Routine OnNitroRoutine();
    Routine Death(Ref<CarScript> mine);

    bool isPlanning = false;
    bool walkMode = false;
    float abilityDumpTime = 0;
    float checkProblemsTime = 0.5f;                        // seconds to the next look whether it gets on
    Vector3 wasPoint{0};                                   // where it was going at the last look
    float wasDisrance = std::numeric_limits<float>::max(); // squared metres to it then
    RoutineHandle leaving;
};
