#pragma once
#include "engine/core/Component.h"

class AnimationPlayer;
class EndlessModeSection;
class WayPoint;

// Across a piece of the delivery road: the truck comes back here, and the road grows ahead of it.
class EndlessCheckpoint : public Component
{
public:
    int IndexChekpoint = 0; // running number of the whole way
    Ref<EndlessModeSection> parentSection;

private:
    void OnTriggerEntered(const Trigger& entry) override;
};

// A piece of the delivery road. It begins at its own place toward +z, and the next one is laid at its exit. Put it
// behind the Level of the same object, whose places it knows by their names.
class EndlessModeSection : public Component
{
public:
    Ref<EndlessModeSection> idSection; // the template it was made from
    Ref<Object> exitPoint, fireObjectPosition;
    std::vector<Ref<EndlessCheckpoint>> checkpoint; // as the following, in driving order
    std::vector<Ref<WayPoint>> Way;
    std::vector<Ref<Object>> respawnsForObj; // where obstacles may lie

    // So many of them, drawn by chance, in their order. The last one always is among them.
    std::vector<Ref<Object>> GetSomeObjectPoints(int count) const;
    int objectPointsCount() const { return int(respawnsForObj.size()); }

    // For what comes to the road one after the other, in turns of three: 0 stands on a way point, which moves to one of
    // the outer lanes, the others on the obstacle place `index`.
    Object& GetTransformFromType(int type, int index, int wayPoint);
    int GetNextType(int type, int waypoint, int step) const; // never 0 beyond the last way point

protected:
    void OnCreated() override;
};

// The last piece, with the depot. Whoever comes so far has delivered: another camera watches how the truck drives home
// by itself, through the gate below the roof.
class EndlessModeSectionFinish : public EndlessModeSection
{
public:
    Ref<Object> endCamera;                  // hears, too
    Ref<AnimationPlayer> onFinishAnimation; // a moment later
    void ShakeCamera();                     // plays what the other camera carries; for animations to call

private:
    Routine FinishAnimation();
    void OnCreated() override;
    void OnEnabled() override { isReadyToUse = true; }
    void OnTriggerEntered(const Trigger& entry) override;
    bool isReadyToUse = true;
};
