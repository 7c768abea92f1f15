#include "profile/AndroidCloudSave.h"

#include "app/LocalPlatform.h"
#include "app/ProfileStatistic.h"
#include "engine/storage/Files.h"
#include <filesystem>

void AndroidCloudSave::Save(OnEnd onEnd)
{
    LogInfo("Begin Android Clud Save");
    Start(std::move(onEnd), true);
}

void AndroidCloudSave::Load(OnEnd onEnd)
{
    Start(std::move(onEnd), false);
}

void AndroidCloudSave::Start(OnEnd onEnd, bool save)
{
    AndroidCloudSave& cloud = FirstUse(instance, "AndroidCloudSave");
    cloud.running.Stop();
    cloud.onFinish = std::move(onEnd);
    cloud.isOnSave = save;
    cloud.running = cloud.StartRoutine(cloud.Run());
}

Routine AndroidCloudSave::Run()
{
    co_yield NextFrame();
    LogInfo("OpenSavedGame ", kSaveName);
    if (isServiceDown)
        LogError(">>> OnSavedGameOpened: the service is down");
    else
        LogInfo("OnSavedGameOpened ", Place());
    const bool done = !isServiceDown && (isOnSave ? SaveNow() : LoadNow());
    if (onFinish)
        onFinish(done);
}

// A path that isn't deleted when the profile is reset.
std::string AndroidCloudSave::Place()
{
    return Files::Private(Join("cloud/", kSaveName));
}

std::string AndroidCloudSave::GetGameSave()
{
    return SaveItem::FromGame().ToData();
}

bool AndroidCloudSave::SaveNow()
{
    std::error_code failed;
    std::filesystem::create_directories(Files::Private("cloud"), failed);
    std::string bytes = GetGameSave();
    LogInfo("Try Save ", Place(), "\t", bytes.size());
    const bool done = Files::Write(Place(), std::move(bytes));
    if (done)
        LogInfo("Save complete");
    else
        LogError("Save Failed: it can't be written");
    return done;
}

bool AndroidCloudSave::LoadNow()
{
    const auto bytes = Files::Read(Place());
    auto item = bytes ? SaveItem::FromData(*bytes) : std::nullopt;
    if (!item || !item->data || !item->carriera)
    {
        LogError(">>> OnSavedGameDataRead FAIL: ", bytes ? "the file is damaged" : "there is no saved game");
        return false;
    }
    ProfileStatistic::SetLoadString(item->statistic); // before Replace, which also saves the statistics
    PlayerScript::playerScript().Replace(std::move(*item->data), std::move(*item->carriera));
    return true;
}

AndroidCloudSave::SaveItem AndroidCloudSave::SaveItem::FromGame()
{
    SaveItem item{std::make_unique<PlayerScriptData>(), std::make_unique<PlayerScriptCariera>()};
    const auto read = [](const char* name, auto& record, const char* exported, const char* missing)
    {
        if (PlayerScript::LoadFromFile(name, *record))
            return LogInfo(exported, name);
        LogError(missing);
        record.reset();
    };
    read(PlayerScript::KeyInventory, item.data, "Export data ", "No Data");
    read(PlayerScript::KeyCariera, item.carriera, "Export carriera ", "No Carriera");
    item.lastDevice = LocalPlatform::DeviceID() + "~" + PlayerScript::saveIdentificator();
    item.statistic = ProfileStatistic::GetSaveString();
    return item;
}

std::optional<AndroidCloudSave::SaveItem> AndroidCloudSave::SaveItem::FromData(std::string_view bytes)
{
    SaveItem item;
    if (!ReadGraph(OpenSeal(bytes), item).empty())
        return {};
    return item;
}

STORED(AndroidCloudSave::SaveItem, data, carriera, lastDevice, statistic);
DESCRIBE(AndroidCloudSave, Component);
