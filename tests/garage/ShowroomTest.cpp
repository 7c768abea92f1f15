#include "../profile/Player.h"
#include "engine/app/Screen.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "garage/BoxholdCarController.h"
#include "garage/CameraShopRotator.h"
#include "garage/DromvexShopController.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"

using namespace Boxhold;

// --- car on the turntable
struct ShowroomTest : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        Physics::NewWorld();
        NewObject("Garage")
            .Add<DromvexShopController>(); // only its events are needed; without a frame, it never starts
        Room().ShowCar(Player().data.currentCar);
    }
    static BoxholdCarController& Room() { return BoxholdCarController::instance(); }
    static CarCustomization Worn() { return Room().currentCar()->Owner().Get<CarCustomizer>()->GetCustomization(); }
};

TEST_F(ShowroomTest, CarPreviewsTheSelectedItem)
{
    DromvexShopController::ObjectSelected(&Catalogue().GetFrontGear(2));
    EXPECT_EQ(Worn().usedFrontGear, 2);
    EXPECT_EQ(Player().data.GetCurrentCarCustomization().usedFrontGear, 0) << "previewing doesn't buy anything";
    DromvexShopController::ObjectSelected(&Catalogue().shop_Whells[1]);
    EXPECT_EQ(Worn().usedWheel, 1);
    EXPECT_EQ(Worn().usedFrontGear, 0) << "one item at a time";
    DromvexShopController::ObjectSelected(nullptr);
    EXPECT_EQ(Worn().usedWheel, 1);
}

TEST_F(ShowroomTest, ItemsArePreviewedOnThePlayersCarAndDecalsOnTheirOwn)
{
    DromvexShopController::ObjectSelected(&Catalogue().shop_Cars[3]);
    EXPECT_EQ(Room().currentCar()->thisCarIndex(), 3);
    DromvexShopController::ObjectSelected(&Catalogue().shop_Cars[3].decals[1]);
    EXPECT_EQ(Room().currentCar()->thisCarIndex(), 3);
    EXPECT_EQ(Worn().usedDecal, 1);
    DromvexShopController::ObjectSelected(&Catalogue().shop_Whells[1]);
    EXPECT_EQ(Room().currentCar()->thisCarIndex(), Player().data.currentCar);
}

// --- camera
struct ShowroomCameraTest : testing::Test
{
    void SetUp() override
    {
        Object& rig = NewObject("Rig");
        camera = rig.Add<CameraShopRotator>();
        camera->target = NewObject("Turn", &rig);
        camera->hRot = NewObject("Tilt", &*camera->target);
        camera->cameraPos = NewObject("Stand", &*camera->hRot);
        camera->cam = NewObject("Camera", &*camera->cameraPos).Add<Camera>();
        camera->isCanAutorotate = camera->defaultPreset.isCanAutoRotate = true;
        camera->cameraPresets.resize(5);
        camera->cameraPresets[4].rotationHoris = 90;
        camera->cameraPresets[2].name = "";
        Pass(2);
    }
    void TearDown() override { World::Reset(); }
    static void Pass(float seconds)
    {
        for (int frames = int(seconds * 60); frames > 0; --frames)
            World::RunFrame(1 / 60.f);
    }
    float Turned() const { return ToEuler(camera->target->LocalRotation()).y; }
    Ref<CameraShopRotator> camera;
};

TEST_F(ShowroomCameraTest, MovesToTheViewOfTheSelectedCategory)
{
    EXPECT_NEAR(Turned(), 45, 0.1f);
    camera->SelectType(4);
    Pass(2);
    EXPECT_NEAR(Turned(), 90, 0.1f);
    camera->SelectType(2);
    camera->SelectType(77);
    Pass(0.5f);
    EXPECT_NEAR(Turned(), 90, 0.1f) << "views without a name are ignored";
    camera->OnRoot();
    Pass(1.5f);
    EXPECT_NEAR(Turned(), 45, 0.5f);
}

TEST_F(ShowroomCameraTest, CirclesTheCarWhenIdle)
{
    Pass(2);
    EXPECT_NEAR(Turned(), 45, 0.1f);
    Pass(4);
    EXPECT_GT(Turned(), 50);
    Pass(10);
    EXPECT_GT(std::abs(Turned()), 120) << "it only swings to one side";
    camera->StartDrag();
    camera->EndDrag();
    Pass(3);
    EXPECT_NEAR(Turned(), 45, 0.5f) << "it springs back and pauses";
}
