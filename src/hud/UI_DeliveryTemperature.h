#pragma once
#include "engine/interface/Image.h"

class EndlessModeGameController;
class Text;
class TuckTrailer;

// Twenty cells from cold to hot. Their colours are those of the places that the trailer's heat brings.
class HeatBar : public Shape
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};

// How hot the trailer is. While it gets hotter the sign shakes; close to the end an alarm sounds.
class UI_DeliveryTemperature : public Component
{
private:
    void OnFrame() override;
    void VisualUpdate(float val);
    Ref<HeatBar> filler;
    Ref<Object> sign, glow; // glow: around the plate, when it is nearly too hot
    Ref<TuckTrailer> registered;
    float shakes = 0; // seconds
};

// What a delivery shows in the place of a race's plates: knock-outs, time, heat, and how much of the way is done.
class UI_DeliveryPanel : public Component
{
private:
    void OnStarted() override;
    void OnFrame() override;
    void TellRules();
    Ref<Object> plates;
    Ref<Text> kills, time;
    Ref<Image> way; // grows with the progress
    Ref<Object> truck;
    Ref<EndlessModeGameController> round;
    float shown = 0; // share of the way
    std::size_t rulesTold = 0;
    double ruleEnd = 0; // game time
};
