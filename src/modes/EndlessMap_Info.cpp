#include "modes/EndlessMap_Info.h"

#include "engine/interface/Rectangle.h"

void EndlessMap_Info::Respawn(const Object& point)
{
    if (!respawns.empty())
        respawns.front()->SetPose(point.Position(), point.Rotation());
}

void EndlessMap_Info::RecalcProgress()
{
    constexpr Vector2 full{366, 61};
    const auto progress = float(LevelSettings.size());
    nowPosition = std::min(nowPosition, progress);
    if (progressBar && progress > 0)
        progressBar->SetSize({full.x * nowPosition / progress, full.y});
}

DESCRIBE_RECORD(EndlessMap_Info::Settigs, sectionIndex, count, water);
DESCRIBE(EndlessMap_Info, MapInfo, LevelSettings, truckSpeed, truckPower, truckHandling, taxiCust, burrelCust, fireCust,
         progressBar);
