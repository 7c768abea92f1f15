#include "hud/UI_BoosterEnabler.h"

#include "app/AudioSystemManager.h"
#include "combat/BoosterManager.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "modes/GameMissionController.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

static int Owned(const Booster& booster)
{
    return PlayerScript::playerScript().data.GetBoosterCount(booster.boosterType);
}

// Two of the boosters are useless for the truck, which can't be damaged.
static bool IsOfUse(BoosterType type)
{
    GameMissionController* const round = GameMissionController::Instance();
    return !round || !round->TruckCar() || type == BoosterType::rewards || type == BoosterType::reload;
}

// --- the panel

bool UI_BoosterEnabler::HasChoice()
{
    return std::ranges::any_of(Library::instance().boosters, [](const Booster& booster)
                               { return Owned(booster) > 0 && IsOfUse(booster.boosterType); });
}

void UI_BoosterEnabler::OnEnabled()
{
    if (!GameMissionController::Instance())
        return Owner().Destroy();
    Init();
    BoosterManager::picked = nullptr;
    UpdateSelected();
    for (const Ref<UI_BoosterEnablerOne>& item : items)
        if (item->target)
        {
            item->UpdateCount();
            item->Owner().SetActive(IsOfUse(item->target->boosterType));
        }
}

void UI_BoosterEnabler::Init()
{
    const std::vector<Booster>& all = Library::instance().boosters;
    if (!std::exchange(isInited, true))
        for (std::size_t i = 0; i < std::min(items.size(), all.size()); ++i)
            items[i]->SetItem(all[i], *this);
}

void UI_BoosterEnabler::ClickBooster(const Booster& booster)
{
    AudioSystemManager::ClickSound();
    const bool isPicked = BoosterManager::picked == &booster;
    BoosterManager::picked = isPicked || Owned(booster) <= 0 ? nullptr : &booster;
    UpdateSelected();
}

void UI_BoosterEnabler::UpdateSelected()
{
    const Booster* const picked = BoosterManager::picked;
    for (const Ref<UI_BoosterEnablerOne>& item : items)
        item->SetSelected(item->target && item->target == picked);
    picked ? description->SetKeyOf(picked->itemDescription, "MainMenu") : description->SetText("");
}

// --- one booster

void UI_BoosterEnablerOne::SetItem(const Booster& booster, UI_BoosterEnabler& panel)
{
    target = &booster;
    parent = panel;
    iconImg->sprite = booster.sprite;
    nameText->SetKeyOf(booster.itemName, "MainMenu");
    UpdateCount();
}

void UI_BoosterEnablerOne::UpdateCount()
{
    const int count = Owned(*target);
    countText->SetText(Join(count));
    iconImg->color = count > 0 ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 0.5f};
}

void UI_BoosterEnablerOne::SetSelected(bool selected)
{
    selectImg->SetActive(selected);
    nameText->color = selected ? Color::Hex(0xFFC83D) : Color{1, 1, 1, 1};
}

void UI_BoosterEnablerOne::ClickIt()
{
    if (target)
        parent->ClickBooster(*target);
}

DESCRIBE(UI_BoosterEnabler, Component, description, items);
DESCRIBE(UI_BoosterEnablerOne, Component, countText, nameText, iconImg, selectImg, ClickIt);
