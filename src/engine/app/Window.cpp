#include "engine/app/Window.h"

#include "engine/app/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Glyphs.h"
#include "engine/interface/Widgets.h"
#include <cstdlib>
#include <SDL.h>

struct Window::Parts
{
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::vector<SDL_GameController*> pads;
    SDL_JoystickID usedPad = -1; // other gamepads are ignored until one of their buttons or triggers is pressed
    std::array<SDL_FingerID, 10> fingers{}; // SDL's finger id + 1, by our finger number; 0 if free
    bool ignoreFocus = false, isMinimised = false;
    int refreshes = 1; // display refreshes that Swap waits for
    Settings form;     // last known state

    ~Parts()
    {
        for (SDL_GameController* pad : pads)
            SDL_GameControllerClose(pad);
        if (context)
            SDL_GL_DeleteContext(context);
        if (window)
            SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER);
    }

    bool Read(const SDL_Event& event, WindowEvent& told);
    bool ReadWindow(const SDL_WindowEvent& event, WindowEvent& told);
    void ReadFinger(const SDL_TouchFingerEvent& event);
    void AddPad(int device);
    void RemovePad(SDL_JoystickID pad);
    void UsePad(SDL_JoystickID pad);
    bool IsUsed(SDL_JoystickID pad, bool isPressed);
    void Measure();
    void ReadForm();
    void ShowIcon();
    void ChangeFullScreen();
};

// --- opening

static constexpr const char* name = "Dromvex";

static bool HasDisplay()
{
    return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY") || std::getenv("SDL_VIDEODRIVER");
}

// Centres the window between the desktop's panels. Unless the size is fixed, leaves room for a title bar both above and
// below, because desktops disagree on whether a position means the title bar or the content under it.
static SDL_Rect PlaceOnDesktop(const Window::Settings& settings)
{
    constexpr int title = 32;
    SDL_Rect room;
    const auto isThere = [&](int monitor) { return SDL_GetDisplayUsableBounds(monitor, &room) == 0; };
    if (!settings.shown || !(isThere(settings.monitor) || isThere(0)))
        return {int(SDL_WINDOWPOS_CENTERED), int(SDL_WINDOWPOS_CENTERED), settings.width, settings.height};
    const int high = std::min(settings.height, room.h - (settings.fixedSize ? 0 : 2 * title)),
              wide = std::min(settings.width, room.w);
    return {room.x + (room.w - wide) / 2, room.y + (room.h - high) / 2, wide, high};
}

// Reads the letters printed on the player's keyboard. Non-Latin keyboards usually have the letters of the US layout as
// well, so use those.
static void ReadLetters()
{
    const auto own = [](int place) { return SDL_GetKeyFromScancode(SDL_Scancode(SDL_SCANCODE_A + place)); };
    const auto isKnown = [](SDL_Keycode letter) { return letter > ' ' && letter < 0x7F; };
    for (int i = 0; i < 26; ++i)
        Input::letters[std::size_t(i)] = char(isKnown(own(0)) && isKnown(own(i)) ? std::toupper(own(i)) : 'A' + i);
}

std::unique_ptr<Window> Window::Open(const Settings& settings, std::string* why)
{
    const auto fail = [&](std::string_view reason)
    {
        if (why)
            *why = reason;
        return nullptr;
    };
    if (settings.shown && !HasDisplay())
        return fail("there is no display");
    // SIGINT and SIGTERM close a visible window, so that everything is saved.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, settings.shown ? "0" : "1");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0"); // report each input only once
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    // A click that brings the window to the front also presses the button below it.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    // Otherwise F11 captures the hidden cursor, and can crash.
    SDL_SetHint(SDL_HINT_VIDEO_WAYLAND_EMULATE_MOUSE_WARP, "0");
    // Players can choose another driver. Without this list, SDL might fall back to one that shows nothing.
    if (settings.shown)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");
    else
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_APP_NAME, name);
    // Desktops find the installed .desktop file, and with it the icon, by these names.
    setenv("SDL_VIDEO_X11_WMCLASS", name, 0);
    setenv("SDL_VIDEO_WAYLAND_WMCLASS", name, 0);
    auto parts = std::make_unique<Parts>();
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return fail(Join("the display does not answer: ", SDL_GetError()));
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER); // optional

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24); // the default is 16 bits and no stencil
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    parts->form = settings;
    const SDL_Rect place = PlaceOnDesktop(settings);
    const Uint32 filling = Uint32(settings.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) |
                           // With both flags, F11 returns to a maximised window.
                           Uint32(settings.isMaximised ? SDL_WINDOW_MAXIMIZED : 0);
    parts->window = SDL_CreateWindow(name, place.x, place.y, place.w, place.h,
                                     SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | filling);
    if (!parts->window)
        return fail(SDL_GetError());
    parts->context = SDL_GL_CreateContext(parts->window);
    if (!parts->context)
        return fail(Join("there is no OpenGL ES 3.0: ", SDL_GetError()));
    SDL_GL_SetSwapInterval(parts->refreshes);
    parts->ignoreFocus = settings.ignoreFocus;
    if (settings.shown)
        parts->ShowIcon();
    parts->Measure();
    ReadLetters();
    return std::unique_ptr<Window>(new Window(std::move(parts)));
}

Window::Window(std::unique_ptr<Parts> made) : parts(std::move(made)) {}
Window::~Window() = default;

void Window::Parts::Measure()
{
    SDL_GL_GetDrawableSize(window, &Screen::width, &Screen::height);
}

// Sets one large icon, which the desktop scales down for the title bar, task list and switcher.
void Window::Parts::ShowIcon()
{
    constexpr int side = 256;
    const Glyphs& glyphs = Glyphs::Instance();
    const IconShape* icon = glyphs.FindIcon("game");
    if (!icon)
        return;
    std::vector<Color> drawn(std::size_t(side) * side, icon->first.WithAlpha(0));
    for (std::size_t layer = 0; layer < icon->layers.size(); ++layer)
    {
        const Color& color = icon->layers[layer].tone == Tone::First ? icon->first : icon->second;
        const std::vector<std::uint8_t> covered = glyphs.DrawIcon(*icon, int(layer), side);
        for (std::size_t i = 0; i < covered.size(); ++i)
            drawn[i] = Lerp(drawn[i], color, float(covered[i]) / 255);
    }
    std::vector<std::uint8_t> texels;
    for (const Color& color : drawn)
        for (const float part : {color.r, color.g, color.b, color.a})
            texels.push_back(std::uint8_t(std::lround(part * 255)));
    SDL_Surface* const surface =
        SDL_CreateRGBSurfaceWithFormatFrom(texels.data(), side, side, 32, side * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void Window::Parts::ReadForm()
{
    form.monitor = SDL_GetWindowDisplayIndex(window);
    form.fullScreen = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
    if (!form.fullScreen && !form.isMaximised)
        SDL_GetWindowSize(window, &form.width, &form.height);
}

Window::Settings Window::Now() const
{
    parts->ReadForm();
    return parts->form;
}

void Window::Parts::ChangeFullScreen()
{
    ReadForm();
    SDL_SetWindowFullscreen(window, form.fullScreen ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    if (form.fullScreen && form.isMaximised)
        SDL_MaximizeWindow(window);
}

bool Window::IsMinimised() const
{
    return parts->isMinimised;
}

void Window::Swap()
{
    // Text input is only on while a text field is active. It also shows the desktop's on-screen keyboard, if any.
    if (TextInput::IsAnyTyping() != bool(SDL_IsTextInputActive()))
        TextInput::IsAnyTyping() ? SDL_StartTextInput() : SDL_StopTextInput();
    SDL_GL_SwapWindow(parts->window);
    // Update this in every frame: SDL forgets whether a minimised window was maximised, and some desktops forget it for
    // a full-screen one.
    if (const Uint32 flags = SDL_GetWindowFlags(parts->window); !(flags & SDL_WINDOW_FULLSCREEN))
        parts->form.isMaximised = flags & SDL_WINDOW_MAXIMIZED;
}

double Window::ShortestFrame()
{
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(parts->window)), &mode);
    const int display = mode.refresh_rate > 0 ? mode.refresh_rate : 60;
    // Every frame must last the same number of refreshes, or motion stutters: at 144 Hz, that is two per frame. The
    // refresh rate is rounded down (119 Hz can be 119.9 Hz), so add 1.
    const int refreshes = std::max(1, (display + 1) / std::max(1, Screen::targetFrameRate));
    // Let the display count the refreshes: 144 Hz can be 143.9 Hz, and a timer would soon miss some. Not with X on a
    // Wayland desktop, though. There, each refresh after the first takes 17 ms, which means 19 FPS on a 240 Hz display.
    const int counted = std::getenv("WAYLAND_DISPLAY") ? 1 : refreshes;
    if (std::exchange(parts->refreshes, counted) != counted)
        SDL_GL_SetSwapInterval(counted);
    // If Swap sets the pace, the timer must end before the refresh that Swap waits for. With one refresh per frame, it
    // needs a larger margin. Otherwise (1), the timer sets the pace.
    const double share = counted > 1 ? 0.99 : refreshes > 1 || parts->isMinimised ? 1 : 0.7;
    return share * refreshes / display;
}

// --- events

static Key KeyOf(SDL_Scancode code)
{
    if (code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_Z)
        return Key(int(Key::A) + code - SDL_SCANCODE_A);
    if (code >= SDL_SCANCODE_1 && code <= SDL_SCANCODE_9)
        return Key(int(Key::Digit1) + code - SDL_SCANCODE_1);
    if (code >= SDL_SCANCODE_KP_1 && code <= SDL_SCANCODE_KP_9) // for the right hand while the left one steers
        return Key(int(Key::Digit1) + code - SDL_SCANCODE_KP_1);
    if (code >= SDL_SCANCODE_F1 && code <= SDL_SCANCODE_F12)
        return Key(int(Key::F1) + code - SDL_SCANCODE_F1);
    static constexpr std::pair<SDL_Scancode, Key> others[] = {
        {SDL_SCANCODE_0, Key::Digit0},
        {SDL_SCANCODE_LEFT, Key::Left},
        {SDL_SCANCODE_RIGHT, Key::Right},
        {SDL_SCANCODE_UP, Key::Up},
        {SDL_SCANCODE_DOWN, Key::Down},
        {SDL_SCANCODE_SPACE, Key::Space},
        {SDL_SCANCODE_ESCAPE, Key::Escape},
        {SDL_SCANCODE_AC_BACK, Key::Escape}, // back button of phones
        {SDL_SCANCODE_RETURN, Key::Enter},
        {SDL_SCANCODE_KP_ENTER, Key::Enter},
        {SDL_SCANCODE_BACKSPACE, Key::Backspace},
        {SDL_SCANCODE_DELETE, Key::Delete},
        {SDL_SCANCODE_HOME, Key::Home},
        {SDL_SCANCODE_END, Key::End},
        {SDL_SCANCODE_TAB, Key::Tab},
    };
    for (const auto& [scancode, key] : others)
        if (scancode == code)
            return key;
    return Key::None;
}

static bool TogglesFullScreen(const SDL_Keysym& key)
{
    return key.scancode == SDL_SCANCODE_F11 || (KeyOf(key.scancode) == Key::Enter && key.mod & KMOD_ALT);
}

// The game numbers gamepad buttons in its own way. 13 and 14 are the triggers, see Trigger.
static Key KeyOf(SDL_GameControllerButton button)
{
    static constexpr std::pair<SDL_GameControllerButton, int> numbers[] = {
        {SDL_CONTROLLER_BUTTON_A, 0},
        {SDL_CONTROLLER_BUTTON_B, 1},
        {SDL_CONTROLLER_BUTTON_X, 2},
        {SDL_CONTROLLER_BUTTON_Y, 3},
        {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, 4},
        {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, 5},
        {SDL_CONTROLLER_BUTTON_BACK, 6},
        {SDL_CONTROLLER_BUTTON_START, 7},
        {SDL_CONTROLLER_BUTTON_LEFTSTICK, 8},
        {SDL_CONTROLLER_BUTTON_RIGHTSTICK, 9},
        {SDL_CONTROLLER_BUTTON_GUIDE, 10},
        {SDL_CONTROLLER_BUTTON_DPAD_UP, 11},
        {SDL_CONTROLLER_BUTTON_DPAD_DOWN, 12},
        {SDL_CONTROLLER_BUTTON_DPAD_LEFT, 15},
        {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, 16},
    };
    for (const auto& [known, number] : numbers)
        if (known == button)
            return Input::PadButton(number);
    return Key::None;
}

static constexpr float pulled = 0.3f; // fraction of a trigger's travel from which it also counts as a pressed button

static void Trigger(Axis axis, int button, float way)
{
    Input::SetAxis(axis, way * 2 - 1);
    Input::SetKey(Input::PadButton(button), way > pulled);
}

static void ReadAxis(int axis, int way)
{
    const float value = float(way) / 32767;
    if (axis == SDL_CONTROLLER_AXIS_LEFTX)
        Input::SetAxis(Axis::Horizontal, value);
    else if (axis == SDL_CONTROLLER_AXIS_LEFTY)
        Input::SetAxis(Axis::Vertical, -value);
    else if (axis == SDL_CONTROLLER_AXIS_TRIGGERRIGHT)
        Trigger(Axis::Gas, 13, value);
    else if (axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT)
        Trigger(Axis::Brake, 14, value);
}

static SDL_JoystickID NumberOf(SDL_GameController* pad)
{
    return SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad));
}

void Window::Parts::AddPad(int device)
{
    SDL_GameController* const pad = SDL_GameControllerOpen(device);
    if (!pad)
        return;
    pads.push_back(pad);
    if (pads.size() == 1 || Input::IsPadLost()) // the player's gamepad is probably back
        UsePad(NumberOf(pad));
    Input::SetPad(true);
}

void Window::Parts::RemovePad(SDL_JoystickID number)
{
    const auto gone = std::ranges::find(pads, number, NumberOf);
    if (gone == pads.end())
        return;
    SDL_GameControllerClose(*gone);
    pads.erase(gone);
    if (number != usedPad)
        return;
    Input::SetPad(false); // no ReleaseAll: SDL has already released the buttons
    UsePad(pads.empty() ? -1 : NumberOf(pads.front()));
    Input::SetPad(!pads.empty());
}

void Window::Parts::UsePad(SDL_JoystickID pad)
{
    usedPad = pad;
    SDL_GameController* const used = SDL_GameControllerFromInstanceID(pad);
    const SDL_GameControllerType type = SDL_GameControllerGetType(used);
    Input::hasPadSigns =
        type == SDL_CONTROLLER_TYPE_PS3 || type == SDL_CONTROLLER_TYPE_PS4 || type == SDL_CONTROLLER_TYPE_PS5;
    // The stick might already be held.
    for (const SDL_GameControllerAxis axis : {SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY})
        ReadAxis(axis, SDL_GameControllerGetAxis(used, axis));
}

// Only one gamepad is used at a time, because the sticks of the others are never perfectly still.
bool Window::Parts::IsUsed(SDL_JoystickID pad, bool isPressed)
{
    if (pad != usedPad && isPressed)
    {
        Input::ReleaseAll(); // releases buttons held on the previous gamepad
        UsePad(pad);
    }
    return pad == usedPad;
}

void Window::Parts::ReadFinger(const SDL_TouchFingerEvent& event)
{
    const SDL_FingerID wanted = event.fingerId + 1; // 0 marks a free slot
    auto place = std::find(fingers.begin(), fingers.end(), wanted);
    if (place == fingers.end() && event.type == SDL_FINGERDOWN)
        place = std::find(fingers.begin(), fingers.end(), 0);
    if (place == fingers.end())
        return;
    *place = event.type == SDL_FINGERUP ? 0 : wanted;
    const int finger = int(place - fingers.begin());
    const Vector2 position(event.x * float(Screen::width), (1 - event.y) * float(Screen::height));
    if (event.type == SDL_FINGERDOWN)
        Input::TouchDown(finger, position);
    else if (event.type == SDL_FINGERMOTION)
        Input::TouchMove(finger, position);
    else
        Input::TouchUp(finger);
}

bool Window::Parts::ReadWindow(const SDL_WindowEvent& event, WindowEvent& told)
{
    switch (event.event)
    {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        Measure();
        return false;
    case SDL_WINDOWEVENT_MINIMIZED:
        isMinimised = true;
        told = WindowEvent::Paused;
        return !ignoreFocus;
    case SDL_WINDOWEVENT_RESTORED: // also sent when a window that wasn't minimised leaves full screen
        told = WindowEvent::Resumed;
        if (isMinimised && form.isMaximised && !(SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN))
            SDL_MaximizeWindow(window); // the desktop restores it maximised, but SDL doesn't know that
        return std::exchange(isMinimised, false) && !ignoreFocus;
    case SDL_WINDOWEVENT_LEAVE:
        if (!SDL_GetMouseState(nullptr, nullptr)) // with a button held, dragging continues outside
            Input::TouchMove(MouseFinger, Input::Nowhere);
        return false;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        told = WindowEvent::Focus;
        return !ignoreFocus;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        Input::ReleaseAll();
        told = WindowEvent::Unfocus;
        return !ignoreFocus;
    default:
        return false;
    }
}

bool Window::Parts::Read(const SDL_Event& event, WindowEvent& told)
{
    // SDL counts in window units from the top, the game in pixels from the bottom.
    const auto mouse = [this](int x, int y)
    {
        int width = 1, height = 1;
        SDL_GetWindowSize(window, &width, &height);
        return Vector2(float(x * Screen::width) / float(width), float((height - y) * Screen::height) / float(height));
    };
    switch (event.type)
    {
    case SDL_QUIT:
        told = WindowEvent::Quit;
        return true;
    case SDL_APP_WILLENTERBACKGROUND:
        told = WindowEvent::Paused;
        return true;
    case SDL_APP_DIDENTERFOREGROUND:
        told = WindowEvent::Resumed;
        return true;
    case SDL_WINDOWEVENT:
        return ReadWindow(event.window, told);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        SDL_ShowCursor(SDL_DISABLE); // the cursor would cover the road; moving the mouse shows it again
        if (event.type == SDL_KEYDOWN && TogglesFullScreen(event.key.keysym))
        {
            if (!event.key.repeat)
                ChangeFullScreen();
            return false;
        }
        Input::SetKey(KeyOf(event.key.keysym.scancode), event.type == SDL_KEYDOWN);
        return false;
    case SDL_KEYMAPCHANGED:
        ReadLetters();
        return false;
    case SDL_TEXTINPUT:
        Input::Type(event.text.text);
        return false;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        ReadFinger(event.tfinger);
        return false;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT)
            Input::TouchDown(MouseFinger, mouse(event.button.x, event.button.y));
        return false;
    case SDL_MOUSEMOTION:
        SDL_ShowCursor(SDL_ENABLE);
        Input::TouchMove(MouseFinger, mouse(event.motion.x, event.motion.y));
        return false;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            Input::TouchUp(MouseFinger);
        return false;
    case SDL_MOUSEWHEEL:
        Input::TurnWheel(mouse(event.wheel.mouseX, event.wheel.mouseY), {event.wheel.preciseX, event.wheel.preciseY});
        return false;
    case SDL_CONTROLLERDEVICEADDED:
        AddPad(event.cdevice.which);
        return false;
    case SDL_CONTROLLERDEVICEREMOVED:
        RemovePad(event.cdevice.which);
        return false;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        if (!IsUsed(event.cbutton.which, event.type == SDL_CONTROLLERBUTTONDOWN))
            return false;
        SDL_ShowCursor(SDL_DISABLE);
        Input::SetKey(KeyOf(SDL_GameControllerButton(event.cbutton.button)), event.type == SDL_CONTROLLERBUTTONDOWN);
        return false;
    case SDL_CONTROLLERAXISMOTION:
        if (IsUsed(event.caxis.which,
                   event.caxis.axis >= SDL_CONTROLLER_AXIS_TRIGGERLEFT && event.caxis.value > pulled * 32767))
            ReadAxis(event.caxis.axis, event.caxis.value);
        return false;
    default:
        return false;
    }
}

bool Window::NextEvent(WindowEvent& event)
{
    SDL_Event news;
    while (SDL_PollEvent(&news))
        if (parts->Read(news, event))
            return true;
    // Only while the window has focus: a player who has switched to another program might leave the computer, and a
    // laptop should then suspend before its battery is empty.
    if (const bool staysAwake = Screen::neverSleeps && Screen::hasFocus; staysAwake == bool(SDL_IsScreenSaverEnabled()))
        staysAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    return false;
}
