#pragma once
// Controls in the world before a flat camera, instead of on a canvas. A finger belongs to the control that took it
// until it goes up; each control holds one finger.
#include "engine/maths/Maths.h"
#include "vehicle/ButtonClickReciver.h"

class Camera;

class TouchReciver : public ButtonClickReciver
{
public:
    int touchID = -1; // the finger that holds it; -1: none
    bool isEnabled = true;
    bool DoubleTapAvailable = false;
    Vector2 firstPoint{0, 0}, currentPoint{0, 0}; // where the finger came down and where it is, in the control's units

    void ReciveClick(Component&) override {}
    virtual bool IsContainPoint(Vector2 pixel) const = 0;
    virtual float zIndex() const = 0; // the smallest one gets a touch
    virtual bool TouchDown(Vector2 point, int fingerID);
    virtual void TouchUp(Vector2 point, int fingerID);
    virtual void TouchMove(Vector2 delta);
    virtual void TouchMoveTo(Vector2 point);
    virtual void Click() {}
    virtual void UpClick() {} // let go on it
    virtual void DoubleClick();

protected:
    void OnDisabled() override;
    double lastUpTime = -1; // of the last touch that could begin a double tap; game time
};

// Seen by the camera "CameraGUI", in whose units it counts. Needs a box collider.
class TouchRecivers2d : public TouchReciver
{
public:
    bool IsContainPoint(Vector2 pixel) const override;
    float zIndex() const override { return Owner().Position().z; }
    bool TouchDown(Vector2 pixel, int fingerID) override;
    void TouchMove(Vector2 pixels) override { TouchReciver::TouchMove(pixels * Aspect()); }
    void TouchMoveTo(Vector2 pixel) override { TouchReciver::TouchMoveTo(ConvertMousePosToGamePos(pixel)); }
    static Vector2 ConvertMousePosToGamePos(Vector2 pixel);
    static float Aspect(); // units a pixel

protected:
    void OnEnabled() override;

private:
    static const Camera& Cam();
    static inline Ref<const Camera> cam;
};

class TouchManager2D : public Component
{
public:
    static TouchManager2D* Instance(); // none where no scene has one
    void AddReciver(TouchReciver& reciver);
    static void RemoveTouchReciver(const TouchReciver& reciver);
    void UpdateRecivers();
    TouchReciver* GetTouchReciverByPoint(Vector2 pixel) const;
    TouchReciver* GetTouchReciverByTouchID(int touchId) const;
    bool IsTouchOnClipCamera(Vector2 pixel) const;
    Ref<Camera> checkClipCamera; // touches count up to its right edge; none: everywhere
    Vector2 deltaPos{0, 0};      // of the last finger that moved

private:
    void OnCreated() override;
    void OnStarted() override { UpdateRecivers(); }
    void OnFrame() override;
    void Sort();
    std::vector<Ref<TouchReciver>> recivers; // by zIndex
    static inline Ref<TouchManager2D> manager;
};
