#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Body.h"
#include "round/Driver.h"
#include "TestRound.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

struct DuelTest : CarTest
{
    void SetUp() override
    {
        CarTest::SetUp();
        rig = &Copy(Template<CameraCar>("CarCamera"));
        rig->target = AddCar();
        Run(3);
        calm = rig->Owner().Position();
    }
    CarScript& AddRival(Vector3 place)
    {
        CarScript& car = AddCar(place);
        round->drivers.push_back(std::make_unique<Driver>("rival"));
        round->drivers.back()->currentCar = car;
        return car;
    }
    Vector3 PlaceOnScreen(const CarScript& car) const
    {
        return rig->Owner().GetBelow<Camera>()->ToPart(car.Owner().Position());
    }
    Ref<CameraCar> rig;
    Vector3 calm{0};
};

TEST_F(DuelTest, CameraShowsNearbyRivalsAndKeepsThePlayersCarInView)
{
    for (const Vector3 place : {Vector3(30, 0, 0), Vector3(-30, 0, 10), Vector3(0, 0, -20), Vector3(20, 0, -15)})
    {
        CarScript& rival = AddRival(place);
        const Vector3 before = PlaceOnScreen(rival);
        EXPECT_FALSE(before.x > 0 && before.x < 1 && before.y > 0 && before.y < 1);
        Run(4);
        const Vector3 seen = PlaceOnScreen(rival), car = PlaceOnScreen(*rig->target);
        EXPECT_TRUE(seen.x > 0.03f && seen.x < 0.97f && seen.y > 0.03f && seen.y < 0.97f) << place.x << ' ' << place.z;
        EXPECT_TRUE(car.x > 0.2f && car.x < 0.8f && car.y > 0.2f && car.y < 0.8f) << place.x << ' ' << place.z;
        rival.isDestroyed = true;
        Run(8);
        EXPECT_LT(Distance(rig->Owner().Position(), calm), 0.3f) << "the camera returns";
    }
}

TEST_F(DuelTest, DistantRivalsDoNotMoveTheCamera)
{
    AddRival({75, 0, 0});
    Run(3);
    EXPECT_LT(Distance(rig->Owner().Position(), calm), 0.01f);
}
