#include "flow/UI_ContractsBotIndicator.h"

#include "engine/core/Clock.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Widgets.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"

void UI_ContractsBotIndicator::UpdateIndicatorsState()
{
    const int count = MapsHolderData::instance().cupsCount();
    while (int(items.size()) < count)
    {
        Object& dot = Copy(*itemPrefab, &contentPanel->Owner(), /*active*/ true);
        Rectangle::Of(dot).SetAnchoredX(delthaSize * float(items.size()));
        items.emplace_back(dot.Get<Shape>());
    }
    const PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    for (int cup = 0; cup < count; ++cup)
        items[std::size_t(cup)]->color = Color::Hex(cariera.IsCupCompleted(cup) ? 0xFFC83D
                                                    : cariera.IsCupOpened(cup)  ? 0xF4F6FB
                                                                                : 0x56607A);
}

void UI_ContractsBotIndicator::SetCurrentItem(int cup)
{
    constexpr float wide = 52, narrow = 24, high = 16; // units
    for (int i = 0; i < int(items.size()); ++i)
        Rectangle::Of(items[std::size_t(i)]->Owner()).SetSize({i == cup ? wide : narrow, high});
    prevBtn->interactable = cup > 0;
    nextBtn->interactable = cup < int(items.size()) - 1;
    lerpPos.Stop();
    lerpPos = StartRoutine(Glide(-delthaSize * float(cup)));
}

Routine UI_ContractsBotIndicator::Glide(float targetPosition)
{
    while (std::abs(targetPosition - contentPanel->AnchoredPosition().x) > 0.01f)
    {
        contentPanel->SetAnchoredX(Lerp(contentPanel->AnchoredPosition().x, targetPosition, Clock::FrameTime() * 5));
        co_yield NextFrame();
    }
}

DESCRIBE(UI_ContractsBotIndicator, Component, itemPrefab, contentPanel, prevBtn, nextBtn);
