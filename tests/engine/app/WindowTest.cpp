#include "engine/app/Window.h"
#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/interface/Widgets.h"
#include <GLES3/gl3.h>
#include <gtest/gtest.h>
#include <SDL.h>

TEST(Window, RendersWithoutADisplay)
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

TEST(Window, ReportsResumedOnlyAfterPaused)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    const auto eventsAfter = [&](SDL_WindowEventID what)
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
    eventsAfter(SDL_WINDOWEVENT_SHOWN); // also discards the events from opening the window
    EXPECT_TRUE(eventsAfter(SDL_WINDOWEVENT_RESTORED).empty())
        << "also sent when the window leaves full screen, which must not pause a round";
    EXPECT_EQ(eventsAfter(SDL_WINDOWEVENT_MINIMIZED), std::vector{WindowEvent::Paused});
    EXPECT_EQ(eventsAfter(SDL_WINDOWEVENT_RESTORED), std::vector{WindowEvent::Resumed});
}

TEST(Window, SwapIntervalFollowsTheTargetFrameRate)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false}); // counts as a 60 Hz display
    ASSERT_TRUE(window);
    unsetenv("WAYLAND_DISPLAY");
    for (const int wanted : {30, 60})
    {
        Screen::targetFrameRate = wanted;
        EXPECT_LT(window->ShortestFrame(), 1. / wanted)
            << "waiting for the whole interval would miss a refresh now and then";
        EXPECT_EQ(SDL_GL_GetSwapInterval(), 60 / wanted);
    }
    setenv("WAYLAND_DISPLAY", "wayland-0", 1); // on Wayland, swap intervals above 1 take far too long
    Screen::targetFrameRate = 30;
    EXPECT_DOUBLE_EQ(window->ShortestFrame(), 1. / 30);
    EXPECT_EQ(SDL_GL_GetSwapInterval(), 1);
    unsetenv("WAYLAND_DISPLAY");
    Screen::targetFrameRate = 60;
}

TEST(Window, PreventsSleepOnlyWhileTheWindowHasFocus)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    Screen::neverSleeps = true;
    for (const bool hasFocus :
         {false, true, false}) // starts with false: the player may switch to another window while the game loads
    {
        Screen::hasFocus = hasFocus;
        for (WindowEvent event; window->NextEvent(event);)
            ;
        EXPECT_EQ(SDL_IsScreenSaverEnabled(), hasFocus ? SDL_FALSE : SDL_TRUE);
    }
    Screen::neverSleeps = false, Screen::hasFocus = true;
}

TEST(Window, GamepadTriggersActAsAxesAndButtons)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // the window never has the focus
    const int number = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                 SDL_CONTROLLER_BUTTON_MAX, 0);
    ASSERT_GE(number, 0) << SDL_GetError();
    const auto processEvents = [&]
    {
        WindowEvent event;
        while (window->NextEvent(event))
            ;
        Input::NextFrame();
    };
    processEvents();
    SDL_Joystick* const pad = SDL_JoystickOpen(number);
    const auto pull = [&](SDL_GameControllerAxis trigger, int way)
    {
        SDL_JoystickSetVirtualAxis(pad, trigger, Sint16(way));
        processEvents();
    };
    pull(SDL_CONTROLLER_AXIS_TRIGGERLEFT, -30000); // virtual triggers range from -32768 to 32767
    EXPECT_FALSE(Input::IsHeld(Input::PadButton(14))) << "worn triggers don't return all the way";
    pull(SDL_CONTROLLER_AXIS_TRIGGERLEFT, 2000);
    EXPECT_NEAR(Input::GetAxis(Axis::Brake), 0, 0.1f);
    EXPECT_TRUE(Input::IsHeld(Input::PadButton(14))) << "gentle braking counts as a press";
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
    processEvents();
    Input::Reset();
}

TEST(Window, PressingAButtonSelectsTheActiveGamepad)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // the window never has the focus
    const auto processEvents = [&]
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
        processEvents();
        return pad;
    };
    const auto unplug = [&](SDL_Joystick* pad)
    {
        const SDL_JoystickID gone = SDL_JoystickInstanceID(pad);
        for (int i = 0; i < SDL_NumJoysticks(); ++i)
            if (SDL_JoystickGetDeviceInstanceID(i) == gone)
                SDL_JoystickDetachVirtual(i);
        SDL_JoystickClose(pad);
        processEvents();
    };
    const auto press = [&](SDL_Joystick* pad, bool down)
    {
        SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, down);
        processEvents();
    };
    const auto push = [&](SDL_Joystick* pad, int way)
    {
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, Sint16(way));
        processEvents();
        return Input::GetAxis(Axis::Horizontal);
    };

    EXPECT_EQ(Input::LastUsed(), Device::Keyboard);
    SDL_Joystick *const one = plugIn(), *const other = plugIn();
    EXPECT_EQ(Input::LastUsed(), Device::Gamepad) << "no key has been pressed yet";
    EXPECT_EQ(push(one, 32767), 1);
    EXPECT_EQ(push(other, -32768), 1) << "the stick of another gamepad is ignored until one of its buttons is pressed";
    press(other, true);
    EXPECT_TRUE(Input::IsHeld(Input::PadButton(0)));
    EXPECT_EQ(Input::GetAxis(Axis::Horizontal), -1)
        << "a stick that is held sends no new event, so its position must be read";

    Input::SetKey(Key::Left, true);
    unplug(one);
    EXPECT_FALSE(Input::IsPadLost());
    press(other, false);
    press(other, true);
    unplug(other);
    processEvents();
    EXPECT_TRUE(Input::IsPadLost()) << "until the player uses another device";
    EXPECT_FALSE(Input::IsHeld(Input::PadButton(0)));
    EXPECT_EQ(Input::LastUsed(), Device::Keyboard);

    SDL_Joystick* const third = plugIn();
    EXPECT_EQ(push(third, 32767), 1);
    Input::SetKey(Key::Up, true);
    unplug(third);
    EXPECT_EQ(Input::GetAxis(Axis::Horizontal), 0);
    EXPECT_TRUE(Input::IsHeld(Key::Up)) << "a gamepad that goes to sleep must not interrupt keyboard input";
    EXPECT_FALSE(Input::IsPadLost());

    SDL_Joystick *const idle = plugIn(), *const active = plugIn();
    press(active, true);
    unplug(active);
    SDL_Joystick* const returned = plugIn();
    EXPECT_EQ(push(returned, 32767), 1) << "no button is needed after changing the batteries";
    unplug(returned), unplug(idle);
    Input::Reset();
}

TEST(Window, KeysAreIdentifiedByTheirPhysicalPosition)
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
        for (WindowEvent next; window->NextEvent(next);)
            ;
        Input::NextFrame();
        EXPECT_TRUE(Input::IsHeld(key)) << SDL_GetScancodeName(place);
    }
    Input::Reset();
}

TEST(Window, AltEnterTogglesFullScreenAndPressesNoButton)
{
    const auto window = Window::Open({.width = 320, .height = 200, .shown = false});
    ASSERT_TRUE(window);
    const auto press = [&](SDL_Keymod modifiers)
    {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym = {.scancode = SDL_SCANCODE_RETURN, .sym = SDLK_RETURN, .mod = Uint16(modifiers)};
        SDL_PushEvent(&event);
        for (WindowEvent next; window->NextEvent(next);)
            ;
        Input::NextFrame();
        return Input::WentDown(Key::Enter);
    };
    for (const bool isFullScreen : {true, false})
    {
        EXPECT_FALSE(press(KMOD_LALT));
        EXPECT_EQ(window->Now().fullScreen, isFullScreen);
    }
    EXPECT_TRUE(press(KMOD_NONE));
    EXPECT_FALSE(window->Now().fullScreen);
    Input::Reset();
}

// Desktops with an on-screen keyboard send text only after it has been requested.
TEST(Window, RequestsTextInputWhileATextFieldIsActive)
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
