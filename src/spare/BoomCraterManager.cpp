#include "spare/BoomCraterManager.h"

#include "app/Constants.h"
#include "engine/core/World.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Physics.h"

void BoomCraterManager::AddAt(Vector3 position)
{
    constexpr float reach = 3;
    RayHit ground;
    if (!crater)
        return LogError(Owner().Path(), ": crater is not set");
    if (!Physics::Ray(position, -Up, reach, LayersOf(Constants::LayerTerrain), ground))
        return;
    if (int(m_DecalProjectors.size()) >= m_MaximumNumberOfProjectors)
    {
        if (m_DecalProjectors.front())
            m_DecalProjectors.front()->Destroy();
        m_DecalProjectors.pop_front();
    }
    const Quaternion slope = LookAlong(Cross(Right, ground.normal), ground.normal);
    Object& made =
        Copy(*crater, ground.position + ground.normal * m_MeshOffset, slope * Turn(Dice::Float(0, 360), Up), &Owner());
    made.SetActive(true);
    m_DecalProjectors.emplace_back(made);
}

void BoomCraterManager::AddBoomDecalAt(Vector3 position)
{
    if (BoomCraterManager* manager = World::FindOne<BoomCraterManager>())
        manager->AddAt(position);
}

DESCRIBE(BoomCraterManager, Component, crater, m_MaximumNumberOfProjectors, m_MeshOffset);
