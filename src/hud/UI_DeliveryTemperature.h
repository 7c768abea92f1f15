#pragma once
#include "engine/interface/Image.h"

class EndlessModeGameController;
class Text;
class TuckTrailer;

// Bar of 20 cells from cold to hot. The colours show the place that the trailer's heat would earn.
class HeatBar : public Shape
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};

// Temperature of the trailer. The icon shakes while the temperature rises, and an alarm sounds shortly before the
// limit.
class UI_DeliveryTemperature : public Component
{
private:
    void OnFrame() override;
    void VisualUpdate(float val);
    Ref<HeatBar> filler;
    Ref<Object> sign, glow; // glow: around the panel when the trailer is almost too hot
    Ref<TuckTrailer> registered;
    float shakes = 0; // seconds left
};

// HUD of a delivery: knock-outs, time, heat and progress. Replaces the panels of a race.
class UI_DeliveryPanel : public Component
{
private:
    void OnStarted() override;
    void OnFrame() override;
    void ExplainRules();
    Ref<Object> plates;
    Ref<Text> kills, time;
    Ref<Image> way; // grows with the progress
    Ref<Object> truck;
    Ref<EndlessModeGameController> round;
    float shown = 0; // displayed progress, 0 to 1
    std::size_t rulesShown = 0;
    double ruleEnd = 0; // game time
};
