#pragma once
// The garage camera, with a view for each item type. In most views, the player can drag it around the car. In some, it
// also circles the car slowly, starting a few seconds after the last drag.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"
#include "garage/BoxholdWindow.h"

class Camera;
class ShopItemObj;

// Camera offset and clip plane at the lowest and at the highest tilt.
struct CameraPresetShift
{
    Vector3 shiftAtDown{0, 0.5f, -5.2f}, shiftAtUp{0, 0.5f, -6.2f};
    float clipAtDown = 2, clipAtUp = 1.4f; // near clip plane, metres
};

struct CameraPreset
{
    std::string name = "unnamed"; // a preset with an empty name is ignored
    bool isCanRotate = true, isCanAutoRotate = false;
    CameraPresetShift shiftWide, shiftTablet;    // for 16:9 and 4:3 screens
    float rotationVert = 10, rotationHoris = 45; // degrees
    bool isUseDynamicClipPlane = false;          // moves the clip plane with the tilt
    CameraPresetShift At(float aspect) const;    // 0 wide, 1 tablet
};

class CameraShopRotator : public Component
{
public:
    using CameraPreset = ::CameraPreset;
    using CameraPresetShift = ::CameraPresetShift;
    static inline Signal<bool> onDrag; // true when a drag starts, false when it ends

    void SetCameraPreset(const CameraPreset& cp, bool isOnlyShift);
    void RotateTo(int indx, bool isShiftOnly, int frames); // indx: ShopItemTypes; waits `frames` frames first
    void RotateToDefault(bool isShiftOnly);
    void SelectItem(const ShopItemObj* obj);
    void SelectType(int ttt) { RotateTo(ttt, false, 2); }
    void OnRoot() { RotateToDefault(false); }
    void PreAnimation(BoxholdUI::BoxholdCommands command);
    bool isTargetRotateNow() const; // true once the camera has reached its target angles
    static float AspectAddon();     // screen aspect: 0 wide, 1 tablet

    void StartDrag();
    void RotateCamera(); // called by a PointerTrigger during a drag
    void EndDrag();

    float minRotationY = 0, maxRotationY = 45; // degrees of tilt
    float lerpSpeed = 7;                       // per second
    float fullRotationTime = 25;               // seconds to circle the car
    bool isShift = false;                      // a panel covers part of the screen; only used by the older garage
    bool isCanAutorotate = false;
    Ref<Camera> cam;
    std::vector<Ref<Camera>> camsForClipping;
    Ref<Object> target, hRot, cameraPos; // yaw pivot, pitch pivot, camera offset
    CameraPreset defaultPreset, targetPreset;
    std::vector<CameraPreset> cameraPresets; // indexed by ShopItemTypes; the first one is the offset for isShift

private:
    static constexpr float rotationSpeed = 0.3f; // degrees per pixel, at a screen height of 768 pixels
    static constexpr float autorotateDelay = 5;  // seconds after a drag
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;
    void OnFrame() override;
    Routine WaitFrames(int indx, bool isShiftOnly, int frames);
    void ApplyPreset(int indx, bool isShiftOnly);
    void LerpToPreset(CameraPreset& cp, float speedK);
    bool isOnDrag = false, isOnRotation = false;
    int currentCameraPreset = -1;
    float autorotateTimer = autorotateDelay;
    RoutineHandle waitFeamesRoutine;
};

// Hides something while the player rotates the view.
class HideOnDrag : public Component
{
protected:
    void OnEnabled() override;
    void OnDisabled() override;
    virtual void OnRotator(bool /*isRot*/) {}
};

class HideOnDragCanvas : public HideOnDrag
{
    void OnRotator(bool isRot) override;
};
