#include "older/TouchManager2D.h"

#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"

// --------------------------------------------------------------------------------------------------------- one control
bool TouchReciver::TouchDown(Vector2 point, int fingerID)
{
    constexpr double doubleTap = 0.2; // seconds
    if (!isEnabled || touchID >= 0)
        return false;
    touchID = fingerID;
    firstPoint = currentPoint = point;
    const bool isSecond = DoubleTapAvailable && lastUpTime >= 0 && Clock::Now() - lastUpTime < doubleTap;
    lastUpTime = isSecond ? -1 : Clock::Now();
    isSecond ? DoubleClick() : Click();
    return true;
}

void TouchReciver::TouchUp(Vector2 point, int)
{
    touchID = -1;
    firstPoint = {0, 0};
    if (IsContainPoint(point))
        UpClick();
}

void TouchReciver::TouchMove(Vector2 delta)
{
    if (touchID >= 0)
        currentPoint += delta;
}

void TouchReciver::TouchMoveTo(Vector2 point)
{
    if (touchID >= 0)
        currentPoint = point;
}

void TouchReciver::DoubleClick()
{
    LogInfo("double click");
}

void TouchReciver::OnDisabled()
{
    touchID = -1;
    TouchManager2D::RemoveTouchReciver(*this);
}

// ---------------------------------------------------------------------------------- controls of an orthographic camera
const Camera& TouchRecivers2d::Cam()
{
    if (!cam)
        if (const Object* object = World::Find("CameraGUI"))
            cam = object->Get<Camera>();
    return *cam;
}

Vector2 TouchRecivers2d::ConvertMousePosToGamePos(Vector2 pixel)
{
    return (pixel - Vector2(Screen::width / 2, Screen::height / 2)) * Aspect();
}

float TouchRecivers2d::Aspect()
{
    return 2 * Cam().size / float(Screen::height);
}

bool TouchRecivers2d::IsContainPoint(Vector2 pixel) const
{
    const BoxCollider* const box = Owner().Get<BoxCollider>();
    if (!box)
        return false;
    const Vector3 place = Owner().ToLocal({ConvertMousePosToGamePos(pixel), Owner().Position().z}) - box->Center();
    return std::abs(place.x) <= box->Size().x / 2 && std::abs(place.y) <= box->Size().y / 2;
}

bool TouchRecivers2d::TouchDown(Vector2 pixel, int fingerID)
{
    return TouchReciver::TouchDown(ConvertMousePosToGamePos(pixel), fingerID);
}

void TouchRecivers2d::OnEnabled()
{
    if (TouchManager2D* manager = TouchManager2D::Instance())
        manager->AddReciver(*this);
}

// ------------------------------------------------------------------------------------------------------------- manager
TouchManager2D* TouchManager2D::Instance()
{
    if (!manager)
        manager = World::FindOne<TouchManager2D>();
    return manager.Get();
}

void TouchManager2D::OnCreated()
{
    if (KeepFirst(manager, this))
        World::onSceneLoaded.Add(this, [this](Scene&, bool) { UpdateRecivers(); });
}

void TouchManager2D::AddReciver(TouchReciver& reciver)
{
    if (std::ranges::find(recivers, &reciver) == recivers.end())
        recivers.emplace_back(reciver);
    Sort();
}

void TouchManager2D::RemoveTouchReciver(const TouchReciver& reciver)
{
    if (manager)
        std::erase_if(manager->recivers, [&](const auto& known) { return known == &reciver; });
}

void TouchManager2D::UpdateRecivers()
{
    recivers.clear();
    for (TouchReciver* reciver : World::FindAll<TouchReciver>())
        recivers.emplace_back(reciver);
    Sort();
}

void TouchManager2D::Sort()
{
    std::erase_if(recivers, [](const auto& reciver) { return !reciver; });
    std::ranges::stable_sort(recivers, {}, [](const auto& reciver) { return reciver->zIndex(); });
}

TouchReciver* TouchManager2D::GetTouchReciverByPoint(Vector2 pixel) const
{
    for (const Ref<TouchReciver>& reciver : recivers)
        if (reciver && reciver->IsContainPoint(pixel))
            return reciver.Get();
    return nullptr;
}

TouchReciver* TouchManager2D::GetTouchReciverByTouchID(int touchId) const
{
    for (const Ref<TouchReciver>& reciver : recivers)
        if (touchId >= 0 && reciver && reciver->touchID == touchId)
            return reciver.Get();
    return nullptr;
}

bool TouchManager2D::IsTouchOnClipCamera(Vector2 pixel) const
{
    return !checkClipCamera || pixel.x <= checkClipCamera->part.z * float(Screen::width);
}

void TouchManager2D::OnFrame()
{
    for (const Touch& touch : Input::Touches()) // also outside checkClipCamera, otherwise the control would stay held
        if (TouchReciver* holder = touch.IsDown() ? nullptr : GetTouchReciverByTouchID(touch.finger))
            holder->TouchUp(touch.position, touch.finger);

    for (const Touch& touch : Input::Touches())
    {
        if (!IsTouchOnClipCamera(touch.position))
            return; // also ignores all later touches
        if (!touch.IsDown())
            continue;
        if (touch.phase == TouchPhase::Began)
        {
            if (TouchReciver* reciver = GetTouchReciverByPoint(touch.position))
                reciver->TouchDown(touch.position, touch.finger);
        }
        else
        {
            if (TouchReciver* holder = GetTouchReciverByTouchID(touch.finger))
                holder->TouchMoveTo(touch.position);
            deltaPos = touch.moved;
        }
    }
}

DESCRIBE(TouchReciver, ButtonClickReciver, isEnabled, DoubleTapAvailable);
DESCRIBE(TouchRecivers2d, TouchReciver);
DESCRIBE(TouchManager2D, Component, checkClipCamera);
