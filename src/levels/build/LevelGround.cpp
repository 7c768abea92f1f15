#include "levels/build/LevelGround.h"
#include <algorithm>

namespace
{
// Rock rises in steps: step i + 1 has the height Steps[i + 1] and begins where the possible rock height reaches
// StepRockHeights[i].
constexpr float StepRockHeights[] = {0.15f, 1.3f, 2.6f, 4.0f, 5.4f};
constexpr float Steps[] = {0, 0.7f, 1.9f, 3.2f, 4.6f, 6.0f};
constexpr int StepCount = 6;
constexpr float RockSlope = 1.25f;
constexpr float Ledge = 1.2f; // possible rock height that only allows the first step

std::uint32_t Hash(int x, int y, int kind)
{
    std::uint32_t h =
        std::uint32_t(x) * 0x8DA6B343u ^ std::uint32_t(y) * 0xD8163841u ^ std::uint32_t(kind) * 0xCB1AB31Fu;
    h ^= h >> 15;
    h *= 0x2C1B3C6Du;
    h ^= h >> 12;
    h *= 0x297A2D39u;
    return h ^ h >> 15;
}

float Smooth(float from, float to, float value)
{
    const float t = InverseLerp(from, to, value);
    return t * t * (3 - 2 * t);
}

int StepAt(float rockHeight)
{
    int step = 0;
    while (step + 1 < StepCount && rockHeight >= StepRockHeights[step])
        ++step;
    return step;
}

// True if the possible rock height hardly changes across the piece: the next step is far away.
bool IsEven(const LevelGround::Piece& piece)
{
    constexpr float Slope = 0.5f; // upper limit; where one step follows another, the slope is RockSlope
    const auto [low, high] = std::ranges::minmax(piece, {}, &LevelGround::Corner::value);
    return high.value - low.value < Slope * Length(Flat(high.at - low.at));
}

// Cuts a piece along the line where Corner::value equals `value`.
void Cut(const LevelGround::Piece& piece, float value, LevelGround::Piece& below, LevelGround::Piece& above)
{
    for (std::size_t i = 0; i < piece.size(); ++i)
    {
        const LevelGround::Corner &a = piece[i], &b = piece[(i + 1) % piece.size()];
        (a.value < value ? below : above).push_back(a);
        if ((a.value < value) != (b.value < value))
        {
            const float t = (value - a.value) / (b.value - a.value);
            const LevelGround::Corner cut{Lerp(a.at, b.at, t), value};
            below.push_back(cut);
            above.push_back(cut);
        }
    }
}
} // namespace

float Chance(int x, int y, int kind)
{
    return float(Hash(x, y, kind) >> 8) / float(1 << 24);
}

float Noise(Vector2 at, float grain)
{
    const Vector2 p = at / grain, cell = glm::floor(p), in = p - cell;
    const Vector2 t = in * in * (3.f - 2.f * in);
    const int x = int(cell.x), y = int(cell.y), kind = int(grain * 10);
    return Lerp(Lerp(Chance(x, y, kind), Chance(x + 1, y, kind), t.x),
                Lerp(Chance(x, y + 1, kind), Chance(x + 1, y + 1, kind), t.x), t.y);
}

Faces CutIntoCells(const Face& face, float size)
{
    Faces whole{face};
    for (const int axis : {0, 2})
    {
        Faces pieces;
        for (const Face& one : whole)
        {
            LevelGround::Piece rest;
            for (const Vector3& corner : one.corners)
                rest.push_back({corner, corner[axis]});
            while (rest.size() > 2)
            {
                const auto [low, high] =
                    std::ranges::minmax(rest, {}, [](const LevelGround::Corner& corner) { return corner.value; });
                const float end = (std::floor(low.value / size + 0.01f) + 1) * size;
                LevelGround::Piece below, above;
                if (end < high.value - 0.01f)
                    Cut(rest, end, below, above);
                else
                    below = std::move(rest);
                pieces.push_back(one);
                pieces.back().corners.clear();
                for (const LevelGround::Corner& corner : below)
                    pieces.back().corners.push_back(corner.at);
                rest = std::move(above);
            }
        }
        whole = std::move(pieces);
    }
    return whole;
}

LevelGround::LevelGround(const LevelRecipe& recipe, const GroundStyle& style, const LevelRoad& road,
                         std::vector<Vector3> clearings)
    : recipe(recipe), style(style), road(road), clearings(std::move(clearings))
{
    verge = style.kerb.width > 0       ? style.kerb.width
            : style.barrier.height > 0 ? style.barrier.gap + style.barrier.thick
                                       : 0;
    for (std::size_t i = 0; i < road.Samples().size(); i += 3)
        driven.push_back({road.Samples()[i].at.x, road.Samples()[i].at.z, road.Samples()[i].half});
    for (const LevelArea& area : recipe.areas)
    {
        for (std::size_t i = 0; i < area.outline.size(); ++i)
        {
            const Vector2 from = area.outline[i], to = area.outline[(i + 1) % area.outline.size()];
            for (float along = 0; along < Length(to - from); along += 8)
                driven.push_back({from + Normalized(to - from) * along, 4});
        }
        for (int i = 0; i < 24 && area.outline.empty(); ++i)
            driven.push_back({area.disc.x + area.disc.z * std::sin(float(i) * Pi / 12),
                              area.disc.y + area.disc.z * std::cos(float(i) * Pi / 12), 4});
    }
}

LevelGround::Spot LevelGround::Look(Vector2 place) const
{
    Spot spot;
    spot.road = road.Nearest(place);
    const float beyondAreas = recipe.OutsideAreas(place);
    spot.outside = std::min(spot.road.outside, beyondAreas);
    spot.height = spot.road.outside <= beyondAreas ? spot.road.height : 0;
    if (const RoadSample at = road.At(spot.road.along); !IsOpenGround(at)) // the road isn't paved on open ground
        spot.besideRoad = spot.road.outside - verge;
    return spot;
}

bool LevelGround::IsOpenGround(const RoadSample& at) const
{
    return recipe.OutsideAreas({at.at.x, at.at.z}) < 0;
}

bool LevelGround::IsUnpaved(const RoadSample& at) const
{
    return (at.along >= recipe.gap.x && at.along < recipe.gap.y) || IsOpenGround(at);
}

std::vector<Vector3> LevelGround::PlacesInArena(float every, float fromEdge, int kind) const
{
    std::vector<Vector3> places;
    constexpr float Reach = 60; // metres from the centre; no arena is larger
    const int cells = road.Samples().empty() ? int(Reach / every) : -1;
    for (int x = -cells; x <= cells; ++x)
        for (int z = -cells; z <= cells; ++z)
            if (const Vector2 at = Vector2(float(x) + Chance(x, z, kind), float(z) + Chance(z, x, kind)) * every;
                recipe.OutsideAreas(at) < -fromEdge)
                places.push_back({at.x, 0, at.y});
    return places;
}

float LevelGround::Outside(Vector2 place) const
{
    return Look(place).outside;
}

bool LevelGround::IsSeen(Vector2 place) const
{
    // The camera always looks towards +z. The limits, in metres, allow for wide monitors and for the camera rising to
    // show a rival.
    for (const Vector3& from : driven)
    {
        const float half = from.z + style.wall, ahead = place.y - from.y, aside = std::abs(place.x - from.x);
        if (ahead > -20 - half && ahead < 48 + half && aside < 40 + half + std::max(0.f, ahead) * 0.75f)
            return true;
    }
    return recipe.OutsideAreas(place) < 0;
}

float LevelGround::TerrainRoughness(Vector2 place) const
{
    float roughness = 1;
    for (const Vector3& clearing : clearings)
        roughness = std::min(
            roughness, Smooth(clearing.z * 0.7f, clearing.z + 2, Length(place - Vector2(clearing.x, clearing.y))));
    return roughness;
}

float LevelGround::BaseHeight(Vector2 place, const Spot& spot) const
{
    // Close to the road, use the road's height. Further away, average the heights of the surrounding road, weighted by
    // distance.
    float height = spot.height;
    if (spot.outside > 1 && recipe.areas.empty())
    {
        float sum = 0, weights = 0;
        const std::vector<RoadSample>& samples = road.Samples();
        for (std::size_t i = 0; i < samples.size(); i += 2)
        {
            const Vector2 off = place - Vector2(samples[i].at.x, samples[i].at.z);
            const float squared = std::max(1.f, glm::dot(off, off)), weight = 1 / (squared * squared);
            sum += samples[i].at.y * weight;
            weights += weight;
        }
        height = Lerp(height, sum / weights, Smooth(1, 8, spot.outside));
    }
    const GroundDunes& dunes = style.dunes;
    if (dunes.height > 0)
        height += dunes.height * TerrainRoughness(place) * Smooth(dunes.from, dunes.to, spot.outside) *
                  (Noise(place, dunes.grain) * 0.8f + Noise(place, dunes.grain / 3) * 0.2f - 0.25f);
    return height;
}

float LevelGround::MaxRockHeight(Vector2 place, const Spot& spot) const
{
    if (style.rock.steps.empty())
        return 0;
    if (!recipe.rock.empty())
        return RockHeightBehindLines(place);
    float rockHeight = RockSlope * (spot.outside - style.rock.clear);
    // Clearings keep a low ledge. Without its visible edge, cars would seem to hit an invisible wall.
    for (const Vector3& clearing : clearings)
        rockHeight = std::min(
            rockHeight, std::max(Ledge, RockSlope * (Length(place - Vector2(clearing.x, clearing.y)) - clearing.z)));
    if (rockHeight <= 0)
        return rockHeight;
    // Cliffs alternate with low ledges, so that things standing on the ledges are visible. Clearings always have a
    // cliff behind them.
    float cliffs = Smooth(0.45f, 0.62f, Noise(place, 32));
    for (const Vector3& clearing : clearings)
        cliffs = std::max(cliffs,
                          1 - Smooth(clearing.z + 7, clearing.z + 12, Length(place - Vector2(clearing.x, clearing.y))));
    rockHeight = std::min(rockHeight, Lerp(Ledge, 8.f, cliffs));
    // Rock between the camera and a road stays low, so that it doesn't hide the cars.
    const std::vector<RoadSample>& samples = road.Samples();
    for (std::size_t i = 0; i < samples.size(); i += 2)
    {
        const Vector2 to = Vector2(samples[i].at.x, samples[i].at.z) - place;
        if (to.y <= 0 || to.y > 30 || std::abs(to.x) > 30)
            continue;
        const float distance = Length(to), away = distance - samples[i].half;
        const float before = Smooth(0.35f, 0.75f, to.y / distance);
        rockHeight = std::min(rockHeight, std::max(0.8f, 1.2f * (away - 9)) + (1 - before) * 12);
    }
    const float uneven = rockHeight + (Noise(place, 5) - 0.5f) * std::min(rockHeight, 1.2f);
    return rockHeight > Ledge ? uneven
                              : std::min(uneven, StepRockHeights[1] - 0.01f); // avoids single blocks on a ledge
}

float LevelGround::RockHeightBehindLines(Vector2 place) const
{
    bool within = false; // inside an odd number of lines: drivable
    float least = 1e9f, high = 0;
    for (const std::vector<Vector3>& line : recipe.rock)
        for (std::size_t i = 0; i < line.size(); ++i)
        {
            const Vector2 a{line[i].x, line[i].y}, along = Vector2(line[(i + 1) % line.size()]) - a;
            const float t = Clamp01(glm::dot(place - a, along) / std::max(1e-6f, glm::dot(along, along)));
            if (const float away = Length(place - a - along * t); away < least)
            {
                least = away;
                high = Lerp(line[i].z, line[(i + 1) % line.size()].z, t);
            }
            if ((a.y > place.y) != (a.y + along.y > place.y) && place.x < a.x + along.x * (place.y - a.y) / along.y)
                within = !within;
        }
    if (within || high < 0.2f)
        return within ? -least : 0;
    return std::min(RockSlope * least, std::max(StepRockHeights[0] + 0.05f, high - 0.4f));
}

float LevelGround::BeforeRoad(Vector2 place) const
{
    const Vector3 nearest = road.At(road.Nearest(place).along).at;
    const Vector2 to = Vector2(nearest.x, nearest.z) - place;
    return Smooth(0.3f, 0.7f, to.y / std::max(0.1f, Length(to)));
}

float LevelGround::HeightAt(Vector2 place) const
{
    const Spot spot = Look(place);
    return BaseHeight(place, spot) + Steps[StepAt(MaxRockHeight(place, spot))];
}

Color LevelGround::FloorColor(Vector2 place, float outside, int x, int y) const
{
    Color color = style.floor.front();
    if (style.floor.size() > 1)
        color = Lerp(style.floor[0], style.floor[1], Clamp01(Noise(place, 7) * 0.7f + Chance(x, y, 3) * 0.5f - 0.1f));
    if (style.beyond.strength > 0)
        color = Lerp(color, style.beyond.color,
                     style.beyond.strength * Smooth(style.beyond.from, style.beyond.to, outside) *
                         (0.6f + 0.4f * Noise(place, 6)));
    for (const GroundPool& pool : style.pools)
        for (const Vector2 middle : pool.at)
            color =
                Lerp(color, pool.color,
                     pool.strength * (1 - Smooth(pool.from, pool.to, Length(place - middle) + 3 * Noise(place, 5))));
    const float vary = 0.97f + 0.06f * Chance(x, y, 4);
    return {color.r * vary, color.g * vary, color.b * vary};
}

LevelGround::Built LevelGround::Build() const
{
    Built built;
    if (style.floor.empty())
        return built;
    if (!style.banks.empty())
    {
        BuildBanks(built.floor);
        return built;
    }
    constexpr float Beyond = 88; // metres around the road; IsSeen removes what isn't visible
    Vector2 low(1e9f), high(-1e9f);
    for (const Vector3& from : driven)
    {
        low = glm::min(low, Vector2(from) - Beyond);
        high = glm::max(high, Vector2(from) + Beyond);
    }
    const Vector2 from = glm::floor(low / style.cell) * style.cell;
    const int wide = int((high.x - low.x) / style.cell) + 2, deep = int((high.y - low.y) / style.cell) + 2;
    std::vector<Point> points;
    for (int y = 0; y < deep; ++y)
        for (int x = 0; x < wide; ++x)
            points.push_back(MakePoint(from + Vector2(x, y) * style.cell, x, y));

    for (int y = 0; y + 1 < deep; ++y)
        for (int x = 0; x + 1 < wide; ++x)
        {
            const Point* p = &points[std::size_t(y * wide + x)];
            const Point &a = p[0], &b = p[1], &c = p[wide], &d = p[wide + 1];  // a and b at y, c and d at y + 1
            const int first = x * 2, second = style.slabs ? first : first + 1; // one colour per slab
            if (style.slabs || Chance(x, y, 5) < 0.5f)
            {
                AddTriangle({&a, &c, &d}, first, y, built);
                AddTriangle({&a, &d, &b}, second, y, built);
            }
            else
            {
                AddTriangle({&a, &c, &b}, first, y, built);
                AddTriangle({&b, &c, &d}, second, y, built);
            }
        }
    return built;
}

LevelGround::Point LevelGround::MakePoint(Vector2 at, int x, int y) const
{
    Point point;
    point.seen = IsSeen(at);
    if (!point.seen)
        return point;
    if (!style.slabs)
        at += (Vector2(Chance(x, y, 1), Chance(x, y, 2)) - 0.5f) * style.cell * 0.62f;
    Spot spot = Look(at);
    point.besideRoad = spot.besideRoad;
    const auto moveBesideRoad = [&](float outside)
    {
        const RoadSample sample = road.At(spot.road.along);
        const Vector3 edge = sample.Aside((spot.road.aside > 0 ? 1.f : -1.f) * (sample.half + outside));
        at = {edge.x, edge.z};
        spot = Look(at);
        return sample;
    };
    const bool atWall = !style.rock.steps.empty() && recipe.rock.empty() && recipe.areas.empty() &&
                        std::abs(spot.outside - style.wall) < style.cell * 0.7f;
    if (atWall)
        moveBesideRoad(style.wall);
    if (std::abs(point.besideRoad) < style.cell * 0.45f) // snaps to the road's edge, so that no gap is visible
    {
        const RoadSample sample = moveBesideRoad(verge);
        spot.height = sample.at.y;
        point.besideRoad = 0;
    }
    // Rock starts at the invisible wall, so that the rock seems to stop the cars.
    point.maxRockHeight = atWall ? StepRockHeights[0] + 0.01f : MaxRockHeight(at, spot);
    point.at = {at.x, BaseHeight(at, spot), at.y};
    if (point.besideRoad < -0.01f)
        point.at.y = spot.height - 0.1f; // below the road
    constexpr float Seam = 4;            // metres; where the road leaves open ground, both overlap
    point.covered = point.besideRoad < 0.01f && !IsOpenGround(road.At(spot.road.along - Seam)) &&
                    !IsOpenGround(road.At(spot.road.along + Seam));
    return point;
}

// Cuts a triangle where the rock steps up, raises the pieces, and closes the cuts with vertical faces.
void LevelGround::AddTriangle(const std::array<const Point*, 3>& corners, int x, int y, Built& built) const
{
    Piece rest;
    bool covered = true;
    for (const Point* point : corners)
    {
        if (!point->seen)
            return;
        covered = covered && point->covered;
        rest.push_back({point->at, point->maxRockHeight});
    }
    for (int step = 0; !covered && rest.size() > 2; ++step)
    {
        if (step == StepCount - 1)
            return AddTop(rest, step, x, y, built.ledges);
        Piece below, above;
        Cut(rest, StepRockHeights[step], below, above);
        AddTop(below, step, x, y, step > 0 ? built.ledges : built.floor);
        for (std::size_t i = 0; i < above.size(); ++i)
        {
            const Corner &from = above[i], &to = above[(i + 1) % above.size()];
            if (from.value == StepRockHeights[step] && to.value == StepRockHeights[step] &&
                from.at != to.at) // edge of the cut
                built.cliffs.push_back(Upright(from.at, to.at, step, x, y));
        }
        AddInnerLedge(above, step, built.cliffs);
        rest = std::move(above);
    }
}

void LevelGround::AddTop(const Piece& piece, int step, int x, int y, Faces& to) const
{
    if (piece.size() < 3)
        return;
    Face face;
    face.footShade = false;
    Vector3 middle{0, 0, 0};
    for (const Corner& corner : piece)
    {
        face.corners.push_back(corner.at + Up * Steps[step]);
        middle += corner.at / float(piece.size());
    }
    const Vector2 place{middle.x, middle.z};
    face.color = FloorColor(place, Outside(place), x, y);
    if (step > 0)
        face.color = LedgeColor(piece, step, RockColor(step, 0.04f, x, y, 6), face.color, BeforeRoad(place));
    to.push_back(std::move(face));
}

// Wide steps are covered with sand, narrow ones show bare rock. Ledges beside clearings count as wide.
Color LevelGround::LedgeColor(const Piece& piece, int step, const Color& rock, const Color& sand,
                              float beforeRoad) const
{
    constexpr float Sliver = 0.05f, Wide = 0.75f; // possible rock height; fraction of the way to the next step
    // Rock between the camera and the road shows only its top, which would look like flat ground if it were sandy.
    constexpr float SandBehindRoad = 0.7f, SandBeforeRoad = 0.15f;
    const float begin = StepRockHeights[step - 1];
    const float highest = std::ranges::max(piece, {}, &Corner::value).value;
    if (highest <= begin + Sliver) // gets the colour of the cliff below, or it would look like a row of light dots
        return RockColor(step - 1, 0, 0, 0, 0);
    const bool isWide = step == StepCount - 1 || IsEven(piece) || highest < Lerp(begin, StepRockHeights[step], Wide);
    return isWide ? Lerp(rock, sand, Lerp(SandBehindRoad, SandBeforeRoad, beforeRoad)) : rock;
}

Face LevelGround::Upright(Vector3 from, Vector3 to, int step, int x, int y) const
{
    const Color atFoot{0.78f, 0.78f, 0.8f, 0}, atTop{1.04f, 1.04f, 1.04f, 0};
    const Vector3 foot = Up * Steps[step], top = Up * Steps[step + 1];
    Face face;
    face.footShade = false;
    face.corners = {from + foot, to + foot, to + top, from + top};
    face.tints = {atFoot, atFoot, atTop, atTop};
    face.color = RockColor(step, 0.06f, x, y, 7 + step);
    return face;
}

// Adds a hidden face inside the rock behind a cliff. Shadows of very low objects are ignored, so without it there would
// be a line of light at the foot of the cliff.
void LevelGround::AddInnerLedge(const Piece& rock, int step, Faces& cliffs) const
{
    constexpr float Width = 0.6f, Height = 0.5f;
    Piece foot, behind, near, far;
    for (const Corner& corner : rock)
        (corner.value < StepRockHeights[step] + 0.02f ? foot : behind).push_back(corner);
    if (foot.empty())
        return;
    if (behind.empty())
        near = rock;
    else
    {
        const Vector3 along = Flat(foot.back().at - foot.front().at);
        Vector3 inward = Flat(behind.front().at - foot.front().at);
        if (along != Vector3(0))
            inward -= along * (Dot(inward, along) / Dot(along, along));
        Piece measured = rock;
        for (Corner& corner : measured)
            corner.value = Dot(corner.at - foot.front().at, Normalized(inward));
        Cut(measured, Width, near, far);
    }
    if (near.size() < 3)
        return;
    Face face;
    face.footShade = false;
    face.color = Lerp(RockColor(step, 0, 0, 0, 0), Color{0, 0, 0}, 0.6f); // dark, in case it is visible through a crack
    for (auto corner = near.rbegin(); corner != near.rend(); ++corner)
        face.corners.push_back(corner->at + Up * (Steps[step] + Height));
    cliffs.push_back(std::move(face));
}

Color LevelGround::RockColor(int step, float vary, int x, int y, int kind) const
{
    const Color color = style.rock.steps[std::min(std::size_t(step), style.rock.steps.size() - 1)];
    const float share = 1 - vary + 2 * vary * Chance(x, y, kind);
    return {color.r * share, color.g * share, color.b * share};
}

// Returns a vertex of the embankment. `bank`: index into GroundStyle::banks; `side`: -1 left, 1 right.
Vector3 LevelGround::BankPoint(int sample, int bank, float side) const
{
    constexpr float EvenEnd = 12;                        // metres
    constexpr float VaryAside = 2.4f, VaryHeight = 1.6f; // metres
    const RoadSample& s = road.Samples()[std::size_t(sample)];
    const GroundBank& b = style.banks[std::size_t(bank)];
    // Even beside the road, and at both ends of it, so that segments fit together.
    const float uneven = Clamp01(std::min(s.along, road.Length() - s.along) / EvenEnd) * Clamp01(float(bank - 1) / 2);
    const int key = sample * 2 + (side > 0);
    const Vector3 place = s.Aside(side * (s.half + b.outside + uneven * VaryAside * (Chance(key, bank, 31) - 0.5f)));
    return place + Up * (b.height +
                         uneven * TerrainRoughness({place.x, place.z}) * VaryHeight * (Chance(key, bank, 32) - 0.3f));
}

// Builds strips along the embankment.
void LevelGround::BuildBanks(Faces& floor) const
{
    const std::vector<RoadSample>& samples = road.Samples();
    constexpr int Step = 2; // in samples: faces of about 4 m
    for (int i = 0; i + 1 < int(samples.size()); i += Step)
        for (int bank = 0; bank + 1 < int(style.banks.size()); ++bank)
            for (const float side : {-1.f, 1.f})
            {
                const int next = std::min(i + Step, int(samples.size()) - 1);
                Vector3 inner = BankPoint(i, bank, side), outer = BankPoint(i, bank + 1, side);
                Vector3 innerNext = BankPoint(next, bank, side), outerNext = BankPoint(next, bank + 1, side);
                if (side < 0)
                {
                    std::swap(inner, outer);
                    std::swap(innerNext, outerNext);
                }
                const bool other = Chance(i, bank, 33) < 0.5f;
                for (const std::vector<Vector3>& corners : {std::vector{inner, innerNext, other ? outer : outerNext},
                                                            std::vector{other ? innerNext : inner, outerNext, outer}})
                {
                    Face face;
                    face.corners = corners;
                    face.footShade = false;
                    face.color = FloorColor({corners[0].x, corners[0].z}, 0, i * 2 + (corners[0] == inner),
                                            bank * 2 + (side > 0));
                    floor.push_back(std::move(face));
                }
            }
}
