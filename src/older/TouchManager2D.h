#pragma once
// Touch controls in the world, drawn by an orthographic camera instead of a canvas. Each control follows one finger at
// a time, from the moment it touches the control until it is lifted.
#include "engine/maths/Maths.h"
#include "vehicle/ButtonClickReciver.h"

class Camera;

class TouchReciver : public ButtonClickReciver
{
public:
    int touchID = -1; // finger that holds the control, -1 if none
    bool isEnabled = true;
    bool DoubleTapAvailable = false;
    Vector2 firstPoint{0, 0}, currentPoint{0, 0}; // where the finger went down and where it is

    void ReciveClick(Component&) override {}
    virtual bool IsContainPoint(Vector2 pixel) const = 0;
    virtual float zIndex() const = 0; // the control with the smallest value gets the touch
    virtual bool TouchDown(Vector2 point, int fingerID);
    virtual void TouchUp(Vector2 point, int fingerID);
    virtual void TouchMove(Vector2 delta);
    virtual void TouchMoveTo(Vector2 point);
    virtual void Click() {}
    virtual void UpClick() {} // called when the finger is lifted while on the control
    virtual void DoubleClick();

protected:
    void OnDisabled() override;
    double lastUpTime = -1; // game time of the last touch; -1 after a double tap
};

// Control drawn by the camera "CameraGUI". Its points are in world units from the centre of the screen. Needs a
// BoxCollider.
class TouchRecivers2d : public TouchReciver
{
public:
    bool IsContainPoint(Vector2 pixel) const override;
    float zIndex() const override { return Owner().Position().z; }
    bool TouchDown(Vector2 pixel, int fingerID) override;
    void TouchMove(Vector2 pixels) override { TouchReciver::TouchMove(pixels * Aspect()); }
    void TouchMoveTo(Vector2 pixel) override { TouchReciver::TouchMoveTo(ConvertMousePosToGamePos(pixel)); }
    static Vector2 ConvertMousePosToGamePos(Vector2 pixel);
    static float Aspect(); // units per pixel

protected:
    void OnEnabled() override;

private:
    static const Camera& Cam();
    static inline Ref<const Camera> cam;
};

class TouchManager2D : public Component
{
public:
    static TouchManager2D* Instance(); // null if no scene has one
    void AddReciver(TouchReciver& reciver);
    static void RemoveTouchReciver(const TouchReciver& reciver);
    void UpdateRecivers();
    TouchReciver* GetTouchReciverByPoint(Vector2 pixel) const;
    TouchReciver* GetTouchReciverByTouchID(int touchId) const;
    bool IsTouchOnClipCamera(Vector2 pixel) const;
    Ref<Camera> checkClipCamera; // touches to the right of its view are ignored; null: all count
    Vector2 deltaPos{0, 0};      // latest movement of a finger, in pixels

private:
    void OnCreated() override;
    void OnStarted() override { UpdateRecivers(); }
    void OnFrame() override;
    void Sort();
    std::vector<Ref<TouchReciver>> recivers; // sorted by zIndex
    static inline Ref<TouchManager2D> manager;
};
