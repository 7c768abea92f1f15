#include "ai/AI_BotManager.h"

#include "ai/AI_Generator.h"
#include "engine/maths/Dice.h"
#include "engine/storage/Files.h"
#include "engine/storage/ObjectGraph.h"
#include "engine/storage/Texts.h"
#include "profile/PlayerScript.h"
#include "round/Driver.h"

void AI_BotManager::OnCreated()
{
    if (KeepFirst(__instance, this))
        Owner().MakePersistent();
}

AI_BotManager* AI_BotManager::instance()
{
    return __instance.Get();
}

std::vector<std::string> AI_BotManager::GetBotNames(int count)
{
    static std::vector<std::string> botNamesLib = BotTable::instance().botNames;
    std::vector<std::string> taken;
    for (; count > 0 && !botNamesLib.empty(); --count)
    {
        const auto name = botNamesLib.begin() + Dice::Int(0, int(botNamesLib.size()));
        taken.push_back(std::move(*name));
        botNamesLib.erase(name);
    }
    botNamesLib.insert(botNamesLib.end(), taken.begin(), taken.end()); // available again for the next call
    return taken;
}

std::string AI_BotManager::BotName(int index)
{
    if (index >= 0 && index < 20)
        return Texts::Get(Join("ID_botName", index < 9 ? "0" : "", index + 1));
    LogError("Unavaible Bot Name ", index);
    return "ErrMac";
}

const AI_BotData& AI_BotManager::GetBotData(int index)
{
    const auto driver = AI_Generator::CreateDriverForRate(nullptr, float(PlayerScript::playerScript().GetRate()));
    AI_BotData& bot = aliveBots.at(std::size_t(index));
    bot.carProfile.index = driver->carModel;
    bot.carProfile.customization = driver->customization;
    bot.looseCount = 0;
    return bot;
}

Routine AI_BotManager::SaveFile(std::string path) const
{
    co_yield Seconds(0.1f);
    std::vector<SavedBot> bots;
    for (const AI_BotData& bot : aliveBots)
        bots.push_back({bot});
    Files::Write(path, WriteGraph(bots));
}

DESCRIBE(AI_BotManager, Component, aliveBots);
STORED(SavedBot, botName, generatedPower, carProfile, weaponSkill, dropSkill, supportSkill, LVLweaponSkill,
       LVLdropSkill, LVLsupportSkill, looseCount, globalLooseCount);
