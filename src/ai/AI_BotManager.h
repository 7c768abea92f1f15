#pragma once
#include "ai/AI_BotData.h"
#include "engine/core/Component.h"

struct SavedBot : AI_BotData // files keep its car, too
{
};

// Names for bots, and a roster: a scene that carries one sets who the bots of plain rounds are.
class AI_BotManager : public Component
{
public:
    static AI_BotManager* instance();                       // none unless somebody placed one
    static std::vector<std::string> GetBotNames(int count); // distinct ones
    static std::string BotName(int index);                  // one of the twenty fixed ones, translated

    std::vector<AI_BotData> aliveBots;
    const AI_BotData& GetBotData(int index);  // with a car that suits the player
    Routine SaveFile(std::string path) const; // the roster, in the form of profiles

private:
    void OnCreated() override;
    static inline Ref<AI_BotManager> __instance;
};
