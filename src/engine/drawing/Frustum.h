#pragma once
// The space that a camera sees, between six planes.
#include "engine/drawing/Mesh.h"

struct Frustum
{
    Vector4 planes[6]{}; // the default planes cull nothing
    Frustum() = default;
    explicit Frustum(const Matrix4& toClip)
    {
        const Matrix4 rows = glm::transpose(toClip);
        for (int axis = 0; axis < 3; axis++)
        {
            planes[axis * 2] = rows[3] + rows[axis];
            planes[axis * 2 + 1] = rows[3] - rows[axis];
        }
        for (Vector4& plane : planes)
            plane /= std::max(1e-9f, Length(Vector3(plane)));
    }
    bool Sees(const Bounds& bounds, float around) const
    {
        const Vector3 middle = bounds.Middle(), half = bounds.Size() * 0.5f + around;
        for (const Vector4& plane : planes)
            if (Dot(Vector3(plane), middle) + plane.w + Dot(glm::abs(Vector3(plane)), half) < 0)
                return false;
        return true;
    }
    bool Sees(Vector3 middle, float radius) const
    {
        for (const Vector4& plane : planes)
            if (Dot(Vector3(plane), middle) + plane.w + radius < 0)
                return false;
        return true;
    }
};
