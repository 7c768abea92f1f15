#include "modes/MapInfo.h"

#include "app/Constants.h"
#include "engine/core/World.h"
#include "engine/physics/Collider.h"
#include "modes/RaceCheckpoint.h"
#include "modes/RespawnPoint.h"
#include "profile/Library.h"
#include "vehicle/CameraCar.h"

void MapInfo::OnCreated()
{
    KeepFirst(mapInfo, this);
}

void MapInfo::InitScene()
{
    if (cameraBoundsCollider)
    {
        const Object& box = cameraBoundsCollider->Owner();
        const Vector3 half = cameraBoundsCollider->Size() * box.WorldScale() / 2.f;
        const Vector3 center = box.ToWorld(cameraBoundsCollider->Center());
        cameraBounds = {center - half, center + half};
        cameraBoundsCollider->SetOn(false);
    }
    InitRespawnPoints();
    UpdateQualitySettings();
}

void MapInfo::InitRespawnPoints()
{
    std::vector<RespawnPoint*> points = World::FindAll<RespawnPoint>();
    std::erase_if(points, [](const RespawnPoint* point) { return point->respaunTreasure; });
    std::ranges::stable_sort(points, {}, &RespawnPoint::pos);
    respawns.clear();
    for (const RespawnPoint* point : points)
        respawns.emplace_back(point->Owner());
}

bool MapInfo::IsOnScreen(Vector3 position)
{
    constexpr float Near = 1000, wide = 2.5f; // squared metres; factor for the squared camera height
    const CameraCar* camera = mainCamera ? mainCamera.Get() : CameraCar::current.Get();
    const Vector3 focus = camera ? camera->focusPoint : reservPointCamera ? reservPointCamera->Position() : Vector3(0);
    const float height = camera ? camera->Owner().Position().y - focus.y : 0;
    return LengthSquared(Flat(position - focus)) < std::max(Near, wide * height * height);
}

int MapInfo::GetCheckpointIndex(const RaceCheckpoint* checkpoint) const
{
    const auto found = std::ranges::find_if(checkPoints, [&](const auto& one) { return one == checkpoint; });
    return found == checkPoints.end() ? -1 : int(found - checkPoints.begin());
}

const std::vector<const TrailPreset*>& MapInfo::GetTrailPresets()
{
    if (!std::exchange(trailPresetsKnown, true))
        for (const TrailPreset& preset : Library::instance().trailPresets)
            if (!preset.tag.empty() && !World::FindTagged(preset.tag).empty())
                trailPresets.push_back(&preset);
    return trailPresets;
}

void MapInfo::UpdateQualitySettings()
{
    if (weatherObject)
        weatherObject->SetActive(!Constants::instance().isLowWuality);
}

DESCRIBE_CHECK(MapInfo, laps, Within<1, 20>);
DESCRIBE(MapInfo, Component, checkPoints, laps, ambientLight, mainCameraPrefab, carsIndicator, objectivesIndicator,
         cameraBoundsCollider, weatherObject, reservPointCamera);
