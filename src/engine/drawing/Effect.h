#pragma once
#include "engine/drawing/Visible.h"

class Blends;

// Something see-through that is new in every picture.
class Effect : public Visible
{
protected:
    friend class Drawing;
    virtual void Move(float /*seconds*/) {} // once a frame, only where something is drawn
    virtual void AddTo(Blends& blends) const = 0;
    void OnEnabled() override;
    void OnDisabled() override;
};
