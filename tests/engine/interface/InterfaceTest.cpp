#include "engine/interface/Interface.h"
#include "engine/app/Screen.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Groups.h"
#include "engine/interface/OverObject.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include <gtest/gtest.h>

class TapProbe : public Component // logs the calls it receives
{
public:
    static inline std::string log;
    void Note(std::string_view what) { log += what; }
    void NoteNumber(float number) { log += Join(number, " "); }
    void Away() { Owner().Destroy(); }
};
DESCRIBE(TapProbe, Component, Note, NoteNumber, Away);

namespace
{
class InterfaceTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Screen::width = 1920;
        Screen::height = 1080;
        Input::Reset();
        TapProbe::log.clear();
    }
    void TearDown() override
    {
        OverrideData("scenes/Test.txt", std::nullopt);
        World::Reset();
    }
    static void Load(std::string_view objects)
    {
        OverrideData("scenes/Test.txt", std::string(objects));
        World::Load("Test");
        Frames(2);
    }
    static void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++)
            World::RunFrame(0.02f);
    }
    static void Drag(Vector2 from, Vector2 to, int frames = 5)
    {
        Input::TouchDown(1, from);
        Frames();
        for (int i = 1; i <= frames; i++)
        {
            Input::TouchMove(1, LerpUnclamped(from, to, float(i) / float(frames)));
            Frames();
        }
    }
    template <class T>
    static T& Find(std::string_view name)
    {
        return *World::Find(name)->Get<T>();
    }
};
}

TEST_F(InterfaceTest, ResolvesAnchorsOffsetsAndSizes)
{
    struct Case
    {
        const char* words;
        Rect expected; // pixels from the lower left corner
    };
    const Case cases[] = {
        {"", {0, 0, 1920, 1080}},
        {"at=40,152 size=692,904", {40, 24, 692, 904}},
        {"at=40,152 size=-10,-24", {40, 24, 1870, 904}},
        {"anchor=BottomRight at=40,24 size=396,160", {1484, 24, 396, 160}},
        {"anchor=BottomRight at=40,24 size=-100,160", {100, 24, 1780, 160}},
        {"anchor=Top at=0,40 size=100,50", {910, 990, 100, 50}},
        {"anchor=Top at=0,40 size=-10,50", {10, 990, 1900, 50}},
        {"anchor=Middle at=10,20 size=100,100", {920, 470, 100, 100}},
        {"anchor=BottomRight at=40,24 size=396,160 pivot=1,0", {1484, 24, 396, 160}},
        {"at=100,100 size=100,100 scale=2", {50, 830, 200, 200}},
    };
    std::string text = "/Screen Canvas\n";
    int number = 0;
    for (const Case& c : cases)
        text += Join("  /Case", number++, " ", c.words, c.words[0] ? "" : "at=0,0", "\n");
    Load(text);
    for (int i = 0; i < number; i++)
        EXPECT_EQ(Find<Rectangle>(Join("Case", i)).Pixels(), cases[i].expected) << cases[i].words;
    EXPECT_EQ(Find<Rectangle>("Case3").AnchoredPosition(), Vector2(-40 - 198, 24 + 80));
    EXPECT_EQ(World::Find("Case3")->Position(), Vector3(1484 + 198, 24 + 80, 0))
        << "all canvases share one coordinate space";
}

TEST_F(InterfaceTest, AdaptsToOtherAspectRatios)
{
    Load("/Screen Canvas\n  /Corner anchor=TopRight at=40,20 size=100,100\n");
    Screen::width = 2400; // a phone with a wider aspect ratio
    Frames();
    EXPECT_EQ(Find<Rectangle>("Corner").Pixels(), (Rect{2260, 960, 100, 100}));
    Screen::width = 960; // a tablet: units are smaller, and more of them fit vertically
    Screen::height = 720;
    Frames();
    EXPECT_EQ(Canvas::ScreenSize(), Vector2(1920, 1440));
    EXPECT_EQ(Find<Rectangle>("Corner").Pixels(), (Rect{890, 660, 50, 50}));
}

TEST_F(InterfaceTest, PositionChangesApplyAtOnceAndToCopies)
{
    Load("/Screen Canvas\n  /Box at=100,100 size=200,200\n    /Inner at=10,10 size=50,50\n  /Other at=600,300 "
         "size=80,80\n");
    Rectangle& box = Find<Rectangle>("Box");
    Object& inner = *World::Find("Inner");
    const Vector3 before = inner.Position();
    box.SetAnchoredX(box.AnchoredPosition().x + 30);
    EXPECT_EQ(inner.Position(), before + Vector3(30, 0, 0)) << "without waiting for the next frame";

    // Copies keep their layout, or the world position that they are given.
    Object& copy = Copy(inner, World::Find("Other"));
    copy.SetPosition(inner.Position());
    Frames();
    EXPECT_EQ(copy.Get<Rectangle>()->Pixels(), inner.Get<Rectangle>()->Pixels());
    copy.SetParent(World::Find("Box"));
    Frames();
    EXPECT_EQ(copy.Get<Rectangle>()->Pixels(), inner.Get<Rectangle>()->Pixels());
}

TEST_F(InterfaceTest, LaysOutRowsColumnsAndGrids)
{
    Load(R"(/Screen Canvas
  /Row at=0,0 size=500,100 Row gap=10 padding=20,0,20,0
    /A size=100,40
    /B grow=true
    /Hidden size=300,300 active=false
    /C size=50,0
  /List at=600,0 size=200,0 fit=Height Column gap=5
    /D size=0,30
    /Tiles fit=Height Grid cell=60,50 gap=10
      /E
      /F
      /G
      /H
  /Right anchor=TopRight at=10,200 size=0,50 fit=Width Row
    /I size=70,0
)");
    const auto pixels = [](std::string_view name) { return Find<Rectangle>(name).Pixels(); };
    EXPECT_EQ(pixels("A"), (Rect{20, 1010, 100, 40}));
    EXPECT_EQ(pixels("B"), (Rect{130, 980, 290, 100}));
    EXPECT_EQ(pixels("C"), (Rect{430, 980, 50, 100}));
    EXPECT_EQ(pixels("List"), (Rect{600, 1080 - 145, 200, 145}));
    EXPECT_EQ(pixels("G"), (Rect{740, 1080 - 85, 60, 50}));
    EXPECT_EQ(pixels("H"), (Rect{600, 1080 - 145, 60, 50}));
    EXPECT_EQ(pixels("Right"), (Rect{1840, 830, 70, 50}));
}

TEST_F(InterfaceTest, TapsRunCallsFromDataBeforeASnapshotOfHandlers)
{
    Load(R"(/Screen Canvas
  /Probe TapProbe
  /Play size=100,100 Button tap=[Probe:Note(a) Play:Away Probe:Note(b)] TapProbe
)");
    Button& play = Find<Button>("Play");
    TapProbe& probe = Find<TapProbe>("Probe");
    play.onTap.Add(&probe,
                   [&play, &probe]
                   {
                       probe.Note("c");
                       play.onTap.Add(&probe, [] { TapProbe::log += "late"; });
                   });
    play.onTap.Add(&probe, [] { throw std::runtime_error("on purpose"); });
    play.onTap.Add(&probe, [&probe] { probe.Note("d"); });
    const LogSink before = SetLogSink([](LogLevel, std::string_view) {});
    EXPECT_TRUE(Interface::Tap("Play"));
    SetLogSink(before);
    EXPECT_EQ(TapProbe::log, "abcd") << "the remaining handlers run although the button was destroyed";
    EXPECT_FALSE(Interface::Tap("Play"));
}

TEST_F(InterfaceTest, TouchesHitTheTopmostElement)
{
    Load(R"(/Screen Canvas
  /Probe TapProbe
  /Below size=100,100 Button tap=Probe:Note(b)
  /Window size=400,400 Mask
    /Cut at=350,0 size=100,100 Button tap=Probe:Note(c)
    /Small at=200,200 size=20,20 reach=20,20 Button tap=Probe:Note(s)
  /Shade Shape color=#00000000
  /Gone Fade alpha=0
    /Curtain Shape
  /Wall size=60,60 active=false Shape
/Above Canvas order=1
  /Off at=300,300 size=50,50 Button interactable=false tap=Probe:Note(o)
)");
    EXPECT_TRUE(Interface::Tap("Below")) << "transparent shapes don't block touches";
    EXPECT_TRUE(Interface::Tap("Off"));
    World::Find("Screen")->Find("Wall")->SetActive(true);
    Frames();
    EXPECT_FALSE(Interface::Tap("Below"));
    EXPECT_EQ(Interface::ObjectAt({420, 1030}), nullptr) << "clipped by the mask";
    EXPECT_EQ(Interface::ObjectAt({370, 1030}), World::Find("Cut"));
    EXPECT_EQ(Interface::ObjectAt({185, 870}), World::Find("Small")) << "the touch area is larger than the button";
    Find<Canvas>("Screen").SetOn(false);
    Frames();
    EXPECT_FALSE(Interface::Tap("Small"));
    EXPECT_TRUE(World::Find("Small")->IsActive());
    EXPECT_EQ(TapProbe::log, "b");
}

TEST_F(InterfaceTest, InputBlocksAreCountedAndEndWithTheirOwner)
{
    Load("/Screen Canvas\n  /Probe TapProbe\n  /Play size=100,100 Button tap=Probe:Note(p)\n  /Curtain\n");
    Object& curtain = *World::Find("Curtain");
    Interface::Block(curtain);
    Interface::Block(curtain);
    Interface::Unblock(curtain);
    EXPECT_FALSE(Interface::Tap("Play"));
    curtain.Destroy();
    EXPECT_TRUE(Interface::Tap("Play"));

    // Blocking input releases a pressed button without tapping it.
    Input::TouchDown(1, {50, 1030});
    Frames();
    EXPECT_TRUE(Find<Button>("Play").IsPressed());
    Interface::Block(*World::Find("Probe"));
    Frames();
    EXPECT_FALSE(Find<Button>("Play").IsPressed());
    Interface::Unblock(*World::Find("Probe"));
    Input::TouchUp(1);
    Frames();
    EXPECT_EQ(TapProbe::log, "p");
}

TEST_F(InterfaceTest, TouchesAreTrackedIndependently)
{
    Load(R"(/Screen Canvas
  /Probe TapProbe
  /Gas at=0,0 size=100,100 Button tap=Probe:Note(g)
  /Wheel at=500,0 size=100,100 PointerTrigger press=Probe:Note(d) drag=Probe:Note(m) release=Probe:Note(u)
)");
    Input::TouchDown(1, {550, 1030});
    Input::TouchDown(2, {50, 1030});
    Frames();
    Input::TouchMove(1, {900, 300}); // far outside, but the wheel keeps the touch
    Input::TouchUp(2);
    Frames();
    Input::TouchUp(1);
    Frames();
    EXPECT_EQ(TapProbe::log, "dmgu");
}

// Tapping Open shows Window on top of it, Close reveals Next below it, and Act changes its own label.
static constexpr const char* buttonScene = R"(/Screen Canvas
  /Probe TapProbe
  /Plus size=100,100 Text text=7 Button tap=[Probe:Note(+) Plus:SetText(8)]
  /Act at=200,0 size=100,100 Text text=Надеть Button tap=[Probe:Note(a) Act:SetText(Улучшить)]
  /Open at=400,0 size=100,100 Button tap=[Probe:Note(o) Window:SetActive(true)]
  /Next at=700,0 size=100,100 Button tap=Probe:Note(n)
  /Close at=700,0 size=100,100 Button tap=[Probe:Note(c) Close:SetActive(false)]
  /Window at=400,0 size=100,100 active=false Button tap=Probe:Note(w)
  /Skip at=900,0 size=100,100 Button tap=[Probe:Note(s) Skip:SetActive(false) Skip:SetActive(true)]
  /Hold at=1100,0 size=100,100 EmptyGraphic PointerTrigger press=Probe:Note(d) release=Probe:Note(u)
  /Switch at=1300,0 size=100,100 EmptyGraphic Toggle changed=Probe:Note(t)
)";

TEST_F(InterfaceTest, DoubleClicksDoNotPressWhatAppearsUnderThem)
{
    for (const auto& [x, clicked, later] : {std::tuple(50, "++", "+++"),
                                            {250, "a", "aa"},
                                            {450, "o", "ow"},
                                            {750, "c", "cn"},
                                            {950, "s", "ss"},
                                            {1150, "dudu", "dududu"},
                                            {1350, "t", "tt"}})
    {
        TapProbe::log.clear();
        Load(buttonScene);
        const auto tap = [x = x]
        {
            Input::TouchDown(1, {x, 1030});
            Frames(3);
            Input::TouchUp(1);
            Frames(5);
        };
        tap();
        tap();
        EXPECT_EQ(TapProbe::log, clicked) << "double click";
        Frames(45);
        tap();
        EXPECT_EQ(TapProbe::log, later) << "another click, later";
    }
}

TEST_F(InterfaceTest, RepeatedTapsDoNotPressAButtonThatAppears)
{
    Load(R"(/Screen Canvas
  /Probe TapProbe
  /Ground PointerTrigger
  /First size=100,100 Button tap=Probe:Note(a)
  /Later at=400,0 size=100,100 active=false Button tap=Probe:Note(b)
)");
    const auto tap = [](float x)
    {
        Input::TouchDown(1, {x, 1030});
        Frames(3);
        Input::TouchUp(1);
        Frames(10);
    };
    tap(130);
    tap(90);
    EXPECT_EQ(TapProbe::log, "a") << "the first tap only missed the button";
    tap(450);
    World::Find("Screen")->Find("Later")->SetActive(true);
    for (int i = 0; i < 2; ++i)
        tap(450);
    EXPECT_EQ(TapProbe::log, "a") << "players need time to notice it";
    Frames(45);
    tap(450);
    EXPECT_EQ(TapProbe::log, "ab");
}

TEST_F(InterfaceTest, TogglesCanBeSwitchedInQuickSuccession)
{
    Load(R"(/Screen Canvas
  /Probe TapProbe
  /First size=100,50 EmptyGraphic Toggle changed=Probe:Note(a)
  /Second at=0,60 size=100,50 EmptyGraphic Toggle changed=Probe:Note(b)
)");
    for (const float y : {1055, 995, 1055})
    {
        Input::TouchDown(1, {50, y});
        Frames(5);
        Input::TouchUp(1);
        Frames(10);
    }
    EXPECT_EQ(TapProbe::log, "aba");
}

TEST_F(InterfaceTest, FingersLiftedTogetherPressOnlyOneButton)
{
    Load(buttonScene);
    Input::TouchDown(1, {1150, 1030}); // steering
    Input::TouchDown(2, {450, 1030});
    Input::TouchDown(3, {750, 1030});
    Frames();
    for (int finger : {1, 2, 3})
        Input::TouchUp(finger);
    Frames();
    EXPECT_EQ(TapProbe::log, "duo");
}

TEST_F(InterfaceTest, ControlsStayPressedUntilTheLastFingerLifts)
{
    Load(buttonScene);
    for (int finger : {1, 2})
        Input::TouchDown(finger, {1150, 1030});
    Frames();
    Input::TouchUp(1);
    Frames();
    EXPECT_EQ(TapProbe::log, "dd");
    Input::TouchUp(2);
    Frames();
    EXPECT_EQ(TapProbe::log, "ddu");
}

TEST_F(InterfaceTest, ChangedButtonsIgnoreTheTapAndHiddenOnesAreReleased)
{
    Load(buttonScene);
    Input::TouchDown(1, {250, 1030});
    Input::TouchDown(2, {1150, 1030});
    Frames();
    Find<Text>("Act").SetText("Sell");
    World::Find("Hold")->SetActive(false);
    Frames(2);
    EXPECT_EQ(TapProbe::log, "du");
    Input::TouchUp(1);
    Frames();
    EXPECT_EQ(TapProbe::log, "du");
    Input::TouchDown(1, {250, 1030});
    Input::TouchDown(3, {450, 1030});
    Frames();
    Find<Button>("Act").acceptsFastTaps = true;
    Input::TouchUp(1);
    Input::TouchUp(3);
    Frames();
    EXPECT_EQ(TapProbe::log, "duao") << "with `acceptsFastTaps` it accepts every tap, without blocking other buttons";
}

TEST_F(InterfaceTest, ScrollViewsFollowTheFingerGlideAndBounceBack)
{
    Load(R"(/Screen Canvas
  /Probe TapProbe
  /List size=200,300 ScrollView Mask
    /Content size=0,0 fit=Height Column
      /First size=0,500 Button tap=Probe:Note(f)
      /Second size=0,500
)");
    ScrollView& list = Find<ScrollView>("List");
    const Rectangle& content = Find<Rectangle>("Content");
    EXPECT_EQ(content.Pixels().Top(), 1080);
    EXPECT_EQ(list.Position().y, 1);

    Drag({100, 800}, {100, 900});
    EXPECT_NEAR(content.Pixels().Top(), 1180, 1) << "the content follows the finger";
    const float speed = list.velocity.y;
    EXPECT_GT(speed, 200);
    Input::TouchUp(1);
    Frames(2);
    EXPECT_GT(content.Pixels().Top(), 1181) << "continues with inertia";
    Input::TouchDown(1, {100, 900});
    Frames();
    const float stopped = content.Pixels().Top();
    Frames(5);
    EXPECT_EQ(content.Pixels().Top(), stopped) << "stopped by a touch";
    Input::TouchUp(1);
    Frames();
    EXPECT_EQ(TapProbe::log, "") << "dragging doesn't tap";
    Frames(300);
    EXPECT_EQ(list.velocity.y, 0);

    list.velocity = {0, 1e5f}; // fast enough to overshoot the end
    Frames(200);
    EXPECT_NEAR(content.Pixels().y, 780, 0.6f);
    EXPECT_NEAR(list.Position().y, 0, 0.001f);
    list.SetVertical(0.5f);
    Frames();
    EXPECT_NEAR(content.Pixels().y, 430, 0.6f);

    Drag({100, 800}, {300, 800});
    EXPECT_NEAR(content.Pixels().x, 0, 0.01f) << "scrolls only vertically";
}

TEST_F(InterfaceTest, SmallFingerMovementsStillCountAsTaps)
{
    Load(R"(/Screen Canvas
  /Probe TapProbe
  /List size=200,300 ScrollView Mask
    /Content size=0,0 fit=Height Column
      /Tile size=0,500 Button tap=Probe:Note(t)
  /Small at=500,0 size=100,100 Button tap=Probe:Note(s)
)");
    const auto tap = [](Vector2 from, Vector2 to, int frames)
    {
        Drag(from, to, frames);
        Input::TouchUp(1);
        Frames();
        return std::exchange(TapProbe::log, "");
    };
    EXPECT_EQ(tap({100, 900}, {100, 914}, 5), "t");
    EXPECT_EQ(tap({590, 1030}, {604, 1030}, 5), "s") << "the finger ends outside the button";
    EXPECT_EQ(tap({100, 900}, {100, 914}, 20), "") << "a slow movement drags the list";
    EXPECT_EQ(tap({100, 900}, {100, 930}, 5), "");
}

TEST_F(InterfaceTest, TwoFingersCanScrollAListAlternately)
{
    Load(R"(/Screen Canvas
  /List size=200,300 ScrollView Mask
    /Content size=200,2000 EmptyGraphic
)");
    const auto top = [] { return Find<Rectangle>("Content").Pixels().Top(); };
    Drag({50, 800}, {50, 900});
    Input::TouchDown(2, {150, 800});
    Frames();
    Input::TouchMove(2, {150, 850});
    Frames();
    const float before = top();
    Input::TouchUp(1);
    Frames();
    Input::TouchMove(2, {150, 950});
    Frames();
    EXPECT_NEAR(top(), before + 100, 1) << "the second finger takes over";
    Input::TouchDown(1, {50, 800});
    Frames();
    const auto moveBoth = [](float way)
    {
        Input::TouchMove(1, {50, 800 + way});
        Input::TouchMove(2, {150, 950 + way});
        Frames();
        return Find<Rectangle>("Content").Pixels().Top();
    };
    const float together = moveBoth(30);
    EXPECT_NEAR(moveBoth(80), together + 50, 1) << "two fingers scroll no faster than one";
    Input::TouchUp(1);
    Frames();
    const float alone = top();
    Input::TouchMove(2, {150, 1130});
    Frames();
    EXPECT_NEAR(top(), alone + 100, 1) << "the second finger can continue";
}

TEST_F(InterfaceTest, MouseWheelScrollsTheViewUnderThePointer)
{
    Load(R"(/Screen Canvas
  /Page size=200,300 ScrollView Mask
    /Content size=0,0 fit=Height Column
      /Row size=200,100 ScrollView horizontal=true vertical=false
        /Items size=900,100 EmptyGraphic
      /Rest size=0,900 EmptyGraphic
  /Strip at=300,0 size=200,300 ScrollView horizontal=true vertical=false
    /Cars size=900,300 EmptyGraphic
)");
    const auto turn = [](Vector2 at, float notches)
    {
        Input::TurnWheel(at, {0, notches});
        Frames(100);
    };
    turn({100, 1050}, -2);
    EXPECT_EQ(Find<Rectangle>("Content").Pixels().Top(), 1080 + 240) << "also over a horizontal list inside it";
    turn({400, 900}, -1);
    EXPECT_EQ(Find<Rectangle>("Cars").Pixels().x, 300 - 120);
    turn({400, 900}, 5);
    EXPECT_NEAR(Find<Rectangle>("Cars").Pixels().x, 300, 1) << "back at the start";
    turn({1000, 500}, 1); // outside of all scroll views

    Drag({100, 800}, {100, 900});
    const float dragged = Find<Rectangle>("Content").Pixels().Top();
    turn({100, 900}, -1);
    EXPECT_EQ(Find<Rectangle>("Content").Pixels().Top(), dragged) << "the wheel is ignored while a finger drags";
}

TEST_F(InterfaceTest, ChangeEventsFireOnlyForNewValues)
{
    Load(R"(/Screen Canvas
  /Probe TapProbe
  /Sound size=132,64 Toggle changed=Probe:NoteNumber(*)
  /Volume at=200,0 size=256,72 Slider high=10 whole=true changed=Probe:NoteNumber(*)
  /Name at=600,0 size=300,80 Text TextInput longest=5 changed=Probe:Note(*)
)");
    Interface::Tap("Sound");
    Find<Toggle>("Sound").SetValue(true);
    Find<Slider>("Volume").SetValue(3.4f);
    Find<Slider>("Volume").SetValue(3);
    Drag({300, 1040}, {2000, 1040});
    EXPECT_EQ(Find<Slider>("Volume").Value(), 10);
    Input::TouchUp(1);
    Frames();
    EXPECT_TRUE(TapProbe::log.starts_with("1 3 ")) << TapProbe::log;

    TapProbe::log.clear();
    TextInput& name = Find<TextInput>("Name");
    name.onChanged.Add(&name, [&name](const std::string& text)
                       { name.SetText(text + "!"); }); // terminates at the maximum length
    Interface::Tap("Name");
    Input::Type("Жу\u0645к"); // with a letter that the font doesn't have
    Frames();
    EXPECT_EQ(name.GetText(), "Жук!!");
    Input::SetKey(Key::Enter, true);
    Frames(2);
    EXPECT_FALSE(name.IsTyping());
    EXPECT_EQ(Find<Text>("Name").GetText(), "Жук!!");
}

TEST_F(InterfaceTest, LabelsAboveObjectsStayHiddenUntilPositioned)
{
    Load("/Eye position=0,0,-10 Camera\n/Car\n/Screen Canvas\n");
    OverObject& word = NewObject("Word", World::Find("Screen")).Add<OverObject>(); // positioned in the next late frame
    word.target = *World::Find("Car");
    const auto isSeen = [&] { return word.Owner().Get<Fade>()->alpha > 0; };
    EXPECT_FALSE(isSeen());
    Frames();
    EXPECT_TRUE(isSeen());
}

TEST_F(InterfaceTest, CanvasesWorkInWorldAndCameraSpace)
{
    Load(R"(/Eye position=0,0,-10 Camera
/Sign position=1,0,0 rotation=0,30,0 scale=0.01 size=400,200 Canvas space=World
  /Probe TapProbe
  /Left size=100,200 Button tap=Probe:Note(l)
  /Right anchor=Right size=100,200 Button tap=Probe:Note(r)
/Look Camera order=5 layers=0
/Map Canvas space=Camera camera=Look
  /Token at=300,200 size=40,40 Button tap=Probe:Note(t)
)");
    for (const char* button : {"Left", "Right", "Token"})
    {
        EXPECT_TRUE(Interface::Tap(button));
        Frames();
    }
    EXPECT_EQ(TapProbe::log, "lrt");
    EXPECT_EQ(World::Find("Sign")->Position(), Vector3(1, 0, 0)) << "world canvases keep their position";
    EXPECT_GT(Find<Camera>("Eye").ToScreen(World::Find("Right")->Position()).x,
              Find<Camera>("Eye").ToScreen(World::Find("Left")->Position()).x);
    EXPECT_EQ(World::Find("Token")->Position(), Vector3(320, 860, 0)) << "units from the lower left corner";
}
