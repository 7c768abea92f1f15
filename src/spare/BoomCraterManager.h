#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <deque>

// Leaves burn marks on the ground where something explodes. Once the maximum is reached, each new mark replaces the
// oldest.
class BoomCraterManager : public Component
{
public:
    Ref<Object> crater; // template, lies flat on the ground
    int m_MaximumNumberOfProjectors = 10;
    float m_MeshOffset = 0.05f; // metres above the ground

    void AddAt(Vector3 position);                 // does nothing without ground within 3 m below
    static void AddBoomDecalAt(Vector3 position); // uses the manager in the scene, if there is one

private:
    std::deque<Ref<Object>> m_DecalProjectors; // oldest first
};
