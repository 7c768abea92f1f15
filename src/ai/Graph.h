#pragma once
// The road network for bots: a directed, weighted graph of way points, which refer to each other by index.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include <limits>

class Graph;

class WayPoint : public Component // its position and rotation are those of the object
{
public:
    struct Way // an edge to another point
    {
        int bIndex = -1;
        float distance = 0; // weight in the path search; 1 on an endless road
    };

    Ref<Graph> parentGraph;
    std::vector<Way> outWays;
    int myIndex = -1;                       // index into parentGraph->points
    std::vector<Ref<WayPoint>> inWayPoints; // filled by Graph::InitInWayPoints

    const std::vector<Way>& OutWays() const { return outWays; }
    void AddWay(int index, float length); // ignored if there is already a way to this point
    void RemoveWayTo(int index);
    void AddInWayPoint(WayPoint& point) { inWayPoints.push_back(point); }
    WayPoint* GetPrePoint() const { return inWayPoints.empty() ? nullptr : inWayPoints.front().Get(); }

    // Data of the last path search.
    int wayIndex = -1; // number of ways from the start
    float distance = std::numeric_limits<float>::infinity();
    int fromBestWay = -1;
};

class Graph : public Component
{
public:
    std::vector<Ref<WayPoint>> points; // by index; removed points are null
    Ref<WayPoint> lastAddPoint;        // the end of an endless road
    Signal<> onGraphRebuild;           // raised when an endless road changes, which makes routes invalid

    int Count() const { return int(points.size()); }
    WayPoint* Point(int index) const; // null for removed points and beyond the end
    // Returns -1 if there are no points. `room` receives how far the position can move, in metres, before another point
    // might be closer.
    int FindClosestPoint(Vector3 position, float* room = nullptr) const;
    std::vector<int> FindWay(int a, int b); // excludes a, includes b; empty if there is no way
    std::vector<int> Ring() const;          // the loop that starts at the first point
    Vector3 Inside(int point) const;        // vector from a point of the ring to the shortest line within the road

    // An endless road is a single ring through all points. It is rebuilt whenever a section is added or removed.
    void AddEndlessWay(const std::vector<Ref<WayPoint>>& added);
    void DeleteEndlessWay(const std::vector<Ref<WayPoint>>& removed);
    void UpdateEndlessWay();

    void InitInWayPoints(); // call only once: a second call would add each neighbour again

    // Editing.
    int currentPoint = -1; // AddNext continues from here; -1: starts a new road
    int holes = 0;         // free entries in `points`
    void AddNext(Vector3 position, bool oneDirection, bool newWay);
    int AddPoint(WayPoint* point); // returns its index, or -1 for null
    void LostPoint(int index);
    void DeleteWaypoint(WayPoint& point);
    void ReloadPoints(); // from the child objects

private:
    std::vector<int> waysToCheck;        // a member to avoid allocations in each search
    mutable std::vector<Vector3> inside; // results of Inside, rebuilt when the number of points changes
};

class WayPointEditorBehav : public Component // notifies the graph when its point is destroyed
{
    void OnDestroyed() override;
};

// Markers without behaviour, not used in any scene.
class RoadBuilderSegment : public Component
{
};
class FastRoadBuilder : public RoadBuilderSegment
{
};
class RoadGraphBuilder : public Component
{
};
