#include "Drawing.h"
#include "Camera.h"
#include "CameraEffects.h"
#include "Effect.h"
#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "Marks.h"
#include "Model.h"
#include "Scenery.h"
#include "Shapes.h"
#include "Sun.h"

namespace
{
struct Shown // all that is switched on, in the order it came
{
    std::vector<Model*> models;
    std::vector<Scenery*> sceneries;
    std::vector<Effect*> effects;
};
Shown& All()
{
    static auto* const all = new Shown; // components may outlive every static
    return *all;
}

struct Parts // of a frame; they keep their memory
{
    Renderer renderer;
    Blends blends;
    std::vector<DrawnModel> models;
    std::vector<std::pair<const ModelShape*, Matrix4>> marked; // models with marks around them
    std::vector<DrawnLevel*> levels;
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
    Shapes::LeaveCard();
}

bool Drawing::IsOn()
{
    return parts != nullptr;
}

void Drawing::Frame()
{
    if (!parts)
        return;
    Gather(Clock::FrameTime());
    for (Camera* camera : Camera::All())
        Show(*camera);
}

static Vector3 Parts3(const Color& color)
{
    return {color.r, color.g, color.b};
}

void Drawing::Gather(float seconds)
{
    Parts& p = *parts;
    p.models.clear();
    for (Model* model : All().models)
    {
        const ModelShape* shape = model->Shape();
        if (!shape)
            continue;
        DrawnModel& drawn = p.models.emplace_back();
        drawn.mesh = &shape->Drawn();
        drawn.place = model->Owner().World();
        drawn.parts = model->TurnedParts(seconds);
        drawn.layers = 1u << model->Owner().Layer();
        drawn.castsShadow = model->castsShadow;

        Color paint = shape->paint, accent = shape->accent, accent2 = shape->accent2;
        if (const Material* material = model->SharedMaterial().get())
        {
            const auto choose = [](Color& own, const Color& wanted) { own = wanted.a > 0 ? wanted : own; };
            choose(paint, material->color);
            choose(accent, material->accent);
            choose(accent2, material->accent2);
            drawn.cover = {Parts3(material->cover), material->cover.a};
            drawn.ownLight = material->glow;
            drawn.cutoff = material->cutoff;
            drawn.alpha = material->alpha;
        }
        constexpr float dark = 0.73f;
        drawn.colors = {Parts3(paint), Parts3(paint) * dark, Parts3(accent), Parts3(accent2)};
    }

    p.levels.clear();
    for (Scenery* scenery : All().sceneries)
        if (DrawnLevel* level = scenery->Drawn())
            p.levels.push_back(level);

    for (Effect* effect : All().effects)
        effect->Move(seconds);
}

void Drawing::Show(Camera& camera)
{
    Parts& p = *parts;
    const Theme& theme = Sun::Now();
    const Object& object = camera.Owner();
    View view;
    view.toCamera = camera.ToCamera();
    view.projection = camera.Projection();
    view.sight = {object.Position(), object.Right(), object.Up(), object.Forward()};
    view.pixels = camera.Pixels();
    view.quality = &camera == Camera::First() ? quality : std::min(quality, Quality::Medium);
    view.layers = camera.layers;
    if (camera.clear == CameraClear::Background)
        view.background = camera.background.a > 0 ? &camera.background : &theme.background;
    view.clearsDepth = camera.clear != CameraClear::Nothing;

    p.blends.Start(view.sight);
    for (const Effect* effect : All().effects)
        if (camera.layers >> effect->Owner().Layer() & 1)
            effect->AddTo(p.blends);
    p.blends.Finish();
    p.renderer.Draw(view, theme, p.levels, p.models, &p.blends);
    if (afterCamera)
        afterCamera(camera);
}

Picture Drawing::TakePicture()
{
    return Picture::OfScreen(Screen::width, Screen::height);
}

[[maybe_unused]] static const bool joined = World::Join(Phase::Drawing, &Drawing::Frame);
DESCRIBE(Visible, Component, sortingLayer, sortingOrder);
DESCRIBE(Effect, Visible);
