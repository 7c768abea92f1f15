#pragma once
#include "engine/core/Component.h"
#include <functional>

class Text;

// The tank is too empty for a round: it is filled for crystals or a video, and the round begins after all.
class UI_GasRefillWindow : public Component
{
public:
    static void ShowWindow(std::function<void()> refiled);
    void Cancel();
    void RefillCry();
    void RefillAd();

private:
    void Refill(int units);
    std::function<void()> onRefiled;
    Ref<Text> price, forVideo, forCrystals;         // what either brings
    static inline Ref<UI_GasRefillWindow> instance; // made on first use
};
