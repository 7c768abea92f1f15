#include "tutorial/LessonScreen.h"

#include "app/AudioSystemManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/sound/AudioSource.h"
#include "flow/TutorialFlow.h"
#include "flow/UI_Loader.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/BoxholdWindow.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/GUIinGame2.h"
#include "profile/PlayerScript.h"
#include "ui/TutorialHand.h"
#include "vehicle/PlayerInputReciver.h"

using BoxholdUI::BoxholdCommands, BoxholdUI::BoxholdWindow;

LessonScreen& LessonScreen::Place()
{
    Object& hud = Copy(Template("GameGUI_edit"), nullptr, /*active=*/false);
    hud.Destroy(*hud.Get<Animator>()); // the animator would slide in all panels together
    GUIinGame2& gui = *hud.Get<GUIinGame2>();
    gui.DisableTopPanels();
    for (const char* part : {"Tap", "Briefing", "Screen/Lamps"})
        hud.Find(part)->SetActive(false);
    Rectangle& signs = Rectangle::Of(*hud.Find("Screen/Signs"));
    signs.SetAnchoredPosition(signs.AnchoredPosition() - Vector2(0, belowPlate));
    hud.SetActive(true);
    LessonScreen& screen = *Copy(Template("LessonScreen")).Get<LessonScreen>();
    screen._gui = gui;
    UI_Loader::LoadUndeadUIs();                   // for the settings in the pause menu
    BoxholdWindow::Push(BoxholdCommands::inGame); // gives the Back key to the lesson
    return screen;
}

GUIinGame2& LessonScreen::gui() const
{
    return *_gui;
}

PlayerInputReciver& LessonScreen::inputReciver() const
{
    return *_gui->Owner().Get<PlayerInputReciver>();
}

void LessonScreen::Show(bool isShown)
{
    Owner().Get<Canvas>()->SetOn(isShown);
    _gui->buttonPause->SetActive(isShown);
}

// -------------------------------------------------------------------------------------------------------- instructions
void LessonScreen::ShowTopMessage(std::string_view key)
{
    tutorText->SetKeyOf(key, "tutor");
    tutorAnim->Owner().SetActive(true);
    sound->PlayOnce("ui_toast");
    message.Stop();
    message = StartRoutine(Slide(tutorAnim, {0, hideTopPanelY}));
}

void LessonScreen::HideTopMessage()
{
    message.Stop();
    tutorAnim->Owner().SetActive(false);
}

void LessonScreen::Done()
{
    sound->PlayOnce("checkpoint");
}

Routine LessonScreen::Applaud(PlayerScriptCariera::Tutorials lessons)
{
    Show(false);
    HidePanelLeft();
    AudioSystemManager::musicManager->PlayWinMusic();
    const Ref<Object> finish = Copy(Template("LessonFinish"));
    UI_LootBoxWindowSoloCard::PreloadLootboxReciver();
    co_yield Seconds(5);
    while (!UI_LootBoxWindowSoloCard::isLoaded())
        co_yield NextFrame();
    finish->Destroy();
    _gui->Owner().Destroy();
    Owner().Destroy();
    TutorialFlow::GiveBox(lessons);
}

// -------------------------------------------------------------------------------------------------------------- panels
Routine LessonScreen::Slide(Ref<Rectangle> panel, Vector2 from)
{
    for (float t = 0; t < T; t += Clock::UnscaledFrameTime())
    {
        panel->shift = from * (1 - Clamp01(t / T));
        co_yield NextFrame();
        if (!panel) // the HUD was destroyed
            co_return;
    }
    panel->shift = {0, 0};
}

Routine LessonScreen::ShowPanelLeft()
{
    _gui->LeftBotPanel->SetActive(true);
    co_yield StartRoutine(Slide(Rectangle::Of(*_gui->LeftBotPanel), {0, panelBelow}));
}

void LessonScreen::HidePanelLeft()
{
    _gui->LeftBotPanel->SetActive(false);
}

Routine LessonScreen::ShowPowerUpButtonsAnim()
{
    if (_gui->RigtBotPanel->IsSwitchedOn())
        co_return;
    _gui->RigtBotPanel->SetActive(true);
    co_yield StartRoutine(Slide(Rectangle::Of(*_gui->RigtBotPanel), {0, panelBelow}));
}

void LessonScreen::ResetUIpos()
{
    _gui->RigtBotPanel->SetActive(false);
}

void LessonScreen::HideAbilityButtons()
{
    for (const Ref<AbilityButtonGamma>& button :
         {_gui->abilityButtonRocket, _gui->abilityButtonMine, _gui->abilityButtonNitro})
        button->Owner().SetActive(false);
}

// ---------------------------------------------------------------------------------------------------------------- hand
void LessonScreen::ShowArrow(Object& target, bool isHeld)
{
    rightArrow->Show(target, isHeld);
}

void LessonScreen::ShowHeld(float share)
{
    rightArrow->SetHeld(share);
}

void LessonScreen::HideArrow()
{
    rightArrow->Hide();
}

// Hides the instructions while the pause menu is open. They would stick out below its dark bar.
void LessonScreen::OnFrame()
{
    tutorAnim->Owner().Parent()->SetActive(_gui->root->IsActive());
}

DESCRIBE(LessonScreen, Component, tutorAnim, tutorText, rightArrow, sound);
