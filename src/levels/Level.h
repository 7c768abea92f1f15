#pragma once
#include "engine/core/Component.h"
#include "levels/LevelData.h"
#include <future>

// Brings a built level into the scene, below its own object: ground, walls and what stands on them, checkpoints, start
// places and the bots' roads. All of them are copies of the templates in data/templates/Level.txt. Put it before the
// MapInfo of the same object, which then knows them.
class Level : public Component
{
public:
    std::string recipe; // of data/levels
    bool lit = true;    // brings the light of its theme; pieces of a longer road share one

private:
    bool OnPrepare() override; // reads it beside the main thread
    void OnCreated() override;

    void Light(const std::string& theme);
    Object& Place(std::string_view part, Vector3 at, float yaw, Object& parent) const;
    void AddSolids(LevelData& level);
    void AddLooseProps(const LevelData& level);
    void AddPlaces(const LevelData& level);
    void AddSpot(const LevelSpot& spot);
    void AddGraphs(const LevelData& level);

    std::future<std::shared_ptr<LevelData>> reading;
};
