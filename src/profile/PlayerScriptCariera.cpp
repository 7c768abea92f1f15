#include "profile/PlayerScriptCariera.h"

#include "app/Constants.h"
#include "app/RealTimeManager.h"
#include "engine/storage/Record.h"
#include "profile/Campaign.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"

static constexpr int StarsForContract = 11;

static void SetFlag(std::deque<bool>& flags, int index)
{
    if (index >= int(flags.size()))
        flags.resize(std::size_t(index) + 1);
    flags[std::size_t(index)] = true;
}

static bool IsSet(const std::deque<bool>& flags, int index)
{
    return index >= 0 && index < int(flags.size()) && flags[std::size_t(index)];
}

void PlayerScriptCariera::UseDefaultSettings()
{
    *this = {};
    mvpBox = CollectibleBoxSave::CreateMVP();
    winsBox = CollectibleBoxSave::CreateWIN();
}

// ----------------------------------------------------------------------------------------------------------- tutorials

void PlayerScriptCariera::CompleateTutorial(Tutorials tutorial)
{
    LogInfo("<color=red>\t\t------- WOW! TUTORS ", Describing::enumNames<Tutorials>[std::size_t(tutorial)], "</color>");
    SetFlag(tutorials, int(tutorial));
    SaveTutorialProgress();
}

void PlayerScriptCariera::SaveTutorialProgress()
{
    PlayerScript& player = PlayerScript::playerScript();
    player.data.SetSavesEnabled(true);
    player.Save();
    // Saving stays disabled until NewModes is completed. The save requested above is still written.
    if (!CheckTutorial(Tutorials::NewModes))
        player.data.SetSavesEnabled(false);
}

bool PlayerScriptCariera::CheckTutorial(Tutorials tutorial) const
{
    return IsSet(tutorials, int(tutorial));
}

void PlayerScriptCariera::CompleteAllTutorials()
{
    for (auto tutorial = Tutorials::Intro; tutorial < Tutorials::ShowMVP; tutorial = Tutorials(int(tutorial) + 1))
        SetFlag(tutorials, int(tutorial));
    CompleateTutorial(Tutorials::ShowMVP);
}

// ------------------------------------------------------------------------------------------------------ wins and boxes

CollectibleBoxSave& PlayerScriptCariera::GetMVPbox()
{
    return mvpBox ? *mvpBox : mvpBox.emplace(CollectibleBoxSave::CreateMVP());
}

CollectibleBoxSave& PlayerScriptCariera::GetWINbox()
{
    return winsBox ? *winsBox : winsBox.emplace(CollectibleBoxSave::CreateWIN());
}

static bool Collect(CollectibleBoxSave& box)
{
    if (box.GetStatus() != CollectibleBoxSave::Status::onCollect)
        return false;
    box.Increment();
    return true;
}

bool PlayerScriptCariera::TryReciveMVP(std::string_view mapName)
{
    if (!CheckTutorial(Tutorials::ShowMVP))
        return false;
    for (ChallengeSave& challenge : currentChallengeMaps)
        if (challenge.mapIndex() == mapName)
        {
            const bool first = challenge.ReciveMVP();
            if (first)
                Collect(GetMVPbox());
            return first;
        }
    return false;
}

bool PlayerScriptCariera::TryReciveWin()
{
    return CheckTutorial(Tutorials::ShowMVP) && Collect(GetWINbox());
}

bool PlayerScriptCariera::IsRecivedMVP(std::string_view mapName) const
{
    for (const ChallengeSave& challenge : currentChallengeMaps)
        if (challenge.mapIndex() == mapName)
            return challenge.isMvpComplete();
    return false;
}

void PlayerScriptCariera::AddGameTypeWin(GameType type)
{
    ++gameWins[type];
    PlayerScript::playerScript().Save();
}

void PlayerScriptCariera::CountRace(int place, float power)
{
    // The last place counts twice, so that weak drivers soon have a chance.
    const int change = place == 0 ? 1 : place < 5 ? -1 : -2;
    // Only races off the podium lower the form below -4. Otherwise, weak drivers would often be alone in front.
    const int lowest = place < 3 ? std::min(raceForm, -4) : LowestForm;
    raceForm = std::clamp(raceForm + change, lowest, 4);
    // Bots adapt slowly to the player's car. If they matched it at once, players would lose their next races after
    // buying a better car.
    constexpr float share = 0.1f; // weight of the latest race
    racePower = racePower > 0 ? Lerp(racePower, power, share) : power;
}

// ------------------------------------------------------------------------------------------------------------ campaign

const MapInfoSave* PlayerScriptCariera::FindSave(int cup, int contract, int subContract) const
{
    if (cup < 0 || cup >= int(cups.size()))
        return nullptr;
    const auto& contracts = cups[std::size_t(cup)].contractSaves;
    if (contract < 0 || contract >= int(contracts.size()) || !contracts[std::size_t(contract)])
        return nullptr;
    const auto& levels = contracts[std::size_t(contract)]->missionComplete;
    return subContract >= 0 && subContract < int(levels.size()) ? levels[std::size_t(subContract)].get() : nullptr;
}

static const ContractData* FindContract(int cup, int contract)
{
    const auto& cups = MapsHolderData::instance().cups;
    if (cup < 0 || cup >= int(cups.size()) || contract < 0)
        return nullptr;
    const auto& contracts = cups[std::size_t(cup)].contracts;
    return contract < int(contracts.size()) ? &contracts[std::size_t(contract)] : nullptr;
}

bool PlayerScriptCariera::IsCupCompleted(int cup) const
{
    return cup >= 0 && cup < int(cups.size()) && cups[std::size_t(cup)].isCompleted;
}

bool PlayerScriptCariera::IsContractOpened(int cup, int contract) const
{
    const ContractData* data = FindContract(cup, contract);
    return data && PlayerScript::playerScript().GetTotalContractStarsCount() >= data->openCondition;
}

bool PlayerScriptCariera::IsContractCompeted(int cup, int contract) const
{
    const ContractData* data = FindContract(cup, contract);
    int stars = 0;
    for (int level = 0; data && level < int(data->subContracts.size()); ++level)
        stars += SubContractStarsCount(cup, contract, level);
    return stars >= StarsForContract;
}

int PlayerScriptCariera::SubContractStarsCount(int cup, int contract, int subContract) const
{
    const MapInfoSave* save = FindSave(cup, contract, subContract);
    return save ? save->starsCount() : 0;
}

std::deque<bool> PlayerScriptCariera::GetTaskCompleteList(int cup, int contract, int subContract) const
{
    const MapInfoSave* save = FindSave(cup, contract, subContract);
    return save ? save->tasksProgress : std::deque<bool>();
}

bool PlayerScriptCariera::IsSubContractTaskComplete(int cup, int contract, int subContract, int task) const
{
    const MapInfoSave* save = FindSave(cup, contract, subContract);
    return save && save->IsTaskComplete(task);
}

void PlayerScriptCariera::SetContractTaskComplete(int cup, int contract, int subContract, int task)
{
    if (const MapInfoSave* save = FindSave(cup, contract, subContract))
        const_cast<MapInfoSave*>(save)->SetTaskCompelte(task);
    else
        LogError("a star was earned in cup ", cup, ", contract ", contract, ", level ", subContract,
                 ", which was never won");
}

// ---------------------------------------------------------------------------------------------------------- challenges

static bool Contains(const std::vector<std::string>& names, const std::string& name)
{
    return std::find(names.begin(), names.end(), name) != names.end();
}

// The levels that challenges can take place on: races, or the other modes except deliveries.
static std::vector<std::string> ChallengeLevels(const MapsHolderData& data, bool races)
{
    static const std::vector<std::string> never = {"City_Race_02", "Prom_Race_00", "Prom_Race_01"};
    std::vector<std::string> levels;
    for (const QuickRaceMap& map : data.quickRaceMaps)
        if (map.IsRace() == races && !map.IsDeliveryWay() && !Contains(never, map.levelName) &&
            !Contains(levels, map.levelName))
            levels.push_back(map.levelName);
    return levels;
}

// Returns a random level that no slot uses. If all are in use, keeps `current` for another period.
static std::string ChooseLevel(const std::vector<std::string>& levels, const std::vector<std::string>& used,
                               const std::string& current)
{
    std::vector<std::string> unused = levels;
    std::erase_if(unused, [&](const std::string& level) { return Contains(used, level); });
    if (!unused.empty())
        return unused[std::size_t(Dice::Int(0, int(unused.size())))];
    return levels.empty() || Contains(levels, current) ? current : levels.front();
}

const std::deque<ChallengeSave>& PlayerScriptCariera::GetCurrentChallengeMaps(const MapsHolderData& data)
{
    static constexpr std::size_t Slots = 3, MixedSlot = 1; // MixedSlot: not a race
    currentChallengeMaps.resize(std::max(Slots, currentChallengeMaps.size()));
    std::vector<std::string> used;
    for (const ChallengeSave& slot : currentChallengeMaps)
        used.push_back(slot.mapIndex());

    const DateTime now = RealTimeManager::Now();
    for (std::size_t i = 0; i < Slots; ++i)
    {
        ChallengeSave& slot = currentChallengeMaps[i];
        const DateTime end = now + (50 + 60 * TimeSpan(i)) * OneMinute;
        const bool isKnown = // other versions of the game may have other maps
            std::ranges::find(data.quickRaceMaps, slot.mapIndex(), &QuickRaceMap::levelName) !=
            data.quickRaceMaps.end();
        // If a challenge ends later than a new one would, the clock was ahead when it was created.
        if (isKnown && now <= slot.expireDate() && slot.expireDate() <= end)
            continue;

        std::string map = ChooseLevel(ChallengeLevels(data, i != MixedSlot), used, slot.mapIndex());
        if (i == MixedSlot && !CheckTutorial(Tutorials::NewModes))
            map = "Desert_Hunt_00";
        if (i == 0 && !CheckTutorial(Tutorials::Lootbox))
            map = "Desert_Race_03";
        used.push_back(map);
        slot = ChallengeSave(map, end);
        if (i < challengeSave.size())
            challengeSave[i].clear(); // stars of the previous challenge
    }
    PlayerScript::playerScript().Save();
    return currentChallengeMaps;
}

void PlayerScriptCariera::CompleteChallengeTawk(int slot, int task)
{
    if (slot < 0 || task < 0)
        return;
    if (slot >= int(challengeSave.size()))
        challengeSave.resize(std::size_t(slot) + 1);
    SetFlag(challengeSave[std::size_t(slot)], task);
}

bool PlayerScriptCariera::IsChallengeComplete(int slot, int task) const
{
    return IsSet(GetChallengeCompleteList(slot), task);
}

std::deque<bool> PlayerScriptCariera::GetChallengeCompleteList(int slot) const
{
    return slot >= 0 && slot < int(challengeSave.size()) ? challengeSave[std::size_t(slot)] : std::deque<bool>();
}

// ------------------------------------------------------------------------------------------------------------ trophies

int PlayerScriptCariera::league() const
{
    return LootBoxLibrary::instance().GetLeagueByRate(m_trophies);
}

int PlayerScriptCariera::leagueMax() const
{
    return LootBoxLibrary::instance().GetLeagueByRate(m_trophiesMax);
}

int PlayerScriptCariera::TrophysChange(float value, int plays, int wins)
{
    const Constants& constants = Constants::instance();
    const float ratio = plays > 5 ? float(wins) / float(plays) : 0.5f;
    // Frequent winners gain fewer trophies by a win, and lose more by a defeat.
    return value > 0 ? Truncate((1 - ratio + 0.5f) * float(constants.trophiesWin) * value)
                     : Truncate((ratio + 0.5f) * float(constants.trophiesFail) * value);
}

int PlayerScriptCariera::CostOfLosing() const
{
    return std::min(m_trophies, -TrophysChange(-1, m_gameCount + 1, m_winGames));
}

int PlayerScriptCariera::CostOfLeaving() const
{
    return isOnGame() ? CostOfLosing() : 0;
}

int PlayerScriptCariera::AddTrophys(float value)
{
    if (value == 0)
        return 0;
    ++m_gameCount;
    m_winGames += value > 0;
    const int change = TrophysChange(value, m_gameCount, m_winGames);
    LogInfo("AddTrophys ", change);
    m_trophies = std::max(0, m_trophies + change);
    if (m_trophies > m_trophiesMax)
    {
        const int before = leagueMax();
        m_trophiesMax = m_trophies;
        if (leagueMax() > before)
            onGetNewLeague(leagueMax());
    }
    onTrophysChange();
    return change;
}

void PlayerScriptCariera::SetTrophys(const std::array<int, 4>& values)
{
    m_trophies = values[0], m_trophiesMax = values[1], m_gameCount = values[2], m_winGames = values[3];
    onTrophysChange();
}

STORED(PlayerScriptCariera, tutorials, cups, mapInfos, contractVisited, challengeSave, currentChallengeMaps, mvpBox,
       winsBox, _isOnGame, gameWins, currentCup, currentContract, currentSubContract, m_trophies, m_trophiesMax,
       m_gameCount, m_winGames, raceForm, racePower);
