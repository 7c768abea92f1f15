#pragma once
#include "engine/drawing/Visible.h"

class Blends;

// Base class of transparent effects that are rebuilt every frame.
class Effect : public Visible
{
protected:
    friend class Drawing;
    virtual void Move(float /*seconds*/) {}       // once a frame; not called if nothing is drawn
    virtual void AddTo(Blends& blends) const = 0; // called for each camera that shows the object's layer
    void OnEnabled() override;
    void OnDisabled() override;
};
