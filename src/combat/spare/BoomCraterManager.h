#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <deque>

// Burns spots into the ground of a level, wherever something has exploded. The oldest makes room for the newest.
class BoomCraterManager : public Component
{
public:
    Ref<Object> crater; // template, flat on the ground
    int m_MaximumNumberOfProjectors = 10;
    float m_MeshOffset = 0.05f; // metres above the ground

    void AddAt(Vector3 position);                 // on the ground up to 3 m below
    static void AddBoomDecalAt(Vector3 position); // of the manager in the scene, if there is one

private:
    std::deque<Ref<Object>> m_DecalProjectors; // oldest first
};
