#include "engine/drawing/Drawing.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Layers.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/drawing/Gl.h"
#include "engine/drawing/Marks.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Portraits.h"
#include "engine/drawing/Scenery.h"
#include "engine/drawing/Trail.h"
#include "engine/interface/Sprite.h"
#include <gtest/gtest.h>

namespace
{
constexpr int Size = 100; // pixels; the first camera shows 10 x 10 m from above, at 10 pixels per metre

// Has a camera that looks down on a black world without a level.
class DrawingTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Screen::width = Screen::height = Size;
        window = Window::Open({.width = Size, .height = Size, .shown = false});
        ASSERT_TRUE(window);
        Drawing::Start();
        camera = NewCamera(0);
    }
    void TearDown() override
    {
        World::Reset();
        Drawing::Stop();
    }
    static Camera* NewCamera(int order)
    {
        Object& object = NewObject("Camera");
        object.SetPose({0, 10, 0}, FromEuler(90, 0, 0));
        Camera& made = object.Add<Camera>();
        made.order = order;
        made.flat = true;
        made.size = 5;
        made.background = {0, 0, 0, 1};
        return &made;
    }
    static Model& NewModel(Vector3 at, int layer = 0)
    {
        Object& object = NewObject("Model");
        object.SetPosition(at);
        object.SetLayer(layer);
        Model& model = object.Add<Model>();
        model.mesh = "crate";
        return model;
    }
    static bool Seen(const Picture& picture, float x, float z)
    {
        const std::uint8_t* texel = picture.At(int(50 + x * 10), int(50 - z * 10));
        return texel[0] + texel[1] + texel[2] > 60;
    }
    static Picture Frame(float time = 0.02f)
    {
        World::RunFrame(time, true);
        return Drawing::TakePicture();
    }
    static void Wait(float seconds)
    {
        for (float left = seconds; left > 0; left -= 0.1f) // the clock shortens longer frames
            World::RunFrame(std::min(left, 0.1f), true);
    }

    std::unique_ptr<Window> window;
    Camera* camera = nullptr;
};
}

TEST_F(DrawingTest, CamerasDrawTheirLayersIntoTheirViewportInOrder)
{
    NewModel({0, 0, 0}, 0);
    NewModel({3, 0, 0}, 5);
    camera->layers = 1;
    EXPECT_TRUE(Seen(Frame(), 0, 0));
    EXPECT_FALSE(Seen(Frame(), 3, 0));

    Camera* map = NewCamera(1); // in the upper right quarter, everything half as large
    map->part = {0.5f, 0.5f, 0.5f, 0.5f};
    map->layers = 1u << 5;
    Picture picture = Frame();
    EXPECT_TRUE(Seen(picture, 4, 2.5f));
    EXPECT_TRUE(Seen(picture, 0, -0.2f)) << "the first camera's image stays visible around the map";
    EXPECT_FALSE(Seen(picture, 0.1f, 0.1f)) << "but not underneath the map";

    map->order = -1;
    EXPECT_FALSE(Seen(Frame(), 4, 2.5f)) << "now the first camera covers the map";
}

TEST_F(DrawingTest, DistantCamerasCanSeeAsLittleFogAsCloseOnes)
{
    NewModel({0, 0, 0});
    camera->flat = false; // orthographic cameras see no fog
    camera->fieldOfView = 2;
    const auto blue = [&](float height, float fogScale)
    {
        camera->Owner().SetPosition({0, height, 0});
        camera->fogScale = fogScale;
        return int(Frame().At(50, 50)[2]);
    };
    const int close = blue(50, 1);
    EXPECT_NEAR(blue(100, 2), close, 5);
    EXPECT_GT(blue(100, 1), close + 30);
}

TEST_F(DrawingTest, CameraLayersCanBeNamedInData)
{
    OverrideData("scenes/Map.txt", "/Map Camera layers=[cars level]\n");
    World::waitsForLoads = true;
    World::Load("Map");
    World::RunFrame(0.02f);
    OverrideData("scenes/Map.txt", std::nullopt);
    EXPECT_EQ(World::Find("Map")->Get<Camera>()->layers, LayersOf(0, 13));
}

TEST_F(DrawingTest, CamerasConvertBetweenWorldAndScreenPositions)
{
    camera->part = {0.5f, 0, 0.5f, 1};
    const Vector3 at = camera->ToScreen({0, 2, 1});
    EXPECT_NEAR(at.x, 75, 0.01f);
    EXPECT_NEAR(at.y, 60, 0.01f);
    EXPECT_NEAR(at.z, 8, 0.01f);
    camera->flat = false;
    EXPECT_LT(camera->ToScreen({0, 12, 0}).z, 0) << "behind the camera";
    Vector3 from, direction;
    const Vector3 point{1.5f, 0, -2};
    const Vector3 pixel = camera->ToScreen(point);
    camera->RayThrough({pixel.x, pixel.y}, from, direction);
    EXPECT_LT(Length(Cross(point - from, direction)), 0.01f);
}

TEST_F(DrawingTest, ModelsShareMaterialsUntilTheyRequestTheirOwn)
{
    Model &first = NewModel({-3, 0, 0}), &second = NewModel({3, 0, 0});
    const auto shared = std::make_shared<Material>();
    first.SetSharedMaterial(shared);
    second.SetSharedMaterial(shared);
    shared->Set("_Cutoff", 1.5f);
    Picture picture = Frame();
    EXPECT_FALSE(Seen(picture, -3, 0));
    EXPECT_FALSE(Seen(picture, 3, 0));

    second.OwnMaterial().Set("_Cutoff", 0.0f);
    picture = Frame();
    EXPECT_FALSE(Seen(picture, -3, 0));
    EXPECT_TRUE(Seen(picture, 3, 0));

    ASSERT_TRUE(Material::Find("Stealth"));
    EXPECT_EQ(Material::Find("Stealth"), Material::Find("Stealth"));
    EXPECT_LT(Material::Find("Stealth")->Get("_Alpha").x, 1);
    shared->Set("_NobodyKnows", 3.0f);
    EXPECT_EQ(shared->Get("_NobodyKnows").x, 3);
}

TEST_F(DrawingTest, ParticlesFadeInPlaceAfterEmissionStops)
{
    Particles& dust = NewObject("Dust").Add<Particles>();
    dust.speed = {0, 0};
    dust.rate = 100;
    dust.life = {1, 1};
    dust.startSize = {2, 2};
    Frame();
    EXPECT_TRUE(Seen(Frame(0.1f), 0, 0));
    dust.Stop();
    dust.Owner().SetPosition({3, 0, 0});
    Picture picture = Frame(0.1f);
    EXPECT_TRUE(Seen(picture, 0, 0) && dust.IsPlaying()) << "existing particles don't move with the emitter";
    EXPECT_FALSE(Seen(picture, 3, 0));
    Wait(1);
    EXPECT_FALSE(Seen(Frame(), 0, 0) || dust.IsPlaying());

    dust.Play();
    dust.SetEmission(false);
    EXPECT_FALSE(Seen(Frame(0.1f), 3, 0));
    dust.SetEmission(true);
    Frame(0.1f);
    dust.Pause();
    Wait(3);
    EXPECT_TRUE(Seen(Frame(), 3, 0)) << "paused particles don't age";
    dust.Clear();
    EXPECT_FALSE(Seen(Frame(), 3, 0));
}

TEST_F(DrawingTest, ParticlesAgeInFramesThatAreNotDrawn)
{
    Particles& blast = NewObject("Blast").Add<Particles>();
    blast.speed = {0, 0};
    blast.rate = 0;
    blast.burst = 5;
    blast.life = {0.25f, 0.25f};
    blast.startSize = {2, 2};
    Frame();
    EXPECT_TRUE(Seen(Frame(), 0, 0));
    for (int frame = 0; frame < 2; ++frame)
        World::RunFrame(0.1f);
    EXPECT_FALSE(Seen(Frame(0.1f), 0, 0));

    blast.duration = 0.1f;
    blast.Play();
    for (int frame = 0; frame < 2; ++frame)
        World::RunFrame(0.1f);
    EXPECT_TRUE(Seen(Frame(0.1f), 0, 0)) << "short bursts must show up in the next drawn frame";
    Wait(0.3f);
    EXPECT_FALSE(Seen(Frame(), 0, 0));
}

TEST_F(DrawingTest, ParticlesAreEmittedAlongThePathButNotAcrossTeleports)
{
    Particles& dust = NewObject("Wheel").Add<Particles>();
    dust.speed = {0, 0};
    dust.rate = 0;
    dust.perMetre = 4;
    dust.startSize = {1, 1};
    const auto put = [&](float x, float z)
    {
        dust.Owner().SetPosition({x, 0, z});
        return Frame(0.01f);
    };
    for (int i = 0; i <= 10; i++)
        put(-4, float(i) * 0.2f);
    put(4, 2);
    const Picture picture = put(4, 2.2f);
    EXPECT_TRUE(Seen(picture, -4, 0.6f) && Seen(picture, -4, 1.6f));
    for (float x = -3; x <= 3; x++)
        EXPECT_FALSE(Seen(picture, x, 2)) << x;

    for (int second = 0; second < 10; ++second) // as with a minimised window
        World::RunFrame(0.1f);
    EXPECT_FALSE(Seen(put(4, -4), 4, -2)) << "no particles for the path covered while nothing was drawn";
}

TEST_F(DrawingTest, CutTrailsLeaveAGap)
{
    Trail& trail = NewObject("Wheel").Add<Trail>();
    trail.color = trail.endColor = {1, 1, 1, 1};
    trail.width = trail.endWidth = 0.5f;
    trail.life = 2;
    const auto drive = [&](float from, float to)
    {
        for (int i = 0; i <= 10; i++)
        {
            trail.Owner().SetPosition({LerpUnclamped(from, to, float(i) / 10), 0, 0});
            Frame(0.01f);
        }
    };
    drive(-4, -2);
    trail.Cut();
    drive(2, 4);
    Picture picture = Frame(0.01f);
    EXPECT_TRUE(Seen(picture, -3, 0));
    EXPECT_FALSE(Seen(picture, 0, 0));
    EXPECT_TRUE(Seen(picture, 3, 0));
    trail.Owner().SetPosition({4, 0, -4}); // too fast for a car: a teleport
    picture = Frame(0.01f);
    EXPECT_FALSE(Seen(picture, 4, -2));
    trail.SetEmission(false);
    Wait(1.9f);
    EXPECT_TRUE(Seen(Frame(0.01f), 3, 0));
    Wait(0.2f);
    EXPECT_FALSE(Seen(Frame(0.01f), -3, 0));
    trail.Owner().Destroy();

    // Skid marks bridge the gap when a wheel grips only briefly, and fade out at their ends.
    const struct
    {
        float seconds;
        bool isWhole;
    } breaks[] = {{0.1f, true}, {0.5f, false}};
    for (const auto& [seconds, isWhole] : breaks)
    {
        Trail& skid = NewObject("Wheel").Add<Trail>();
        skid.color = skid.endColor = {1, 1, 1, 1};
        skid.width = skid.endWidth = 0.5f;
        skid.joins = 0.3f;
        const auto slide = [&](float from, float to)
        {
            skid.SetEmission(true);
            for (float x = from; x <= to; x += 0.25f)
            {
                skid.Owner().SetPosition({x, 0, 0});
                Frame(0.01f);
            }
            skid.SetEmission(false);
            skid.Cut();
        };
        slide(-4, -1);
        Wait(seconds);
        slide(1, 4);
        Wait(1);
        const Picture picture = Frame(0.01f);
        EXPECT_EQ(Seen(picture, 0, 0), isWhole) << seconds;
        const auto strength = [&](float x) { return int(picture.At(int(50 + x * 10), 50)[0]); };
        for (const float end : {-3.6f, 3.6f})
            EXPECT_LT(strength(end), strength(end * 0.7f) - 40) << seconds;
        skid.Owner().Destroy();
    }
}

TEST_F(DrawingTest, TrailsFollowCurves)
{
    Trail& trail = NewObject("Wheel").Add<Trail>();
    trail.color = trail.endColor = {1, 1, 1, 1};
    const auto place = [](float degrees) { return Turn(degrees, Up) * Vector3(0, 0, 4); };
    for (int degrees = 0; degrees <= 90; degrees += 3)
    {
        trail.Owner().SetPosition(place(float(degrees)));
        Frame(0.01f);
    }
    const Picture picture = Frame(0.01f);
    for (const float degrees : {10.f, 30.f, 45.f, 60.f, 80.f})
        EXPECT_TRUE(Seen(picture, place(degrees).x, place(degrees).z)) << degrees;
}

TEST_F(DrawingTest, DisabledAndDestroyedObjectsAreNotDrawn)
{
    Model &off = NewModel({-3, 0, 0}), &gone = NewModel({0, 0, 0});
    GroundMark& mark = NewObject("Mark").Add<GroundMark>();
    mark.Owner().SetPosition({3, 0, 0});
    mark.mark = {.color = {1, 1, 1}, .alpha = 1, .radius = 1};
    EXPECT_TRUE(Seen(Frame(), 3, 0));
    off.SetOn(false);
    gone.Owner().Destroy();
    mark.Owner().SetActive(false);
    Frame();
    const Picture picture = Frame();
    EXPECT_FALSE(Seen(picture, -3, 0) || Seen(picture, 0, 0) || Seen(picture, 3, 0));

    NewModel({0, 0, 0});
    EXPECT_TRUE(Seen(Frame(), 0, 0));
    camera->SetOn(false);
    EXPECT_FALSE(Seen(Frame(), 0, 0)) << "without a camera the previous frame must not remain";
}

TEST_F(DrawingTest, ColorGradingExcludesMaskedLayers)
{
    const auto colorfulness = [](const Picture& picture, float x)
    {
        const std::uint8_t* t = picture.At(int(50 + x * 10), 50);
        return std::max({t[0], t[1], t[2]}) - std::min({t[0], t[1], t[2]});
    };
    NewModel({-3, 0, 0}, 0);
    NewModel({3, 0, 0}, 5);
    camera->background = {0.6f, 0.3f, 0, 1};
    const Picture plain = Frame();
    const int before = colorfulness(plain, -3);
    ASSERT_GT(before, 50);
    ColorGrading& grading = camera->Owner().Add<ColorGrading>();
    grading.picture = "pause"; // removes most of the colour
    grading.blend = 1;
    camera->Owner().Add<ColorMask>().layers = 1u << 5;
    const Picture graded = Frame();
    EXPECT_LT(colorfulness(graded, -3), before / 2);
    EXPECT_LT(colorfulness(graded, 0), colorfulness(plain, 0) / 2) << "the background is graded, too";
    EXPECT_EQ(colorfulness(graded, 3), before);
    grading.SetOn(false);
    EXPECT_EQ(colorfulness(Frame(), -3), before);
}

TEST_F(DrawingTest, BlurredViewsAreRedrawnOnlyOccasionally)
{
    NewModel({0, 0, 0});
    const Picture sharp = Frame();
    ScreenBlur& blur = camera->Owner().Add<ScreenBlur>();
    blur.blend = 1;
    const Picture blurred = Frame();
    EXPECT_GT(blurred.At(50, 41)[0], sharp.At(50, 41)[0]) << "blur spreads light beyond the edge";
    Gl::draws = 0;
    Frame();
    EXPECT_EQ(Gl::draws, 1);
    NewModel({3, 0, 0});
    Wait(0.6f);
    EXPECT_GT(Frame().At(80, 50)[0], blurred.At(80, 50)[0]) << "new objects appear with the next redraw";
    blur.blend = 0;
    EXPECT_EQ(Frame().At(50, 41)[0], sharp.At(50, 41)[0]);
}

TEST_F(DrawingTest, InterfaceStaysSharpWhenTheWorldIsUpscaled)
{
    OverrideData("scenes/Line.txt", "/Screen Canvas\n  /Line anchor=Middle size=19.2,600 Shape\n"); // one pixel wide
    World::waitsForLoads = true;
    World::Load("Line");
    OverrideData("scenes/Line.txt", std::nullopt);
    NewModel({3, 0, 0});
    const Picture sharp = Frame();
    Screen::maxWorldLines = Size / 4;
    const Picture stretched = Frame();
    Screen::maxWorldLines = 1 << 20;
    EXPECT_TRUE(Seen(stretched, 3, 0));
    int changed[2] = {};
    for (int x = 0; x < Size; x++)
        changed[x > Size / 2 + 5] += sharp.At(x, Size / 2)[0] != stretched.At(x, Size / 2)[0];
    EXPECT_EQ(changed[0], 0);
    EXPECT_GT(changed[1], 0);
}

TEST_F(DrawingTest, WarmUpDoesNotAffectLaterFrames)
{
    Drawing::WarmUp();
    NewModel({0, 0, 0});
    const Picture picture = Frame();
    EXPECT_TRUE(Seen(picture, 0, 0));
    EXPECT_FALSE(Seen(picture, -4.5f, -4.5f));
}

// Some graphics cards lose the content of render targets while the machine sleeps.
TEST_F(DrawingTest, LostRenderTargetsAreRedrawn)
{
    constexpr std::string_view name = "models/car_tinker#FF0000";
    const auto middle = [](const Sprite& sprite) // alpha at its centre
    {
        const GlTarget target(*sprite.texture);
        target.Bind();
        const Vector2 pixel = sprite.part.Middle() * float(target.Width());
        std::uint8_t color[4] = {};
        Gl::ReadPixels(int(pixel.x), int(pixel.y), 1, 1, color);
        GlTarget::BindWindow();
        return int(color[3]);
    };
    Mesh floor;
    for (const Vector3 place : {Vector3(-9, 0, -9), Vector3(-9, 0, 9), Vector3(9, 0, -9)})
        floor.vertices.push_back({place, {0, 127, 0}, 0, {255, 255, 255}, 0});
    floor.indices = {0, 1, 2};
    floor.bounds = {{-9, 0, -9}, {9, 0, 9}};
    NewObject("Level").Add<Scenery>().Show({floor}, {});
    Wait(0.5f);
    EXPECT_TRUE(Seen(Frame(), -2, -2));
    ASSERT_EQ(middle(Sprites::Find(name)), 255);

    const GlTarget lost(*Sprites::Find(name).texture);
    lost.Bind();
    const Color nothing{0, 0, 0, 0};
    Gl::Clear(&nothing, false);
    EXPECT_EQ(middle(Sprites::Find(name)), 0);
    Drawing::Renew();
    Wait(0.5f);
    EXPECT_EQ(middle(Sprites::Find(name)), 255);
    EXPECT_TRUE(Seen(Frame(), -2, -2));
}

TEST_F(DrawingTest, PortraitsAreCachedAndTheScreenCanBeCopied)
{
    Frame();
    const Portrait* plain = Drawing::FindPortrait("car_tinker#FF0000");
    ASSERT_TRUE(plain);
    EXPECT_EQ(plain, Drawing::FindPortrait("car_tinker#FF0000")) << "rendered only once";
    EXPECT_NE(plain, Drawing::FindPortrait("car_tinker+fire_rocket#FF0000"));
    EXPECT_GT(plain->size.x, plain->size.y) << "cropped to the car";

    const Sprite& seen = Sprites::Find("models/car_tinker#FF0000");
    for (int bot = 0; bot < Portraits::Most; ++bot)
        Drawing::FindPortrait(Join("car_tinker#", 100000 + bot));
    EXPECT_FALSE(seen.texture) << "evicted by newer portraits, and the sprite doesn't show another car instead";
    Frame();
    EXPECT_TRUE(Sprites::Find("models/car_tinker#FF0000").texture);

    Frame();
    const Sprite& large = Sprites::Find(Sprites::Large("models/car_tinker#FF0000"));
    EXPECT_NEAR(large.size.y, Sprites::Find("models/car_tinker#FF0000").size.y * 4, 4)
        << "the same image, four times as large";
    Drawing::FindPortrait("large/car_tinker#00FF00");
    EXPECT_FALSE(large.texture) << "large portraits share one slot";

    const GlTexture* screen = Drawing::CopyScreen();
    ASSERT_TRUE(screen);
    EXPECT_EQ(screen->Form().width, Size);
}
