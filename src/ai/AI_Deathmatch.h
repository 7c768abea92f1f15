#pragma once
// The base class of all bots. A bot drives like a player, by setting the heading, throttle and brake of its car. Bots
// of a round are components of the round controller's object and use their weapons through it; autopilots are on other
// objects, such as the car. AI_Driving.cpp has the driving, AI_Weapons.cpp the fighting.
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
        float agrr = 0; // priority of this target, added to a score for its distance
    };

    AI_BotData data;
    float botFavoriteSpeedMin = 1; // fraction of the car's top speed that the bot uses
    float ease = 1;                // speed factor, below 1 while the bot waits for the player
    float timeAbilitysUse = 2;     // seconds; longest random pause between two decisions to use weapons
    float abilitysRandom = 0.2f;   // probability per decision that the bot looks for a target to fire at
    bool _isCanShoot = true, _isCanDromMine = true;
    Ref<Driver> botPlayerIndex; // participant that the bot drives for

    std::unique_ptr<Driver> CreateDriver(int index); // index: only used with an AI_BotManager
    void ResetWay();                                 // discards the route, for example after a respawn
    void ResetEndlessWay();                          // discards the route and plans one to the end of an endless road
    void BuildWayTo(Vector3 position);
    void OnNitroStart(); // the bot doesn't brake for the next 1.5 s
    bool IsOnLastLap() const;
    bool IsWillUseNitro() const { return !IsOnLastLap(); }
    virtual void GoAway(); // gives up: destroys its car after three seconds
    const std::vector<OponentData>& GetMemoty() const { return oponents; }
    void SetMemmory(std::vector<OponentData> known) { oponents = std::move(known); }

    Graph* publucGraph() const;
    void SetPublucGraph(Graph* roads);
    void CheckGraph(); // uses the level's graph if there is none yet

    virtual void DamageMassage(float /*damage*/) {}                   // called when its car is hit
    virtual std::vector<Ref<Driver>> CompletePlayers() { return {}; } // drivers, if there is no round; see AI_Autonom
    virtual void InitBot();
    virtual CarScript* car();
    virtual void RamWith(CarScript& /*other*/, float /*damage*/) {} // called when its car collides with an opponent's
    void OnFrame() override;
    virtual void CheckSituation();                    // chooses a target and plans the route
    virtual float CheckPosDelta() const { return 1; } // seconds between two checks whether the car is stuck
    virtual bool Stuck();                             // reverses a stuck car; returns true while reversing
    virtual bool IsCatchWayPoint(const Object& car, const WayPoint& point) const;
    virtual Vector3 Passing(const WayPoint& point) const;            // position to steer to, at or next to the point
    virtual float CalculateSpeed(float firstAngle, float multipler); // fraction of full throttle; 1 up to 90 degrees
    float CalculateSpeed(float angle) { return CalculateSpeed(angle, 1); }
    virtual float CalculateSpeedOnTurn(float speed, Vector3 car, Vector3 target, Vector3 toTarget);
    virtual const std::vector<Ref<Driver>>& GetPlayers(); // valid until the next call
    virtual void CheckAbilitysUse();
    virtual void LaunchRocket();
    virtual void LaunchMine();
    virtual void DrawWay(Blends& blends);     // debug view of the route
    void DrawLastPoint(Blends& blends) const; // debug view: a box around the end of the route
    int publicCurpos() const { return curpos; }
    Vector3 GetTargetForAI() const; // next point of the route, or the car's own position

protected:
    // --- route
    bool WayError() const { return curpos < 0 || curpos >= int(way.size()); } // no route, or at its end
    int PosOnGraph();          // last point passed or skipped, or the closest; -1 without a graph or car
    void PlanWayTo(int point); // keeps the old route if the point can't be reached
    void PlanAnywhere();
    void PlanToRoadEnd(); // on an endless road, if the route has ended: plans one to the last point built so far
    void RunByWay();
    void LookAround();       // calls CheckSituation every one to two seconds
    bool WalkAway();         // true in the first frame, in which the bot heads for a random point
    void WalkProblemsTest(); // plans a new route if the next point isn't getting closer
    void Ram(const CarScript& target);
    float NeedAngle(Vector3 position); // heading toward the position, degrees
    static void DrawLine(Blends& blends, Vector3 from, Vector3 to, const Color& color);

    // --- opponents, most wanted first
    std::vector<OponentData> oponents;
    void UpdateEnemysRaring();
    bool CompareCarAwithB(const OponentData& a, const OponentData& b) { return CollectAgrData(a) > CollectAgrData(b); }
    float CollectAgrData(const OponentData& oponent);

    Ref<Graph> graph;
    Ref<GameMissionController> missionController;
    Ref<CarScript> wasCar;
    std::vector<int> way;               // indices of way points
    int curpos = 0;                     // index into way: the next point
    int myPos = -1;                     // last point passed or skipped, or the closest; -1 until PosOnGraph finds it
    float dumping = 0;                  // seconds until the next CheckSituation
    bool _OnNitro = false;              // doesn't brake while true
    static constexpr float maxDump = 1; // seconds between two calls of CheckSituation, plus a random 0 to 1

    // --- getting unstuck
    static constexpr float backRideTime = 1.5f; // seconds
    bool isStuck = false, angelCheck = false;   // angelCheck: in the last frame, the car faced away from its route
    float lastCheckTime = 0;                    // seconds until the next check, or seconds left to reverse
    Vector3 lastPos{0};

    // --- weapons
    int shootPlayerIgnoreCountMax = 0; // fires at humans only on every nth opportunity; 0: on each
    int shootPlayerIgnoreCount = -1;
    float aimWidth = 1.3f;            // factor for Constants::RocketAngle; bots fire at targets within that angle
    std::vector<Ref<Driver>> players; // result of GetPlayers, a member to avoid allocations

private:
    std::vector<CarScript*> carBodys; // possible targets of the current decision to fire
    void TakeCar(CarScript& mine);
    void Reborn(CarScript&) { ResetWay(); }
    void ReadOponents();
    CarScript* FindVictim(); // returns one of carBodys, or null
    void UseSlot(PowerUpType slot);
    Routine OnNitroRoutine();
    Routine Death(Ref<CarScript> mine);

    bool isPlanning = false;
    bool hasSetOff = false; // WalkAway was called
    float abilityDumpTime = 0;
    float checkProblemsTime = 0.5f;                        // seconds until the next WalkProblemsTest
    Vector3 wasPoint{0};                                   // position of the next way point at the last check
    float wasDisrance = std::numeric_limits<float>::max(); // squared distance to wasPoint at the last check, m²
    RoutineHandle leaving;
};
