#pragma once
#include "engine/core/Component.h"
#include <functional>

class Text;

// Offers fuel for crystals or for watching a video, then starts the round. Never opens, because rounds don't use up
// fuel (see GasController).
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
    Ref<Text> price, forVideo, forCrystals; // price in crystals; fuel that each option adds
    static inline Ref<UI_GasRefillWindow> instance;
};
