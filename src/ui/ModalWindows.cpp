#include "ui/ModalWindows.h"

#include "app/AudioSystemManager.h"
#include "engine/core/FirstCopy.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "profile/PlayerScript.h"

ModalWindows& ModalWindows::instance()
{
    return FirstCopy(_instance, "ModalWindows", /*active*/ false);
}

void ModalWindows::Message(std::string_view header, std::string_view body, Action onOK)
{
    ModalWindows& own = instance();
    own.messageHeader->SetText(header);
    own.messageBody->SetText(body);
    own.onOK = std::move(onOK);
    own.Show(own.messageWindow);
}

void ModalWindows::Confirm(std::string_view header, std::string_view body, Action ok, Action no)
{
    ModalWindows& own = instance();
    own.confirmHeader->SetText(header);
    own.confirmBody->SetText(body);
    own.onOK = std::move(ok);
    own.onNO = std::move(no);
    own.Show(own.confirmWindow);
}

void ModalWindows::Rename()
{
    ModalWindows& own = instance();
    own.inputField->SetText(PlayerScript::playerScript().data.name);
    own.Show(own.renameWindow);
}

void ModalWindows::Show(const Ref<Object>& window)
{
    window->SetActive(true);
    Owner().SetActive(true);
}

void ModalWindows::Hide()
{
    for (const Ref<Object>& window : {confirmWindow, messageWindow, renameWindow})
        window->SetActive(false);
    Owner().SetActive(false);
}

void ModalWindows::Answer(Action action) // a copy: it may ask the next question
{
    AudioSystemManager::ClickSound();
    Hide();
    if (action)
        action();
}

void ModalWindows::ClickOK()
{
    Answer(onOK);
}

void ModalWindows::ClickNO()
{
    Answer(onNO);
}

void ModalWindows::OnEnterText()
{
    const std::string& name = inputField->GetText();
    if (name.starts_with(' '))
        return inputField->SetText(std::string_view(name).substr(1)); // comes back here
    applyName->interactable = !name.empty();
}

void ModalWindows::ConfirmRename()
{
    AudioSystemManager::ClickSound();
    PlayerScript::playerScript().SetNewName(inputField->GetText());
    Answer({});
}

DESCRIBE(ModalWindows, Component, confirmWindow, messageWindow, renameWindow, confirmHeader, confirmBody, messageHeader,
         messageBody, inputField, applyName, ClickOK, ClickNO, ConfirmRename, OnEnterText, Hide);
