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

// What the player has done in all rounds so far. Lies in the preferences, apart from the profile.
class StatSystem : public Component
{
public:
    static StatSystem& Instance(); // made on first use
    static void AddValue(int value, std::string_view key);
    static void AddValue(float value, std::string_view key); // cheap enough for every physics step
    static int GetInt(std::string_view key);
    static float GetFloat(std::string_view key);
    static float GetAverageCollisionSpeed();
    static std::string GetStatisticString();

    void Save();
    void Load(); // forgets what is not stored

private:
    static constexpr const char *KeysListInt = "IntKeysList", *KeysListFloat = "FloatKeysList";
    static constexpr char Separator = ',';
    void OnCreated() override;
    void OnQuit() override { Save(); }
    void OnDestroyed() override { Save(); }

    Dictionary<std::string, int> intVals;
    Dictionary<std::string, double> floatVals; // a large float would lose small steps
    int floatsavestep = 0;                     // additions since the last save
    std::string keys;                          // kept for its memory: a race saves each second
    static inline Ref<StatSystem> __instance;
};
