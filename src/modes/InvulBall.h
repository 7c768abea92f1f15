#pragma once
#include "engine/core/Component.h"

class Model;

// The ball while the connection is bad: it blinks, and no car here moves it.
class InvulBall : public Component
{
public:
    enum class Effect
    {
        Blink,
        Hide
    };
    void StartInvul(float seconds, Effect effect);
    void ForceStopInvul();
    void SwitchMeshEnable(bool shown);
    bool isOnInvul = false;
    bool handling = false; // it lasts on beyond its time

private:
    Routine LifeTime(float seconds, Effect effect);
    Routine MeshAnimator(float interval);
    bool isInvulEffect = false;
    std::vector<Ref<Model>> myMesh;
};
