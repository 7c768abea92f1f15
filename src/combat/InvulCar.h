#pragma once
#include "engine/core/Component.h"
#include "engine/core/Layers.h"

class CarScript;
class Model;
class Visible;
struct Material;

// Makes a car invulnerable: blinking after a respawn, or replaced by a NitroInvul during stealth. The effect is
// extended while another car is close, so that the two don't end up inside each other.
class InvulCar : public Component
{
public:
    enum class Effect
    {
        Blink,
        Stealth
    };
    float invulTime = 5; // seconds after a respawn; replaced by Constants::InvulLifeTime at the start
    bool isOnInvul = false;

    void StartInvul(float seconds, Effect effect, bool networkProblem = false); // networkProblem: no caller sets it
    void ForceStopInvul();
    bool CheckAroudSituation() const; // returns whether another car is close, ignoring invulnerable ones
    void SwitchMeshEnable(bool shown);
    void SwitchMeshSolid(bool solid); // false: semi-transparent, so that drivers can still see their car
    // Moves all objects on one of the `from` layers to `layer`, except parts that have been knocked off and restored.
    static void SetLayerRecursively(Object& tree, int layer, LayerMask from);

private:
    void OnStarted() override;
    Routine Lifeime(float seconds, Effect effect);
    Routine MeshAnimator(float interval);
    void InitInvul();
    void DropEffect();

    bool isNetworkProblems = false;
    RoutineHandle lifeTimeRoutine;
    Ref<CarScript> cs;
    struct Blinking
    {
        Ref<Model> mesh;
        std::shared_ptr<Material> solid, faint; // normal and semi-transparent
    };
    std::vector<Blinking> myMesh;
    std::vector<Ref<Visible>> myLights; // light beam and shadow: hidden during stealth, but don't blink
    bool isFaint = false;
};
