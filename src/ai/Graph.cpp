#include "ai/Graph.h"
#include "engine/core/Log.h"

namespace
{
constexpr int Unreached = std::numeric_limits<int>::max();
constexpr float Infinity = std::numeric_limits<float>::infinity();
}

// --- WayPoint

void WayPoint::AddWay(int index, float length)
{
    for (const Way& way : outWays)
        if (way.bIndex == index)
        {
            LogInfo("Ignor double way");
            return;
        }
    outWays.push_back({index, length});
}

void WayPoint::RemoveWayTo(int index)
{
    std::erase_if(outWays, [index](const Way& way) { return way.bIndex == index; });
}

// --- Graph

WayPoint* Graph::Point(int index) const
{
    if (index < 0)
    {
        LogError("wow!");
        return nullptr;
    }
    return index < Count() ? points[std::size_t(index)].Get() : nullptr;
}

std::vector<int> Graph::Ring() const
{
    std::vector<int> ring;
    for (int next = 0; int(ring.size()) < Count();)
    {
        const WayPoint* const point = Point(next);
        if (!point)
            break;
        ring.push_back(next);
        if (point->OutWays().empty() || (next = point->OutWays()[0].bIndex) == 0)
            break;
    }
    return ring;
}

// Tightens the loop like a rubber band, within the road.
static std::vector<Vector3> Tighten(const std::vector<Vector3>& middle)
{
    constexpr float room = 4.2f; // metres to each side of the middle
    constexpr int pulls = 400;
    std::vector<Vector3> line = middle;
    const std::size_t count = middle.size();
    for (int pull = 0; pull < pulls; ++pull)
        for (std::size_t i = 0; i < count; ++i)
        {
            const Vector3 pulled = (line[(i + count - 1) % count] + line[(i + 1) % count]) / 2.f;
            const Vector3 aside = pulled - middle[i];
            const float far = Length(Flat(aside));
            line[i] = far > room ? middle[i] + aside * (room / far) : pulled;
        }
    return line;
}

Vector3 Graph::Inside(int point) const
{
    if (inside.size() != points.size())
    {
        inside.assign(points.size(), Vector3(0));
        const std::vector<int> ring = Ring();
        std::vector<Vector3> middle;
        for (const int i : ring)
            middle.push_back(Point(i)->Owner().Position());
        const std::vector<Vector3> line = Tighten(middle);
        for (std::size_t i = 0; i < ring.size(); ++i)
            inside[std::size_t(ring[i])] = Flat(line[i] - middle[i]);
    }
    return inside.at(std::size_t(point));
}

int Graph::FindClosestPoint(Vector3 position, float* room) const
{
    constexpr float rounding = 0.01f;
    int closest = -1;
    float least = Infinity, second = Infinity;
    for (int i = 0; i < Count(); ++i)
        if (const WayPoint* point = Point(i))
        {
            const float squared = LengthSquared(point->Owner().Position() - position);
            if (squared < least)
            {
                second = least;
                least = squared;
                closest = i;
            }
            else if (squared < second)
                second = squared;
        }
    if (room)
        *room = (std::sqrt(second) - std::sqrt(least)) / 2 - rounding;
    return closest;
}

std::vector<int> Graph::FindWay(int a, int b)
{
    if (a == b)
        return {a};
    WayPoint* const start = Point(a);
    WayPoint* const target = Point(b);
    if (!start || !target)
        return {};

    waysToCheck.clear();
    float findedMinWay = Infinity; // best distance to the target so far
    for (const Ref<WayPoint>& ref : points)
        if (WayPoint* point = ref.Get())
        {
            point->wayIndex = Unreached;
            point->distance = Infinity;
        }
    start->distance = 0;
    start->wayIndex = 0;
    waysToCheck.push_back(a);

    for (std::size_t next = 0; next < waysToCheck.size(); ++next) // grows during the loop
    {
        const int from = waysToCheck[next];
        WayPoint& point = *Point(from);
        for (const WayPoint::Way& way : point.outWays)
        {
            WayPoint* reached = Point(way.bIndex);
            // If `reached` is fewer steps from the start than `point`, it keeps its route, even if the way through
            // `point` would be shorter.
            if (!reached || reached->wayIndex < point.wayIndex)
                continue;
            const float distance = point.distance + way.distance;
            if (distance >= reached->distance)
                continue;
            reached->distance = distance;
            reached->fromBestWay = from;
            reached->wayIndex = point.wayIndex + 1;
            if (way.bIndex == b)
                findedMinWay = distance;
            else if (distance < findedMinWay)
                waysToCheck.push_back(way.bIndex);
        }
    }

    const int length = target->wayIndex;
    if (length < 0 || length > Count())
    {
        LogError("WoW! ", length);
        return {};
    }
    if (length == 0)
        return {a};
    std::vector<int> way(std::size_t(length), b);
    for (int i = length - 2; i >= 0; --i)
        way[std::size_t(i)] = Point(way[std::size_t(i) + 1])->fromBestWay;
    return way;
}

void Graph::AddEndlessWay(const std::vector<Ref<WayPoint>>& added)
{
    points.insert(points.end(), added.begin(), added.end());
    UpdateEndlessWay();
}

void Graph::DeleteEndlessWay(const std::vector<Ref<WayPoint>>& removed)
{
    for (const Ref<WayPoint>& point : removed)
        if (const auto found = std::find(points.begin(), points.end(), point); found != points.end())
            points.erase(found);
    UpdateEndlessWay();
}

void Graph::UpdateEndlessWay()
{
    for (int i = 0; i < Count(); ++i)
        if (WayPoint* point = Point(i))
        {
            point->myIndex = i;
            point->distance = 0;
            point->outWays = {{(i + 1) % Count(), 1}};
        }
    lastAddPoint = points.empty() ? Ref<WayPoint>() : points.back();
    onGraphRebuild();
}

void Graph::InitInWayPoints()
{
    for (const Ref<WayPoint>& ref : points)
        if (WayPoint* point = ref.Get())
            for (const WayPoint::Way& way : point->outWays)
                if (WayPoint* target = Point(way.bIndex))
                    target->AddInWayPoint(*point);
}

void Graph::AddNext(Vector3 position, bool oneDirection, bool newWay)
{
    Object& made = NewObject("point", &Owner());
    made.SetPosition(position);
    WayPoint& point = made.Add<WayPoint>();
    made.Add<WayPointEditorBehav>();
    point.parentGraph = this;
    point.myIndex = AddPoint(&point);
    made.SetName(Join("point ", point.myIndex));
    if (WayPoint* current = currentPoint >= 0 && !newWay ? Point(currentPoint) : nullptr)
    {
        const float length = Distance(current->Owner().Position(), position);
        current->AddWay(point.myIndex, length);
        if (!oneDirection)
            point.AddWay(currentPoint, length);
    }
    currentPoint = point.myIndex;
}

int Graph::AddPoint(WayPoint* point)
{
    if (!point)
        return -1;
    if (holes == 0)
    {
        points.push_back(*point);
        return Count() - 1;
    }
    for (int i = 0; i < Count(); ++i)
        if (!points[std::size_t(i)])
        {
            points[std::size_t(i)] = *point;
            --holes;
            return i;
        }
    return -1;
}

void Graph::LostPoint(int index)
{
    if (index < 0 || index >= Count())
        return;
    points[std::size_t(index)] = nullptr;
    ++holes;
    for (const Ref<WayPoint>& ref : points)
        if (WayPoint* point = ref.Get())
            point->RemoveWayTo(index);
    currentPoint = -1;
}

void Graph::DeleteWaypoint(WayPoint& point)
{
    for (Ref<WayPoint>& entry : points)
        if (entry == &point)
        {
            point.outWays.clear();
            entry = nullptr;
        }
}

void Graph::ReloadPoints()
{
    points.clear();
    currentPoint = -1;
    int highest = -1;
    for (const Object* child : Owner().Children())
        if (const WayPoint* point = child->Get<WayPoint>())
            highest = std::max(highest, point->myIndex);
    if (highest < 0)
        return;
    for (const Object* child : Owner().Children())
        if (WayPoint* point = child->Get<WayPoint>())
            points.push_back(*point);
        else
            LogError(Owner().Name(), " has not WayPoint child: ", child->Name());
}

void WayPointEditorBehav::OnDestroyed()
{
    const WayPoint* point = Owner().Get<WayPoint>();
    if (Graph* graph = point ? point->parentGraph.Get() : nullptr; graph && !graph->IsGone())
        graph->LostPoint(point->myIndex);
}

DESCRIBE_RECORD(WayPoint::Way, bIndex, distance);
DESCRIBE(WayPoint, Component, parentGraph, outWays, myIndex);
DESCRIBE(Graph, Component, points);
DESCRIBE(WayPointEditorBehav, Component);
DESCRIBE(RoadBuilderSegment, Component);
DESCRIBE(FastRoadBuilder, RoadBuilderSegment);
DESCRIBE(RoadGraphBuilder, Component);
