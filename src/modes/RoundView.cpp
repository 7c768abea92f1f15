#include "modes/RoundView.h"

#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Sun.h"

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
