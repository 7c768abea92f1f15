#pragma once
#include "profile/PlayerScript.h"

// Copies the profile to a saved game outside, and back. One operation at a time; it answers on a later frame.
class AndroidCloudSave : public Component
{
public:
    using OnEnd = std::function<void(bool /*done*/)>;
    static void Save(OnEnd onEnd); // the files as they were written last
    static void Load(OnEnd onEnd); // replaces the running profile, or changes nothing

    struct SaveItem
    {
        std::unique_ptr<PlayerScriptData> data;
        std::unique_ptr<PlayerScriptCariera> carriera;
        std::string lastDevice;
        std::string statistic;

        static SaveItem FromGame();
        std::string ToData() const { return SealGraph(WriteGraph(*this)); }
        static std::optional<SaveItem> FromData(std::string_view bytes); // none when it is no saved game
    };

    // The service is a folder on this machine. Services fail at times, and so can this one.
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
