#pragma once
// The camera of the garage. Each kind of item has its own view; a finger turns the car round, and when nothing happens
// the camera circles it slowly.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"
#include "garage/BoxholdWindow.h"

class Camera;
class ShopItemObj;

struct CameraPresetShift // where the camera stands, at the lower and the upper end of the tilt
{
    Vector3 shiftAtDown{0, 0.5f, -5.2f}, shiftAtUp{0, 0.5f, -6.2f};
    float clipAtDown = 2, clipAtUp = 1.4f; // metres before it in which nothing is seen
};

struct CameraPreset
{
    std::string name = "unnamed"; // without a name it counts as none
    bool isCanRotate = true, isCanAutoRotate = false;
    CameraPresetShift shiftWide, shiftTablet;    // for 16:9 and for 4:3
    float rotationVert = 10, rotationHoris = 45; // degrees
    bool isUseDynamicClipPlane = false;          // it follows the tilt
    CameraPresetShift At(float aspect) const;    // 0 wide, 1 tablet
};

class CameraShopRotator : public Component
{
public:
    using CameraPreset = ::CameraPreset;
    using CameraPresetShift = ::CameraPresetShift;
    static inline Signal<bool> onDrag; // a finger turns the view, or no longer

    void SetCameraPreset(const CameraPreset& cp, bool isOnlyShift);
    void RotateTo(int indx, bool isShiftOnly, int frames); // by kind of item; after so many frames
    void RotateToDefault(bool isShiftOnly);
    void SelectItem(const ShopItemObj* obj);
    void SelectType(int ttt) { RotateTo(ttt, false, 2); }
    void OnRoot() { RotateToDefault(false); }
    void PreAnimation(BoxholdUI::BoxholdCommands command);
    bool isTargetRotateNow() const;
    static float AspectAddon(); // of the screen: 0 wide, 1 tablet

    void StartDrag();
    void RotateCamera(); // while a PointerTrigger calls it
    void EndDrag();

    float minRotationY = 0, maxRotationY = 45; // degrees of tilt
    float lerpSpeed = 7;                       // a second
    float fullRotationTime = 25;               // seconds
    bool isShift = false;                      // a panel covers a part of the screen
    bool isCanAutorotate = false;
    Ref<Camera> cam;
    std::vector<Ref<Camera>> camsForClipping;
    Ref<Object> target, hRot, cameraPos; // turns, tilts, and stands off
    CameraPreset defaultPreset, targetPreset;
    std::vector<CameraPreset> cameraPresets;

private:
    static constexpr float rotationSpeed = 0.3f; // degrees for each pixel of a screen of 768
    static constexpr float autorotateDelay = 5;  // seconds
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

// Hides something while a finger turns the view.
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

class HideOnDragObject : public HideOnDrag // placed by nobody
{
    void OnRotator(bool isRot) override;
    Ref<Object> target;
    bool isOnDrag = false, isActivOnStart = false;
};
