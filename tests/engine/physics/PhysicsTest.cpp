#include "engine/physics/Physics.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Joint.h"

#include <bit>
#include <gtest/gtest.h>

// Logs its events as "gate>car": * contact began, / contact ended, > trigger entered.
class PhysicsProbe : public Component
{
public:
    static inline std::string log;
    std::function<void(Object& other)> onContact, onTrigger;
    Vector3 velocity{0}, normal{0}; // of the last contact that began
    int contacts = 0;

private:
    void Note(char what, const Object& other)
    {
        log += (log.empty() ? "" : " ") + Owner().Name() + what + other.Name();
    }
    void OnContactBegan(const Contact& hit) override
    {
        Note('*', hit.other);
        velocity = hit.velocity;
        normal = hit.points[0].normal;
        ++contacts;
        if (onContact)
            onContact(hit.other);
    }
    void OnContactEnded(const Contact& hit) override { Note('/', hit.other); }
    void OnTriggerEntered(const Trigger& entry) override
    {
        Note('>', entry.other->Owner());
        if (onTrigger)
            onTrigger(entry.other->Owner());
    }
};
DESCRIBE(PhysicsProbe, Component);

namespace
{
struct PhysicsTest : testing::Test
{
    void SetUp() override
    {
        World::Reset();
        Physics::NewWorld();
        PhysicsProbe::log.clear();
        errors = LoggedErrors();
    }
    void TearDown() override
    {
        World::Reset();
        EXPECT_EQ(LoggedErrors(), errors);
    }
    int errors = 0;

    static void Steps(int count)
    {
        for (int i = 0; i < count; ++i)
            World::RunFrame(Clock::Step);
    }
    static std::string TakeLog() { return std::exchange(PhysicsProbe::log, ""); }
};

// Builds an object step by step. By default boxes have sides of 1 m, and bodies aren't affected by gravity.
struct Thing
{
    Ref<Object> object;
    explicit Thing(std::string_view name, Vector3 at = Vector3(0), int layer = 0, Object* parent = nullptr)
        : object(NewObject(name, parent))
    {
        object->SetPosition(at);
        object->SetLayer(layer);
    }
    Thing& Box(Vector3 size = Vector3(1), Vector3 center = Vector3(0))
    {
        object->Add<BoxCollider>().SetBox(center, size);
        return *this;
    }
    Thing& Ball(float radius = 0.5f)
    {
        object->Add<SphereCollider>().SetSphere(Vector3(0), radius);
        return *this;
    }
    Thing& Moving(Vector3 velocity = Vector3(0))
    {
        ::Body& body = object->Add<::Body>();
        body.SetGravity(false);
        body.angularDrag = 0;
        body.SetVelocity(velocity);
        return *this;
    }
    Thing& Trigger()
    {
        object->Get<::Collider>()->SetTrigger(true);
        return *this;
    }
    Thing& Probe()
    {
        object->Add<PhysicsProbe>();
        return *this;
    }
    PhysicsProbe& GetProbe() const { return *object->Get<PhysicsProbe>(); }
    ::Body& Body() const { return *object->Get<::Body>(); }
    ::Collider& Collider() const { return *object->Get<::Collider>(); }
};
}

TEST_F(PhysicsTest, ContactsReportTheVelocityBeforeTheImpact)
{
    for (const bool ballA : {false, true})
        for (const bool ballB : {false, true})
            for (int gap = 0; gap < 250; ++gap)
            {
                Thing a("a", {0, 0, -1 - gap * 0.0017f}), b("b", {0, 0, 1 + gap * 0.0031f});
                (ballA ? a.Ball() : a.Box()).Moving({0, 0, 10}).Probe();
                (ballB ? b.Ball() : b.Box()).Moving({0, 0, -5}).Probe();
                Steps(20);
                ASSERT_EQ(TakeLog().substr(0, 7), "a*b b*a") << ballA << ballB << gap;
                ASSERT_NEAR(a.GetProbe().velocity.z, -15, 1e-3);
                ASSERT_NEAR(b.GetProbe().velocity.z, 15, 1e-3);
                ASSERT_LT(AngleBetween(a.GetProbe().normal, Vector3(0, 0, -1)), 5);
                ASSERT_LT(AngleBetween(b.GetProbe().normal, Vector3(0, 0, 1)), 5);
                a.object->Destroy();
                b.object->Destroy();
                Steps(1);
                TakeLog();
            }
}

TEST_F(PhysicsTest, CollidersAreFilteredByTheirOwnLayer)
{
    // Layer 14 collides with the level (0), but neither with cars (13) nor with armed mines (18).
    Thing car("car", {0, 0, -3}, 14);
    car.Box().Moving({0, 0, 10}).Probe();
    Thing nose("nose", {0, 0, -2}, 14, car.object.Get());
    nose.Box();
    Thing gate("gate");
    gate.Box({5, 5, 0.5f}).Trigger().Probe();
    Thing("other car", {0, 0, 1}, 13).Box().Moving();
    Steps(40);
    EXPECT_EQ(TakeLog(), "gate>nose car>gate gate>car car>gate");
    EXPECT_NEAR(car.Body().Velocity().z, 10, 1e-3) << "it must pass through the other car";
}

TEST_F(PhysicsTest, BallsCarriedAsTriggersEnterOtherTriggers)
{
    Thing car("car", {0, 0, -5}, 13), ball("ball", {0, 0, 0}, 27), gate("gate", {0, 0, 10});
    car.Box().Moving({0, 0, 10}).Probe();
    ball.Ball().Moving().Probe();
    gate.Box({5, 5, 0.5f}).Trigger().Probe();
    float speed = 0;
    ball.GetProbe().onContact = [&](Object& other)
    {
        ball.Body().SetKinematic(true);
        ball.Collider().SetTrigger(true);
        ball.object->SetParent(&other, false);
        ball.object->SetLocalPosition({0, 2, 0});
        speed = car.Body().Velocity().z;
    };
    Steps(180);
    EXPECT_EQ(TakeLog(), "car*ball ball*car car/ball ball/car ball>gate gate>ball gate>car car>gate");
    EXPECT_NEAR(Distance(ball.object->LocalPosition(), {0, 2, 0}), 0, 1e-4) << "the ball keeps its position on the car";
    EXPECT_NEAR(car.Body().Velocity().z, speed, 0.01f);
}

TEST_F(PhysicsTest, ActivatedTriggersReportOverlappingBodies)
{
    Thing car("car", {0, 0, 0}, 13);
    car.Box().Moving().Probe();
    Thing boom("boom", {0, 0, 1}, 18);
    boom.Ball(3).Trigger().Probe();
    boom.object->SetActive(false);
    Steps(2);
    EXPECT_EQ(TakeLog(), "");
    const auto restart = [&]
    {
        boom.object->SetActive(false);
        boom.object->SetActive(true);
    };
    restart();
    Steps(3);
    EXPECT_EQ(TakeLog(), "boom>car car>boom");
    restart();
    Steps(3);
    EXPECT_EQ(TakeLog(), "boom>car car>boom") << "off and on within one frame";
    restart();
    boom.Collider().Ignore(car.Collider());
    Steps(3);
    EXPECT_EQ(TakeLog(), "") << "ignored";
    restart();
    Steps(3);
    EXPECT_EQ(TakeLog(), "boom>car car>boom") << "the next explosion hits it again";
}

TEST_F(PhysicsTest, ChangingALayerReportsTriggersAgain)
{
    Thing car("car", {0, 0, 0}, 13), mine("mine", {0, 0, 0.2f}, 14);
    car.Box().Moving();
    mine.Ball().Trigger().Probe();
    Steps(2);
    EXPECT_EQ(TakeLog(), "");
    mine.object->SetLayer(18); // armed
    Steps(2);
    EXPECT_EQ(TakeLog(), "mine>car");
    car.object->SetLayer(14);
    Steps(2);
    car.object->SetLayer(13); // the car's protection ends while it is on the mine
    Steps(2);
    EXPECT_EQ(TakeLog(), "mine>car");
}

TEST_F(PhysicsTest, ColliderChangesDoNotRepeatAnOngoingContact)
{
    Thing plate("plate", {0, -1, 0}), crate("crate", {0, 0, 0}, 13);
    plate.Box({10, 1, 10});
    crate.Box().Moving().Probe();
    crate.Body().SetGravity(true);
    Steps(10);
    EXPECT_EQ(TakeLog(), "crate*plate");
    Thing part("part", {0, 0.5f, 0}, 13, crate.object.Get());
    part.Box();
    Steps(2);
    part.object->SetLayer(14);
    Steps(2);
    static_cast<BoxCollider&>(part.Collider()).SetBox({0, 0, 0}, {2, 2, 2});
    Steps(2);
    part.object->SetActive(false);
    Steps(2);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(PhysicsTest, ContactHandlersMayDestroyEitherObject)
{
    const struct
    {
        const char* what;
        void (*handler)(Object& own, Object& other);
        const char* heard;
    } cases[] = {
        {"destroys the partner", [](Object&, Object& other) { other.Destroy(); }, "a*b"},
        {"hides itself", [](Object& own, Object&) { own.SetActive(false); }, "a*b"},
        {"removes its component", [](Object& own, Object&) { own.Destroy(*own.Get<PhysicsProbe>()); }, "a*b b*a"},
    };
    for (const auto& row : cases)
    {
        Thing a("a", {0, 0, -1}), b("b", {0, 0, 1});
        a.Box().Moving({0, 0, 5}).Probe();
        b.Box().Moving({0, 0, -5}).Probe();
        a.GetProbe().onContact = [&](Object& other) { row.handler(*a.object, other); };
        Steps(6);
        EXPECT_EQ(TakeLog().substr(0, 7), row.heard) << row.what;
        for (const Thing& thing : {a, b})
            if (thing.object)
                thing.object->Destroy();
        Steps(1);
        TakeLog();
    }
}

TEST_F(PhysicsTest, TriggerHandlersMayTeleportABodyIntoAnotherTrigger)
{
    Thing car("car", {0, 0, -2}, 13), gate("gate"), target("target", {50, 0, 0});
    car.Box().Moving({0, 0, 10});
    gate.Box().Trigger().Probe();
    target.Box().Trigger().Probe();
    gate.GetProbe().onTrigger = [&](Object& other) { other.SetPosition({50, 0, 0}); };
    Steps(20);
    EXPECT_EQ(TakeLog(), "gate>car target>car");
}

TEST_F(PhysicsTest, TriggersDestroyedByTheirHandlerFireOnlyOnce)
{
    Thing car("car", {0, 0, -5});
    car.Box().Box({1, 1, 1}, {1.5f, 0, 0}).Moving({0, 0, 10});
    Thing bottle("bottle");
    bottle.Box({5, 5, 0.5f}).Trigger().Probe();
    bottle.GetProbe().onTrigger = [&](Object&) { bottle.object->Destroy(); };
    Steps(60);
    EXPECT_EQ(TakeLog(), "bottle>car");
}

TEST_F(PhysicsTest, PartsCanBeDetachedFromABodyAndReattached)
{
    Thing car("car", {0, 5, 0}, 13);
    car.Box().Moving();
    car.Body().SetMassCenter({0, 0.4f, 0});
    Thing wheel("wheel", {1, 5, 0}, 12, car.object.Get());
    wheel.Ball(0.3f);
    for (int round = 0; round < 3; ++round)
    {
        RayHit hit;
        ASSERT_TRUE(Physics::Ray({1, 9, 0}, -Up, 20, LayersOf(12), hit));
        EXPECT_EQ(hit.collider->GetBody(), &car.Body());
        wheel.object->SetParent(nullptr);
        wheel.Moving({3, 0, 0});
        Steps(5);
        ASSERT_TRUE(Physics::Ray({1.3f, 9, 0}, -Up, 20, LayersOf(12), hit));
        EXPECT_EQ(hit.collider->GetBody(), &wheel.Body());
        EXPECT_EQ(car.Body().MassCenter(), Vector3(0, 0.4f, 0));
        wheel.Body().SetKinematic(true);
        wheel.object->Destroy(wheel.Body());
        wheel.object->SetParent(car.object.Get(), false);
        wheel.object->SetLocalPosition({1, 0, 0});
        Steps(1);
        EXPECT_NEAR(Distance(car.object->Position(), {0, 5, 0}), 0, 1e-4);
    }
}

TEST_F(PhysicsTest, SleepingBodiesWakeWhenTheirSupportChanges)
{
    for (const char* change : {"plate off", "crate's layer", "pair ignored", "plate's layer"})
    {
        Thing plate("plate", {0, -1, 0}, 22), crate("crate", {0, 0.01f, 0}, 13);
        plate.Box({10, 1, 10});
        crate.Box().Moving();
        crate.Body().SetGravity(true);
        Steps(300);
        ASSERT_NEAR(crate.object->Position().y, 0, 0.03f);
        if (std::string_view(change) == "plate off")
            plate.object->SetActive(false);
        else if (std::string_view(change) == "crate's layer")
            crate.object->SetLayer(25); // collides with nothing
        else if (std::string_view(change) == "plate's layer")
            plate.object->SetLayer(25);
        else
            crate.Collider().Ignore(plate.Collider());
        Steps(25);
        EXPECT_LT(crate.object->Position().y, -0.5f) << change;
        plate.object->Destroy();
        crate.object->Destroy();
        Steps(1);
    }
}

TEST_F(PhysicsTest, ForcesAtAPointRotateABodyByItsInertia)
{
    for (const float yaw : {0.f, 90.f})
    {
        Thing car("car", {0, 5, 0});
        car.Box().Moving();
        car.Body().SetMass(2000);
        car.Body().SetInertia({1.5f, 1.2f, 0.6f});
        car.Body().SetMassCenter(Vector3(0));
        car.object->SetRotation(FromEuler(0, yaw, 0));
        const Vector3 right = car.object->Right();
        car.Body().AddAt(right * 10.f, car.object->ToWorld({0, 0, 1.2f}), Push::Acceleration);
        Steps(1);
        EXPECT_NEAR(Dot(car.Body().Velocity(), right), 0.2f, 1e-3) << yaw;
        EXPECT_NEAR(car.Body().AngularVelocity().y, 0.2f, 1e-3) << yaw;
        car.object->Destroy();
        Steps(1);
    }
}

TEST_F(PhysicsTest, DragIsStableForLargeValues)
{
    for (const auto& [drag, left] : {std::pair(0.1f, 9.98f), {2, 9.6f}, {5.5f, 8.9f}, {10, 8}, {60, 0}})
    {
        Thing thing("thing", {0, 5, 0});
        thing.Box().Moving({10, 0, 0});
        thing.Body().drag = drag;
        Steps(1);
        EXPECT_NEAR(thing.Body().Velocity().x, left, 1e-3) << drag;
        thing.object->Destroy();
    }
}

TEST_F(PhysicsTest, RaycastsSeeTheCurrentScene)
{
    Thing ground("ground", {0, 0, 0}, 9);
    ground.object->Add<MeshCollider>().SetTriangles({{-50, 0, -50}, {-50, 0, 50}, {50, 0, 50}, {50, 0, -50}},
                                                    {0, 1, 2, 0, 2, 3});
    Thing gate("gate", {0, 2, 0}, 9);
    gate.Box().Trigger();
    RayHit hit;
    ASSERT_TRUE(Physics::Ray({0, 4, 0}, -Up, 10, AllLayers, hit)) << "triggers don't block rays";
    EXPECT_NEAR(hit.distance, 4, 1e-4);
    EXPECT_NEAR(hit.normal.y, 1, 1e-4);
    EXPECT_FALSE(Physics::Ray({0, -4, 0}, Up, 10, AllLayers, hit)) << "the ground is one-sided";
    EXPECT_FALSE(Physics::Ray({0, 4, 0}, -Up, 3.9f, AllLayers, hit));
    ASSERT_TRUE(Physics::Ray({0, 4, 0}, -Up, 10, LayersOf(9), hit)) << "restricted to the ground's layer";
    EXPECT_NEAR(hit.distance, 4, 1e-4);
    Thing ramp("ramp", {0, 0, 0}, 9);
    ramp.Box({2, 2, 2});
    ASSERT_TRUE(Physics::Ray({0, 4, 0}, -Up, 10, LayersOf(9), hit)) << "includes the new ramp";
    EXPECT_NEAR(hit.distance, 3, 1e-4);

    const auto hull = [](Object& object)
    { object.Add<HullCollider>().SetPoints({{-1, -1, -1}, {1, -1, -1}, {0, -1, 1}, {0, 1, 0}}); };
    const struct
    {
        const char* name;
        std::function<void(Object&)> add;
        float top; // height above the centre
    } shapes[] = {{"box", [](Object& o) { o.Add<BoxCollider>().SetBox({0, 0, 0}, {2, 2, 2}); }, 1},
                  {"ball", [](Object& o) { o.Add<SphereCollider>().SetSphere({0, 0, 0}, 1); }, 1},
                  {"hull", hull, 1}};
    for (const auto& shape : shapes)
    {
        Thing thing("thing", {9, 9, 9}, 13);
        shape.add(*thing.object);
        thing.Moving();
        EXPECT_FALSE(Physics::Ray({9, 9, 9}, -Up, 5, LayersOf(13), hit)) << "from inside a " << shape.name;
        thing.object->SetPosition({5, 20, 5});
        ASSERT_TRUE(Physics::Ray({5, 30, 5}, -Up, 50, LayersOf(13), hit)) << "at a teleported " << shape.name;
        EXPECT_NEAR(hit.distance, 10 - shape.top, 0.02f) << shape.name;
        const Vector3 above{5, 20.5f + shape.top, 5};
        EXPECT_EQ(Physics::Sphere(above, 0.53f, LayersOf(13)).size(), 1u) << shape.name;
        EXPECT_TRUE(Physics::Sphere(above, 0.47f, LayersOf(13)).empty()) << shape.name;
        EXPECT_TRUE(Physics::Sphere(above, 0.53f, LayersOf(9)).empty()) << shape.name;
        thing.object->Destroy();
        EXPECT_FALSE(Physics::Ray({5, 30, 5}, -Up, 50, LayersOf(13), hit)) << "a destroyed " << shape.name;
        Steps(1);
    }
}

TEST_F(PhysicsTest, RotatingABodyEveryFrameDoesNotSlowItDown)
{
    // At 60 FPS, frames lie between two physics steps. Setting the rotation must not move the body to the interpolated
    // position that is shown.
    Thing car("car", {0, 5, 0});
    car.Box().Moving({0, 0, 10});
    for (int frame = 0; frame < 120; ++frame)
    {
        World::RunFrame(1 / 60.f);
        car.object->SetRotation(FromEuler(0, frame * 3.f, 0));
    }
    EXPECT_NEAR(car.object->Position().z, 20, 0.25f);
    EXPECT_NEAR(car.object->Yaw(), 357, 0.1f);
}

TEST_F(PhysicsTest, PositionsAreInterpolatedBetweenSteps)
{
    Thing car("car", {0, 5, 0});
    car.Box().Moving({0, 0, 10});
    World::RunFrame(0.05f);
    float last = car.object->Position().z;
    for (int frame = 0; frame < 50; ++frame)
    {
        World::RunFrame(0.007f);
        EXPECT_NEAR(car.object->Position().z - last, 0.07f, 1e-3) << frame;
        last = car.object->Position().z;
    }
}

TEST_F(PhysicsTest, BodiesSlideOverSeamsInTheGroundWithoutLosingSpeed)
{
    // A grid of flat triangles: landing on it must cost almost no speed, wherever the hull touches down.
    std::vector<Vector3> points;
    std::vector<std::uint32_t> corners;
    constexpr std::uint32_t count = 40;
    for (std::uint32_t z = 0; z <= count; ++z)
        for (std::uint32_t x = 0; x <= count; ++x)
        {
            points.push_back({float(x) - 20, 0, float(z) - 5});
            const std::uint32_t at = z * (count + 1) + x;
            if (x < count && z < count)
                corners.insert(corners.end(), {at, at + count + 1, at + count + 2, at, at + count + 2, at + 1});
        }
    Thing ground("ground", {0, 0, 0}, 9);
    ground.object->Add<MeshCollider>().SetTriangles(points, corners);
    ground.Collider().friction = 0;
    for (int i = 0; i < 100; ++i)
    {
        Thing car("car", {0.37f * float(i % 10), 1.2f, 0.0173f * float(i)}, 13);
        car.Box({1.9f, 0.8f, 4}).Moving({0, -2, 30});
        car.Body().SetGravity(true);
        car.object->SetRotation(FromEuler(float(i % 7) - 3, 0, float(i % 5) - 2));
        Steps(30);
        ASSERT_GT(car.Body().Velocity().z, 28) << i;
        car.object->Destroy();
        Steps(1);
    }
}

TEST_F(PhysicsTest, BodiesAreNotPushedThroughTheGround)
{
    Thing ground("ground", {0, 0, 0}, 9);
    ground.object->Add<MeshCollider>().SetTriangles({{-50, 0, -50}, {-50, 0, 50}, {50, 0, 50}, {50, 0, -50}},
                                                    {0, 1, 2, 0, 2, 3});
    for (const float speed : {2.f, 10.f, 40.f}) // m/s, of the falling weight
    {
        Thing board("board", {0, 0.1f, 0}, 13), weight("weight", {0.5f, 1.2f, 0}, 13);
        board.Box({3, 0.15f, 0.3f}).Moving();
        board.Body().SetGravity(true);
        weight.Box({1, 1, 1}).Moving({0, -speed, 0});
        weight.Body().SetMass(2000);
        weight.Body().SetGravity(true);
        Steps(100);
        EXPECT_GT(board.object->Position().y, -0.1f) << speed;
        board.object->Destroy();
        weight.object->Destroy();
        Steps(1);
    }
    const auto heightOf = [](Vector3 place) // height at which a wreck that starts at `place` comes to rest
    {
        Thing wreck("wreck", place, 13);
        wreck.Box({2, 1, 4}).Moving();
        wreck.Body().SetGravity(true);
        Steps(200);
        const float height = wreck.object->Position().y;
        wreck.object->Destroy();
        Steps(1);
        return height;
    };
    for (const float sunk : {0.1f, 0.6f, 0.9f}) // m below the surface; the wreck is 1 m high
        EXPECT_NEAR(heightOf({3, 0.5f - sunk, 0}), 0.5f, 0.05f) << sunk;
    EXPECT_LT(heightOf({50.5f, -0.3f, 0}), -5) << "it falls when it starts outside the ground";
}

TEST_F(PhysicsTest, HeadOnCollisionsDoNotLiftCarsOverEachOther)
{
    Thing ground("ground", {0, -0.5f, 0}, 9);
    ground.Box({100, 1, 100});
    for (int i = 0; i < 100; ++i)
    {
        Thing a("a", {0, 0.41f, -6 - i * 0.013f}, 13), b("b", {0.012f * float(i % 50), 0.41f, 6 + i * 0.007f}, 13);
        for (Thing* car : {&a, &b})
        {
            car->Box({1.9f, 0.8f, 4}).Moving({0, 0, car == &a ? 25 : -25});
            car->Body().SetGravity(true);
            car->Body().SetMass(2000);
            car->Collider().friction = 0.2f;
        }
        float highest = 0;
        for (int step = 0; step < 30; ++step)
        {
            Steps(1);
            highest = std::max({highest, a.object->Position().y, b.object->Position().y});
        }
        ASSERT_LT(a.object->Position().z, b.object->Position().z) << i;
        ASSERT_LT(highest, 1.0f) << i;
        a.object->Destroy();
        b.object->Destroy();
        Steps(1);
    }
}

TEST_F(PhysicsTest, KinematicBodiesPassOnTheirVelocity)
{
    Thing pusher("pusher"), crate("crate", {0, 0, 2}, 13);
    pusher.Box().Moving();
    pusher.Body().SetKinematic(true);
    crate.Box().Moving().Probe();
    for (int step = 1; step <= 60; ++step)
    {
        pusher.Body().MoveTo({0, 0, 0.1f * float(step)}, NoTurn); // 5 m/s
        Steps(1);
    }
    EXPECT_NEAR(pusher.object->Position().z, 5.9f, 1e-3) << "the visible position is one step behind";
    EXPECT_GE(crate.object->Position().z, 6.9f);
    EXPECT_NEAR(crate.GetProbe().velocity.z, 5, 0.1f);
}

TEST_F(PhysicsTest, SleepingBodiesPutNoLoadOnJoints)
{
    Thing fence("fence");
    fence.Box().Moving();
    Physics::PutToSleep(fence.Body());
    std::vector<std::string> used; // fills freed memory with garbage, as in a long session
    for (std::size_t size = 100; size < 1000; ++size)
        used.emplace_back(size, '\x7f');
    used.clear();
    const Joint& joint = fence.object->Add<Joint>();
    Steps(3);
    EXPECT_EQ(joint.Load(), 0);
}

TEST_F(PhysicsTest, JointsBreakAboveTheirBreakForce)
{
    Thing hook("hook", {0, 10, 0}), weight("weight", {0, 9, 0});
    weight.Box().Moving();
    weight.Body().SetMass(10);
    weight.Body().SetGravity(true);
    weight.Body().drag = 2;
    Joint& joint = weight.object->Add<Joint>();
    joint.anchor = {0, 1, 0};
    joint.breakForce = 150;
    int broken = 0;
    joint.onBroken.AddFree([&](Joint&) { ++broken; });
    Steps(100);
    EXPECT_NEAR(weight.object->Position().y, 9, 0.05f);
    EXPECT_NEAR(joint.Load(), 98, 5);
    weight.Body().Add({120, 0, 0}); // 155 N together with the weight force
    Steps(2);
    for (int step = 0; step < 50 && !broken; ++step)
    {
        weight.Body().Add({120, -20, 0});
        Steps(1);
    }
    Steps(2);
    EXPECT_EQ(broken, 1);
    EXPECT_EQ(weight.object->Get<Joint>(), nullptr);
    Steps(50);
    EXPECT_LT(weight.object->Position().y, 7);
}

TEST_F(PhysicsTest, SimulationIsDeterministicAtAnyFrameRate)
{
    const auto play = [](float frameTime)
    {
        World::Reset();
        Physics::NewWorld();
        Dice::Seed(7);
        Thing ground("ground", {0, -0.5f, 0}, 9);
        ground.Box({60, 1, 60});
        std::vector<Thing> things;
        for (int i = 0; i < 40; ++i)
        {
            Thing& thing =
                things.emplace_back("thing", Vector3(Dice::Float(-4, 4), Dice::Float(2, 20), Dice::Float(-4, 4)), 13);
            (i % 3 ? thing.Box({Dice::Float(0.5f, 1.5f), 1, 1}) : thing.Ball()).Moving({Dice::Float(-9, 9), 0, 3});
            thing.Body().SetGravity(true);
        }
        const double end = Clock::Now() + 8.0001;
        while (Clock::Now() + frameTime < end)
            World::RunFrame(frameTime);
        World::RunFrame(float(end - Clock::Now()));
        std::uint64_t sum = 0;
        for (const Thing& thing : things)
            for (const float part :
                 {thing.Body().Velocity().x, thing.Body().Velocity().y, thing.Body().AngularVelocity().z})
                sum = sum * 1099511628211ull + std::bit_cast<std::uint32_t>(part);
        return sum;
    };
    const std::uint64_t first = play(Clock::Step);
    EXPECT_EQ(play(Clock::Step), first);
    EXPECT_EQ(play(1 / 60.f), first);
    EXPECT_EQ(play(1 / 23.f), first);
}
