#pragma once
// The roads that bots know: points with directed, weighted ways between them, by index.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include <limits>

class Graph;

class WayPoint : public Component // its place and rotation are the object's
{
public:
    struct Way // to another point
    {
        int bIndex = -1;
        float distance = 0; // the weight of the search; 1 on an endless road
    };

    Ref<Graph> parentGraph;
    std::vector<Way> outWays;
    int myIndex = -1;                       // in parentGraph->points
    std::vector<Ref<WayPoint>> inWayPoints; // filled by Graph::InitInWayPoints

    const std::vector<Way>& OutWays() const { return outWays; }
    void AddWay(int index, float length); // one to each target
    void RemoveWayTo(int index);
    void AddInWayPoint(WayPoint& point) { inWayPoints.push_back(point); }
    WayPoint* GetPrePoint() const { return inWayPoints.empty() ? nullptr : inWayPoints.front().Get(); }

    // Labels of the last search.
    int wayIndex = -1; // ways from its start
    float distance = std::numeric_limits<float>::infinity();
    bool isChecked = false;
    int fromBestWay = -1;
};

class Graph : public Component
{
public:
    std::vector<Ref<WayPoint>> points; // by index; a removed one leaves a hole
    Ref<WayPoint> lastAddPoint;        // the end of an endless road
    Signal<> onGraphRebuild;           // routes hold no longer

    int Count() const { return int(points.size()); }
    WayPoint* Point(int index) const; // none in a hole and beyond the end
    // -1 without points. The room is how many metres away the same one is still the closest for sure.
    int FindClosestPoint(Vector3 position, float* room = nullptr) const;
    std::vector<int> FindWay(int a, int b); // without a, with b; empty when no way leads there
    std::vector<int> Ring() const;          // once round from the first point
    Vector3 Inside(int point) const;        // from a point of that to the shortest line between the kerbs

    // An endless road: one ring through all points, rebuilt whenever a section comes or goes.
    void AddEndlessWay(const std::vector<Ref<WayPoint>>& added);
    void DeleteEndlessWay(const std::vector<Ref<WayPoint>>& removed);
    void UpdateEndlessWay();

    void InitInWayPoints(); // once: a second time counts every neighbour twice

    // Building by hand.
    int currentPoint = -1; // AddNext goes on from here
    int holes = 0;
    void AddNext(Vector3 position, bool oneDirection, bool newWay);
    int AddPoint(WayPoint* point); // its index, -1 for none
    void LostPoint(int index);
    void DeleteWaypoint(WayPoint& point);
    void ReloadPoints(); // from the children

private:
    float findedMinWay = std::numeric_limits<float>::infinity(); // best distance to the target so far
    std::vector<int> waysToCheck;                                // kept, so that a search allocates only its result
    mutable std::vector<Vector3> inside; // by point, as many as there were when it was asked for
};

class WayPointEditorBehav : public Component // tells the graph when its point is taken away
{
    void OnDestroyed() override;
};

// Marks that levels may carry.
class RoadBuilderSegment : public Component
{
};
class FastRoadBuilder : public RoadBuilderSegment // placed by nobody
{
};
class RoadGraphBuilder : public Component // placed by nobody
{
};
