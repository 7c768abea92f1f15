#include "round/RoundView.h"

#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Sun.h"
#include "vehicle/CameraCar.h"

static RoundView none;
static RoundView* running = nullptr;
static Ref<const Referable> runningOwner;

RoundView& RoundView::Now()
{
    return runningOwner ? *running : none;
}

void RoundView::Begin(RoundView& round, const Referable& owner)
{
    running = &round;
    runningOwner = owner;
}

Color RoundView::NameColor(const CarScript& car) const
{
    return MyCar() == &car ? Color::Hex(0xFFA94D) : Color();
}

const Object* RoundView::LightBeam() const
{
    const Sun* sun = World::FindOne<Sun>();
    return sun ? FindTemplate(Join("CarLight-", sun->theme)) : nullptr;
}

const Object* RoundView::ShadowQuad() const
{
    return FindTemplate("CarShadow");
}

const Object& RoundView::Barrel() const
{
    return Template("ExplosiveBarrel");
}

Vector3 RoundView::GetFakeShadowVector()
{
    return World::FindOne<Sun>() ? -Sun::Now().toSun : -Up;
}

float RoundView::gamePlayeTime() const
{
    return float(Clock::Now());
}

void RoundView::ShackeCamera(Vector3 position, bool highPriority)
{
    const CameraCar* camera = CameraCar::current.Get();
    if (!camera || !Now().HasBegun())
        return;
    const Vector3 way = camera->myPos - position;
    if (LengthSquared(way) < Constants::instance().CameraShakeDistance)
        CameraCar::Shake(highPriority);
}
