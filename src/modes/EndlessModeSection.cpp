#include "modes/EndlessModeSection.h"

#include "ai/Graph.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "modes/EndlessMap_Info.h"
#include "modes/EndlessModeGameController.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

static bool IsTruck(EndlessModeGameController* round, const Trigger& entry)
{
    return round && entry.body && round->truck() && round->truck()->cachedRigidBody() == entry.body;
}

// ---------------------------------------------------------------------------------------------------------- checkpoint
void EndlessCheckpoint::OnTriggerEntered(const Trigger& entry)
{
    EndlessModeGameController* const round = EndlessModeGameController::Instance();
    if (!IsTruck(round, entry) || round->Me()->lastCheckpoint >= IndexChekpoint)
        return;
    if (auto* const map = dynamic_cast<EndlessMap_Info*>(MapInfo::instance()))
        map->Respawn(Owner());
    round->Me()->lastCheckpoint = IndexChekpoint;
    round->TruckGetCheckpoint(*parentSection);
}

// ------------------------------------------------------------------------------------------------------------- section
void EndlessModeSection::OnCreated()
{
    exitPoint = Owner().Find("exit");
    fireObjectPosition = Owner().Find("waterPlace");
    for (Object* part : Owner().Children())
        if (part->Name().starts_with("obstacle"))
            respawnsForObj.emplace_back(part);
    for (EndlessCheckpoint* one : Owner().GetAllBelow<EndlessCheckpoint>())
    {
        one->parentSection = *this;
        checkpoint.emplace_back(one);
    }
    for (WayPoint* point : Owner().GetAllBelow<WayPoint>())
        Way.emplace_back(point);
    if (Graph* own = Owner().GetBelow<Graph>()) // the whole road shares one graph
        own->Owner().Destroy(*own);
}

std::vector<Ref<Object>> EndlessModeSection::GetSomeObjectPoints(int count) const
{
    std::vector<Ref<Object>> points = respawnsForObj;
    while (int(points.size()) > std::max(count, 0))
        points.erase(points.begin() + Dice::Int(0, int(points.size()) - 1));
    return points;
}

Object& EndlessModeSection::GetTransformFromType(int type, int index, int wayPoint)
{
    if (type != 0)
        return *respawnsForObj.at(std::size_t(index));
    constexpr float lane = 5; // metres
    Object& point = Way.at(std::size_t(wayPoint))->Owner();
    point.SetLocalPosition({Dice::Chance(0.5f) ? lane : -lane, 0, point.LocalPosition().z});
    return point;
}

int EndlessModeSection::GetNextType(int type, int waypoint, int step) const
{
    const int next = type + step >= 3 ? type + step - 3 : type + step;
    return next == 0 && waypoint >= int(Way.size()) ? 1 : next;
}

// -------------------------------------------------------------------------------------------------------------- finish
void EndlessModeSectionFinish::OnCreated()
{
    EndlessModeSection::OnCreated();
    Object* const place = Owner().Find("finish");
    if (!place)
        return LogError(Owner().Name(), " has no finish");
    BoxCollider& box = Owner().Add<BoxCollider>();
    box.SetTrigger(true);
    box.SetBox(place->LocalPosition(), place->Get<BoxCollider>()->Size());
    place->Destroy();
}

void EndlessModeSectionFinish::OnTriggerEntered(const Trigger& entry)
{
    EndlessModeGameController* const round = EndlessModeGameController::Instance();
    if (!isReadyToUse || !IsTruck(round, entry) || round->fail)
        return;
    LogInfo("Finish");
    isReadyToUse = false;
    if (CameraCar* camera = MapInfo::instance()->mainCamera.Get())
    {
        camera->target = nullptr;
        camera->Owner().SetActive(!endCamera);
    }
    if (endCamera)
        endCamera->SetActive(true);
    StartRoutine(FinishAnimation());
    round->DriveHome();
}

Routine EndlessModeSectionFinish::FinishAnimation()
{
    co_yield Seconds(1.3f);
    if (onFinishAnimation)
        onFinishAnimation->Play();
}

void EndlessModeSectionFinish::ShakeCamera()
{
    if (AnimationPlayer* const shake = endCamera ? endCamera->Get<AnimationPlayer>() : nullptr)
        shake->Play();
}

DESCRIBE(EndlessCheckpoint, Component);
DESCRIBE(EndlessModeSection, Component);
DESCRIBE(EndlessModeSectionFinish, EndlessModeSection, endCamera, onFinishAnimation, ShakeCamera);
