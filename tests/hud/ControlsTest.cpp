// Touch controls, keys and gamepads in a running round.
#include "../combat/Fight.h"
#include "combat/PowerUpsManager.h"
#include "engine/animation/Animator.h"
#include "engine/app/Screen.h"
#include "engine/core/Templates.h"
#include "engine/input/Input.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Image.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/GUIinGame2.h"
#include "hud/PauseWindow.h"
#include "hud/ThumbControls.h"
#include "hud/UI_InGameBlackLines.h"
#include "hud/UI_InGameUIs.h"
#include "ui/TutorialHand.h"
#include "vehicle/PlayerInputReciver.h"
#include "vehicle/SteeringWheelGamma.h"

struct ThumbsTest : Fight
{
    void SetUp() override
    {
        Fight::SetUp();
        Input::Reset();
        hud().ShowGUI(true);
        Run(1);
    }
    void TearDown() override
    {
        Input::Reset();
        Preferences::Remove("drivesByKeys");
        Screen::fixedDensity = 0;
        Fight::TearDown();
    }
    static GUIinGame2& hud() { return *GUIinGame2::instance; }
    static const Rect& Pixels(const Object& object) { return object.Get<Rectangle>()->Pixels(); }
    static Object& Wheel() { return hud().steeringWheel->Owner(); }
};

TEST_F(ThumbsTest, OneThumbSteersWhileTheOtherFires)
{
    const Object& dial = hud().abilityButtonRocket->Owner();
    const Image &ring = *dial.Get<Image>(), &icon = *dial.Find("Icon")->Get<Image>();
    PowerUpsManager::PowerUp& rocket = *round->Me()->powerups->powerups[0];
    const Color waiting = icon.color;
    const int charges = rocket.count;
    Input::TouchDown(1, Pixels(dial).Middle());
    Run(0.1f);
    Input::TouchUp(1);
    EXPECT_EQ(rocket.count, charges) << "weapons are locked right after the start";

    RunUntil([&] { return icon.color != waiting; }, 20);
    EXPECT_EQ(ring.fill, 1);
    Input::TouchDown(1, Pixels(Wheel()).Middle() + Vector2(50, 0));
    Run(1.5f);
    Input::TouchDown(2, Pixels(dial).Middle());
    Run(0.1f);
    EXPECT_EQ(rocket.count, charges - 1);
    EXPECT_EQ(dial.Find("Count")->Get<Text>()->GetText(), Join("×", charges - 1));
    EXPECT_LT(ring.fill, 0.1f);
    EXPECT_EQ(icon.color, waiting);
    Run(1.5f);
    EXPECT_NEAR(DeltaAngle(Car(0).currentRotation(), 90), 0, 5) << "the first thumb still steers";
}

TEST_F(ThumbsTest, ButtonHintsMatchTheInputDevice)
{
    TutorialHand& hand = *Copy(Template("LessonHand"), hud().root.Get()).Get<TutorialHand>();
    hud().SetControll(1);
    const auto shownKey = [&](Object& button)
    {
        hand.Show(button, /*isHeld*/ false);
        Run(0.1f);
        const Object& key = *hand.Owner().Find("Key");
        return key.IsActive() ? key.Get<Text>()->GetText() : "";
    };
    const auto expectKeys = [&](const char* mine, const char* brake, const char* arrow)
    {
        EXPECT_EQ(shownKey(hud().abilityButtonMine->Owner()), mine);
        const Object& own = *hud().abilityButtonMine->Owner().Find("Key"); // also without the tutorial hand
        EXPECT_EQ(own.IsActive() ? own.Get<Text>()->GetText() : "", mine);
        EXPECT_EQ(shownKey(*hud().bigArrowsControllTormoz->Find("Brake")), brake);
        EXPECT_EQ(shownKey(*hud().CanvasButtonControll->Find("Left")), arrow);
    };
    expectKeys("2", "<sprite=down> <key>S</key>", "<key>A</key>");
    Input::SetKey(Input::PadButton(0), true);
    expectKeys("X", "LT", "<sprite=stick>");
    Input::hasPadSigns = true;
    expectKeys("<sprite=pad-square>", "L2", "<sprite=stick>");
    Input::TouchDown(1, {640, 360});
    expectKeys("", "", "");
    Input::SetKey(Input::PadButton(1), true);
    Input::TouchDown(MouseFinger, {640, 360});
    expectKeys("2", "<sprite=down> <key>S</key>", "<key>A</key>");
}

TEST_F(ThumbsTest, HandLeavesOtherWeaponButtonsFree)
{
    TutorialHand& hand = *Copy(Template("LessonHand"), hud().root.Get()).Get<TutorialHand>();
    const Object* const buttons[] = {&hud().abilityButtonRocket->Owner(), &hud().abilityButtonMine->Owner(),
                                     &hud().abilityButtonNitro->Owner()};
    const auto point = [&](const char* controls)
    {
        Run(0.5f);
        for (const Object* target : buttons)
        {
            hand.Show(const_cast<Object&>(*target), /*isHeld*/ false);
            Run(0.4f); // the fingertip is closest to the button
            const Vector2 start = Pixels(*target).Middle();
            const Vector2 way = Normalized(Pixels(*hand.Owner().Find("Hand")).Middle() - start);
            for (const Object* other : buttons)
            {
                const Vector2 to = Pixels(*other).Middle() - start;
                const float aside = std::abs(to.x * way.y - to.y * way.x);
                EXPECT_TRUE(other == target || glm::dot(to, way) < 0 || aside > 1.2f * Pixels(*other).Radius())
                    << controls << ": the hand on " << target->Name() << " covers " << other->Name();
            }
        }
    };
    point("keys");
    Input::TouchDown(1, {640, 360});
    point("touch");
}

TEST_F(ThumbsTest, TouchControlsAreHiddenWhileDrivingWithKeys)
{
    hud().SetControll(1);
    Run(0.1f);
    const Object& arrows = *hud().CanvasButtonControll;
    const Vector2 left = Pixels(*arrows.Find("Left")).Middle(), road{640, 360};
    const auto sees = [&]
    {
        Run(0.3f);
        return !ThumbControls::IsUnseen(arrows);
    };
    const auto press = [](Key key)
    {
        Input::SetKey(key, true);
        Run(0.1f);
        Input::SetKey(key, false);
    };
    const auto click = [](Vector2 place)
    {
        Input::TouchDown(MouseFinger, place);
        Run(0.1f);
        Input::TouchUp(MouseFinger);
    };
    RunUntil([&] { return round->IsPlay(); }, 20);
    EXPECT_FALSE(sees()) << "computers start without touch controls";
    const float small = Pixels(hud().abilityButtonMine->Owner()).Radius();
    click(Pixels(hud().abilityButtonMine->Owner()).Middle());
    EXPECT_FALSE(sees());

    Input::TouchDown(MouseFinger, left);
    Run(0.1f);
    EXPECT_TRUE(PlayerInputReciver::instance->IsSteered()) << "already with the press that shows them again";
    Input::TouchUp(MouseFinger);
    EXPECT_TRUE(sees());
    EXPECT_GT(Pixels(hud().abilityButtonMine->Owner()).Radius(), small * 1.2f);
    press(Key::Digit2);
    EXPECT_TRUE(sees()) << "weapons may be fired with keys";
    press(Key::A);
    EXPECT_FALSE(sees());
    click(road);
    EXPECT_TRUE(sees()) << "the player is looking for touch controls";
    Input::SetAxis(Axis::Horizontal, 1);
    EXPECT_FALSE(sees());
}

TEST_F(ThumbsTest, CarRespondsToKeysInTheNextFrame)
{
    CarScript& car = Car(0);
    car.cachedRigidBody()->SetVelocity(car.Owner().Forward() * 15.f);
    Run(0.1f);
    const float before = car.currentRotation();
    Input::SetKey(Key::Right, true);
    World::RunFrame(1 / 12.f);
    EXPECT_GT(DeltaAngle(before, car.currentRotation()), 0.2f);
}

TEST_F(ThumbsTest, ThrottleIsManualWithKeysIfConfigured)
{
    Preferences::SetInt("prefKeyControllType", 1);
    Preferences::SetInt("autoMoving", 0);
    hud().SetControll(1);
    RunUntil([&] { return round->IsPlay(); }, 20);
    const auto drives = [this]
    {
        Run(0.2f);
        return Car(0).isAccPressed();
    };
    Input::SetKey(Key::Left, true);
    EXPECT_FALSE(drives());
    Input::SetKey(Key::W, true);
    EXPECT_TRUE(drives());
    Input::SetKey(Key::W, false);
    Input::SetKey(Key::Left, false);
    EXPECT_FALSE(drives());
    Input::SetKey(Key::W, true);
    EXPECT_TRUE(drives());
    Input::SetKey(Key::W, false); // within the same frame
    Input::TouchDown(1, Pixels(*hud().CanvasButtonControll->Find("Left")).Middle());
    EXPECT_TRUE(drives()) << "arrows on the screen always use automatic throttle";
    Preferences::Remove("autoMoving");
    Preferences::Remove("prefKeyControllType");
}

TEST_F(ThumbsTest, SlowCarsShowHowToReverse)
{
    const Object& word = *hud().bigArrowsControllTormoz->Find("Brake/Word");
    RunUntil([&] { return round->IsPlay(); }, 20);
    Input::SetKey(Key::Up, true);
    const auto showsHint = [&](float speed)
    {
        for (int frame = 0; frame < 75; ++frame)
        {
            Car(0).cachedRigidBody()->SetVelocity(Car(0).Owner().Forward() * speed);
            Run(0.02f);
        }
        return word.IsActive();
    };
    EXPECT_FALSE(showsHint(10));
    EXPECT_TRUE(showsHint(2));
    EXPECT_EQ(word.Find("Key")->Get<Text>()->GetText(), "<sprite=down> <key>S</key>");
    Input::SetKey(Input::PadButton(0), true);
    EXPECT_TRUE(showsHint(2));
    EXPECT_EQ(word.Find("Key")->Get<Text>()->GetText(), "LT");
}

TEST_F(ThumbsTest, PausingReleasesHeldControls)
{
    hud().SetControll(1);
    Run(0.1f);
    Input::TouchDown(1, Pixels(*hud().CanvasButtonControll->Find("Left")).Middle());
    Input::TouchDown(2, Pixels(*hud().bigArrowsControllTormoz->Find("Brake")).Middle());
    Run(0.1f);
    EXPECT_TRUE(Car(0).isBackPressed());
    EXPECT_TRUE(PlayerInputReciver::instance->IsSteered());
    PauseWindow& pause = *UI_InGameUIs::instance().pause;
    pause.Pause();
    Run(0.1f);
    Input::TouchUp(1), Input::TouchUp(2);
    Run(0.1f);
    pause.Resume();
    Run(0.5f);
    EXPECT_FALSE(Car(0).isBackPressed());
    EXPECT_FALSE(PlayerInputReciver::instance->IsSteered());
}

TEST_F(ThumbsTest, ControlsAreReleasedTogetherWithThePauseButton)
{
    hud().SetControll(1);
    RunUntil([&] { return round->IsPlay(); }, 20);
    Run(2);
    PauseWindow& pause = *UI_InGameUIs::instance().pause;
    const Vector2 button = Pixels(*Interface::FindShown("Screen/Pause")).Middle(), road{640, 360},
                  arrow = Pixels(*hud().CanvasButtonControll->Find("Left")).Middle();
    for (const Vector2 other : {arrow, road})
        for (const int first : {0, 1})
        {
            const Vector2 places[] = {button, other};
            for (const int finger : {first, 1 - first})
                Input::TouchDown(finger, places[finger]), Run(0.1f);
            Input::TouchUp(0), Input::TouchUp(1);
            Run(0.1f);
            EXPECT_TRUE(pause.Owner().IsActive());
            pause.Resume();
            Run(1);
            EXPECT_FALSE(PlayerInputReciver::instance->IsSteered());
        }
}

TEST_F(ThumbsTest, WheelHeldDuringAPauseIsReleasedNormally)
{
    const Vector2 wheel = Pixels(Wheel()).Middle();
    PauseWindow& pause = *UI_InGameUIs::instance().pause;
    Input::TouchDown(1, wheel);
    Run(0.1f);
    Input::TouchMove(1, wheel + Vector2(60, 0)); // drags the wheel from now on
    Run(0.1f);
    pause.Pause();
    Run(0.1f);
    pause.Resume();
    Run(0.5f);
    EXPECT_TRUE(PlayerInputReciver::instance->IsSteered());
    Input::TouchUp(1);
    Run(0.5f);
    EXPECT_FALSE(PlayerInputReciver::instance->IsSteered());
}

TEST_F(ThumbsTest, WheelIgnoresASecondTouch)
{
    const auto aims = [] { return DeltaAngle(0, PlayerInputReciver::instance->SteeringTarget()); };
    Input::TouchDown(1, Pixels(Wheel()).Middle() + Vector2(60, 60));
    Run(0.1f);
    EXPECT_NEAR(aims(), 45, 1);
    Input::TouchDown(2, {5, 5});
    Run(0.1f);
    EXPECT_NEAR(aims(), 45, 1);
    Input::TouchUp(2);
    Run(0.1f);
    EXPECT_NEAR(aims(), 45, 1) << "the first finger hasn't moved";
}

TEST_F(ThumbsTest, EveryTouchOnTheControlsSteers)
{
    hud().SetControll(1);
    Run(0.1f);
    const Vector2 left = Pixels(*hud().CanvasButtonControll->Find("Left")).Middle(),
                  right = Pixels(*hud().CanvasButtonControll->Find("Right")).Middle(), road{640, 360};
    const auto steers = [&]
    {
        Run(0.5f);
        const PlayerInputReciver& hub = *PlayerInputReciver::instance;
        return hub.IsSteered() ? glm::sign(DeltaAngle(Car(0).currentRotation(), hub.SteeringTarget())) : 0;
    };
    PauseWindow& pause = *UI_InGameUIs::instance().pause;
    pause.Pause();
    Run(0.1f);
    Input::TouchDown(1, left);
    Run(0.1f);
    pause.Resume();
    EXPECT_EQ(steers(), -1) << "the finger was put down during the pause";
    Input::TouchDown(2, right);
    EXPECT_EQ(steers(), 1);
    Input::TouchUp(2);
    EXPECT_EQ(steers(), -1) << "the first finger is still down";
    const auto bend = [&]
    { return DeltaAngle(PlayerInputReciver::instance->SteeringTarget(), Car(0).currentRotation()); };
    const float before = bend();
    Input::TouchMove(1, left + Vector2(20, 0));
    Run(0.02f);
    EXPECT_GE(bend(), before) << "the car turns further the longer the arrow is held";
    EXPECT_EQ(steers(), -1);
    Input::TouchDown(2, right);
    EXPECT_EQ(steers(), 1);
    Input::TouchMove(1, left + Vector2(21, 0));
    EXPECT_EQ(steers(), 1) << "small movements don't count as a new press";
    Input::TouchUp(2);
    EXPECT_EQ(steers(), -1) << "the finger is still there";
    Input::ReleaseAll();
    EXPECT_EQ(steers(), 0);
    Input::TouchMove(1, left + Vector2(1, 0));
    EXPECT_EQ(steers(), -1) << "also after another window had the focus";
    Input::TouchUp(1);
    EXPECT_EQ(steers(), 0);
    Input::TouchDown(1, road);
    EXPECT_EQ(steers(), 0);
    Input::TouchMove(1, right);
    EXPECT_EQ(steers(), 1) << "the touch started outside the controls";
    Input::TouchUp(1);
    EXPECT_EQ(steers(), 0);
    Input::TouchDown(1, left);
    EXPECT_EQ(steers(), -1);
    Input::TouchDown(2, right);
    EXPECT_EQ(steers(), 1);
    Input::TouchMove(1, left + Vector2(20, 0));
    EXPECT_EQ(steers(), 1) << "the first finger has hardly moved";
    Input::TouchMove(2, right + Vector2(20, 0));
    EXPECT_EQ(steers(), 1);
    Input::TouchUp(1), Input::TouchUp(2);
    Input::TouchDown(1, right), Input::TouchDown(2, right);
    Run(0.1f);
    Input::TouchMove(2, right + Vector2(20, 0));
    Run(0.1f);
    Input::TouchUp(2);
    EXPECT_EQ(steers(), 1) << "the other finger is still on the same arrow";
    const auto looksPressed = [](const char* arrow)
    { return hud().CanvasButtonControll->Find(arrow)->Get<Button>()->IsPressed(); };
    EXPECT_TRUE(looksPressed("Right"));
    Input::TouchMove(1, left);
    EXPECT_EQ(steers(), -1);
    EXPECT_TRUE(looksPressed("Left") && !looksPressed("Right")) << "the finger has slid to the other arrow";
}

TEST_F(ThumbsTest, ControlsExtendToTheScreenEdge)
{
    for (const int type : {0, 1, 2, 4, 0}) // back to the wheel, which has turned by then
    {
        hud().SetControll(type);
        Run(0.5f);
        EXPECT_FALSE(PlayerInputReciver::instance->IsSteered());
        Input::TouchDown(1, {1, 1});
        Run(0.1f);
        EXPECT_TRUE(PlayerInputReciver::instance->IsSteered()) << "control type " << type;
        Input::TouchUp(1);
    }
}

TEST_F(ThumbsTest, EachControlTypeShowsItsOwnControls)
{
    const auto shown = [](int type)
    {
        hud().SetControll(type);
        std::string all;
        for (const Object* scheme : hud().LeftBotPanel->Children())
            if (scheme->IsActive())
                all += scheme->Name() + " ";
        return all;
    };
    EXPECT_EQ(shown(0), "Wheel Brakes ");
    EXPECT_EQ(shown(1), "Arrows Brakes ");
    EXPECT_EQ(shown(2), "Stick Brakes ");
    EXPECT_EQ(shown(3), "Stick Brakes ");
    EXPECT_EQ(shown(4), "ArrowsBig Brakes ");
    EXPECT_EQ(shown(5), "");
    EXPECT_EQ(shown(-1), "");
}

TEST_F(ThumbsTest, ControlsAreMirroredForLeftHandedPlay)
{
    const auto places = []
    {
        Run(0.1f);
        std::vector<Rect> all;
        for (const Object* object : {&Wheel(), hud().bigArrowsControllTormoz->Find("Brake"),
                                     &hud().abilityButtonRocket->Owner(), &hud().abilityButtonMine->Owner()})
            all.push_back(Pixels(*object));
        return all;
    };
    constexpr std::size_t rocket = 2, mine = 3;
    const std::vector<Rect> before = places();
    Preferences::SetInt("flipControll", 1);
    for (int times = 0; times < 2; ++times)
    {
        hud().FlipControll();
        const std::vector<Rect> mirrored = places();
        for (std::size_t i = 0; i < before.size(); ++i)
        {
            if (i != mine)
                EXPECT_NEAR(mirrored[i].x, float(Screen::width) - before[i].Right(), 1.01f) << i;
            EXPECT_EQ(mirrored[i].y, before[i].y) << i;
        }
        EXPECT_LT(mirrored[mine].x, mirrored[rocket].x) << "the mine's dial stays to the left of the rocket's";
        EXPECT_FALSE(mirrored[mine].Overlaps(mirrored[rocket]));
    }
    Preferences::SetInt("flipControll", 0);
    hud().FlipControll();
    EXPECT_EQ(places(), before);
}

TEST_F(ThumbsTest, ControlsAreNotLargerOnTablets)
{
    const auto width = [](float inches)
    {
        Screen::fixedDensity = float(std::min(Screen::width, Screen::height)) / inches;
        GUIinGame2& made = *Copy(Template("GameGUI_edit")).Get<GUIinGame2>();
        made.ShowGUI(true);
        Run(1);
        const Rectangle& wheel = *Wheel().Get<Rectangle>();
        EXPECT_TRUE(wheel.Contains(wheel.Middle()));
        const float scale = Wheel().LocalScale().x;
        EXPECT_NEAR(wheel.AnchoredPosition().x, 222 * scale, 0.01f) << "it stays in its corner";
        EXPECT_EQ(hud().ScalingButton[1]->LocalScale().x, scale) << "the dials are scaled, too";
        made.Owner().Destroy();
        return scale;
    };
    EXPECT_EQ(width(2.6f), 1);
    EXPECT_NEAR(width(3.3f), 1, 1e-5f);
    EXPECT_FLOAT_EQ(width(6.6f), 0.5f);
}

TEST_F(ThumbsTest, SmallSticksNeedLessMovement)
{
    hud().SetControll(2);
    Wheel().SetLocalScale(Vector3(0.5f));
    Run(0.1f);
    Input::TouchDown(1, Pixels(Wheel()).Middle() + Vector2(0, Pixels(Wheel()).height / 20));
    Run(0.1f);
    EXPECT_NEAR(hud().steeringWheel->magnitud, 0.5f, 0.02f);
}

TEST_F(ThumbsTest, LosingTheGamepadPausesWithAMessage)
{
    RunUntil([&] { return hud().abilityNitro->color == Color(); }, 20);
    const PauseWindow& pause = *UI_InGameUIs::instance().pause;
    const Object& words = *pause.Owner().Find("Menu/PadLost");
    Input::SetPad(true);
    Input::SetKey(Input::PadButton(5), true);
    Run(0.1f);
    Input::SetPad(false);
    Run(0.1f);
    EXPECT_TRUE(pause.Owner().IsActive() && words.IsActive());
    Input::SetPad(true);
    Input::SetKey(Input::PadButton(12), true);
    Run(0.1f);
    EXPECT_TRUE(pause.Owner().IsActive() && !words.IsActive());
}

TEST_F(ThumbsTest, OpenPauseWindowReceivesAllKeys)
{
    RunUntil([&] { return hud().abilityNitro->color == Color(); }, 20);
    PowerUpsManager::PowerUp& nitro = *round->Me()->powerups->powerups[2];
    PauseWindow& pause = *UI_InGameUIs::instance().pause;
    Input::SetKey(Key::Space, true);
    Run(0.1f);
    EXPECT_TRUE(Car(0).isBackPressed());
    pause.Pause();
    Run(0.1f);
    EXPECT_FALSE(Car(0).isBackPressed()) << "released by the pause";
    Input::SetKey(Key::Down, true); // selects a button
    Run(0.1f);
    EXPECT_FALSE(Car(0).isBackPressed());
    Input::SetKey(Input::PadButton(1), true); // goes back
    Run(0.1f);
    EXPECT_FALSE(pause.Owner().IsActive());
    EXPECT_EQ(nitro.count, 2);
    EXPECT_TRUE(Car(0).isBackPressed()) << "the key is still held";
}

TEST_F(ThumbsTest, GamepadsAndKeysFireWeapons)
{
    PowerUpsManager::PowerUp& mine = *round->Me()->powerups->powerups[1];
    for (int left = 1; const Key key : {Input::PadButton(2), Key::Digit2})
    {
        RunUntil([&] { return hud().abilityMine->color == Color(); }, 20);
        Input::SetKey(key, true);
        Run(0.1f);
        EXPECT_EQ(mine.count, left);
        const Object& dial = hud().abilityButtonMine->Owner();
        EXPECT_EQ(dial.Find("Count")->Get<Text>()->GetText(), Join("×", left--));
        Input::SetKey(key, false);
        Run(0.1f);
        Input::SetKey(key, true);
        Run(0.1f);
        EXPECT_EQ(dial.Get<Animator>()->State(), "refuse") << "it is reloading";
    }
}

TEST_F(ThumbsTest, TapsDoNotStartTheRaceBehindAComic)
{
    round->isWaitForTapBriffing = true;
    hud().isComicsTutorNow = true;
    hud().FirstTap();
    Input::SetKey(Input::PadButton(1), true); // turns the page
    Run(0.2f);
    EXPECT_TRUE(round->isWaitForTapBriffing);
    hud().isComicsTutorNow = hud().showGui = false;
    Input::SetKey(Key::Up, true);
    Run(0.2f);
    EXPECT_FALSE(round->isWaitForTapBriffing);
}

TEST_F(ThumbsTest, TapsOnlyEndTheBriefing)
{
    UI_InGameBlackLines& bars = *UI_InGameUIs::instance().blackLines;
    const auto stay = [&]
    {
        hud().FirstTap();
        Run(1);
        return bars.Owner().Child(0).IsActive();
    };
    bars.ShowPanels(false);
    EXPECT_TRUE(stay()) << "the results are shown between the bars";
    bars.HidePanels(false);
    hud().Pause();
    round->isWaitForTapBriffing = true;
    EXPECT_TRUE(stay()) << "the automatic tap came while the pause was open";
    UI_InGameUIs::instance().pause->Resume();
    bars.ShowPanels(false);
    EXPECT_FALSE(stay());
}

TEST_F(ThumbsTest, BrakeLightsUpWhenTheCarIsStuck)
{
    const Ring& brake = *hud().bigArrowsControllTormoz->Find("Brake")->Get<Ring>();
    const Color usual = brake.color;
    const auto drive = [&](bool stuck)
    {
        for (int frame = 0; frame < 150; ++frame)
        {
            PlayerInputReciver::instance->SetAcceleration(1, PlayerInputReciver::INPUT_PRIORITY_TOUCH);
            if (stuck)
                Car(0).Owner().Get<Body>()->SetVelocity(Vector3(0));
            Run(1 / 60.f);
        }
    };
    drive(false);
    EXPECT_EQ(brake.color, usual);
    drive(true);
    EXPECT_NE(brake.color, usual);
    drive(false);
    EXPECT_EQ(brake.color, usual);
}
