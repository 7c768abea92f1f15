#include "engine/animation/AnimationPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include <gtest/gtest.h>

class ClipProbe : public Component
{
public:
    std::string log;
    void Note(int number) { log += Join(number); }
};
DESCRIBE(ClipProbe, Component, Note);

namespace
{
class AnimationTest : public testing::Test
{
protected:
    static void Write(std::string_view clips, std::string_view scene)
    {
        Clip::Forget();
        OverrideData("clips/ZzTest.txt", std::string(clips));
        OverrideData("scenes/Test.txt", std::string(scene));
        World::Load("Test");
        Frames(1);
    }
    static void Frames(int count) // of 0.1 s each
    {
        for (int i = 0; i < count; i++)
            World::RunFrame(0.1f);
    }
    void TearDown() override
    {
        OverrideData("clips/ZzTest.txt", std::nullopt);
        OverrideData("scenes/Test.txt", std::nullopt);
        World::Reset(); // running players reference their clips
        Clip::Forget();
    }
    template <class T>
    static T& Find(std::string_view name)
    {
        return *World::Find(name)->Get<T>();
    }
};
}

TEST_F(AnimationTest, ClipsAnimateFieldsAndCallOperations)
{
    Write(R"(
/Show time=1 motion=Straight
  .Panel dx=-200,0 alpha=0,1
    .Title Text size=[0,10 0.5,20 1,20] color.a=0,1
  .Panel call=Note(7) start=0.5
  .Late active=[0,0 0.8,0 0.81,1]
)",
          R"(
/Screen Canvas AnimationPlayer clip=Show
  /Panel at=100,0 size=100,100 ClipProbe
    /Title Text
  /Late
/Car AnimationPlayer
  /Door position=1,2,3
)");
    AnimationPlayer& player = Find<AnimationPlayer>("Screen");
    const Vector2 home = Find<Rectangle>("Panel").AnchoredPosition();
    player.Play();
    Frames(2);
    EXPECT_NEAR(Find<Text>("Title").size, 14, 0.01f);
    EXPECT_NEAR(Find<Fade>("Panel").alpha, 0.2f, 0.01f);
    EXPECT_NEAR(Find<Rectangle>("Panel").Pixels().x, Canvas::PixelsPerUnit() * (100 - 160), 1);
    EXPECT_FALSE(World::Find("Late"));
    player.Play(); // continues
    Frames(3);
    EXPECT_EQ(Find<ClipProbe>("Panel").log, "7");
    EXPECT_NEAR(player.Time(), 0.5f, 0.001f);
    Find<Rectangle>("Panel").SetAnchoredX(home.x + 50); // code moves the panel during the animation
    Frames(6);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_TRUE(World::Find("Late"));
    EXPECT_EQ(Find<Rectangle>("Panel").AnchoredPosition(), home + Vector2(50, 0));
    EXPECT_EQ(Find<Rectangle>("Panel").shift, Vector2(0, 0));
    EXPECT_EQ(Find<ClipProbe>("Panel").log, "7") << "called only once";

    player.speed = -1;
    player.Restart("Show");
    Frames(11);
    EXPECT_NEAR(Find<Fade>("Panel").alpha, 0, 0.001f) << "played backwards";

    player.speed = 1;
    player.Restart("Show");
    Frames(2);
    player.Owner().SetActive(false);
    player.Owner().SetActive(true);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(Find<Fade>("Panel").alpha, 1)
        << "an object that was hidden during its animation reappears in its normal state";
}

TEST_F(AnimationTest, ClipErrorsNameTheirLine)
{
    std::vector<std::string> errors;
    const LogSink before = SetLogSink([&](LogLevel, std::string_view line) { errors.emplace_back(line); });
    Write("/Bad time=1\n  .Panel Text sise=1,2\n  .Nobody dx=1\n  .Panel hight=2\n",
          "/Screen AnimationPlayer clip=Bad\n  /Panel Text\n");
    Find<AnimationPlayer>("Screen").Play();
    SetLogSink(before);
    ASSERT_EQ(errors.size(), 3u);
    EXPECT_NE(errors[0].find("clips/ZzTest.txt:2"), errors[0].npos) << errors[0];
    EXPECT_NE(errors[1].find("Nobody"), errors[1].npos) << errors[1];
    EXPECT_NE(errors[2].find("hight"), errors[2].npos) << errors[2];
}

TEST_F(AnimationTest, AnimatorStatesFollowTheirParameters)
{
    Write("/In time=0.5 x=[0,0 0.5,100]\n/Spin time=0.2 loop=true turn=[0,0 0.2,90]\n", R"(
/Box Animator states=[{name=Closed} {name=Open clip=In} {name=Turns clip=Spin} {name=Dial clip=In timeBy=Share}]
  changes=[{from=Closed to=Open when=[Open]} {from=Open to=Turns when=[end Level>2]} {to=Dial when=[Mode=7] time=0.3}]
)");
    Animator& box = Find<Animator>("Box");
    EXPECT_EQ(box.State(), "Closed");
    box.SetTrigger("Open");
    Frames(4);
    EXPECT_EQ(box.State(), "Open");
    EXPECT_FALSE(box.GetBool("Open")) << "triggers are reset by the transition they cause";
    EXPECT_NEAR(box.NormalizedTime(), 0.6f, 0.01f);
    Frames(5);
    EXPECT_GT(box.NormalizedTime(), 1) << "time continues after the end of the clip";
    box.Play("Open");
    EXPECT_GT(box.NormalizedTime(), 1) << "Play() doesn't restart the current state";
    box.PlayFromStart("Open");
    EXPECT_EQ(box.NormalizedTime(), 0);
    box.SetInt("Level", 3);
    Frames(7);
    EXPECT_EQ(box.State(), "Turns");

    box.SetFloat("Share", 0.5f);
    box.SetInt("Mode", 7);
    Frames(2);
    EXPECT_TRUE(box.IsInTransition());
    EXPECT_EQ(box.NextStateHash(), Animator::HashOf("Dial"));
    Frames(4);
    EXPECT_EQ(box.State(), "Dial");
    EXPECT_NEAR(World::Find("Box")->LocalPosition().x, 50, 0.01f) << "the parameter sets the clip's time";
    EXPECT_EQ(Animator::HashOf("MainMenu"), 3855287057u);
}

TEST_F(AnimationTest, AllClipFilesLoadWithoutErrors)
{
    Clip::Forget();
    EXPECT_EQ(Clip::LoadAll(), 0);
}
