#include "spare/ChouseCarScr.h"

#include "engine/animation/Animator.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Particles.h"
#include "engine/input/Input.h"
#include "engine/interface/Text.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

void ChouseCarScr::OnStarted()
{
    wasPressed.assign(cars.size(), false);
    if (cam)
        return;
    cam = Camera::First();
    animShake = cam ? cam->Owner().Get<Animator>() : nullptr;
    blur = cam ? cam->Owner().Get<ScreenBlur>() : nullptr;
}

void ChouseCarScr::OnFrame()
{
    if (!Input::Touches().empty() && Input::Touches().front().phase == TouchPhase::Began)
        DetectColliderCars(Input::Touches().front().position);
}

void ChouseCarScr::DetectColliderCars(Vector2 pixel)
{
    constexpr float reach = 20; // metres
    Vector3 from, direction;
    RayHit hit;
    if (pause || !cam)
        return;
    cam->RayThrough(pixel, from, direction);
    if (!Physics::Ray(from, direction, reach, carMask, hit))
        return;
    const Body* body = hit.collider->Owner().GetAbove<Body>();
    for (std::size_t car = 0; car < cars.size(); ++car)
        if (body && cars[car] == body && !wasPressed[car])
            return SpinCars(car);
}

void ChouseCarScr::SpinCars(std::size_t car)
{
    pause = wasPressed[car] = true;
    ++ChouseCar;
    if (Model* shape = cars[car]->Owner().GetBelow<Model>(); shape && !destroyMesh.empty())
        shape->SetMesh(destroyMesh);
    if (car < carsParticle.size())
        carsParticle[car]->Play();
    cars[car]->SetVelocity(jumpForce);
    cars[car]->AddTurn(angularForce, Push::Impulse);
    if (animShake)
        animShake->SetTrigger("action");
    StartRoutine(OfferApply());
}

Routine ChouseCarScr::OfferApply()
{
    co_yield Seconds(timeWait);
    if (blur)
        blur->SetOn(true);
    applyButton->SetActive(true);
}

void ChouseCarScr::ApplyButtonPress()
{
    constexpr int retries = 2;
    if (ChouseCar <= retries && ChouseCar < int(cars.size()))
    {
        retryButton->SetActive(true);
        if (retryText)
            retryText->SetKey(ChouseCar == 1 ? videoMessage : cristalMessage);
    }
    exitButton->SetActive(true);
    applyButton->SetActive(false);
}

void ChouseCarScr::RetryButtonPress()
{
    if (blur)
        blur->SetOn(false);
    retryButton->SetActive(false);
    exitButton->SetActive(false);
    StartRoutine(AllowTaps());
}

Routine ChouseCarScr::AllowTaps()
{
    co_yield Seconds(0.1f);
    pause = false;
}

DESCRIBE(ChouseCarScr, Component, cars, carsParticle, cam, animShake, blur, carMask, destroyMesh, jumpForce,
         angularForce, timeWait, applyButton, retryButton, exitButton, retryText, videoMessage, cristalMessage,
         ApplyButtonPress, RetryButtonPress);
