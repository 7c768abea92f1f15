#include "hud/FootBallToken.h"

#include "engine/drawing/Marks.h"

void FootBallToken::OnLateFrame()
{
    if (!target)
        return;
    constexpr float OnGround = 0.2f, PerMetre = 0.045f, Highest = 20;
    const Vector3 ball = target->Position();
    Owner().SetLocalScale(Vector3(PerMetre * Clamp(ball.y, 0, Highest) + OnGround));
    Owner().SetLocalPosition({ball.x, 0.1f, ball.z});
    renderer->SetOn(target->IsActive());
}

DESCRIBE(FootBallToken, PursuitDelay, renderer);
