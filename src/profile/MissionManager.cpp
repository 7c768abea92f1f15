#include "profile/MissionManager.h"

#include "app/RealTimeManager.h"
#include "app/Screens.h"
#include "app/TextTools.h"
#include "engine/core/DataFolder.h"
#include "engine/storage/Texts.h"
#include "profile/PlayerScript.h"
#include "profile/ProfileServices.h"
#include <nlohmann/json.hpp>

static constexpr int DaysInARow = 5;

static PlayerScriptData& Data()
{
    return PlayerScript::playerScript().data;
}

MissionManager& MissionManager::instance()
{
    return FirstUse(inst, "MissionManager");
}

void MissionManager::Forget()
{
    if (inst)
        inst->Owner().Destroy();
}

int MissionManager::currentCupIndex()
{
    return ProfileServices::CurrentCup().value_or(100);
}

// -------------------------------------------------------------------------------------------------------------- events

void MissionManager::AddEventAction(std::string_view key, float amount)
{
    CountEvent(key, amount, false);
}

void MissionManager::SetEventAction(std::string_view key, float amount)
{
    CountEvent(key, amount, true);
}

void MissionManager::CountEvent(std::string_view key, float amount, bool isSet)
{
    const auto takes = [&](TaskItem& task) { return isSet ? task.SetValue(amount, key) : task.AddValue(amount, key); };
    bool taken = timeEventDay && takes(*timeEventDay);
    taken = taken || (timeEventWeek && takes(*timeEventWeek));
    if (mission && !taken)
        taken = isSet ? mission->SetValue(key, amount, currentCupIndex())
                      : mission->AddValue(key, amount, currentCupIndex());
    CheckAliveContractTasks();
    for (const auto& task : std::vector(contractTasks))
        if (task)
            takes(*task);
    CheckComplete();
    if (taken)
        PlayerScript::playerScript().Save();
}

// Marks the task if it is completed. Returns true only the first time.
static bool MarkCompleted(TaskItemSubMission& task)
{
    if (task.isChecked || !task.IsCompleted())
        return false;
    task.isChecked = true;
    task.SetAlert(true);
    return true;
}

// Rewards in gold trigger a mission event, which calls this function again: mark goals as done before granting their
// rewards.
void MissionManager::CheckComplete()
{
    for (const auto& task : contractTasks)
        if (task)
            MarkCompleted(*task);
    if (IsTimeLimitedEventComplete() && !_checkTLEroutine.IsRunning())
        _checkTLEroutine = StartRoutine(ChechTimeLimitedEventComplete());
    if (mission)
        CheckMission();
    if (Screens::IsGarageShown()) // after a round, the results window does this once everything is counted
        ProfileServices::CheckWindows();
}

void MissionManager::CheckMission()
{
    for (TaskItemSubMission* task : mission->submissions())
        if (MarkCompleted(*task))
        {
            ProfileServices::ShowDone(Texts::Get("ID_contract_state_completed"), task->GetDescription(),
                                      GetMissionIcon(task->primaryTaskKey()), -1, nullptr);
            UpdateAlertIconVisible();
        }
    if (!mission->IsCompleted())
        return;
    if (!mission->reward().recived())
    {
        const TaskReward reward = mission->reward(); // a copy: Claim may destroy the mission
        mission->Claim();
        ProfileServices::ShowDone(Texts::Get("ID_sh2_mission_completed"), "", "", Data().missionsCompleted, &reward);
    }
    if (IsHaveNewMission())
        GenerateMission(0);
}

// ------------------------------------------------------------------------------------------------------- mission chain

Mission* MissionManager::GetMission()
{
    if (!mission)
        UpdateMissions();
    return mission.Get();
}

void MissionManager::UpdateMissions()
{
    if (!LoadMissions() || mission->reward().recived()) // the last mission stays until an update adds more
        GenerateMission(0);
}

bool MissionManager::LoadMissions()
{
    const std::string& saved = Data().missionsSaveString;
    if (saved.empty())
        return false;
    if (!mission)
        mission = Owner().Add<Mission>();
    try
    {
        mission->LoadFromString(saved);
        return true;
    }
    catch (const std::invalid_argument& wrong)
    {
        LogWarning("restarting the saved mission: ", wrong.what());
        mission->Drop(); // a partially loaded mission could count as completed
        Data().missionsSaveString.clear();
        return false;
    }
}

void MissionManager::GenerateMission(int)
{
    if (!IsHaveNewMission())
        return;
    LogInfo("Generate Missions");
    if (mission)
        mission->Drop();
    mission = Owner().Add<Mission>();
    const MissionPrest& preset = MissionPrests()[std::size_t(Data().missionsCompleted)];
    std::vector<Ref<TaskItemSubMission>> tasks;
    for (const SubMissionPreset& wanted : preset.submissions)
    {
        TaskItemSubMission& task = Owner().Add<TaskItemSubMission>();
        task.InitWithValues(wanted.key, wanted.goal, 0, wanted.skipCost, wanted.minimalCup, true);
        tasks.emplace_back(task);
    }
    mission->InitReward(preset.rewardXP);
    mission->SetTaskItems(std::move(tasks));
    Save();
}

bool MissionManager::IsHaveNewMission() const
{
    return Data().missionsCompleted < int(MissionPrests().size());
}

// ---------------------------------------------------------------------------------------------------------- star tasks

void MissionManager::AddContractTask(TaskItemSubMission& task)
{
    contractTasks.emplace_back(task);
}

void MissionManager::CheckAliveContractTasks()
{
    std::erase_if(contractTasks, [](const auto& task) { return !task; });
}

int MissionManager::GetCompleteContractTasks() const
{
    return int(std::count_if(contractTasks.begin(), contractTasks.end(),
                             [](const auto& task) { return task && task->IsCompleted(); }));
}

void MissionManager::SaveContractMissions()
{
    for (const auto& task : std::vector(contractTasks))
        if (task && task->IsCompleted() && task->onCompleteAction)
            task->onCompleteAction();
    PlayerScript::playerScript().Save();
}

void MissionManager::ClearContractSaves()
{
    for (const auto& task : contractTasks)
        if (task)
            task->Restart();
}

// ---------------------------------------------------------------------------------------------- daily and weekly event

int MissionManager::DaysFromStart(DateTime date)
{
    return int((date.Date() - DateTime::Of(2016, 1, 4).Date()) / OneDay);
}

static const MissionManager::TimeLimitedEventPreset&
Turn(const std::vector<MissionManager::TimeLimitedEventPreset>& presets, int number)
{
    return presets.at(std::size_t(number) % presets.size());
}

const MissionManager::TimeLimitedEventPreset& MissionManager::GetDayMision(DateTime today)
{
    return Turn(MissionsOfTheDay(), std::max(0, DaysFromStart(today)));
}

const MissionManager::TimeLimitedEventPreset& MissionManager::GetWeekMision(DateTime today)
{
    return Turn(MissionsOfTheWeek(), std::max(0, DaysFromStart(today) + 1) / 7);
}

std::string MissionManager::rewardPresetToString(const std::vector<MissionReward>& rewards)
{
    std::string text = "0";
    for (const MissionReward& reward : rewards)
        text += Join(TaskReward::Separator, reward.rewardType, TaskReward::Separator, reward.count);
    return text;
}

void MissionManager::LoadTimeLimitedEvents()
{
    const auto parts = Split(Data().timeLimitedEventsSaveString, separator);
    if (timeEventDay || parts.size() != 2)
        return;
    for (auto [event, text] : {std::pair(&timeEventDay, parts[0]), std::pair(&timeEventWeek, parts[1])})
    {
        if (*event)
            Owner().Destroy(**event);
        *event = Owner().Add<TimeLimitedEvents>();
        (*event)->InitWithValues(text);
    }
}

void MissionManager::Renew(Ref<TimeLimitedEvents>& event, const TimeLimitedEventPreset& preset, DateTime end)
{
    // The event may end up to a day later than a new one would: the player may have crossed the date line. If it ends
    // even later, the clock was ahead when it was created.
    if (event && !event->isTimeElapsed() && event->elapsedTime() <= end + OneDay)
        return;
    if (event)
        Owner().Destroy(*event);
    event = Owner().Add<TimeLimitedEvents>();
    event->InitWithValues(preset.key, preset.goal, 0, end, rewardPresetToString(preset.rewards), true, false);
}

Routine MissionManager::UpdateTimeLimitedEvents()
{
    LoadTimeLimitedEvents();
    if (!RealTimeManager::ready())
        co_yield RealTimeManager::instance().Synchronise();
    if (RealTimeManager::ready())
    {
        const DateTime today = RealTimeManager::Now().Date();
        Renew(timeEventDay, GetDayMision(today), today + OneDay);
        Renew(timeEventWeek, GetWeekMision(today), today + (7 - today.DayOfWeek()) * OneDay);
        if (IsTimeLimitedEventComplete())
        {
            if (!_checkTLEroutine.IsRunning())
                _checkTLEroutine = StartRoutine(ChechTimeLimitedEventComplete());
            co_yield _checkTLEroutine;
        }
    }
    Save();
}

static bool IsToBePaid(const Ref<TimeLimitedEvents>& event)
{
    return event && !event->isTimeElapsed() && event->IsCompleted() && !event->reward().recived();
}

bool MissionManager::IsTimeLimitedEventComplete() const
{
    return IsToBePaid(timeEventWeek) || IsToBePaid(timeEventDay);
}

Routine MissionManager::ChechTimeLimitedEventComplete()
{
    if (!RealTimeManager::ready()) // skip the wait if possible: the caller opens windows right after this
        co_yield RealTimeManager::instance().Synchronise();
    if (!RealTimeManager::ready())
        co_return;
    const bool week = IsToBePaid(timeEventWeek);
    if (week)
        MissionCompleteAlert(*timeEventWeek, true);
    const bool day = IsToBePaid(timeEventDay);
    if (day)
        MissionCompleteAlert(*timeEventDay, false);
    if (week || day)
        PlayerScript::playerScript().Save();
    UpdateAlertIconVisible();
}

void MissionManager::MissionCompleteAlert(TimeLimitedEvents& event, bool isWeek)
{
    event.SetAlert(true);
    event.reward().ReciveRewards(false);
    ProfileServices::ShowDone(Texts::Get(isWeek ? "ID_sh2_Weekly_Event" : "ID_sh2_Daily_Event"), "",
                              GetMissionIcon(event.primaryTaskKey()), -1, &event.reward());
}

// -------------------------------------------------------------------------------------------------------- daily reward

bool MissionManager::EveryDayRewardCheck()
{
    if (!RealTimeManager::ready())
        return false;
    PlayerScriptData& data = Data();
    const DateTime today = RealTimeManager::Now().Date();
    const auto stored = ToNumber<std::int64_t>(data.keyEveryDayRewardDate);
    const DateTime last = stored ? DateTime::FromBinary(*stored).Date() : today - 3 * OneDay;
    if (last == today || last == today + OneDay) // tomorrow: the player crossed the date line, or the clock was ahead
        return false;
    const bool inARow = last + OneDay == today;
    data.keyEveryDayRewardCount = inARow ? std::clamp(data.keyEveryDayRewardCount + 1, 1, DaysInARow) : 1;
    data.keyEveryDayRewardDate = Join(today.ToBinary());
    ReciveEveryDayReward(data.keyEveryDayRewardCount);
    return true;
}

void MissionManager::ReciveEveryDayReward(int day)
{
    ProfileServices::ShowDailyReward(day); // before granting the reward, which may trigger other windows
    EveryDayReward().at(std::size_t(day) - 1).ReciveRewards(true);
    PlayerScript::playerScript().Save();
}

// -------------------------------------------------------------------------------------------------------------- saving

void MissionManager::Save()
{
    PlayerScriptData& data = Data();
    if (timeEventDay && timeEventWeek)
        data.timeLimitedEventsSaveString = timeEventDay->SaveString() + separator + timeEventWeek->SaveString();
    if (mission)
        data.missionsSaveString = mission->SaveString();
}

void MissionManager::ClearSaves()
{
    Data().keyEveryDayRewardCount = 0;
    Data().keyEveryDayRewardDate.clear();
    if (mission)
        mission->Drop();
    for (const auto& event : {timeEventDay, timeEventWeek})
        if (event)
            Owner().Destroy(*event);
}

void MissionManager::UpdateAlertIconVisible()
{
    if (Screens::IsGarageShown())
        ProfileServices::GoalsChanged();
}

std::string MissionManager::GetMissionIcon(std::string_view key)
{
    static const nlohmann::json icons =
        nlohmann::json::parse(ReadData("icons.json").value_or("{}"), nullptr, false, /*comments*/ true);
    return icons.value(std::string(key), "mission");
}

const std::vector<MissionManager::MissionPrest>& MissionManager::MissionPrests()
{
    static const auto presets = LoadPresets<std::vector<MissionPrest>>("missionTasks");
    return presets;
}

std::vector<BuyResourcesPreset>& MissionManager::buyResourcePresets()
{
    static auto presets = LoadPresets<std::vector<BuyResourcesPreset>>("buyResources");
    return presets;
}

std::vector<MissionManager::TimeLimitedEventPreset> MissionManager::GetListFrom(std::string_view name)
{
    return LoadPresets<std::vector<TimeLimitedEventPreset>>(name);
}

const std::vector<MissionManager::TimeLimitedEventPreset>& MissionManager::MissionsOfTheDay()
{
    static const auto presets = GetListFrom("dayMissions");
    return presets;
}

const std::vector<MissionManager::TimeLimitedEventPreset>& MissionManager::MissionsOfTheWeek()
{
    static const auto presets = GetListFrom("weekMissions");
    return presets;
}

std::vector<TaskReward>& MissionManager::EveryDayReward()
{
    static auto presets = LoadPresets<std::vector<TaskReward>>("everyDayReward");
    return presets;
}

DESCRIBE(MissionManager, Component);
