#pragma once
#include "ai/AI_BotData.h"
#include "engine/core/Component.h"

struct SavedBot : AI_BotData // as written to files, including the car
{
};

// Bot names. A scene with this component also defines the bots, except in the campaign and in deliveries. The game has
// no such scene.
class AI_BotManager : public Component
{
public:
    static AI_BotManager* instance();                       // null unless a scene has placed one
    static std::vector<std::string> GetBotNames(int count); // all different
    static std::string BotName(int index);                  // index 0 to 19; translated

    std::vector<AI_BotData> aliveBots;
    const AI_BotData& GetBotData(int index);  // gives the bot a random car first
    Routine SaveFile(std::string path) const; // writes aliveBots, in the format of profiles

private:
    void OnCreated() override;
    static inline Ref<AI_BotManager> __instance;
};
