#include "modes/RoundHud.h"

#include "engine/core/Templates.h"
#include "engine/interface/Text.h"
#include "engine/interface/TextLines.h"
#include "flow/Preloader.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/EndDeliveryWindow.h"
#include "hud/GUIinGame2.h"
#include "hud/KillMenuController.h"
#include "hud/MaterialPanel.h"
#include "hud/MinimapTokenScript.h"
#include "hud/OtherPlayersIndicator.h"
#include "hud/PauseWindow.h"
#include "hud/UI_FootballInterface.h"
#include "hud/UI_InGameBlackLines.h"
#include "hud/UI_InGameUIs.h"
#include "hud/UI_Message.h"
#include "hud/UI_TrashBallFinishScreen.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "round/OnlineRound.h"
#include "ui/ShownName.h"
#include "vehicle/CarScript.h"
#include "vehicle/InputModule.h"
#include "vehicle/SteeringWheelGamma.h"

template <auto what, class... Arguments>
static void CallHud(Arguments&&... arguments)
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        (hud->*what)(std::forward<Arguments>(arguments)...);
}

static void Write(Ref<Text> GUIinGame2::* where, std::string_view text)
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        (*(hud->*where)).SetText(text);
}

static void Show(Ref<Object> GUIinGame2::* what, bool shown)
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        (*(hud->*what)).SetActive(shown);
}

static UI_FootballInterface* Match()
{
    const GUIinGame2* const hud = GUIinGame2::instance.Get();
    return hud ? hud->footballPart.Get() : nullptr;
}

namespace RoundHud
{
void LoadLevel(GameMissionController& round, bool isAdvertShown, std::string_view splash)
{
    Preloader::LoadScene(round.levelName, &round, /*netDisconect*/ false, isAdvertShown, splash);
}
void Make(MapInfo& map)
{
    if (const Object* hud = FindTemplate("GameGUI_edit"))
        map.gameGUI = Copy(*hud).GetBelow<GUIinGame2>(/*inactiveToo*/ true);
}
void ShowRound(GameMissionController& round)
{
    Preloader::preloader().HidePreloader();
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->onAbilityActivation.Add(&round, &GameMissionController::CarActivateAnility);
}
void LeaveLostRound(bool noServer)
{
    Preloader::LoadScene(Preloader::kShopScene, nullptr, /*netDisconect*/ noServer);
}

void AttachControls(CarScript& car)
{
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!hud || !OnlineRound::Now())
        return CallHud<&GUIinGame2::SetPlayer>(car);
    InputModule* const known = hud->Owner().Get<InputModule>();
    InputModule& controls = known ? *known : hud->Owner().Add<InputModule>();
    controls.targetCar = car;
    hud->SetPlayer(controls);
}
void CarReborn()
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get(); hud && hud->steeringWheel)
        hud->steeringWheel->TargetCarReborn();
}
void Pause()
{
    CallHud<&GUIinGame2::Pause>();
}
void Hide()
{
    CallHud<&GUIinGame2::EndRace>();
}
void ShowFinishBanner()
{
    if (GUIinGame2::instance)
        UI_InGameUIs::instance().finish->InitThis();
}
void ShowDelivery(bool failed)
{
    if (!GUIinGame2::instance)
        return;
    const UI_InGameUIs& windows = UI_InGameUIs::instance();
    (failed ? windows.deliveryFail : windows.deliveryWin)->InitThis();
}
void CloseWindows()
{
    UI_InGameUIs::CloseAll();
}
void ShowBars()
{
    if (GUIinGame2::instance)
        UI_InGameUIs::instance().blackLines->ShowPanels(false);
}
void SetControll(int controlType)
{
    CallHud<&GUIinGame2::SetControll>(controlType);
}
void FlipControll()
{
    CallHud<&GUIinGame2::FlipControll>();
}

void EndlessModStart()
{
    GUIinGame2::EndlessModStart();
}
void GiveControl(bool given)
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->isEnabledControl = given;
}
void LeaveBriefing()
{
    CallHud<&GUIinGame2::LeaveBriefing>();
}
void DisableTapToStart()
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->isComicsTutorNow = true;
}
void ShowCounter(int seconds)
{
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!hud)
        return;
    hud->counter->SetText(Join(seconds));
    hud->counter->icon = RoundView::Now().IsPlay() ? "clock" : ""; // for the time limit, not for the start
    hud->counter->Owner().SetActive(false);                        // restarts its animation
    hud->counter->Owner().SetActive(true);
}
void HideCounter()
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->counter->Owner().SetActive(false);
}
void ShowPowerUpTimer(int seconds)
{
    Write(&GUIinGame2::timerPU, Join(seconds));
    Show(&GUIinGame2::timerPuObject, true);
}
void HidePowerUpTimer()
{
    Show(&GUIinGame2::timerPuObject, false);
}
void ShowAbilityButtons(bool usable)
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        for (const Ref<AbilityButtonGamma>& button :
             {hud->abilityButtonRocket, hud->abilityButtonMine, hud->abilityButtonNitro})
            button->SetBlocked(!usable);
}
void ShowMap(bool shown)
{
    Show(&GUIinGame2::canvasMap, shown);
}
void ShowOnMap(CarScript& car, bool isMe)
{
    MinimapTokenScript::Add(car, isMe);
    if (OtherPlayersIndicator* arrows = OtherPlayersIndicator::current.Get(); arrows && !isMe)
        arrows->AddTarget(car);
}
void TakeOffMap(CarScript& car)
{
    MinimapTokenScript::Remove(car);
    if (OtherPlayersIndicator* arrows = OtherPlayersIndicator::current.Get())
        arrows->RemoveTarget(car);
}
void ShowWaitPlayers(bool shown)
{
    CallHud<&GUIinGame2::ShowWaitPlayersPanel>(shown);
}

void ShowConnectionProblem(bool shown)
{
    CallHud<&GUIinGame2::SetNetworkConnectionProblem>(shown);
}

void ShowTime(float seconds)
{
    CallHud<&GUIinGame2::ShowTime>(seconds);
}
void ShowPlace(int place, int count)
{
    CallHud<&GUIinGame2::SetPlayerPosition>(place, count, "");
}
void ShowInfo(const std::string& text)
{
    CallHud<&GUIinGame2::SetInfoText>(text);
}
void ShowInfoLabel(std::string_view key, const std::string& icon)
{
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!hud)
        return;
    hud->info->SetKey(key);
    hud->info->icon = icon;
}
void ShowTimeIsUp()
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->timeText->color = Color::Hex(0xFF6B6B);
}
void Announce(const std::string& text)
{
    Write(&GUIinGame2::FinalLap, text);
    CallHud<&GUIinGame2::showFinalLap>();
}
void ShowWrongWay()
{
    CallHud<&GUIinGame2::showWrongWay>();
}
void HideWrongWay()
{
    CallHud<&GUIinGame2::HideWrongWay>();
}
void Toast(const std::string& text, int score, const std::string& icon)
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->messager->Message(text, score, icon);
}
void ShowTimer(float seconds, std::string_view what)
{
    CallHud<&GUIinGame2::SendMessageUI>(seconds, std::string(what), /*timer*/ 1, 32);
}
void ShowNews(const Driver& driver, std::string_view what, const std::string& icon)
{
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!hud)
        return;
    hud->news->messageUI->icon = icon;
    std::string name = Join("<b>", WithoutTags(ShownName(driver.name)), "</b>");
    if (driver.IsHero()) // same colour as above the car
        name = Join("<color=#FFA94D>", name, "</color>");
    hud->news->Show(2, Join(name, " ", what), /*timer*/ 0, 34);
}
void ShowKill(const Driver* killer, const Driver& victim, DamageType type)
{
    using Me = KillMenuController::Me;
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->KillController->KillMessage(killer ? killer->name : "", victim.name, type,
                                         victim.IsHero()              ? Me::Victim
                                         : killer && killer->IsHero() ? Me::Killer
                                                                      : Me::None);
}
void ShowDisconnected(const std::string& name)
{
    CallHud<&GUIinGame2::ShowDisconnectedPlayer>(name);
}

void ShowMatchTime(float seconds)
{
    if (UI_FootballInterface* match = Match())
        match->SetTime(Truncate(seconds));
}
void ShowScore(int blue, int red)
{
    if (UI_FootballInterface* match = Match())
        match->SetScore(blue, red);
}
void ShowGoal(const std::string& scorer, bool isRedTeam, bool isScorerRed)
{
    if (UI_FootballInterface* match = Match())
        match->GoalMessage(scorer, isRedTeam, isScorerRed);
}
void HideGoal()
{
    if (UI_FootballInterface* match = Match())
        match->goalMessage->SetActive(false);
}
void ShowOvertime(bool shown)
{
    if (UI_FootballInterface* match = Match())
        match->ShowOvertime(shown);
}
}
