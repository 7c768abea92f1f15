#include "../modes/Rounds.h"
#include "app/Constants.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Sun.h"
#include "modes/MapInfo.h"
#include "rendering/BlurBehind.h"
#include "rendering/EnvironmentSetting.h"
#include "vehicle/CarScript.h"
#include <gtest/gtest.h>

struct Environments : WithRound
{
};

TEST_F(Environments, LevelsHaveNightAndRainVariants)
{
    struct Case
    {
        const char *round, *theme;
        bool beams, rains;
    };
    for (const Case& wanted :
         {Case{"Desert_Race_03", "desert", false, false}, Case{"Desert_Race_03_Night", "desert-night", true, false},
          Case{"Desert_Race_04_Rain", "desert-rain", true, true}})
    {
        Restart();
        auto& round = Start<GameMissionController>(wanted.round);
        EXPECT_EQ(World::FindOne<Sun>()->theme, wanted.theme);
        EXPECT_EQ(bool(round.MyCar()->Owner().Find("Beams") || RoundView::Now().LightBeam()), wanted.beams)
            << wanted.round;
        EXPECT_EQ(bool(MapInfo::instance()->weatherObject), wanted.rains) << wanted.round;
        EXPECT_NE(round.nameDecorative(), round.levelName);
    }
}

TEST_F(Environments, MaterialsAreReplacedInOrder)
{
    Object& shown = NewObject("shown");
    Model& model = shown.Add<Model>();
    model.SetSharedMaterial(Material::Find("Burnt"));
    EnvironmentMaterialSetting& part = shown.Add<EnvironmentMaterialSetting>();
    part.mesh = model;
    EnvironmentSetting& setting = NewObject("setting").Add<EnvironmentSetting>();
    setting.materials = {{"Burnt", "Shield"}, {"Shield", "Blast"}, {"Lost", "Burnt"}};
    setting.AddMeshRenderer(part);
    setting.StartRoutine(setting.Init());
    EXPECT_EQ(model.SharedMaterial()->name, "Blast");
}

TEST(BlurBehind, LastsWhileAWindowIsOpen)
{
    Camera& camera = NewObject("Camera").Add<Camera>();
    Object &item = NewObject("Item"), &question = NewObject("Question");
    item.Add<BlurBehind>(), question.Add<BlurBehind>();
    for (int i = 0; i < 30; ++i)
        World::RunFrame(0.02f);
    const ScreenBlur& blur = *camera.Owner().Get<ScreenBlur>();
    EXPECT_EQ(blur.blend, 1);
    question.SetActive(false);
    EXPECT_EQ(blur.blend, 1);
    item.SetActive(false);
    EXPECT_EQ(blur.blend, 0);
    question.SetActive(true);
    EXPECT_EQ(blur.blend, 1) << "the world would flash up between two windows";
    question.SetActive(false);
    World::RunFrame(0.02f);
    item.SetActive(true);
    EXPECT_EQ(blur.blend, 0) << "a new window blurs the world gradually";
    World::Reset();
}
