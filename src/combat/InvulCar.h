#pragma once
#include "engine/core/Component.h"
#include "engine/core/Layers.h"

class CarScript;
class Model;
class Visible;
struct Material;

// A car that nobody can hurt: blinking after it came back, or hidden by its stealth. It lasts on while another car is
// close, so that none of them ends up inside the other.
class InvulCar : public Component
{
public:
    enum class Effect
    {
        Blink,
        Stealth
    };
    float invulTime = 5; // seconds after a respawn
    bool isOnInvul = false;

    void StartInvul(float seconds, Effect effect, bool networkProblem = false);
    void ForceStopInvul();
    bool CheckAroudSituation() const; // another car is close
    void SwitchMeshEnable(bool shown);
    void SwitchMeshSolid(bool solid); // or see-through: a driver must never lose sight of his car
    // Moves what lies on one of the given layers, and leaves alone what has flown off.
    static void SetLayerRecursively(Object& tree, int layer, LayerMask from);

private:
    void OnStarted() override;
    Routine Lifeime(float seconds, Effect effect);
    Routine MeshAnimator(float interval);
    void InitInvul(); // gathers what blinks or hides
    void DropEffect();

    bool isInvulEffect = false, isNetworkProblems = false;
    RoutineHandle lifeTimeRoutine;
    Ref<CarScript> cs;
    struct Blinking
    {
        Ref<Model> mesh;
        std::shared_ptr<Material> solid, faint; // what it wears by turns
    };
    std::vector<Blinking> myMesh;       // that blink or hide
    std::vector<Ref<Visible>> myLights; // on the ground, and its shadow: they only hide
    bool isFaint = false;               // the meshes are see-through now
};
