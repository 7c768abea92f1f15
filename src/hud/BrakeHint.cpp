#include "hud/BrakeHint.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Text.h"
#include "hud/GUIinGame2.h"
#include "modes/GameMissionController.h"
#include "ui/KeyNames.h"
#include "vehicle/CarScript.h"

void BrakeHint::OnStarted()
{
    usual = Owner().Get<Ring>()->color;
}

void BrakeHint::OnFrame()
{
    constexpr float patience = 1.2f, pause = 0.8f; // seconds
    constexpr float standing = 0.15f; // fraction of the top speed; a stuck car can still slide along the wall this fast
    const GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car = GUIinGame2::instance ? GUIinGame2::instance->car() : nullptr;
    const bool isStuck = round && round->IsPlay() && car && !car->isDestroyed && car->isOnAcceleration() &&
                         std::abs(car->relativeSpeed()) < standing;
    stood = isStuck ? stood + Clock::FrameTime() : 0;
    word->SetActive(stood > patience);
    const std::string_view name = KeyNameOf(Owner());
    key->SetText(name.empty() ? "<sprite=down>" : name); // touch: an arrow to the button below
    Owner().Get<Ring>()->color = stood > patience ? Color::Hex(0xFF8A1F) : usual;
    if (stood > patience + pause)
    {
        stood = patience;
        Owner().Get<AnimationPlayer>()->Play();
    }
}

DESCRIBE(BrakeHint, Component, word, key);
