#pragma once
#include "engine/core/Component.h"

class Text;

// A percentage that swells while it changes.
class HP_bar_text : public Component
{
public:
    int hp = 100; // what it is to show
    float maxScale = 1.2f;
    Ref<Text> label;

private:
    void OnFrame() override;
    int wasHP = 100; // what it shows
};
