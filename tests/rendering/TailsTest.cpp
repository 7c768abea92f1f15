#include "../vehicle/TestRound.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Trail.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/sound/AudioSource.h"
#include "profile/Library.h"
#include "rendering/TailsManager.h"
#include "rendering/TrailSoundManager.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

struct TailsTest : CarTest
{
    static void SetGround(const char* tag) { World::Find("ground")->SetTag(tag); }
    // Effects of the last wheel: m = tyre marks, d = dust; v = the tyres are audible.
    static std::string Traces(const CarScript& car)
    {
        std::string seen;
        const Object& wheel = car.Wheels[3]->Owner();
        if (std::ranges::any_of(wheel.GetAllBelow<Trail>(), [](const Trail* trail) { return trail->emits; }))
            seen += 'm';
        if (std::ranges::any_of(wheel.GetAllBelow<Particles>(), [](const Particles* cloud) { return cloud->emits; }))
            seen += 'd';
        for (const Tail* tail : car.Owner().GetAllBelow<Tail>())
            if (const AudioSource* tyres = tail->Owner().Get<AudioSource>(); tyres && tyres->IsPlaying())
                return seen + 'v';
        return seen;
    }
};

TEST_F(TailsTest, EachSurfaceHasItsOwnTracks)
{
    CarScript& car = AddCar();
    Drive(car, 0, 4);
    const struct
    {
        const char* ground;
        const char *rolling, *drifting;
    } cases[] = {{"DustTerrain", "mdv", "mdv"}, {"Asphalt", "", "mdv"},  {"Wet", "mdv", "mdv"}, {"Metal", "mdv", "mdv"},
                 {"Ice", "md", "mdv"},          {"Grass", "mdv", "mdv"}, {"Carpet", "", ""}};
    for (const auto& [ground, rolling, drifting] : cases)
    {
        SetGround(ground);
        car.SetDrift(false);
        Drive(car, car.currentRotation(), 0.5f);
        EXPECT_EQ(Traces(car), rolling) << ground;
        std::string seen;
        for (int frame = 0; frame < 15; ++frame)
        {
            car.SetDrift(true); // a drift ends now and then while driving straight
            Run(1 / 60.f);
            if (car.isDrift())
                seen = Traces(car);
        }
        EXPECT_EQ(seen, drifting) << ground;
    }
}

TEST_F(TailsTest, AirborneAndDestroyedCarsLeaveNoTracks)
{
    SetGround("DustTerrain");
    CarScript& car = AddCar();
    Drive(car, 0, 4);
    ASSERT_NE(Traces(car), "");
    car.Owner().SetPosition(car.Owner().Position() + Up * 5.f);
    Run(0.3f);
    EXPECT_EQ(Traces(car), "") << "in the air";
    Run(2);
    ASSERT_NE(Traces(car), "") << "landed";

    car.onRespawn(car);
    EXPECT_EQ(Traces(car).find('m'), std::string::npos) << "at once: the car has moved by the next frame";
    Run(0.1f);
    ASSERT_NE(Traces(car), "");
    car.isDestroyed = true;
    Run(0.3f);
    EXPECT_EQ(Traces(car), "");
}

TEST_F(TailsTest, TailsDependOnSurfaceAndFlags)
{
    Object& mine = NewObject("surface");
    mine.SetTag("Ice");
    Object& other = NewObject("other surface");
    const Collider &ice = mine.Add<BoxCollider>(), &stone = other.Add<BoxCollider>();
    CarScript& car = AddCar();
    Object& object = NewObject("tail");
    Tail& tail = object.Add<Tail>();
    tail.tagName = "Ice";
    tail.isTrailsAlways = true;
    tail.trailPrefab = NewObject("mark").Add<Trail>().Owner();
    tail.particlesPrefab = NewObject("cloud").Add<Particles>().Owner();
    tail.InitForCar(car);
    const Object& wheel = car.Wheels[3]->Owner();
    const Trail& mark = *wheel.Find("mark")->Get<Trail>();
    const Particles& dust = *wheel.Find("cloud")->Get<Particles>();

    const struct
    {
        const Collider* surface;
        bool shows, moves, marks, dusts;
    } cases[] = {{&ice, true, true, true, true},
                 {&ice, false, true, true, false},
                 {&ice, true, false, false, false},
                 {&stone, true, true, false, false},
                 {nullptr, true, true, false, false}};
    for (const auto& [surface, shows, moves, marks, dusts] : cases)
    {
        tail.SetCurrentTailTag(surface, shows, moves);
        EXPECT_EQ(std::pair(mark.emits, dust.emits), std::pair(marks, dusts)) << shows << moves;
    }
}

TEST_F(TailsTest, OtherCarsOnlyLeaveMarksWhileSliding)
{
    SetGround("Asphalt");
    AddCar();
    CarScript& other = Copy(Template<CarScript>("car_tinker"), {20, 0, 0}, NoTurn);
    Run(0.3f);
    EXPECT_TRUE(other.Owner().GetAllBelow<TailsManager>().empty());
    const struct
    {
        float angle;
        bool drifts, marks;
    } cases[] = {{0, true, false}, {30, false, false}, {30, true, true}, {60, false, true}};
    for (const auto& [angle, drifts, marks] : cases)
    {
        other.SetDrift(drifts);
        other.cachedRigidBody()->SetVelocity(Turn(other.currentRotation() + angle, Up) * Vector3(0, 0, 20));
        Run(0.02f, 0.02f);
        EXPECT_EQ(Traces(other), marks ? "m" : "") << angle << drifts;
    }
    other.DestroyCar(/*timeToRespawn=*/3, /*isFromNet=*/false); // while it is sliding
    Run(0.1f);
    EXPECT_EQ(Traces(other), "");
}

TEST_F(TailsTest, SkidSoundsFadeInAndOut)
{
    AudioSource& source = NewObject("wheel").Add<AudioSource>();
    TrailSoundManager& slide = *TrailSoundManager::Instal(&source);
    const TrailPreset ice{.tag = "Ice", .driftSound = {"skid_ice_1"}}, silence{.tag = "Carpet"};
    slide.Play(&ice);
    Run(0.25f);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.volume, 0.5f, 0.05f);
    slide.Stop();
    Run(0.1f);
    EXPECT_TRUE(source.IsPlaying()) << "it fades out first";
    Run(0.3f);
    EXPECT_FALSE(source.IsPlaying());
    slide.Play(&ice);
    slide.Play(&silence);
    EXPECT_FALSE(source.IsPlaying());

    EXPECT_EQ(TrailSoundManager::Instal(nullptr), nullptr);
    EXPECT_EQ(LoggedErrors(), ++errors);
}
