#include "app/LaunchOptions.h"
#include "devtools/QuickStart.h"
#include "engine/app/Application.h"
#include "engine/app/CommandLine.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/storage/FolderFix.h"
#include "engine/storage/FolderLock.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "flow/GameCacher.h"
#include "profile/Library.h"
#include "ui/ModalWindows.h"
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <pwd.h>
#include <unistd.h>

// Noon on a Monday, in milliseconds since 1970. Daily events depend on the date.
static constexpr std::int64_t HeadlessCalendar = 1'767'614'400'000;

// The default data folder. Ignores a relative XDG_DATA_HOME, because that would depend on the working directory.
static std::string PlayersFolder()
{
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && *data == '/')
        return Join(data, "/dromvex");
    std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    if (const passwd* player = home.empty() ? getpwuid(getuid()) : nullptr)
        home = player->pw_dir;
    return Join(home.empty() ? "." : home, "/.local/share/dromvex");
}

static void PrintInfo(LogLevel level, std::string_view line)
{
    if (level == LogLevel::Info)
        std::printf("%.*s\n", int(line.size()), line.data());
}

// The game can't start without the catalogue. Errors in its tables have already been logged.
static bool HasCatalogue()
{
    try
    {
        return !Library::instance().shop_Cars.empty();
    }
    catch (const std::exception&)
    {
        LogError("the game cannot start without tables/catalogue.json and loot.json");
        return false;
    }
}

// Uses the system's language until the player chooses one. Otherwise, players might not understand the settings.
static void SpeakTheSystemsLanguage()
{
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* locale = std::getenv(variable); locale && *locale)
            return Texts::SetLanguage(Texts::Spoken(locale));
}

// Shows how to fix a data folder that isn't accessible. The game doesn't start in that case, because a new profile
// could overwrite the old one.
static int ShowFolderLocked(const std::string& folder, const std::string& fix, const RunSettings& run)
{
    // Reads the settings from a copy, to leave the player's files untouched.
    Files::SetPrivateFolder("");
    if (const auto settings = Files::Read(folder + "/preferences.json"))
        Files::Write(Files::Private("preferences.json"), *settings);
    Preferences::Load();
    GameCacher::ApplyLanguage();

    const std::string &title = Texts::Get("ID_ui_locked", "ui"), &text = Texts::Get("ID_ui_locked_desc", "ui");
    std::fprintf(stderr, "%s. %s %s\n", title.c_str(), text.c_str(), fix.c_str());
    if (!run.headless)
    {
        LoadTemplates();
        World::Load("Locked");
        ModalWindows::Message(title, text + "\n<b>" + fix + "</b>", Application::Quit);
        Application::Run(run);
    }
    return 1;
}

struct Options
{
    RunSettings run;
    std::string scene, dataFolder;
    int seed = -1;
    bool help = false, log = false;
    std::string Read(std::span<const char* const> arguments); // returns an error message, or an empty string
};

std::string Options::Read(std::span<const char* const> arguments)
{
    std::string size;
    CommandLine line;
    line.Add("--help", &help);
    line.Add("--log", &log);
    line.Add("--scene", &scene);
    line.Add("--size", &size);
    line.Add("--data-dir", &dataFolder);
    line.Add("--tutorials-done", &launchOptions.tutorialsDone);
    line.Add("--server", &launchOptions.server);
    line.Add("--online", &launchOptions.online);
    line.Add("--ignore-focus", &run.ignoreFocus);
    line.Add("--headless", &run.headless);
    line.Add("--seconds", &run.seconds);
    line.Add("--seed", &seed);
    line.Add("--picture", &run.picture);
    line.Add("--cars", &launchOptions.cars);
    line.Add("--drive", &launchOptions.drive);
    line.Add("--fight", &launchOptions.fight);
    if (const std::string wrong = line.Read(arguments); !wrong.empty())
        return wrong;
    char rest = 0;
    if (!size.empty() && (std::sscanf(size.c_str(), "%dx%d%c", &run.width, &run.height, &rest) != 2 || run.width < 64 ||
                          run.height < 64 || run.width > 8192 || run.height > 8192))
        return Join("--size needs two numbers like 1280x720, not ", size);
    run.fixedSize = !size.empty();
    if (run.headless && run.seconds <= 0)
        run.seconds = 60;
    const bool isTest = launchOptions.drive || launchOptions.fight || launchOptions.cars > 1;
    if (scene.empty())
        scene = !launchOptions.online.empty() ? "drOMvex_test_empty" : isTest ? "TestTrack" : "scene_Logo";
    launchOptions.tutorialsDone |= launchOptions.drive; // the computer drives, so there is no player to teach
    return {};
}

// Seeds the random numbers, and makes headless runs reproducible.
static void SetChance(const Options& asked)
{
    if (asked.run.headless)
    {
        Clock::SetCalendar(HeadlessCalendar);
        Dice::Seed(std::uint64_t(std::max(asked.seed, 1)));
    }
    else
        Dice::Seed(asked.seed >= 0 ? std::uint64_t(asked.seed)
                                   : std::uint64_t(std::chrono::system_clock::now().time_since_epoch().count()));
}

int main(int count, char** arguments)
{
    Options asked;
    if (const std::string wrong = asked.Read({arguments + 1, std::size_t(count - 1)}); !wrong.empty())
    {
        std::fprintf(stderr, "%s; see --help\n", wrong.c_str());
        return 2;
    }
    if (asked.help)
    {
        std::fputs(ReadData("help.txt").value_or("").c_str(), stdout);
        return 0;
    }
    if (asked.log)
        SetLogSink(PrintInfo);
    SetChance(asked);
    if (!asked.run.headless) // headless runs don't depend on the system
        SpeakTheSystemsLanguage();

    const std::string folder = asked.run.headless || !asked.dataFolder.empty() ? asked.dataFolder : PlayersFolder();
    if (const std::string fix = folder.empty() ? "" : FindFolderFix(folder); !fix.empty())
        return ShowFolderLocked(folder, fix, asked.run);
    if (!LockFolder(folder))
    {
        std::fprintf(stderr,
                     "The game is already running with the profile in %s. To start another one, use --data-dir DIR\n",
                     folder.c_str());
        return 1;
    }
    Files::SetPrivateFolder(folder);
    Preferences::Load();

    LoadTemplates(); // all at once, to find errors now and to avoid delays later
    if (!HasCatalogue())
        return 1;
    if (!QuickStart::Knows(asked.scene))
    {
        std::fprintf(stderr, "There is no scene %s. data/scenes/README.md lists all scenes.\n", asked.scene.c_str());
        return 1;
    }
    QuickStart::Begin(asked.scene);
    const int code = Application::Run(asked.run);
    Preferences::Save();
    return code;
}
