#pragma once
#include "modes/GameMissionController.h"

class LessonScreen;
class PauseTutorialSystem;

// The first whole lap, alone on a real track. The next checkpoint is full of light; whoever drives back is warned, and
// then put on the right way. A box waits behind the finish.
class TutorialReceMissionController : public GameMissionController
{
public:
    static void Launch(std::string_view splash); // loads the track in place of whatever is shown

private:
    void OnSceneLoaded(Scene& scene, bool additive);
    Routine Begin();
    void CarEnterCheckpoint(CarScript& car, const RaceCheckpoint& checkpoint) override;
    void HighlightNextCps(int position);
    static std::vector<Ref<RaceCheckpoint>> GetNextCPs(int position);
    Routine EndLap();
    const Object& GetRespawnForPlayer(int index) override;
    bool SetName() const override { return false; }
    void Message(const std::string&, int, const std::string&) override {} // only the crew speaks

    Ref<LessonScreen> screen;
    Ref<PauseTutorialSystem> pauseControler;
    std::string tutorialSceneName = "Desert_Race_03";
    Ref<Object> checkBoxShowerPrefab, checkBoxWrongWayShowerPrefab; // lights of the way, and of the wrong one
    bool isTxtChanged = false;
};
