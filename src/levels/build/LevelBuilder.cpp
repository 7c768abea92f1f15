#include "levels/build/LevelBuilder.h"
#include "engine/core/Log.h"
#include "engine/drawing/MeshBuilder.h"
#include "engine/drawing/Sun.h"
#include "levels/build/LevelGround.h"
#include "levels/build/LevelLight.h"
#include "levels/build/LevelMarks.h"
#include "levels/build/LevelPaving.h"
#include "levels/build/LevelSolids.h"
#include "levels/build/LevelTrack.h"
#include "levels/build/SmallThings.h"
#include <glm/gtc/matrix_transform.hpp>

namespace
{
constexpr float LowEnough = 0.35f; // metres above the ground; lower flat faces don't cast shadows

float LongestEdge(const Face& face)
{
    float longest = 0;
    for (std::size_t i = 0; i < face.corners.size(); ++i)
        longest = std::max(longest, Length(face.corners[(i + 1) % face.corners.size()] - face.corners[i]));
    return longest;
}

// Narrow faces, such as those of nets, don't cast shadows: less than a shadow map texel wide, their shadow would be a
// row of dots.
bool IsNarrow(const Face& face)
{
    constexpr float Narrow = 0.075f;
    return face.Area() / std::max(LongestEdge(face), 1e-6f) < Narrow;
}

class Builder
{
public:
    Builder(const LevelRecipe& recipe, const GroundStyle& style, const Theme& theme, RecipeBook& models)
        : recipe(recipe), style(style), theme(theme), models(models), road(recipe.points, recipe.open),
          ground(recipe, style, road, Clearings()), light(theme), marks(recipe, style, road, ground, theme)
    {
    }

    LevelData Build()
    {
        data.theme = recipe.theme;
        data.startPlaces = recipe.startPlaces;
        data.checkPoints = FromWallToWall(recipe.checkPoints);
        for (LevelPlace& gate : data.checkPoints)
            gate.hasArch = std::ranges::any_of(recipe.items, [&](const LevelItem& item)
                                               { return item.prop.ends_with("-arch") && item.at == gate.at; });
        data.nitroZones = FromWallToWall(recipe.nitroZones);
        data.spots = recipe.spots;
        data.graphs = recipe.graphs;
        if (!recipe.wayPoints.empty())
            data.graphs.insert(data.graphs.begin(), {"Graph", recipe.wayPoints});
        LevelGround::Built built = ground.Build();
        squares.Add(std::move(built.cliffs), true);
        squares.AddLedges(std::move(built.ledges));
        squares.Add(std::move(built.floor), false);
        LevelPaving(style, road, ground, squares, light).Build();
        BuildDrivenGround(recipe, style, road, data);
        BuildWalls(recipe, style, road, data);
        marks.AddRoad(); // before the items, whose marks are drawn on top
        for (const LevelItem& item : recipe.items)
            AddItem(item);
        AddPennants();
        AddLanterns();
        for (std::size_t i = 0; i < style.strewn.size(); ++i)
            Strew(style.strewn[i], int(i));
        for (const std::vector<Vector3>& corners : smallThings) // after everything that can shade them was added
            if (!squares.IsShaded(corners.front(), theme.toSun))
                marks.AddShadow(corners);
        LightUp();
        data.squares = squares.Build();
        data.marks = marks.Finish();
        return std::move(data);
    }

private:
    // Widens gates from wall to wall, so that no car can miss them.
    std::vector<LevelPlace> FromWallToWall(std::vector<LevelPlace> gates) const
    {
        for (LevelPlace& gate : gates)
            gate.width += 2 * style.wall + 1;
        return gates;
    }

    std::vector<Vector3> Clearings() const
    {
        std::vector<Vector3> clearings = recipe.clearings;
        for (const LevelItem& item : recipe.items)
            if (item.kind == ItemKind::landmark)
                clearings.push_back({item.at.x, item.at.z, style.rock.atLandmark});
            else if (StandsBelowDam(item))
                clearings.push_back({item.at.x, item.at.z, 6});
        return clearings;
    }

    bool StandsBelowDam(const LevelItem& item) const { return !style.banks.empty() && item.at.y < 0; }

    void AddItem(const LevelItem& item)
    {
        if (item.kind == ItemKind::pickup)
            return AddPickUp(item);
        const Recipe& model = models.Get(item.prop);
        const Vector2 place{item.at.x, item.at.z};
        const float outside = ground.Outside(place);
        Vector3 at = item.at;
        if (item.kind == ItemKind::moving)
            return AddLoose(model, item, at, Touch::nothing);
        if (outside > style.wall && item.kind != ItemKind::rule && !StandsBelowDam(item))
            at.y = ground.HeightAt(place);
        if (model.touch > Touch::solid && item.kind != ItemKind::cover && outside < style.wall - 0.3f)
            return AddLoose(model, item, at, model.touch);

        const bool inReach = outside < style.wall + 0.5f || item.kind == ItemKind::rule || item.kind == ItemKind::cover;
        if (inReach && model.touch != Touch::nothing && item.kind != ItemKind::jump)
            AddSolids(model, item, at);
        // About half of the props get their effect: that is enough, and cheaper.
        if (!model.effect.empty() && outside < 10 && Chance(int(at.x), int(at.z), 41) < 0.5f)
            data.effects.push_back({model.effect, at + Up * 0.4f});
        AddStill(model, item, at);
    }

    void AddStill(const Recipe& model, const LevelItem& item, Vector3 at)
    {
        const Matrix4 matrix =
            glm::translate(Matrix4(1), at) * glm::mat4_cast(Turn(item.yaw, Up)) * glm::scale(Matrix4(1), ScaleOf(item));
        for (Lamp lamp : model.lamps)
        {
            lamp.at = Vector3(matrix * Vector4(lamp.at, 1));
            lamp.radius *= item.scale;
            light.Add(lamp);
            if (style.gloss > 0)
                marks.AddGleam(lamp);
        }
        for (const Mark& mark : model.marks)
            marks.Add(mark, matrix);

        const auto isFlat = [&](const Face& face)
        {
            return item.kind == ItemKind::paint ||
                   (face.Normal().y > 0.9f && std::ranges::all_of(face.corners, [&](const Vector3& corner)
                                                                  { return corner.y < at.y + LowEnough; }));
        };
        // Flat faces cast no shadows, except for fields beyond the walls. Otherwise only the plants on a field would
        // cast shadows into the ditch beside it, and these would be ovals without a visible cause.
        const bool isField = item.kind == ItemKind::scenery && ground.Outside({at.x, at.z}) > style.wall;
        Faces faces;
        for (Face face : model.faces)
        {
            Move(face, matrix);
            if (item.kind == ItemKind::paint)
                LayDown(face, at);
            if (item.kind == ItemKind::jump && face.Area() > 1.5f && face.Normal().y > -0.1f)
                AddDrivenFace(face, data);                   // small faces are decoration and not drivable
            constexpr float Cell = 4, Large = 16, Long = 12; // fog and vignette are computed per vertex
            if ((face.Area() > Large && isFlat(face)) || LongestEdge(face) > Long)
                std::ranges::move(CutIntoCells(face, Cell), std::back_inserter(faces));
            else
                faces.push_back(std::move(face));
        }
        ShadeFeet(faces, at.y);
        std::vector<bool> isSmall(faces.size());
        for (const SmallThing& thing : FindSmallThings(faces, at.y))
        {
            smallThings.push_back(thing.corners);
            for (const std::size_t face : thing.faces)
                isSmall[face] = true;
        }
        for (std::size_t i = 0; i < faces.size(); ++i)
        {
            Face& face = faces[i];
            const bool casts = (!isFlat(face) || isField) && !IsNarrow(face) && !isSmall[i];
            constexpr float LowestCamera = 2.5f; // metres; faces that point down are left out below this height
            if (face.Normal().y > -0.95f || face.corners[0].y > LowestCamera)
                squares.Add(std::move(face), casts);
        }
    }

    // Makes painted marks follow the road's slope, and darkens them if it is wet.
    void LayDown(Face& face, Vector3 at) const
    {
        face.color = {face.color.r * style.soaked.r, face.color.g * style.soaked.g, face.color.b * style.soaked.b};
        const float middle = road.Nearest({at.x, at.z}).height;
        for (Vector3& corner : face.corners)
            corner.y += road.Nearest({corner.x, corner.z}).height - middle;
    }

    void AddLoose(const Recipe& model, const LevelItem& item, Vector3 at, Touch touch)
    {
        data.props.push_back({item.prop, at, item.yaw, ScaleOf(item), touch, BoxesOf(model).front()});
    }

    void AddSolids(const Recipe& model, const LevelItem& item, Vector3 at)
    {
        const Vector3 scale = ScaleOf(item);
        for (const SolidBox& box : BoxesOf(model))
            data.solids.push_back(
                {at + Turn(item.yaw, Up) * (box.at * scale), box.size * glm::abs(scale), item.yaw + box.yaw});
    }

    static Vector3 ScaleOf(const LevelItem& item) { return item.stretch * Vector3(item.scale); }
    static std::vector<SolidBox> BoxesOf(const Recipe& model)
    {
        return model.boxes.empty() ? std::vector{BoxAround(model.faces)} : model.boxes;
    }

    // Only the marks and the pad are part of the level's mesh: they stay when the pick-up is taken. The pick-up itself
    // ignores the yaw, so that it faces the camera.
    void AddPickUp(const LevelItem& item)
    {
        const Matrix4 place = glm::translate(Matrix4(1), item.at) * glm::mat4_cast(Turn(item.yaw, Up));
        for (Mark mark : models.Get(item.prop).marks)
        {
            if (mark.kind == MarkKind::Chevrons)
                marks.Add(mark, place);
            if (mark.kind != MarkKind::Ring)
                continue;
            mark.alpha *= 0.5f; // faint, but still shows on an empty pad what will respawn there
            marks.Add(mark, place);
            marks.Add({.color = mark.color, .strength = 0.12f, .at = {0, 0.12f, 0}, .radius = 1}, place);
        }
        if (item.prop.starts_with("orb-"))
            AddStill(models.Get("orb-pad"), {}, item.at);
        data.pickUps.push_back(item);
        data.pickUps.back().yaw = 0;
    }

    void AddPennants()
    {
        const SolidBox pole{{0, 1.6f, 0}, {0.3f, 3.2f, 0.3f}};
        for (float along = recipe.pennants / 2; recipe.pennants > 0 && along < road.Length(); along += recipe.pennants)
            if (const RoadSample at = road.At(along); !ground.IsUnpaved(at))
                for (const float side : {-1.f, 1.f})
                    data.props.push_back({side < 0 ? "pennant-left" : "pennant-right",
                                          at.Aside(side * (at.half + 1.9f)),
                                          0,
                                          {1, 1, 1},
                                          Touch::falls,
                                          pole});
    }

    // Lanterns stand just behind the walls, out of the way of cars.
    void AddLanterns()
    {
        for (float along = recipe.lanterns / 2; recipe.lanterns > 0 && along < road.Length(); along += recipe.lanterns)
            if (const RoadSample at = road.At(along); !ground.IsUnpaved(at))
                for (const float side : {-1.f, 1.f})
                {
                    Vector3 place = at.Aside(side * (at.half + style.wall + 0.3f));
                    place.y = std::min(ground.HeightAt({place.x, place.z}), at.at.y + 0.6f);
                    AddStill(models.Get(side < 0 ? "lantern-left" : "lantern-right"), {}, place);
                }
    }

    void Strew(const GroundStrewn& strewn, int kind)
    {
        // Above the painted lines; different for each kind, to avoid z-fighting.
        const float height = 0.02f + 0.015f * float(kind);
        const auto put = [&](Vector3 at, float yaw)
        {
            const auto needsRoom = [&](const LevelItem& item)
            {
                constexpr float PickUp = 2.6f, DropPlace = 4.6f, Picture = 5;
                const float far = Distance(item.at, at);
                return (item.kind == ItemKind::pickup && far < PickUp) ||
                       (item.kind == ItemKind::rule && far < DropPlace) ||
                       (item.kind == ItemKind::paint && far < Picture);
            };
            if (std::ranges::none_of(recipe.items, needsRoom))
                AddStill(models.Get(strewn.prop), {.yaw = yaw, .kind = ItemKind::paint}, at + Up * height);
        };
        for (int i = 0; float(i) * strewn.every < road.Length(); ++i)
        {
            const auto chance = [&](int which) { return Chance(i, kind, which); };
            const RoadSample at = road.At((float(i) + 0.7f * chance(71)) * strewn.every);
            const float yaw = std::atan2(at.forward.x, at.forward.z) / ToRadians + strewn.turned * (2 * chance(72) - 1);
            if (!ground.IsUnpaved(at))
                put(at.Aside(at.half * Lerp(strewn.within.x, strewn.within.y, chance(73))), yaw);
        }
        for (const Vector3& at : ground.PlacesInArena(strewn.every, 2, kind + 80))
            put(at, strewn.turned * (2 * Chance(int(at.x), int(at.z), 72) - 1));
    }

    void LightUp()
    {
        squares.ForEach(
            [&](Face& face)
            {
                if (style.gloss > 0 && face.ownLight >= 1)
                    marks.AddReflection(face);
                light.Shine(face);
            });
    }

    const LevelRecipe& recipe;
    const GroundStyle& style;
    const Theme& theme;
    RecipeBook& models;
    LevelRoad road;
    LevelGround ground;
    LevelLight light;
    LevelMarks marks;
    LevelSquares squares;
    std::vector<std::vector<Vector3>> smallThings; // vertices of each small object that needs a shadow
    LevelData data;
};
} // namespace

LevelData BuildLevel(const std::string& name, RecipeBook& models)
{
    LevelRecipe recipe = LevelRecipe::Read(name);
    const GroundStyle style = GroundStyle::Read(recipe.ground);
    const Theme* theme = FindTheme(recipe.theme);
    if (!theme)
        throw std::runtime_error("the level has no theme");
    const LevelRoad road(recipe.points, recipe.open);
    AddRacePlaces(recipe, road);
    if (CheckPlaces(recipe, road, models.Names()))
        throw std::runtime_error("not built because of these mistakes");
    return Builder(recipe, style, *theme, models).Build();
}
