#pragma once
#include "engine/core/Component.h"
#include "engine/storage/Dictionary.h"
#include <string>

namespace StatisticKeys
{
inline constexpr const char *WinRaces = "WinRaces", *Starts = "Starts", *Deaths = "Deaths", *RocketUsed = "RocketUsed",
                            *WayLength = "WayLength", *JumpDistance = "JumpDistance", *RaceTime = "RaceTime",
                            *MoneyCollect = "MoneyCollect", *BrokenFence = "BrokenFence",
                            *BrokenBarrels = "BrokenBarrels", *BrokenCactuses = "BrokenCactuses",
                            *BrokenSings = "BrokenSings", *BrokenOilBarrels = "BrokenOilBarrels",
                            *KillsRam = "KillsRam", *KillsRocket = "KillsRocket", *KillsTesla = "KillsTesla",
                            *KillsMine = "KillsMine", *KillsBarrel = "KillsBarrel", *KillsDeep = "KillsDeep",
                            *CollisionSpeed = "CollisionSpeed", *CollisionCount = "CollisionCount";
}

// Lifetime statistics of the player. They are stored in the preferences, not in the profile.
class StatSystem : public Component
{
public:
    static StatSystem& Instance();
    static void AddValue(int value, std::string_view key);
    static void AddValue(float value, std::string_view key); // rarely saves, so it can be called in every physics step
    static int GetInt(std::string_view key);
    static float GetFloat(std::string_view key);
    static float GetAverageCollisionSpeed();
    static std::string GetStatisticString();

    void Save();
    void Load(); // discards unsaved values

private:
    static constexpr const char *KeysListInt = "IntKeysList", *KeysListFloat = "FloatKeysList";
    static constexpr char Separator = ',';
    void OnCreated() override;
    void OnQuit() override { Save(); }
    void OnDestroyed() override { Save(); }

    Dictionary<std::string, int> intVals;
    Dictionary<std::string, double> floatVals; // double: large float sums would lose small additions
    int floatsavestep = 0;                     // float additions since the last one that caused a save
    std::string keys;                          // a member to reuse its memory: Save() is called often during races
    static inline Ref<StatSystem> __instance;
};
