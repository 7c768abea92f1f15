#include "flow/UI_PreloaderMissionShower.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "profile/Campaign.h"
#include "ui/UI_StarCounter.h"

void PreloaderMissionItem::SetValues(const std::string& text, bool isComplete)
{
    description->SetText(text);
    star->SetIsOn(isComplete);
}

void UI_PreloaderMissionShower::Show(const SubContractCondition& condition, const std::vector<bool>& saves)
{
    const std::vector<std::string> texts = condition.GetListOfTexts();
    for (std::size_t i = 0; i < missionPresets.size(); ++i)
    {
        const bool isUsed = i < texts.size();
        missionPresets[i]->Owner().SetActive(isUsed);
        if (isUsed)
            missionPresets[i]->SetValues(texts[i], i < saves.size() && saves[i]);
    }
    Owner().SetActive(true);
    Rectangle::Of(Owner()).SetAnchoredPosition({0, 40});
}

void UI_PreloaderMissionShower::Hide(bool isAnimated)
{
    if (!isAnimated)
        Owner().SetActive(false);
    else if (anim->Owner().IsActive())
        anim->Play();
}

DESCRIBE(PreloaderMissionItem, Component, star, description);
DESCRIBE(UI_PreloaderMissionShower, Component, anim, missionPresets);
