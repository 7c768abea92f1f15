#include "hud/UI_DeliveryTemperature.h"

#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/ButtonHint.h"
#include "hud/GUIinGame2.h"
#include "hud/MaterialPanel.h"
#include "modes/EndlessModeGameController.h"
#include "modes/TuckTrailer.h"

void HeatBar::Draw(Painter& paint, const Rect& r) const
{
    constexpr int cells = 20, second = 6, third = 14; // first cells of the second and third place
    static const Color cool = Color::Hex(0x35C9E0), warm = Color::Hex(0xFFC83D), hot = Color::Hex(0xFF4D4D),
                       empty = Color::Hex(0x0E121B);
    const float gap = std::round(3 * paint.unit), step = (r.width + gap) / cells;
    const int lit = std::clamp(int(std::ceil(fill * cells - 0.01f)), 0, cells);
    for (int i = 0; i < cells; ++i)
    {
        const float left = std::round(r.x + step * float(i)), right = std::round(r.x + step * float(i + 1)) - gap;
        const Color& shade = i >= lit ? empty : i < second ? cool : i < third ? warm : hot;
        paint.Shape({left, r.y, right - left, r.height}, shade);
    }
}

// ---------------------------------------------------------------------------------------------------------------- heat
void UI_DeliveryTemperature::OnFrame()
{
    if (!GameMissionController::Instance())
        return;
    const EndlessModeGameController* const round = EndlessModeGameController::Instance();
    if (!round)
        return Owner().Destroy();
    if (!registered && round->trailer)
    {
        registered = round->trailer;
        registered->onTemperatureChange.Add(this, &UI_DeliveryTemperature::VisualUpdate);
        VisualUpdate(registered->temperature());
    }
    if (round->fail)
        VisualUpdate(1);
    shakes = std::max(0.f, shakes - Clock::FrameTime());
    constexpr float width = 3, turns = 60; // units, rad/s
    Rectangle::Of(*sign).shift = {shakes > 0 ? width * float(std::sin(Clock::Now() * turns)) : 0, 0};
}

void UI_DeliveryTemperature::VisualUpdate(float val)
{
    constexpr float tooHot = 0.8f, shakeTime = 0.2f; // fraction of the limit; seconds
    if (val > filler->fill)
        shakes = shakeTime;
    glow->SetActive(val >= tooHot); // also plays the alarm
    filler->fill = val;
}

// -------------------------------------------------------------------------------------------------------------- panels
static constexpr const char* rules[] = {"ID_ui_rule_heat", "ID_ui_rule_cool"};

void UI_DeliveryPanel::OnStarted()
{
    round = EndlessModeGameController::Instance();
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!round || !hud)
        return Owner().Destroy();
    Owner().SetParent(hud->root.Get(), /*keepWorldPose=*/false);
    kills->SetText("0");
    if (Preferences::GetInt("knowsJump")) // the player has followed the hint to jump past a fire
        rulesShown = std::size(rules);
    if (!round->TruckCar()) // without a truck there is no heat and no destination
    {
        hud->DisableTopPanels();
        for (const char* part : {"Clock", "Heat", "Way"})
            plates->Find(part)->SetActive(false);
        return;
    }
    hud->ReplacePlates(*plates);
    hud->topPanelRight->SetActive(false);
    hud->timeText = time;
    hud->progressCount = way;
    hud->abilityNitro->Owner().SetLocalScale({-1, 1, 1}); // mirrored, because this ability jumps to the right
    for (const Ref<AbilityButtonGamma>& button :
         {hud->abilityButtonRocket, hud->abilityButtonMine, hud->abilityButtonNitro})
        button->Owner().Find("Count")->SetActive(false); // the charges last for the whole delivery
}

void UI_DeliveryPanel::OnFrame()
{
    constexpr float width = 262, height = 61, truckLength = 76; // units
    constexpr float speed = 0.05f;                              // progress per second
    if (!round || !round->Me())
        return;
    if (round->IsPlay() && round->TruckCar())
        ExplainRules();
    kills->SetText(Join(round->Me()->LvlKill));
    shown = MoveTowards(shown, round->Progress(), Clock::FrameTime() * speed);
    const float done = Lerp(truckLength, width, shown);
    Rectangle::Of(way->Owner()).SetSize({done, height});
    Rectangle::Of(*truck).SetAnchoredX(done);
}

// Shows one rule after the other. If a hint interrupts a rule, the rule is shown again afterwards.
void UI_DeliveryPanel::ExplainRules()
{
    constexpr float reading = 4; // seconds
    MaterialPanel& news = *GUIinGame2::instance->news;
    if (std::ranges::any_of(World::FindAll<ButtonHint>(), &ButtonHint::IsShown))
    {
        if (Clock::Now() < std::exchange(ruleEnd, 0))
            news.Leave(), --rulesShown;
    }
    else if (rulesShown < std::size(rules) && news.isFree)
    {
        news.Show(reading, Texts::Get(rules[rulesShown++], "ui"), /*timer*/ 0, 32);
        ruleEnd = Clock::Now() + reading;
    }
}

DESCRIBE(HeatBar, Shape);
DESCRIBE(UI_DeliveryTemperature, Component, filler, sign, glow);
DESCRIBE(UI_DeliveryPanel, Component, plates, kills, time, way, truck);
