#include "hud/UI_UniversalMissionShower.h"

#include "engine/interface/Groups.h"
#include "engine/storage/Texts.h"
#include "flow/UI_PreloaderMissionShower.h"
#include "modes/GameMissionController.h"
#include "modes/PreloaderMapSet.h"
#include "profile/PlayerScript.h"
#include "profile/TaskItem.h"
#include "ui/UI_StarCounter.h"

static bool IsWon(const PreloaderMapSet& map, int star)
{
    const PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    return map.lobbyCup >= 0
               ? cariera.IsSubContractTaskComplete(map.lobbyCup, map.lobbyContract, map.lobbySubContract, star)
               : cariera.IsChallengeComplete(map.challengeMap, star);
}

// Joins the last two words with a no-break space, so that a number never wraps alone.
static std::string Bound(std::string goal)
{
    if (const std::size_t last = goal.rfind(' '); last != std::string::npos)
        goal.replace(last, 1, "\u00A0");
    return goal;
}

void UI_UniversalMissionShower::OnEnabled()
{
    Texts::onLanguage.Add(this, &UI_UniversalMissionShower::Show); // it can change in the pause menu
    Show();
}

void UI_UniversalMissionShower::OnDisabled()
{
    Texts::onLanguage.RemoveAll(this);
}

void UI_UniversalMissionShower::Show()
{
    const GameMissionController* const round = GameMissionController::Instance();
    const PreloaderMapSet* const map = round ? round->settings.get() : nullptr;
    const std::vector<std::string> goals = map ? map->winCondition.GetListOfTexts() : std::vector<std::string>();
    const std::vector<TaskItemSubMission*> tasks =
        round ? round->Owner().GetAll<TaskItemSubMission>() : std::vector<TaskItemSubMission*>();
    int news = 0;
    for (int i = 0; i < int(missions.size()); ++i)
    {
        PreloaderMissionItem& mission = *missions[std::size_t(i)];
        const bool isUsed = i < int(goals.size());
        mission.Owner().SetActive(isUsed);
        if (!isUsed)
            continue;
        const bool wasWon = round->onStartSave.IsTaskComplete(i);
        const bool isReached = !isAnimated && i < int(tasks.size()) && tasks[std::size_t(i)]->IsCompleted();
        mission.SetValues(Bound(goals[std::size_t(i)]), wasWon || isReached);
        mission.Owner().Get<Fade>()->alpha = isAnimated && wasWon ? 0.5f : 1; // results emphasize the new stars
        if (isAnimated && !wasWon && IsWon(*map, i))
            mission.star->SetOnAnimated(0.5f + 0.3f * float(news++));
    }
}

DESCRIBE(UI_UniversalMissionShower, Component, isAnimated, missions);
