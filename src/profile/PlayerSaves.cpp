// Part of PlayerScript: loads, saves, replaces and deletes the profile's files.
#include "app/LaunchOptions.h"
#include "app/ProfileStatistic.h"
#include "engine/storage/Preferences.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "profile/ProfileServices.h"
#include "profile/StatSystem.h"
#include <filesystem>

std::string PlayerScript::SaveDataPath(std::string_view filename)
{
    return Files::Private(filename);
}

static std::string FileName(std::string_view name)
{
    // The prefix is user input: only allow characters that can't lead out of the folder.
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

// Loads both files from the newest save, or both from the previous one. Mixing them could let the player earn the same
// rewards twice.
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
            LogWarning("the profile can't be read; using the previous version");
            for (const std::string& path : paths) // or the next save would replace the good .old files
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
    else // new player, or only one file can be read
    {
        if (!LoadCariera())
            cariera.UseDefaultSettings();
        if (!LoadData())
            data.UseDefaultSettings();
        if (cariera.CheckTutorial(PlayerScriptCariera::Tutorials::NewModes))
            data.SetSavesEnabled(true); // otherwise, changes in the garage wouldn't be saved
    }
    // While saving is disabled, quitting the game still saves the statistics, but not the profile with the XP. Remove
    // the XP that the player will earn again.
    if (!data.isSavesEnabled())
        ProfileStatistic::AddStatisticForKey("ID_KeyXP", GetRate() - Preferences::GetInt("ID_KeyXP"));
    SkipTutorials();
    Save();
    onMoneyChange();
}

void PlayerScript::SkipTutorials()
{
    using Tutorials = PlayerScriptCariera::Tutorials;
    // Check both: a good place in a tutorial race completes ShowMVP early.
    if (launchOptions.tutorialsDone &&
        !(cariera.CheckTutorial(Tutorials::NewModes) && cariera.CheckTutorial(Tutorials::ShowMVP)))
        cariera.CompleteAllTutorials();
}

// -------------------------------------------------------------------------------------------------------------- saving

void PlayerScript::Save()
{
    if (!data.isSavesEnabled())
    {
        specialKey.clear();
        return;
    }
    LogInfo(" >>> Save");
    if (!_saveRoutine.IsRunning())
        _saveRoutine = StartRoutine(SaveRoutine());
}

Routine PlayerScript::SaveRoutine()
{
    constexpr float pause = 2; // seconds between attempts, for example while the disk is full
    co_yield EndOfFrame();
    for (bool isWarned = false; !WriteNow();)
    {
        isWarned = isWarned || ProfileServices::WarnUnsaved();
        co_yield Seconds(pause);
    }
}

bool PlayerScript::WriteNow()
{
    MissionManager::instance().Save();
    // Written together, because a reward can change both files and the preferences. For example, the preferences count
    // the special offers claimed today.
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
        Preferences::Save(); // no save requested: only write the settings
    else if (WriteNow())
        _saveRoutine.Stop();
}

// ---------------------------------------------------------------------------------- replacing and deleting the profile

// Notifies the interface, which stays open when the profile changes.
static void NotifyInterface(PlayerScript& player, int rateBefore)
{
    PlayerScript::onMoneyChange();
    PlayerScript::onRateChange(rateBefore, player.GetRate());
    PlayerScript::onNameChange();
    PlayerScriptCariera::onTrophysChange();
    Inventory::onReciveLootBox();
    for (int type = int(ShopItemTypes::frontGear); type < int(ShopItemTypes::special); ++type)
        if (const ShopItemObj* any = Library::instance().GetShopItemOfTypeByIndex(ShopItemTypes(type), 0))
            Inventory::onAlertChanged(*any); // one item per type is enough to update its counter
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
    NotifyInterface(*this, before);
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
    ProfileServices::ApplyAudioSettings();
    NotifyInterface(*this, before);
}

void PlayerScript::ClearCache()
{
    if (inst)
        inst->_saveRoutine.Stop();
    std::error_code failed;
    for (const auto& entry : std::filesystem::directory_iterator(Files::Private(""), failed))
        if (entry.symlink_status().type() != std::filesystem::file_type::directory &&
            entry.path().filename() != "lock")             // prevents a second instance of the game
            std::filesystem::remove(entry.path(), failed); // removes links, not their targets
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
