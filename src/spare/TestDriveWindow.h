#pragma once
#include "engine/core/Component.h"
#include <functional>

class Image;
class Text;

// Offers to drive a car that the player doesn't own for one round, in exchange for watching a video. Only the test
// scene Promotions uses it.
class TestDriveWindow : public Component
{
public:
    using Action = std::function<void()>;
    // Call PlayerScript::FindTestCar first: it picks the car.
    static void ShowTestDriveWindow(Action onRace, Action onCancel);
    void YesTestDrive();
    void CencelTestDrive();

private:
    void End(bool isDriving);
    Ref<Text> carName;
    Ref<Image> spriteCar;
    Action onRace, onCancale;
    static inline Ref<TestDriveWindow> _instance;
};
