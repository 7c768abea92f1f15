#include "spare/DumbController.h"

#include "profile/Library.h"
#include "profile/LootBoxController.h"

void DumbController::OpenDumb()
{
    const LootBoxSettings& settings = Library::instance().lootBoxSettings;
    const auto pick = [](const auto& list) { return list.at(std::size_t(Dice::Int(0, int(list.size())))); };
    LootBoxController::Cards cars = settings.lootBoxCardsSorted;
    std::erase_if(cars, [](const auto& card) { return card->lootType() != LootType::car; });

    auto pack = std::make_shared<LootDropDataBoosterPack>();
    const auto leftOut = pick(settings.boosterCards);
    for (const auto& card : settings.boosterCards)
        if (card != leftOut)
            pack->AddBooster(card->booster()->boosterType, 1);

    listOfScraps.clear();
    lootTriple = {LootBoxController::GenerateLoot(cars), pick(settings.moneyCards), pack};
}

bool DumbController::TryOpenNext()
{
    if (lootTriple.empty())
        return false;
    const auto next = lootTriple.begin() + Dice::Int(0, int(lootTriple.size()));
    LogInfo("Generate Card: ", listOfScraps.emplace_back(*next).lootName());
    lootTriple.erase(next);
    return true;
}
