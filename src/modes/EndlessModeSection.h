#pragma once
#include "engine/core/Component.h"

class AnimationPlayer;
class EndlessModeSection;
class WayPoint;

// A trigger across the delivery road: extends the road ahead and becomes the truck's respawn point.
class EndlessCheckpoint : public Component
{
public:
    int IndexChekpoint = 0; // counted from the start of the road
    Ref<EndlessModeSection> parentSection;

private:
    void OnTriggerEntered(const Trigger& entry) override;
};

// A section of the delivery road. It starts at its own position and runs toward +z; the next section is attached at its
// exit. Put it after the Level component of the same object: it finds the parts of the level by name.
class EndlessModeSection : public Component
{
public:
    Ref<EndlessModeSection> idSection; // template of this section
    Ref<Object> exitPoint, fireObjectPosition;
    // --- in driving order
    std::vector<Ref<EndlessCheckpoint>> checkpoint;
    std::vector<Ref<WayPoint>> Way;
    std::vector<Ref<Object>> respawnsForObj; // positions for obstacles

    // Returns `count` random obstacle positions, in driving order. Unless `count` is 0, the last position is included.
    std::vector<Ref<Object>> GetSomeObjectPoints(int count) const;
    int objectPointsCount() const { return int(respawnsForObj.size()); }

    // Not used. Positions for objects that are placed one after another; `type` cycles through 0, 1 and 2. Type 0 uses
    // the given way point and moves it to a random outer lane. The others use obstacle position `index`.
    Object& GetTransformFromType(int type, int index, int wayPoint);
    int GetNextType(int type, int waypoint, int step) const; // never 0 after the last way point

protected:
    void OnCreated() override;
};

// The last section, with the depot. At its finish trigger, the player loses control: the truck drives through the gate
// by itself, and a second camera shows it.
class EndlessModeSectionFinish : public EndlessModeSection
{
public:
    Ref<Object> endCamera;                  // includes the audio listener
    Ref<AnimationPlayer> onFinishAnimation; // starts a moment after the finish
    void ShakeCamera();                     // plays the end camera's own animation; not used

private:
    Routine FinishAnimation();
    void OnCreated() override;
    void OnEnabled() override { isReadyToUse = true; }
    void OnTriggerEntered(const Trigger& entry) override;
    bool isReadyToUse = true;
};
