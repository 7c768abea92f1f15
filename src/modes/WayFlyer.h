#pragma once
// Camera flights over the level while the round waits for the player.
#include "engine/core/Component.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"

class CameraCar;

// A smooth loop above the important places: the checkpoints of a race or the delivery places of a hunt.
class WayFlyerAnimate : public Component
{
public:
    void SetPath(const std::vector<Vector3>& points);
    int Parts() const { return int(way.size()); }
    Vector3 PlaceAt(float parts) const; // position after this many parts of the path
    float pace = 1;

private:
    struct WayPart // a cubic Bézier curve
    {
        Vector3 points[4];
        float speed = 1;
        WayPart(Vector3 before, Vector3 start, Vector3 end, Vector3 after);
        void SetAvgDistance(float average); // average length of all parts; longer parts take more time
        Vector3 GetPosition(float t) const;
        float GetSpeed() const { return speed; }
    };
    void OnStarted() override;
    void OnFrame() override;
    const WayPart& PartAt(float parts) const;

    std::vector<WayPart> way;
    float nowTime = 0; // parts flown, including a fraction of the current one
    float nowSpeed = 1;
};

// A camera flight that a level can define to replace WayFlyerAnimate. No level does. It repeats `presets`, each a move
// between two positions, and ends with `final`, which leads down to the player's car.
class WayFlyerController : public Component
{
public:
    static inline Ref<WayFlyerController> current;

    struct AnimationPreset
    {
        bool isEnabled = true;
        float time = 1; // seconds
        Ref<Object> posA, posB;
        Curve moveLerp = Curve::Linear(0, 0, 1, 1);
        Curve fieldOfView = Curve::Linear(0, 40, 1, 40); // degrees
    };
    std::vector<AnimationPreset> presets;
    AnimationPreset final;

    void RunFly(CameraCar& camera);
    void FinalFly(CameraCar& camera);        // ends at the follow camera's position, and then ends the briefing
    static void TakeBack(CameraCar& camera); // the camera follows the car again

private:
    void OnCreated() override { current = this; }
    Routine Loop(Ref<CameraCar> camera);
    Routine Land(Ref<CameraCar> camera);
    Routine Play(AnimationPreset preset, Ref<CameraCar> camera);
    float ownView = 0; // field of view of the follow camera, degrees
};
