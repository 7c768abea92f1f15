#include "ui/ModalWindows.h"

#include "app/AudioSystemManager.h"
#include "engine/core/FirstCopy.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "profile/PlayerScript.h"
#include "ui/KeyMenu.h"

ModalWindows& ModalWindows::instance()
{
    return FirstCopy(_instance, "ModalWindows", /*active*/ false);
}

void ModalWindows::Message(std::string_view header, std::string_view body, Action onOK)
{
    instance().Open({instance().messageWindow, std::string(header), std::string(body), std::move(onOK), {}});
}

void ModalWindows::Confirm(std::string_view header, std::string_view body, Action ok, Action no)
{
    instance().Open({instance().confirmWindow, std::string(header), std::string(body), std::move(ok), std::move(no)});
}

void ModalWindows::Warn(std::string_view header, std::string_view body, Action ok, Action no)
{
    instance().Open(
        {instance().confirmWindow, std::string(header), std::string(body), std::move(ok), std::move(no), true});
}

void ModalWindows::ChangeBody(std::string_view header, std::string_view body)
{
    ModalWindows& windows = instance();
    for (Dialog& dialog : windows.open)
        if (dialog.header == header)
            dialog.body = body;
    if (!windows.open.empty() && windows.open.back().header == header)
        windows.confirmBody->SetText(body);
}

void ModalWindows::Rename(std::string_view question)
{
    instance().AskName({instance().renameWindow, {}, std::string(question), {}, {}});
}

void ModalWindows::EnterName()
{
    instance().AskName({.window = instance().renameWindow, .mayBeEmpty = true});
}

void ModalWindows::AskName(Dialog dialog)
{
    Open(std::move(dialog));
    inputField->SetText(PlayerScript::playerScript().data.name);
    OnEnterText();
    inputField->StartReplacing();
}

void ModalWindows::Open(Dialog dialog)
{
    open.push_back(std::move(dialog));
    ShowNewest();
}

void ModalWindows::ShowNewest()
{
    for (const Ref<Object>& window : {confirmWindow, messageWindow, renameWindow})
        window->SetActive(!open.empty() && window == open.back().window);
    Owner().SetActive(!open.empty());
    if (open.empty())
        return;
    const Dialog& newest = open.back();
    if (newest.window == confirmWindow)
    {
        confirmHeader->SetText(newest.header), confirmBody->SetText(newest.body);
        confirmYes->kind = newest.isWarning ? ButtonKind::Destructive : ButtonKind::Primary;
        KeyMenu& keys = *confirmWindow->Get<KeyMenu>(); // pressing Enter repeatedly must not confirm a warning
        keys.first = newest.isWarning ? keys.back : Ref(confirmYes->Owner().Get<Button>());
    }
    if (newest.window == renameWindow)
    {
        renameBody->SetText(newest.body);
        renameBody->Owner().SetActive(!newest.body.empty());
        renameWindow->Get<KeyMenu>()->opensAutomatically = !newest.body.empty();
        cancelName->SetActive(newest.body.empty() && !newest.mayBeEmpty);
        inputField->StartTyping();
    }
    if (newest.window == messageWindow)
        messageHeader->SetText(newest.header), messageBody->SetText(newest.body);
}

void ModalWindows::Hide()
{
    open.clear();
    ShowNewest();
}

void ModalWindows::Answer(Action Dialog::* answer)
{
    AudioSystemManager::ClickSound();
    if (open.empty())
        return;
    const Action action = std::move(open.back().*answer);
    open.pop_back();
    // Reactivated buttons count as new, so they ignore the second click of a double click. Otherwise, that click would
    // answer the next dialog.
    Owner().SetActive(false);
    ShowNewest();
    if (action)
        action(); // last, because the action can open another dialog
}

void ModalWindows::ClickOK()
{
    Answer(&Dialog::onOK);
}

void ModalWindows::ClickNO()
{
    Answer(&Dialog::onNO);
}

void ModalWindows::OnEnterText()
{
    const std::string& name = inputField->GetText();
    if (name.starts_with(' '))
        return inputField->SetText(std::string_view(name).substr(1)); // calls this function again
    applyName->interactable = !name.empty() || open.back().mayBeEmpty;
}

void ModalWindows::ConfirmRename()
{
    const std::string& name = inputField->GetText();
    PlayerScript::playerScript().SetNewName(name.empty() ? "Player" : name);
    Answer(&Dialog::onOK);
}

DESCRIBE(ModalWindows, Component, confirmWindow, messageWindow, renameWindow, confirmHeader, confirmBody, messageHeader,
         messageBody, renameBody, inputField, cancelName, applyName, confirmYes, ClickOK, ClickNO, ConfirmRename,
         OnEnterText, Hide);
