#include "engine/app/Window.h"
#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/interface/Widgets.h"
#include <GLES3/gl3.h>
#include <gtest/gtest.h>
#include <SDL.h>

TEST(Window, WithoutADisplayThereIsStillAPicture)
{
    std::string why;
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false}, &why);
    ASSERT_TRUE(window) << why;
    EXPECT_EQ(Screen::width, 320);
    EXPECT_EQ(Screen::height, 200);

    int depth = 0, stencil = 0;
    glGetFramebufferAttachmentParameteriv(GL_FRAMEBUFFER, GL_DEPTH, GL_FRAMEBUFFER_ATTACHMENT_DEPTH_SIZE, &depth);
    glGetFramebufferAttachmentParameteriv(GL_FRAMEBUFFER, GL_STENCIL, GL_FRAMEBUFFER_ATTACHMENT_STENCIL_SIZE, &stencil);
    EXPECT_EQ(depth, 24);
    EXPECT_EQ(stencil, 8);

    glClearColor(1, 0.5f, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    uint8_t pixel[4] = {};
    glReadPixels(319, 199, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    EXPECT_EQ(pixel[0], 255);
    EXPECT_NEAR(pixel[1], 128, 1);
}

TEST(Window, OnlyWhoeverWasAwayComesBack)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    const auto told = [&](SDL_WindowEventID what)
    {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = Uint8(what);
        SDL_PushEvent(&event);
        std::vector<WindowEvent> events;
        for (WindowEvent next; window->NextEvent(next);)
            events.push_back(next);
        return events;
    };
    told(SDL_WINDOWEVENT_SHOWN); // and what its opening has told
    EXPECT_TRUE(told(SDL_WINDOWEVENT_RESTORED).empty()) << "it fills the screen no longer: a round would be paused";
    EXPECT_EQ(told(SDL_WINDOWEVENT_MINIMIZED), std::vector{WindowEvent::Paused});
    EXPECT_EQ(told(SDL_WINDOWEVENT_RESTORED), std::vector{WindowEvent::Resumed});
}

TEST(Window, OnAFastDisplayPicturesStayForTwoRefreshesByItsOwnCount)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false}); // its display shows 60 a second
    ASSERT_TRUE(window);
    unsetenv("WAYLAND_DISPLAY");
    for (const int wanted : {30, 60})
    {
        Screen::targetFrameRate = wanted;
        EXPECT_LT(window->ShortestFrame(), 1. / wanted) << "it would come too late now and then";
        EXPECT_EQ(SDL_GL_GetSwapInterval(), 60 / wanted);
    }
    setenv("WAYLAND_DISPLAY", "wayland-0", 1); // counts too slowly
    Screen::targetFrameRate = 30;
    EXPECT_DOUBLE_EQ(window->ShortestFrame(), 1. / 30);
    EXPECT_EQ(SDL_GL_GetSwapInterval(), 1);
    unsetenv("WAYLAND_DISPLAY");
    Screen::targetFrameRate = 60;
}

TEST(Window, KeepsALaptopAwakeOnlyForWhoeverIsThere)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    Screen::neverSleeps = true;
    for (const bool isThere : {false, true, false}) // at first, too: he may go while the game starts
    {
        Screen::hasFocus = isThere;
        for (WindowEvent event; window->NextEvent(event);)
            ;
        EXPECT_EQ(SDL_IsScreenSaverEnabled(), isThere ? SDL_FALSE : SDL_TRUE);
    }
    Screen::neverSleeps = false, Screen::hasFocus = true;
}

TEST(Window, AGamepadsTriggersAreAxesAndButtons)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // the window never has the focus
    const int number = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                 SDL_CONTROLLER_BUTTON_MAX, 0);
    ASSERT_GE(number, 0) << SDL_GetError();
    const auto hear = [&]
    {
        WindowEvent event;
        while (window->NextEvent(event))
            ;
        Input::NextFrame();
    };
    hear();
    SDL_Joystick* const pad = SDL_JoystickOpen(number);
    const auto pull = [&](SDL_GameControllerAxis trigger, int way)
    {
        SDL_JoystickSetVirtualAxis(pad, trigger, Sint16(way));
        hear();
    };
    pull(SDL_CONTROLLER_AXIS_TRIGGERLEFT, -30000); // virtual ones go from -32768 to 32767
    EXPECT_FALSE(Input::IsHeld(Input::PadButton(14))) << "a worn one at rest";
    pull(SDL_CONTROLLER_AXIS_TRIGGERLEFT, 2000);
    EXPECT_NEAR(Input::GetAxis(Axis::Brake), 0, 0.1f);
    EXPECT_TRUE(Input::IsHeld(Input::PadButton(14))) << "who brakes gently brakes, too";
    pull(SDL_CONTROLLER_AXIS_TRIGGERLEFT, 32767);
    pull(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
    EXPECT_EQ(Input::GetAxis(Axis::Brake), 1);
    EXPECT_TRUE(Input::IsHeld(Input::PadButton(14)));
    EXPECT_TRUE(Input::IsHeld(Input::PadButton(13)));
    pull(SDL_CONTROLLER_AXIS_TRIGGERLEFT, -32768);
    EXPECT_EQ(Input::GetAxis(Axis::Brake), -1);
    EXPECT_FALSE(Input::IsHeld(Input::PadButton(14)));

    SDL_JoystickClose(pad);
    SDL_JoystickDetachVirtual(number);
    hear();
    Input::Reset();
}

TEST(Window, WhoeverPressesAButtonPlaysWithThatGamepad)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // the window never has the focus
    const auto hear = [&]
    {
        WindowEvent event;
        while (window->NextEvent(event))
            ;
        Input::NextFrame();
    };
    const auto plugIn = [&]
    {
        SDL_Joystick* const pad = SDL_JoystickOpen(SDL_JoystickAttachVirtual(
            SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 0));
        hear();
        return pad;
    };
    const auto unplug = [&](SDL_Joystick* pad)
    {
        const SDL_JoystickID gone = SDL_JoystickInstanceID(pad);
        for (int i = 0; i < SDL_NumJoysticks(); ++i)
            if (SDL_JoystickGetDeviceInstanceID(i) == gone)
                SDL_JoystickDetachVirtual(i);
        SDL_JoystickClose(pad);
        hear();
    };
    const auto press = [&](SDL_Joystick* pad, bool down)
    {
        SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, down);
        hear();
    };
    const auto push = [&](SDL_Joystick* pad, int way)
    {
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, Sint16(way));
        hear();
        return Input::GetAxis(Axis::Horizontal);
    };

    EXPECT_EQ(Input::LastUsed(), Device::Keyboard);
    SDL_Joystick *const one = plugIn(), *const other = plugIn();
    EXPECT_EQ(Input::LastUsed(), Device::Gamepad) << "nobody has touched a key yet";
    EXPECT_EQ(push(one, 32767), 1);
    EXPECT_EQ(push(other, -32768), 1) << "it lies on the table";
    press(other, true);
    EXPECT_TRUE(Input::IsHeld(Input::PadButton(0)));
    EXPECT_EQ(Input::GetAxis(Axis::Horizontal), -1) << "a stick that is held tells nothing new";

    Input::SetKey(Key::Left, true);
    unplug(one);
    EXPECT_FALSE(Input::IsPadLost());
    press(other, false);
    press(other, true);
    unplug(other);
    hear();
    EXPECT_TRUE(Input::IsPadLost()) << "until he touches something else";
    EXPECT_FALSE(Input::IsHeld(Input::PadButton(0)));
    EXPECT_EQ(Input::LastUsed(), Device::Keyboard);

    SDL_Joystick* const third = plugIn();
    EXPECT_EQ(push(third, 32767), 1);
    Input::SetKey(Key::Up, true);
    unplug(third);
    EXPECT_EQ(Input::GetAxis(Axis::Horizontal), 0);
    EXPECT_TRUE(Input::IsHeld(Key::Up)) << "it went to sleep while he drives with keys";
    EXPECT_FALSE(Input::IsPadLost());
    Input::Reset();
}

TEST(Window, KeysCountByTheirPlace)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    for (const auto& [place, letter, key] : {std::tuple(SDL_SCANCODE_A, SDLK_q, Key::A),
                                             {SDL_SCANCODE_1, SDLK_AMPERSAND, Key::Digit1},
                                             {SDL_SCANCODE_KP_3, SDLK_KP_3, Key::Digit3}})
    {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym = {.scancode = place, .sym = letter};
        SDL_PushEvent(&event);
        for (WindowEvent told; window->NextEvent(told);)
            ;
        Input::NextFrame();
        EXPECT_TRUE(Input::IsHeld(key)) << SDL_GetScancodeName(place);
    }
    Input::Reset();
}

// Where the desktop has a screen keyboard, no letter comes unless somebody has asked for it.
TEST(Window, AsksForLettersWhileSomebodyTypes)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    Object& field = NewObject("Field");
    field.Add<TextInput>();
    const auto asks = [&]
    {
        window->Swap();
        return SDL_IsTextInputActive() == SDL_TRUE;
    };
    EXPECT_FALSE(asks());
    field.Get<TextInput>()->StartTyping();
    EXPECT_TRUE(asks());
    field.SetActive(false);
    EXPECT_FALSE(asks());
    World::Reset();
}
