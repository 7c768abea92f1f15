#pragma once
#include "engine/core/Component.h"
#include "levels/LevelData.h"
#include <future>

// Adds a built level to the scene, as children of its own object: ground, walls, props, checkpoints, start places and
// the bots' roads. They are copies of templates, most of which are in data/templates/Level.txt. A MapInfo on the same
// object gets the checkpoints.
class Level : public Component
{
public:
    std::string recipe; // data/levels/<recipe>.json
    bool lit = true;    // adds the sun of its theme; false for segments of a longer road, which share one

private:
    bool OnPrepare() override; // loads the level on a worker thread
    void OnCreated() override;

    void Light(const std::string& theme);
    Object& Place(std::string_view part, Vector3 at, float yaw, Object& parent) const;
    void AddSolids(LevelData& level);
    void AddDynamicProps(const LevelData& level);
    void AddPlaces(const LevelData& level);
    void AddSpot(const LevelSpot& spot);
    void AddGraphs(const LevelData& level);

    std::future<std::shared_ptr<LevelData>> reading;
};
