#pragma once
#include "engine/core/Component.h"
#include <functional>

class Image;
class Text;

// A car that the player lacks, for one round: he watches a video and drives it.
class TestDriveWindow : public Component
{
public:
    using Action = std::function<void()>;
    static void ShowTestDriveWindow(Action onRace, Action onCancel); // PlayerScript::FindTestCar has chosen the car
    void YesTestDrive();
    void CencelTestDrive();

private:
    void End(bool isDriving);
    Ref<Text> carName;
    Ref<Image> spriteCar;
    Action onRace, onCancale;
    static inline Ref<TestDriveWindow> _instance;
};
