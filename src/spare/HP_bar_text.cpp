#include "spare/HP_bar_text.h"

#include "engine/core/Clock.h"
#include "engine/interface/Text.h"

void HP_bar_text::OnFrame()
{
    const float size = Owner().LocalScale().x, step = Clock::FrameTime();
    if (hp == wasHP)
    {
        if (size > 1)
            Owner().SetLocalScale(Vector3(std::max(1.f, size - step)));
        return;
    }
    Owner().SetLocalScale(Vector3(std::min(size + step, maxScale)));
    if (size + step < maxScale)
        return;
    wasHP = hp;
    label->SetText(Join(hp, "%"));
}

DESCRIBE(HP_bar_text, Component, hp, maxScale, label);
