#include "modes/LevelBuilder.h"
#include "engine/core/Log.h"
#include "engine/drawing/MeshBuilder.h"
#include "engine/drawing/Sun.h"
#include "modes/LevelGround.h"
#include "modes/LevelLight.h"
#include "modes/LevelMarks.h"
#include "modes/LevelSolids.h"
#include <glm/gtc/matrix_transform.hpp>
#include <set>

namespace
{
constexpr float SquareSize = 16;
constexpr float OverRoad = 0.015f; // painted lines
constexpr float LowEnough = 0.35f; // to count as ground: it takes shadows and casts none

Color InTurns(const std::vector<Color>& colors, float along, float step)
{
    return colors[std::size_t(along / step) % colors.size()];
}

Color Varied(Color color, float by, int x, int y)
{
    const float share = 1 - by + 2 * by * Chance(x, y, 11);
    return {color.r * share, color.g * share, color.b * share};
}

class Builder
{
public:
    Builder(const LevelRecipe& recipe, const GroundDress& dress, const Theme& theme, RecipeBook& models)
        : recipe(recipe), dress(dress), models(models), road(recipe.points, recipe.open),
          ground(recipe, dress, road, Clearings()), light(theme), marks(recipe, dress, road, theme)
    {
    }

    LevelData Build()
    {
        data.theme = recipe.theme;
        data.startPlaces = recipe.startPlaces;
        data.checkPoints = recipe.checkPoints;
        data.nitroZones = recipe.nitroZones;
        data.spots = recipe.spots;
        data.graphs = recipe.graphs;
        if (!recipe.wayPoints.empty())
            data.graphs.insert(data.graphs.begin(), {"Graph", recipe.wayPoints});
        Faces rock, floor;
        ground.Build(rock, floor);
        Add(std::move(rock), true);
        Add(std::move(floor), false);
        BuildRoad();
        BuildLines();
        BuildKerbs();
        BuildBarriers();
        BuildDrivenGround(recipe, dress, road, data);
        BuildWalls(recipe, dress, road, data);
        BuildItems();
        BuildPennants();
        marks.AddRoad();
        LightUp();
        for (auto& [place, square] : squares)
            data.squares.push_back(
                BuildSquare(Join("square ", place.first, ",", place.second), square.casting, square.receiving));
        data.marks = marks.Finish();
        return std::move(data);
    }

private:
    struct Square
    {
        Faces casting, receiving;
    };

    std::vector<Vector3> Clearings() const // around landmarks
    {
        std::vector<Vector3> clearings;
        for (const LevelItem& item : recipe.items)
            if (item.kind == ItemKind::landmark)
                clearings.push_back({item.at.x, item.at.z, dress.rock.atLandmark});
        return clearings;
    }

    void Add(Face face, bool casts)
    {
        Vector3 middle{0, 0, 0};
        for (const Vector3& corner : face.corners)
            middle += corner / float(face.corners.size());
        Square& square = squares[{int(std::floor(middle.x / SquareSize)), int(std::floor(middle.z / SquareSize))}];
        (casts ? square.casting : square.receiving).push_back(std::move(face));
    }
    void Add(Faces faces, bool casts)
    {
        for (Face& face : faces)
            Add(std::move(face), casts);
    }
    void AddFlat(Vector3 nearLeft, Vector3 nearRight, Vector3 farRight, Vector3 farLeft, Color color, float light = 0)
    {
        Face face;
        face.corners = {nearLeft, farLeft, farRight, nearRight};
        face.color = color;
        face.ownLight = light;
        Add(std::move(face), false);
    }

    bool IsGap(const RoadSample& sample) const
    {
        return (sample.along >= recipe.gap.x && sample.along < recipe.gap.y) || ground.IsOpenGround(sample);
    }

    void BuildRoad()
    {
        if (dress.road.empty())
            return;
        for (int i = 0; i < road.PieceCount(); ++i)
        {
            const RoadSample &a = road.Samples()[std::size_t(i)], &b = road.Next(i);
            if (IsGap(a))
                continue;
            for (int band = 0; band < dress.bands; ++band)
            {
                const float from = float(band) / float(dress.bands) * 2 - 1,
                            to = float(band + 1) / float(dress.bands) * 2 - 1;
                const float share = std::abs(from + to) / 2;
                Color color = dress.road.front().color;
                for (const RoadBand& one : dress.road)
                    if (share >= one.from)
                        color = one.color;
                const int patch = i / 3; // longer than wide: it was rolled along
                if (dress.joint > 0 && int(a.along / dress.joint) != int((a.along + 2) / dress.joint))
                    color = Lerp(color, dress.jointColor, 0.6f);
                AddFlat(a.Aside(from * a.half), a.Aside(to * a.half), b.Aside(to * b.half), b.Aside(from * b.half),
                        Varied(color, 0.025f, patch, band));
            }
        }
    }

    void BuildLines()
    {
        for (const RoadLine& line : dress.lines)
            for (const float side : {-1.f, 1.f})
            {
                if (line.at == 0 && side > 0)
                    continue; // the middle has only one
                for (int i = 0; i < road.PieceCount(); ++i)
                {
                    const RoadSample &a = road.Samples()[std::size_t(i)], &b = road.Next(i);
                    const float period = line.on * float(line.colors.size()) + line.off;
                    const float within = period > 0 ? std::fmod(a.along, period) : 0;
                    if (IsGap(a) || (line.off > 0 && within >= line.on * float(line.colors.size())))
                        continue;
                    const auto middle = [&](const RoadSample& s)
                    { return side * (line.at >= 0 ? line.at * s.half : s.half - line.inset); };
                    const Color color = line.on > 0 ? InTurns(line.colors, within, line.on) : line.colors.front();
                    const float half = line.width / 2;
                    const Vector3 up = Up * OverRoad;
                    AddFlat(a.Aside(middle(a) - half) + up, a.Aside(middle(a) + half) + up,
                            b.Aside(middle(b) + half) + up, b.Aside(middle(b) - half) + up, color);
                }
            }
    }

    bool HasKerb(const RoadSample& sample) const
    {
        return !dress.kerb.bendsOnly || std::abs(road.At(sample.along - 6).bend) > 0.7f ||
               std::abs(sample.bend) > 0.7f || std::abs(road.At(sample.along + 6).bend) > 0.7f;
    }

    void BuildKerbs()
    {
        const RoadKerb& kerb = dress.kerb;
        if (kerb.width <= 0)
            return;
        for (const float side : {-1.f, 1.f})
            for (int i = 0; i < road.PieceCount(); ++i)
            {
                const RoadSample &a = road.Samples()[std::size_t(i)], &b = road.Next(i);
                if (IsGap(a))
                    continue;
                const auto at = [&](const RoadSample& s, float out, float up)
                { return s.Aside(side * (s.half + out)) + Up * up; };
                const auto strip = [&](float fromOut, float fromUp, float toOut, float toUp, Color color)
                {
                    if (side > 0)
                        AddFlat(at(a, fromOut, fromUp), at(a, toOut, toUp), at(b, toOut, toUp), at(b, fromOut, fromUp),
                                color);
                    else
                        AddFlat(at(a, toOut, toUp), at(a, fromOut, fromUp), at(b, fromOut, fromUp), at(b, toOut, toUp),
                                color);
                };
                if (!HasKerb(a))
                {
                    strip(0, 0, kerb.width + 0.1f, -0.01f, Varied(dress.road.back().color, 0.03f, i, int(side)));
                    continue;
                }
                const Color color = InTurns(side < 0 ? kerb.left : kerb.right, a.along, kerb.step);
                strip(0, 0, 0.12f, kerb.height, color);
                strip(0.12f, kerb.height, kerb.width, kerb.height, color);
                strip(kerb.width, kerb.height, kerb.width + 0.02f, -0.1f, Lerp(color, {0, 0, 0}, 0.25f));
            }
    }

    void BuildBarriers()
    {
        const RoadBarrier& wall = dress.barrier;
        if (wall.height <= 0)
            return;
        for (const float side : {-1.f, 1.f})
            for (int i = 0; i < road.PieceCount(); ++i)
            {
                const RoadSample &a = road.Samples()[std::size_t(i)], &b = road.Next(i);
                if (IsGap(a))
                    continue;
                const auto at = [&](const RoadSample& s, float out, float up)
                { return s.Aside(side * (s.half + out)) + Up * up; };
                const auto quad =
                    [&](float fromOut, float fromUp, float toOut, float toUp, Color color, float light, bool casts)
                {
                    Face face;
                    face.corners = {at(a, fromOut, fromUp), at(b, fromOut, fromUp), at(b, toOut, toUp),
                                    at(a, toOut, toUp)};
                    if (side < 0)
                        std::reverse(face.corners.begin(), face.corners.end());
                    face.color = color;
                    face.ownLight = light;
                    Add(std::move(face), casts);
                };
                const float inner = wall.gap, outer = wall.gap + wall.thick, top = wall.height;
                const std::vector<Color>& faces = side < 0 ? wall.left : wall.right;
                quad(0, 0, inner, 0, Lerp(dress.road.back().color, {0, 0, 0}, 0.15f), 0, false);
                quad(inner, 0, inner, top, InTurns(faces, a.along, wall.step), wall.light, true);
                if (wall.neon > 0)
                {
                    if (i % 2 == 0) // lights 8 m of road
                        light.Add({at(a, -0.6f, 1.2f), side < 0 ? wall.neonLeft : wall.neonRight, 8, 0.7f});
                    quad(inner, top, inner + wall.neon, top, side < 0 ? wall.neonLeft : wall.neonRight, 1, true);
                    quad(inner + wall.neon, top, outer, top, InTurns(wall.top, a.along, wall.step), 0, true);
                }
                else
                    quad(inner, top, outer, top, InTurns(wall.top, a.along, wall.step), 0, true);
                quad(outer, top, outer, -0.3f, wall.back, 0, true);
            }
    }

    void BuildItems()
    {
        for (const LevelItem& item : recipe.items)
        {
            if (item.kind == ItemKind::pickup)
            {
                AddPickUp(item);
                continue;
            }
            const Recipe& model = models.Get(item.prop);
            const Vector2 place{item.at.x, item.at.z};
            const float outside = ground.Outside(place);
            Vector3 at = item.at;
            const bool moves = item.kind == ItemKind::moving;
            if (outside > dress.wall && item.kind != ItemKind::rule && !moves)
                at.y = ground.HeightAt(place);
            const Matrix4 matrix = glm::translate(Matrix4(1), at) * glm::mat4_cast(Turn(item.yaw, Up)) *
                                   glm::scale(Matrix4(1), item.stretch * Vector3(item.scale));

            const bool inReach =
                outside < dress.wall + 0.5f || item.kind == ItemKind::rule || item.kind == ItemKind::cover;
            if (moves || (outside < dress.wall - 0.3f && model.touch > Touch::solid && item.kind != ItemKind::cover))
            {
                data.loose.push_back({item.prop, at, item.yaw, item.stretch * Vector3(item.scale),
                                      moves ? Touch::nothing : model.touch,
                                      model.boxes.empty() ? BoxAround(model.faces) : model.boxes.front()});
                continue;
            }
            if (inReach && model.touch != Touch::nothing && item.kind != ItemKind::jump)
                AddSolids(model, item, at);

            // Not from everything at once: a few clouds tell as much, and cost less.
            if (!model.effect.empty() && outside < 10 && Chance(int(at.x), int(at.z), 41) < 0.5f)
                data.effects.push_back({model.effect, at + Up * 0.4f});
            for (Lamp lamp : model.lamps)
            {
                lamp.at = Vector3(matrix * Vector4(lamp.at, 1));
                lamp.radius *= item.scale;
                light.Add(lamp);
            }
            if (item.kind != ItemKind::rule) // those light up by their own rules
                for (const Mark& mark : model.marks)
                    marks.Add(mark, matrix);
            Faces faces = model.faces;
            for (Face& face : faces)
                Move(face, matrix);
            if (item.kind == ItemKind::jump)
                for (const Face& face : faces)
                    if (face.Area() > 1.5f && face.Normal().y > -0.1f) // its stripes and stones are only seen
                        AddDrivenFace(face, data);
            ShadeFeet(faces, at.y);
            for (Face& face : faces)
            {
                const float up = face.Normal().y;
                const bool flat = item.kind == ItemKind::paint ||
                                  (up > 0.9f && std::all_of(face.corners.begin(), face.corners.end(),
                                                            [&](const Vector3& c) { return c.y < at.y + LowEnough; }));
                if (up > -0.95f) // nobody looks from below
                    Add(std::move(face), !flat);
            }
        }
    }

    void AddPickUp(const LevelItem& item) // it faces the camera; its arrows stay on the road when it is taken
    {
        const Matrix4 place = glm::translate(Matrix4(1), item.at) * glm::mat4_cast(Turn(item.yaw, Up));
        for (const Mark& mark : models.Get(item.prop).marks)
            if (mark.kind == MarkKind::Chevrons)
                marks.Add(mark, place);
        data.pickUps.push_back(item);
        data.pickUps.back().yaw = 0;
    }

    void BuildPennants()
    {
        const SolidBox pole{{0, 1.6f, 0}, {0.3f, 3.2f, 0.3f}};
        for (float along = dress.pennants / 2; dress.pennants > 0 && along < road.Length(); along += dress.pennants)
            if (const RoadSample at = road.At(along); !IsGap(at))
                for (const float side : {-1.f, 1.f})
                    data.loose.push_back({side < 0 ? "pennant-left" : "pennant-right",
                                          at.Aside(side * (at.half + 1.9f)),
                                          0,
                                          {1, 1, 1},
                                          Touch::falls,
                                          pole});
    }

    void LightUp()
    {
        for (auto& [place, square] : squares)
            for (Faces* faces : {&square.casting, &square.receiving})
                for (Face& face : *faces)
                {
                    if (dress.gloss > 0 && face.ownLight >= 1)
                        marks.AddReflection(face, 1);
                    light.Shine(face);
                }
    }

    void AddSolids(const Recipe& model, const LevelItem& item, Vector3 at)
    {
        std::vector<SolidBox> boxes = model.boxes;
        if (boxes.empty())
            boxes.push_back(BoxAround(model.faces));
        for (const SolidBox& box : boxes)
        {
            const Vector3 scale = item.stretch * Vector3(item.scale);
            const Quaternion turn = Turn(item.yaw, Up);
            data.solids.push_back({at + turn * (box.at * scale), box.size * glm::abs(scale), item.yaw + box.yaw});
        }
    }

    const LevelRecipe& recipe;
    const GroundDress& dress;
    RecipeBook& models;
    LevelRoad road;
    LevelGround ground;
    LevelLight light;
    LevelMarks marks;
    std::map<std::pair<int, int>, Square> squares;
    LevelData data;
};
} // namespace

LevelData BuildLevel(const std::string& name, RecipeBook& models)
{
    const LevelRecipe recipe = LevelRecipe::Read(name);
    const GroundDress dress = GroundDress::Read(recipe.ground);
    const Theme* theme = FindTheme(recipe.theme);
    if (!theme)
        throw std::runtime_error("it has no theme");
    return Builder(recipe, dress, *theme, models).Build();
}
