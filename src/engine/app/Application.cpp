#include "engine/app/Application.h"

#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Gl.h"
#include "engine/drawing/Scenery.h"
#include "engine/sound/Mixer.h"
#include "engine/storage/Preferences.h"
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <sys/resource.h>
#include <thread>

using Time = std::chrono::steady_clock;
static constexpr float HeadlessFrame = 1.f / 60;
static bool quit;
static std::unique_ptr<Window> window;

static double Since(Time::time_point start)
{
    return std::chrono::duration<double>(Time::now() - start).count();
}

static bool OpenWindow(Window::Settings form, const RunSettings& settings, std::string& why)
{
    form.shown = !settings.headless;
    form.fixedSize = settings.fixedSize;
    form.ignoreFocus = settings.ignoreFocus;
    window = Window::Open(form, &why);
    if (!window)
        return false;
    // If the display server quits, its client library calls exit(). The destructor of `window` would then wait forever,
    // so end the program before it runs.
    [[maybe_unused]] static const int isRegistered = std::atexit(
        []
        {
            if (window)
                std::_Exit(1);
        });
    Drawing::Start();
    return true;
}

// --- without a window

static void Report(double simulated, double took)
{
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    std::printf("simulated %.1f s in %.2f s (%.0fx), peak %ld MB\n", simulated, took, simulated / std::max(took, 1e-6),
                used.ru_maxrss / 1024);
}

static int RunHeadless(const RunSettings& settings)
{
    Screen::width = settings.width;
    Screen::height = settings.height;
    World::waitsForLoads = true;
    std::string why;
    if (!settings.picture.empty() && !OpenWindow({settings.width, settings.height}, settings, why))
        LogError("can't take a screenshot: ", why);

    const int frames = std::max(1, int(std::lround(settings.seconds / HeadlessFrame)));
    // Dust and tyre marks build up while frames are drawn. A single frame would have none.
    const int firstDrawn = frames - int(1.5f / HeadlessFrame);
    const Time::time_point start = Time::now();
    int done = 0;
    for (; done < frames && !quit; ++done)
        World::RunFrame(HeadlessFrame, window && done >= firstDrawn);
    const double took = Since(start);
    if (window)
        Drawing::TakePicture().Save(settings.picture);
    if (window && !Camera::First() && World::FindOne<Scenery>())
        LogError(settings.picture, " is black, because the scene has no Camera; maps get one from their round");
    World::NotifyQuit(); // prints the results of a round, which belong before the report
    Report(done * double(HeadlessFrame), took);
    return LoggedErrors() ? 1 : 0;
}

// --- in a window

static void Tell(WindowEvent event)
{
    switch (event)
    {
    case WindowEvent::Paused:
    case WindowEvent::Resumed:
        Mixer::Pause(event == WindowEvent::Paused);
        World::NotifyPaused(event == WindowEvent::Paused);
        break;
    case WindowEvent::Focus:
    case WindowEvent::Unfocus:
        Screen::hasFocus = event == WindowEvent::Focus;
        World::NotifyFocus(Screen::hasFocus);
        break;
    case WindowEvent::Quit:
        quit = true;
        break;
    }
}

// Total time in seconds that the machine was suspended since it started. The steady clock excludes this time.
static double Slept()
{
    std::timespec all{}, awake{};
    clock_gettime(CLOCK_BOOTTIME, &all);
    clock_gettime(CLOCK_MONOTONIC, &awake);
    return double(all.tv_sec - awake.tv_sec) + double(all.tv_nsec - awake.tv_nsec) * 1e-9;
}

// Stores the size and state of the window between sessions.
struct LastWindow
{
    static constexpr const char *Width = "windowWidth", *Height = "windowHeight", *Monitor = "windowMonitor",
                                *Maximised = "isWindowMaximised", *FullScreen = "isFullScreen";
    static Window::Settings Read(const RunSettings& settings)
    {
        Window::Settings form{settings.width, settings.height};
        if (settings.fixedSize)
            return form;
        form.width = std::clamp(Preferences::GetInt(Width, form.width), 64, 8192);
        form.height = std::clamp(Preferences::GetInt(Height, form.height), 64, 8192);
        form.monitor = Preferences::GetInt(Monitor);
        form.isMaximised = Preferences::GetInt(Maximised);
        form.fullScreen = !settings.ignoreFocus && Preferences::GetInt(FullScreen, 1);
        return form;
    }
    static void Keep(const Window::Settings& form)
    {
        Preferences::SetInt(Width, form.width);
        Preferences::SetInt(Height, form.height);
        Preferences::SetInt(Monitor, form.monitor);
        Preferences::SetInt(Maximised, form.isMaximised);
        Preferences::SetInt(FullScreen, form.fullScreen);
    }
};

void Application::PassTime(float seconds, bool draw)
{
    // Seconds per simulated frame, and in total. If the game caught up with more, players would find their car in a
    // wall.
    constexpr float longest = 0.1f, most = 0.5f;
    int frames = 1;
    if (keepsPace)
    {
        seconds = std::min(seconds, most);
        frames = std::max(1, int(std::ceil(seconds / longest)));
    }
    const float each = seconds / float(frames);
    for (int left = frames - 1; left >= 0; --left)
    {
        behind = each * float(left);
        World::RunFrame(each, draw && left == 0);
    }
}

static int RunInWindow(const RunSettings& settings)
{
    std::string why;
    if (!OpenWindow(LastWindow::Read(settings), settings, why))
    {
        std::fprintf(stderr, "Can't open a window: %s. To run without one, use --headless\n", why.c_str());
        return 1;
    }
    Drawing::hasCard = Gl::HasCard();
    if (!Mixer::Open())
        LogWarning("no sound card found; the game is silent");
    double simulated = 0;
    double slept = Slept();
    bool isWarm = false;
    Time::time_point last = Time::now();
    std::chrono::time_point<Time, std::chrono::duration<double>> turn = last; // earliest time to show the next frame
    while (!quit && (settings.seconds <= 0 || simulated < settings.seconds))
    {
        WindowEvent event;
        while (window->NextEvent(event))
            Tell(event);
        // After the machine was suspended, players might have to log in first. So act as if they had minimised the
        // window, which pauses single-player rounds.
        const double sleptBefore = std::exchange(slept, Slept());
        if (slept > sleptBefore + 1)
        {
            Drawing::Renew();
            if (!settings.ignoreFocus)
            {
                World::NotifyPaused(true);
                World::NotifyPaused(false);
            }
        }
        const double frame = Since(last);
        last = Time::now();
        simulated += frame;
        Application::PassTime(float(frame), !window->IsMinimised());
        if (!settings.picture.empty() && (quit || (settings.seconds > 0 && simulated + frame >= settings.seconds)))
            Drawing::TakePicture().Save(settings.picture);
        // Limits the frame rate where vertical sync doesn't, for example on remote desktops and while minimised.
        // The wait comes before Swap, so that frames that took longer to draw are still shown on time.
        turn = std::max(turn + std::chrono::duration<double>(window->ShortestFrame()), decltype(turn)(Time::now()));
        std::this_thread::sleep_until(turn);
        if (!window->IsMinimised())
            window->Swap();
        if (!std::exchange(isWarm, true)) // while the player looks at the first frame
        {
            Drawing::WarmUp();
            last = Time::now(); // WarmUp takes no game time
        }
    }
    World::NotifyQuit();
    if (!settings.fixedSize && !settings.ignoreFocus)
        LastWindow::Keep(window->Now());
    return 0;
}

int Application::Run(const RunSettings& settings)
{
    quit = false;
    Screen::isSizeFixed = settings.fixedSize;
    const int code = settings.headless ? RunHeadless(settings) : RunInWindow(settings);
    World::Reset();
    Mixer::Close();
    if (window)
        Drawing::Stop();
    window.reset();
    return code;
}

void Application::Quit()
{
    quit = true;
}
