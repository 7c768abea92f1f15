#include "older/GUIinGame.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/physics/Collider.h"
#include "flow/Preloader.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "older/CarGun.h"
#include "older/SpriteButton.h"
#include "older/SteeringWheelBeta.h"
#include "vehicle/CarScript.h"

void GUIinGame::SetPlayer(CarScript& player)
{
    gas->car = tormoz->car = player;
    steering->car = player;
    if (CarGun* gun = player.Owner().Get<CarGun>())
    {
        gun->fireButtn = fire->Owner();
        fire->reciver = gun;
    }
}

CarScript* GUIinGame::GetPlayerCar() const
{
    return gas->car.Get();
}

void GUIinGame::OnStarted()
{
    for (const Ref<AbilityButton>& ability : {rocket, mine, teleport})
        ability->SetEnabled(false);
    if (const GameMissionController* round = GameMissionController::Instance(); round && MapInfo::instance())
        lapsCounter->SetText(Join("laps 1/", round->GetLaps()));
}

void GUIinGame::ReciveClick(Component& sender)
{
    GameMissionController* const round = GameMissionController::Instance();
    if (!round)
        return;
    const Object* const button = &sender.Owner();
    if (restart == button)
        round->RespawnCar(round->me);
    else if (pause_ == button && round->IsPlay() && !pause)
        pause = Copy(*pausePrefab, Vector3(0), NoTurn);
    else if (openShop == button)
    {
        round->EndGame(/*withDisconection*/ true);
        Preloader::LoadScene(Preloader::kShopScene);
    }
}

void GUIinGame::OnFrame()
{
    const float high = 2 * cam->size;
    Rectangle::Of(Owner()).SetSizeDelta({high * float(Screen::width) / float(Screen::height), high});
    if (showFPS)
        CountFrame();
    if (wrongWayTime > 0 && (wrongWayTime -= Clock::FrameTime()) <= 0)
        wrongWayMessage->SetText("");
}

void GUIinGame::CountFrame()
{
    constexpr int mean = 5; // frames
    if (Clock::UnscaledFrameTime() <= 0)
        return;
    rates += Truncate(1 / Clock::UnscaledFrameTime());
    if (++frames % mean == 0)
        fpsIndicator->SetText(Join("FPS ", std::exchange(rates, 0) / mean));
}

void GUIinGame::showWrongWay()
{
    if (wrongWayTime > 0)
        return;
    wrongWayTime = 3;
    wrongWayMessage->SetText("Wrong Way!");
}

void GUIinGame::SetPlayerPosition(int pos, int allCount, const std::string& name)
{
    positionCounter->SetText(Join(name, " ", pos, "/", allCount));
}

void GUIinGame::SetControlsEnabled(bool enabl)
{
    for (Component* control : std::initializer_list<Component*>{steering.Get(), fire.Get(), tormoz.Get(), gas.Get(),
                                                                rocket.Get(), mine.Get(), teleport.Get()})
        control->Owner().SetActive(enabl);
}

void GUIinGame::ShowAbilityButton(AbilityButton& btn)
{
    btn.Owner().Get<AnimationPlayer>()->Play();
}

float GUIinGame::BtnAbilSize(const AbilityButton& btn)
{
    return btn.Owner().Get<BoxCollider>()->Size().x * 0.55f;
}

DESCRIBE(GUIinGame, ButtonClickReciver, cam, restart, openShop, pause_, pausePrefab, gas, tormoz, steering, fire,
         rocket, mine, teleport, fpsIndicator, lapsCounter, positionCounter, wrongWayMessage, showFPS);
