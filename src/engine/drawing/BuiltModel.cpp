#include "engine/drawing/BuiltModel.h"
#include "engine/core/DataFolder.h"
#include "engine/drawing/DecalShape.h"
#include "engine/drawing/MeshBuilder.h"
#include "engine/interface/Glyphs.h"
#include "engine/storage/Pack.h"
#include <atomic>
#include <thread>

static constexpr std::uint32_t Version = 0x4D4F0002; // increase it with every change to the format below

template <class Way>
static void Pass(Way& way, Mover& mover)
{
    way(mover.name, mover.at, mover.axis, mover.turns);
}
template <class Way>
static void Pass(Way& way, MountPoint& mount)
{
    way(mount.name, mount.holds, mount.at, mount.turn, mount.size, mount.mirrored);
}
template <class Way>
static void Pass(Way& way, Mark& mark) // field by field, because the padding after `steady` is uninitialised
{
    way(mark.kind, mark.color, mark.alpha, mark.strength, mark.steady, mark.at, mark.inner, mark.radius, mark.height,
        mark.n, mark.step, mark.width, mark.depth, mark.thick, mark.from, mark.to);
}
template <class Way>
static void Pass(Way& way, BuiltModel& model)
{
    way(model.name, model.mesh.name, model.mesh.bounds, model.mesh.vertices, model.mesh.indices, model.mesh.casters,
        model.paint, model.accent, model.accent2, model.scale, model.movers, model.mounts, model.boxes, model.marks,
        model.touch);
}

const MountPoint* BuiltModel::Mount(std::string_view mount) const
{
    for (const MountPoint& one : mounts)
        if (one.name == mount)
            return &one;
    return nullptr;
}

const BuiltModel* BuiltModel::Find(std::string_view name)
{
    static const std::vector<BuiltModel> models = []
    {
        std::vector<BuiltModel> all;
        std::uint32_t version = 0;
        const std::optional<std::string> bytes = ReadData(BuiltModelsFile);
        Unpacker unpacker(bytes ? std::string_view(*bytes) : std::string_view());
        unpacker(version);
        if (version == Version)
            unpacker(all);
        if (!unpacker.IsWhole())
            LogError(BuiltModelsFile, " is missing or outdated; ./play rebuilds it");
        return all;
    }();
    const auto found =
        std::lower_bound(models.begin(), models.end(), name,
                         [](const BuiltModel& model, std::string_view wanted) { return model.name < wanted; });
    return found != models.end() && found->name == name ? &*found : nullptr;
}

// --- building

// Returns the light of a lamp on the ground, for models that can move. Levels have the light of their lamps baked in.
static Mark LightBelow(const Lamp& lamp)
{
    constexpr float ground = 0.4f; // brightness of the ground
    const float height = Clamp(lamp.at.y / lamp.radius, 0, 1), left = 1 - height;
    return {.kind = MarkKind::Disc,
            .color = lamp.color,
            .strength = ground * lamp.power * left * left,
            .at = {lamp.at.x, 0.07f, lamp.at.z},
            .radius = lamp.radius * std::sqrt(1 - height * height)};
}

static BuiltModel Build(const std::string& name, RecipeBook& recipes)
{
    const Recipe& recipe = recipes.Get(name);
    Faces faces = recipe.faces, around;
    for (const MountPoint& mount : recipe.mounts) // wheels darken the wheel arches
        if (!mount.holds.empty())
            for (const float side : {1.f, -1.f})
                for (Face face : recipes.Get(mount.holds).faces)
                {
                    Move(face, glm::scale(Matrix4(1), {side, 1, 1}) * glm::translate(Matrix4(1), mount.at) *
                                   glm::scale(Matrix4(1), mount.size));
                    around.push_back(std::move(face));
                }
    // Props can stand next to copies of themselves that are part of a level's mesh, so both get the same shading.
    if (recipe.prop)
        ShadeFeet(faces);
    else
        ShadeCorners(faces, around);
    std::vector<Mark> marks = recipe.marks;
    std::erase_if(marks, [](const Mark& mark) { return mark.kind == MarkKind::Chevrons; }); // painted by the level
    for (const Lamp& lamp : recipe.lamps)
        marks.push_back(LightBelow(lamp));
    Mesh mesh = BuildModel(name, faces);
    if (std::ranges::any_of(faces, [](const Face& face) { return face.slot == ColorSlot::Sky; }))
        mesh.casters = 0;
    return {.name = name,
            .mesh = std::move(mesh),
            .paint = recipe.paint,
            .accent = recipe.accent,
            .accent2 = recipe.accent2,
            .scale = recipe.scale,
            .movers = recipe.movers,
            .mounts = recipe.mounts,
            .boxes = recipe.boxes.empty() ? std::vector{BoxAround(recipe.faces)} : recipe.boxes,
            .marks = marks,
            .touch = recipe.touch};
}

static std::vector<BuiltModel> BuildDecals()
{
    std::vector<BuiltModel> decals;
    for (const std::string_view icon : Glyphs::Instance().IconNames())
        if (icon.starts_with("decal_"))
        {
            BuiltModel& decal = decals.emplace_back();
            decal.name = icon;
            decal.mesh = BuildModel(decal.name, BuildDecal(decal.name));
            decal.mesh.casters = 0;
        }
    return decals;
}

std::string BuildModels(RecipeBook& recipes)
{
    const std::vector<std::string> names = recipes.Names();
    for (const std::string& name : names)
        recipes.Get(name); // builds all recipes, so that the threads only read them
    std::vector<BuiltModel> models(names.size());
    std::atomic<std::size_t> next = 0;
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers)
        worker = std::jthread(
            [&]
            {
                for (std::size_t i = next++; i < names.size(); i = next++)
                    models[i] = Build(names[i], recipes);
            });
    workers.clear();
    std::ranges::move(BuildDecals(), std::back_inserter(models));
    std::ranges::sort(models, {}, &BuiltModel::name);
    Packer packer;
    std::uint32_t version = Version;
    packer(version, models);
    return std::move(packer.bytes);
}
