// The profile's files: how it is loaded, saved, replaced and cleared.
#include "app/LaunchOptions.h"
#include "app/ProfileStatistic.h"
#include "engine/storage/Preferences.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "profile/ProfileNeighbours.h"
#include "profile/StatSystem.h"
#include <filesystem>

std::string PlayerScript::SaveDataPath(std::string_view filename)
{
    return Files::Private(filename);
}

static std::string FileName(std::string_view name)
{
    // What a tool calls a profile must not lead out of the folder.
    std::string prefix;
    for (const char c : PlayerScript::specialKey)
        if (std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '_')
            prefix += c;
    return prefix + std::string(name);
}

// ------------------------------------------------------------------------------------------------------------- loading

bool PlayerScript::LoadCariera()
{
    return LoadFromFile(FileName(KeyCariera), cariera);
}

bool PlayerScript::LoadData()
{
    if (!LoadFromFile(FileName(KeyInventory), data))
        return false;
    TakeAmounts();
    return true;
}

// Both of the newest save, or else both of the one before: goods that were won later than the career knows would be
// won again.
static bool LoadTogether(PlayerScriptCariera& cariera, PlayerScriptData& data)
{
    const std::string paths[] = {PlayerScript::SaveDataPath(FileName(PlayerScript::KeyCariera)),
                                 PlayerScript::SaveDataPath(FileName(PlayerScript::KeyInventory))};
    for (const char* which : {"", ".old"})
    {
        const auto read = [which](const std::string& path, auto& record)
        {
            LogInfo("Try To Load ", path, which);
            const std::optional<std::string> bytes = Files::Read(path + which);
            if (!bytes)
                return false;
            const std::string wrong = ReadGraph(OpenSeal(*bytes), record);
            if (!wrong.empty())
                LogError(path, which, " deserialization failed: it ", wrong);
            return wrong.empty();
        };
        PlayerScriptCariera savedCariera;
        PlayerScriptData savedData;
        if (!read(paths[0], savedCariera) || !read(paths[1], savedData))
            continue;
        std::error_code missing;
        if (*which)
        {
            LogWarning("the profile can't be read; the one before it is used");
            for (const std::string& path : paths) // or the next save would replace the good ones
                std::filesystem::rename(path, path + ".broken", missing);
        }
        cariera = std::move(savedCariera);
        data = std::move(savedData);
        return true;
    }
    return false;
}

void PlayerScript::Init()
{
    isLoaded = true;
    if (LoadTogether(cariera, data))
        TakeAmounts();
    else
    {
        if (!LoadCariera())
            cariera.UseDefaultSettings();
        if (!LoadData())
            data.UseDefaultSettings();
        if (cariera.CheckTutorial(PlayerScriptCariera::Tutorials::NewModes))
            data.SetSavesEnabled(true); // no lesson is left that would do it
    }
    // Settings are kept at every end, a lesson's earnings only at its own: he earns them once more.
    if (!data.isSavesEnabled())
        ProfileStatistic::AddStatisticForKey("ID_KeyXP", GetRate() - Preferences::GetInt("ID_KeyXP"));
    SkipTutorials();
    Save();
    onMoneyChange();
}

void PlayerScript::SkipTutorials() // for whoever starts without them
{
    using Tutorials = PlayerScriptCariera::Tutorials; // a good place in a lesson's race brings the last one early
    if (launchOptions.tutorialsDone &&
        !(cariera.CheckTutorial(Tutorials::NewModes) && cariera.CheckTutorial(Tutorials::ShowMVP)))
        cariera.CompleteAllTutorials();
}

// -------------------------------------------------------------------------------------------------------------- saving

void PlayerScript::Save()
{
    if (!data.isSavesEnabled())
    {
        specialKey.clear(); // or the next save would go astray
        return;
    }
    LogInfo(" >>> Save");
    if (!_saveRoutine.IsRunning())
        _saveRoutine = StartRoutine(SaveRoutine());
}

Routine PlayerScript::SaveRoutine()
{
    constexpr float pause = 2; // seconds: the disk is full
    co_yield EndOfFrame();
    for (bool isTold = false; !WriteNow();)
    {
        isTold = isTold || ProfileNeighbours::TellUnsaved();
        co_yield Seconds(pause);
    }
}

bool PlayerScript::WriteNow()
{
    MissionManager::instance().Save();
    // Money lies in the preferences, goods in the files: a purchase is in all of them or in none.
    const bool isWritten = Preferences::SaveWith({{SaveDataPath(FileName(KeyCariera)), SealGraph(WriteGraph(cariera))},
                                                  {SaveDataPath(FileName(KeyInventory)), SealGraph(WriteGraph(data))}});
    specialKey.clear();
    return isWritten;
}

void PlayerScript::OnPaused(bool paused)
{
    if (paused)
        SaveNow();
}

void PlayerScript::SaveNow()
{
    if (!_saveRoutine.IsRunning())
        Preferences::Save(); // settings
    else if (WriteNow())
        _saveRoutine.Stop();
}

// -------------------------------------------------------------------------------------------- another profile, or none

static void TellAll(PlayerScript& player, int rateBefore) // bars and windows outlive a profile
{
    PlayerScript::onMoneyChange();
    PlayerScript::onRateChange(rateBefore, player.GetRate());
    PlayerScript::onNameChange();
    PlayerScriptCariera::onTrophysChange();
    Inventory::onReciveLootBox();
    for (int type = int(ShopItemTypes::frontGear); type < int(ShopItemTypes::special); ++type)
        if (const ShopItemObj* any = Library::instance().GetShopItemOfTypeByIndex(ShopItemTypes(type), 0))
            Inventory::onAlertChanged(*any); // its kind is counted anew
}

void PlayerScript::Replace(PlayerScriptData newData, PlayerScriptCariera newCariera)
{
    _saveRoutine.Stop();
    MissionManager::Forget();
    const int before = GetRate();
    data = std::move(newData);
    cariera = std::move(newCariera);
    TakeAmounts();
    if (!WriteNow())
        Save();
    TellAll(*this, before);
}

void PlayerScript::ClearSavesAndAlly()
{
    const int before = GetRate();
    ClearCache();
    StatSystem::Instance().Load();
    testDrive = winSubContract = winSubContractFirstTime = false;
    returningFromGame = -1;
    cariera.UseDefaultSettings();
    data.UseDefaultSettings();
    SkipTutorials();
    ProfileNeighbours::ApplyAudioSettings();
    TellAll(*this, before);
}

void PlayerScript::ClearCache()
{
    if (inst)
        inst->_saveRoutine.Stop();
    std::error_code failed;
    for (const auto& entry : std::filesystem::directory_iterator(Files::Private(""), failed))
        if (entry.symlink_status().type() != std::filesystem::file_type::directory &&
            entry.path().filename() != "lock")             // it keeps other games out
            std::filesystem::remove(entry.path(), failed); // of a link, the link
    Preferences::RemoveAll();
}

void PlayerScript::KillSave()
{
    for (const char* name : {KeyInventory, KeyBots, KeyCariera})
        Files::Remove(SaveDataPath(FileName(name)));
}

void PlayerScript::ClearSave(std::string_view wasKey)
{
    Files::Remove(Files::Private(wasKey));
}
