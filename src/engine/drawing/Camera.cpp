#include "Camera.h"
#include "engine/app/Screen.h"
#include "Renderer.h"

static std::vector<Camera*>& Shown()
{
    static std::vector<Camera*> shown;
    return shown;
}

const std::vector<Camera*>& Camera::All()
{
    // An insertion sort, because the cameras are nearly always in order, and std::stable_sort would allocate.
    std::vector<Camera*>& all = Shown();
    for (std::size_t i = 1; i < all.size(); i++)
        for (std::size_t k = i; k > 0 && all[k]->order < all[k - 1]->order; k--)
            std::swap(all[k], all[k - 1]);
    return all;
}

Camera* Camera::First()
{
    return All().empty() ? nullptr : All().front();
}
void Camera::OnEnabled()
{
    Shown().push_back(this);
}
void Camera::OnDisabled()
{
    std::erase(Shown(), this);
}

Rect Camera::Pixels() const
{
    return PixelsOf({Screen::width, Screen::height});
}

Rect Camera::PixelsOf(Vector2 whole) const
{
    const Vector2 from = glm::round(Vector2(part) * whole),
                  size = glm::round(Vector2(part.x + part.z, part.y + part.w) * whole) - from;
    return {from.x, from.y, size.x, size.y};
}

Matrix4 Camera::ToCamera() const
{
    Matrix4 place = Matrix4(glm::mat3_cast(Inverse(Owner().Rotation())));
    place[3] = place * Vector4(-Owner().Position(), 1);
    return place;
}

Matrix4 Camera::Projection() const
{
    const Rect pixels = Pixels();
    const float shape = pixels.width / std::max(1.0f, pixels.height);
    return flat ? Parallel(size * 2, shape, near, far) : Perspective(fieldOfView, shape, near, far);
}

Vector3 Camera::ToPart(Vector3 place) const
{
    const Vector4 seen = ToCamera() * Vector4(place, 1);
    const Vector4 clip = Projection() * seen;
    const float w = clip.w == 0 ? 1e-6f : clip.w;
    return {0.5f + 0.5f * clip.x / w, 0.5f + 0.5f * clip.y / w, seen.z};
}

Vector3 Camera::ToScreen(Vector3 place) const
{
    const Rect pixels = Pixels();
    const Vector3 at = ToPart(place);
    return {pixels.x + at.x * pixels.width, pixels.y + at.y * pixels.height, at.z};
}

void Camera::RayThrough(Vector2 pixel, Vector3& from, Vector3& direction) const
{
    const Rect pixels = Pixels();
    const Vector2 at = (pixel - Vector2(pixels.x, pixels.y)) / Vector2(pixels.width, pixels.height) * 2.0f - 1.0f;
    const Matrix4 back = glm::inverse(Projection() * ToCamera());
    const Vector4 near4 = back * Vector4(at, -1, 1), far4 = back * Vector4(at, 1, 1);
    from = Vector3(near4) / near4.w;
    direction = Normalized(Vector3(far4) / far4.w - from);
}

DESCRIBE(Camera, Component, order, layers, part, clear, background, fieldOfView, flat, size, near, far, smooth);
