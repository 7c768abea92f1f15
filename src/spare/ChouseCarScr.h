#pragma once
#include "engine/core/Component.h"
#include "engine/core/Layers.h"
#include "engine/maths/Maths.h"
#include <string>

class Animator;
class Body;
class Camera;
class Particles;
class ScreenBlur;
class Text;

// Mini-game: the player taps a car to wreck it. Up to two more taps are offered, for a video and for a crystal, but
// this class doesn't charge for them. Only the test scene GaragePieces uses it.
class ChouseCarScr : public Component
{
public:
    void DetectColliderCars(Vector2 pixel);
    void ApplyButtonPress();
    void RetryButtonPress();
    int ChouseCar = 0;  // number of cars wrecked so far
    bool pause = false; // taps are ignored

private:
    void OnStarted() override;
    void OnFrame() override;
    void SpinCars(std::size_t car);
    Routine OfferApply();
    Routine AllowTaps();
    std::vector<Ref<Body>> cars;
    std::vector<Ref<Particles>> carsParticle;
    std::vector<bool> wasPressed;
    Ref<Camera> cam; // if not set, the first camera of the scene
    Ref<Animator> animShake;
    Ref<ScreenBlur> blur;
    LayerMask carMask = AllLayers;
    std::string destroyMesh;
    Vector3 jumpForce{0, 4, 0}, angularForce{300, 0, 200}; // m/s; N m s
    float timeWait = 1.5f;                                 // seconds from a tap until the apply button appears
    Ref<Object> applyButton, retryButton, exitButton;
    Ref<Text> retryText;
    std::string videoMessage, cristalMessage; // text keys
};
