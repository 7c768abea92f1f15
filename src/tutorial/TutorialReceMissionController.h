#pragma once
#include "modes/GameMissionController.h"

class LessonScreen;
class PauseTutorialSystem;

// The first whole lap, without opponents. The next checkpoint is lit. Players who drive back are warned, then put back
// on the right way. A loot box waits at the finish.
class TutorialReceMissionController : public GameMissionController
{
public:
    static void Launch(std::string_view splash); // replaces the current scene by the track

private:
    void OnSceneLoaded(Scene& scene, bool additive);
    Routine Begin();
    void CarEnterCheckpoint(CarScript& car, const RaceCheckpoint& checkpoint) override;
    void HighlightNextCps(int position);
    static std::vector<Ref<RaceCheckpoint>> GetNextCPs(int position);
    Routine EndLap();
    const Object& GetRespawnForPlayer(int index) override;
    bool SetName() const override { return false; }
    void Message(const std::string&, int, const std::string&) override {} // only the lesson's own messages

    Ref<LessonScreen> screen;
    Ref<PauseTutorialSystem> pauseControler;
    std::string tutorialSceneName = "Desert_Race_03";
    Ref<Object> checkBoxShowerPrefab, checkBoxWrongWayShowerPrefab; // lights of the right way and of the wrong way
    bool isTxtChanged = false;
};
