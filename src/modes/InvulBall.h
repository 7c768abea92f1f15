#pragma once
#include "engine/core/Component.h"

class Model;

// Makes the ball blink while the connection is bad. Cars drive through a blinking ball.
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
    bool handling = false; // while true, the effect continues after its time is up

private:
    Routine LifeTime(float seconds, Effect effect);
    Routine MeshAnimator(float interval);
    bool isInvulEffect = false;
    std::vector<Ref<Model>> myMesh;
};
