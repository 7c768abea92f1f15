#pragma once
#include "profile/PlayerScript.h"

// Uploads the profile to a saved game in the cloud, and restores it from there. The cloud is a folder on this machine.
// Only one operation runs at a time: starting another one cancels it. `onEnd` is called on a later frame.
class AndroidCloudSave : public Component
{
public:
    using OnEnd = std::function<void(bool /*done*/)>;
    static void Save(OnEnd onEnd); // uploads the profile files as last written
    static void Load(OnEnd onEnd); // replaces the running profile; changes nothing on failure

    struct SaveItem
    {
        std::unique_ptr<PlayerScriptData> data;
        std::unique_ptr<PlayerScriptCariera> carriera;
        std::string lastDevice;
        std::string statistic;

        static SaveItem FromGame();
        std::string ToData() const { return SealGraph(WriteGraph(*this)); }
        static std::optional<SaveItem> FromData(std::string_view bytes);
    };

    // Simulates an outage of the service: both operations fail.
    static inline bool isServiceDown = false;

private:
    static constexpr const char* kSaveName = "drOMvexSave";
    static std::string Place();
    static std::string GetGameSave();
    static void Start(OnEnd onEnd, bool save);
    Routine Run();
    bool SaveNow();
    bool LoadNow();

    OnEnd onFinish;
    bool isOnSave = true;
    RoutineHandle running;
    static inline Ref<AndroidCloudSave> instance;
};
