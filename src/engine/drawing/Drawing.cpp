#include "Drawing.h"
#include "Blur.h"
#include "Camera.h"
#include "CameraEffects.h"
#include "Effect.h"
#include "engine/app/Screen.h"
#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "Marks.h"
#include "Model.h"
#include "ModelShape.h"
#include "Portraits.h"
#include "Scenery.h"
#include "Sun.h"
#include <chrono>

namespace
{
struct Shown // all enabled components
{
    std::vector<Model*> models;
    std::vector<Scenery*> sceneries;
    std::vector<Effect*> effects;
};
Shown& All()
{
    static auto* const all = new Shown; // never freed, because components can outlive static objects
    return *all;
}

struct Parts // resources and buffers that are reused in every frame
{
    Portraits portraits;
    std::map<std::string, GlTexture, std::less<>> lookups;
    std::unique_ptr<Blur> blur;
    Ref<ScreenBlur> blurred; // the component whose image `blur` holds
    GlTexture screen;
    GlTarget world; // empty if cameras draw at the window's resolution
    Renderer renderer;
    Blends blends;
    std::vector<DrawnModel> models;
    std::vector<std::pair<const ModelShape*, std::size_t>> marked; // models with marks, and their index in `models`
    std::map<const Scenery*, std::unique_ptr<DrawnLevel>> held;
    std::vector<DrawnLevel*> levels;
    double drawn = 0; // game time of the last frame that was drawn, in seconds
};
std::unique_ptr<Parts> parts;
}

void Drawing::Add(Model& model)
{
    All().models.push_back(&model);
}
void Drawing::Remove(Model& model)
{
    std::erase(All().models, &model);
}
void Drawing::Add(Scenery& scenery)
{
    All().sceneries.push_back(&scenery);
}
void Drawing::Remove(Scenery& scenery)
{
    std::erase(All().sceneries, &scenery);
}
void Drawing::Forget(const Scenery& scenery)
{
    if (parts)
        parts->held.erase(&scenery);
}
void Drawing::Add(Effect& effect)
{
    All().effects.push_back(&effect);
}
void Drawing::Remove(Effect& effect)
{
    std::erase(All().effects, &effect);
}
void Effect::OnEnabled()
{
    Drawing::Add(*this);
}
void Effect::OnDisabled()
{
    Drawing::Remove(*this);
}

void Drawing::Start()
{
    parts = std::make_unique<Parts>();
}

void Drawing::Stop()
{
    if (parts && beforeStop)
        beforeStop();
    parts.reset();
    ModelShape::FreeGraphics();
}

void Drawing::Renew()
{
    if (beforeStop)
        beforeStop();
    parts->portraits = {};
    parts->levels.clear();
    parts->held.clear();
}

void Drawing::WarmUp()
{
    Parts& p = *parts;
    p.renderer.WarmUp();
    Mesh mesh; // a triangle in front of a camera that looks along +z
    for (const Vector3 place : {Vector3(-1, -1, 5), Vector3(-1, 1, 5), Vector3(1, -1, 5)})
        mesh.vertices.push_back({place, {0, 127, 0}, 0, {255, 255, 255}, 0});
    mesh.indices = {0, 1, 2};
    mesh.casters = 3;
    mesh.bounds = {{-1, -1, 5}, {1, 1, 5}};
    const MarkMesh marks{{{{-1, -1, 4}, {9, 9, 9, 9}}, {{-1, 1, 4}, {9, 9, 9, 9}}, {{1, -1, 4}, {9, 9, 9, 9}}},
                         {0, 1, 2}};
    DrawnLevel level({mesh}, marks);
    DrawnLevel* const levels[] = {&level};
    const DrawnMesh drawn(mesh);
    std::array<DrawnModel, 3> models; // opaque, dissolving, transparent
    for (DrawnModel& model : models)
        model.mesh = &drawn;
    models[1].cutoff = 0.4f;
    models[2].alpha = 0.5f;

    constexpr int side = 16;
    const GlTexture colors({.width = side, .height = side, .depth = side});
    View view;
    view.projection = Perspective(47, 1, 1, 10);
    view.pixels = {0, 0, side, side};
    view.quality = quality;
    view.lookupBlend = 1;
    for (const GlTexture* lookup : {static_cast<const GlTexture*>(nullptr), &colors})
    {
        view.lookup = lookup;
        p.blends.Start(view.viewpoint);
        p.blends.Disc({0, 0, 5}, Right, Up, NoTint);
        p.blends.Halo({0, 0, 5}, 1, NoTint);
        p.blends.Finish();
        p.renderer.Draw(view, {}, levels, models, &p.blends);
    }
    if (!p.blur)
        p.blur = std::make_unique<Blur>();
    p.blur->Take(view.pixels);
    p.blur->Show(view.pixels, 0.5f);
    p.blur->Show(view.pixels, 1);
    if (alsoWarmsUp)
        alsoWarmsUp();

    const Vector2 world = WorldSize();
    view.pixels = {0, 0, world.x, world.y};
    const Color black{0, 0, 0, 1};
    view.background = &black;
    p.renderer.Draw(view, {}, levels, models, nullptr);

    constexpr double quick = 0.005; // seconds in which a fast machine draws a nearly empty frame at high quality
    view.quality = Quality::High;
    view.shine = 1;
    for (int tries = 0; tries < 2; ++tries) // only the second counts, because the first also allocates textures
    {
        const auto start = std::chrono::steady_clock::now();
        p.renderer.Draw(view, {}, levels, models, nullptr);
        Gl::Finish();
        smoothsCalmPictures = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() < quick;
    }
}

bool Drawing::IsOn()
{
    return parts != nullptr;
}

Vector2 Drawing::WorldSize()
{
    const Vector2 window(Screen::width, Screen::height);
    return Screen::isSizeFixed
               ? window
               : glm::trunc(window * std::min(1.f, float(Screen::maxWorldLines) / float(Screen::Lines())));
}

void Drawing::Frame()
{
    if (!parts)
        return;
    GlTarget& world = parts->world;
    const int wide = int(WorldSize().x), high = int(WorldSize().y);
    if (high == Screen::height)
        world = {};
    else if (world.Width() != wide || world.Height() != high)
        world = GlTarget(wide, high, 0);
    world.ReplaceWindow();

    // A slow machine simulates up to half a second in several frames before it draws one. After a longer gap, such as
    // while the window was minimised, effects continue where they stopped.
    constexpr double longest = 0.6;
    const double now = Clock::Now(), passed = now - std::exchange(parts->drawn, now);
    const float seconds = passed >= 0 && passed < longest ? float(passed) : Clock::FrameTime();
    GatherModels(seconds);
    GatherSceneries();
    MoveEffects(seconds);
    const Camera* first = Camera::First();
    if (!first || first->clear != CameraClear::Background || first->part != Vector4(0, 0, 1, 1))
    {
        // Otherwise the last frame would show through where no camera draws.
        const Color black{0, 0, 0, 1};
        GlTarget::BindWindow();
        Gl::NoScissor();
        Gl::Clear(&black, true);
    }
    for (Camera* camera : Camera::All())
    {
        Show(*camera);
        if (afterCamera)
            afterCamera(*camera);
    }
    if (world)
        world.ShowInWindow(Screen::width, Screen::height);
}

void Drawing::GatherModels(float seconds)
{
    Parts& p = *parts;
    p.models.clear();
    p.marked.clear();
    for (Model* model : All().models)
    {
        const ModelShape* shape = model->Shape();
        if (!shape)
            continue;
        if (!shape->built.marks.empty())
            p.marked.emplace_back(shape, p.models.size());
        DrawnModel& drawn = p.models.emplace_back();
        drawn.mesh = &shape->Drawn();
        drawn.place = model->Owner().World();
        drawn.parts = model->TurnedParts(seconds);
        drawn.layers = 1u << model->Owner().Layer();
        drawn.castsShadow = model->castsShadow;

        Color paint = shape->built.paint, accent = shape->built.accent, accent2 = shape->built.accent2;
        if (const Material* material = model->SharedMaterial().get())
        {
            const auto choose = [](Color& own, const Color& wanted) { own = wanted.a > 0 ? wanted : own; };
            choose(paint, material->color);
            choose(accent, material->accent);
            choose(accent2, material->accent2);
            drawn.cover = {Rgb(material->cover), material->cover.a};
            drawn.ownLight = material->glow;
            drawn.cutoff = material->cutoff;
            drawn.alpha = material->alpha;
        }
        drawn.colors = {Rgb(paint), Rgb(paint) * DarkPaintBrightness, Rgb(accent), Rgb(accent2)};
    }
}

void Drawing::GatherSceneries()
{
    Parts& p = *parts;
    p.levels.clear();
    for (const Scenery* scenery : All().sceneries)
    {
        std::unique_ptr<DrawnLevel>& level = p.held[scenery];
        if (!level)
        {
            level = std::make_unique<DrawnLevel>(scenery->squares, scenery->marks);
            continue; // starting its shadow map in the same frame would cause a stutter
        }
        level->Place(scenery->Owner().World());
        level->layers = 1u << scenery->Owner().Layer();
        p.levels.push_back(level.get());
    }
}

void Drawing::MoveEffects(float seconds)
{
    // Effects on the ground are drawn in this order. It hardly ever changes, so an insertion sort is quick.
    std::vector<Effect*>& effects = All().effects;
    const auto isBelow = [](const Effect* a, const Effect* b)
    { return std::pair(a->sortingLayer, a->sortingOrder) < std::pair(b->sortingLayer, b->sortingOrder); };
    for (std::size_t i = 1; i < effects.size(); i++)
        for (std::size_t k = i; k > 0 && isBelow(effects[k], effects[k - 1]); k--)
            std::swap(effects[k], effects[k - 1]);
    for (Effect* effect : effects)
        effect->Move(seconds);
}

static const GlTexture* FindLookup(const std::string& name) // null and logged once if it is missing or invalid
{
    constexpr int side = 16;
    if (const auto found = parts->lookups.find(name); found != parts->lookups.end())
        return found->second ? &found->second : nullptr;
    GlTexture& texture = parts->lookups[name];
    const Picture picture = Picture::Load(DataPath(Join("pictures/colors/", name, ".png")));
    if (!picture)
        return nullptr;
    if (picture.width != side * side || picture.height != side)
    {
        LogError("colors ", name, ": expected an image of 256 x 16 pixels");
        return nullptr;
    }
    std::vector<std::uint8_t> block;
    for (int blue = 0; blue < side; blue++)
        for (int green = 0; green < side; green++)
            block.insert(block.end(), picture.At(blue * side, green), picture.At(blue * side, green) + side * 4);
    texture = GlTexture({.width = side, .height = side, .depth = side}, block.data());
    return &texture;
}

template <class T>
static T* Running(const Object& object) // returns an effect of a camera, or null if it is missing or disabled
{
    T* found = object.Get<T>();
    return found && found->IsRunning() ? found : nullptr;
}

static void AddCameraEffects(View& view, const Object& camera)
{
    if (const DarkEdge* edge = Running<DarkEdge>(camera))
        view.edge = Clamp(edge->power, 0, 6) * 0.4f;
    if (const FloorShine* floor = Running<FloorShine>(camera))
        view.shine = Clamp01(floor->power);
    const ColorGrading* const grading = Running<ColorGrading>(camera);
    if (!grading)
        return;
    const bool isOver = grading->overBlend > 0;
    view.lookupBlend = Clamp01(isOver ? grading->overBlend : grading->blend);
    if (view.lookupBlend > 0)
        view.lookup = FindLookup(isOver ? grading->over : grading->picture);
    if (const ColorMask* mask = Running<ColorMask>(camera); mask && !isOver)
        view.ownColors = mask->layers;
}

void Drawing::Show(Camera& camera)
{
    Parts& p = *parts;
    Theme theme = Sun::Now();
    theme.fogFrom *= camera.fogScale;
    theme.fogTo *= camera.fogScale;
    const Object& object = camera.Owner();
    View view;
    view.toCamera = camera.ToCamera();
    view.projection = camera.Projection();
    view.viewpoint = {object.Position(), object.Right(), object.Up(), object.Forward(),
                      Frustum(view.projection * view.toCamera)};
    view.pixels = camera.PixelsOf(WorldSize());
    view.quality = &camera == Camera::First() ? quality : std::min(quality, Quality::Medium);
    if (camera.smooth && view.quality == Quality::Medium && smoothsCalmPictures)
        view.quality = Quality::High;
    view.layers = camera.layers;
    const Vector3 air = theme.grading.Apply(Rgb(theme.background)); // graded like the fog
    const Color background = camera.background.a > 0 ? camera.background : Color{air.r, air.g, air.b, 1};
    if (camera.clear == CameraClear::Background)
        view.background = &background;
    view.clearsDepth = camera.clear != CameraClear::Nothing;
    AddCameraEffects(view, object);

    ScreenBlur* blur = Running<ScreenBlur>(object);
    constexpr double still = 0.5; // seconds until a fully blurred image is drawn again
    const bool isTaken = blur && p.blurred == blur && Clock::UnscaledNow() < blur->taken + still;
    if (isTaken && blur->blend >= 1)
        return p.blur->Show(view.pixels, 1);

    p.blends.Start(view.viewpoint, theme.toSun);
    for (const Effect* effect : All().effects)
        if (camera.layers >> effect->Owner().Layer() & 1)
            effect->AddTo(p.blends);
    for (const auto& [shape, index] : p.marked)
        if (const DrawnModel& model = p.models[index]; model.layers & camera.layers)
            for (const Mark& mark : shape->built.marks)
                AddMark(p.blends, mark, model.place, theme);
    p.blends.Finish();
    p.renderer.Draw(view, theme, p.levels, p.models, &p.blends);

    if (!blur || blur->blend <= 0)
        return;
    if (!isTaken)
    {
        if (!p.blur)
            p.blur = std::make_unique<Blur>();
        p.blur->Take(view.pixels);
        blur->taken = Clock::UnscaledNow();
        p.blurred = blur;
    }
    p.blur->Show(view.pixels, Clamp01(blur->blend));
}

const GlTexture* Drawing::CopyScreen()
{
    if (!parts)
        return nullptr;
    GlTexture& screen = parts->screen;
    if (screen.Form().width != Screen::width || screen.Form().height != Screen::height)
        screen = GlTexture({.width = Screen::width, .height = Screen::height, .format = GlFormat::Opaque});
    const Rect all{0, 0, float(Screen::width), float(Screen::height)};
    GlTarget::CopyWindow(GlTarget(screen), all, all);
    GlTarget::BindWindow();
    return &screen;
}

float Drawing::GroundHeight(Vector3 below)
{
    DrawnLevel::Ground ground;
    for (const DrawnLevel* level : parts->levels)
        if (level->FindGround(below, ground))
            return ground.height;
    return 0;
}

bool Drawing::HasWall(Vector3 at)
{
    return std::ranges::any_of(parts->levels, [&](const DrawnLevel* level) { return level->HasWall(at); });
}

const Portrait* Drawing::FindPortrait(std::string_view name)
{
    return parts ? parts->portraits.Find(name, parts->renderer) : nullptr;
}

Picture Drawing::TakePicture()
{
    return Picture::OfScreen(Screen::width, Screen::height);
}

[[maybe_unused]] static const bool joined = World::Join(Phase::Drawing, &Drawing::Frame);
DESCRIBE(Visible, Component, sortingLayer, sortingOrder);
DESCRIBE(Effect, Visible);
