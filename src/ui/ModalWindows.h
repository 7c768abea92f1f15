#pragma once
#include "engine/core/Component.h"
#include <functional>
#include <string_view>
#include <vector>

class Button;
class ButtonFace;
class Text;
class TextInput;

// Messages and questions on top of the current screen. The caller passes translated texts. Only the newest dialog is
// visible; after it has been answered, the previous one reappears.
class ModalWindows : public Component
{
public:
    using Action = std::function<void()>;
    static ModalWindows& instance(); // created on first use
    static void Message(std::string_view header, std::string_view body, Action onOK = {});
    static void Confirm(std::string_view header, std::string_view body, Action ok, Action no = {});
    // For actions that can't be undone: Yes is red, and Enter answers No.
    static void Warn(std::string_view header, std::string_view body, Action ok, Action no = {});
    static void ChangeBody(std::string_view header, std::string_view body); // changes an open question with that header
    // Asks for the player's name. The player can't cancel the dialog if it shows a question.
    static void Rename(std::string_view question = "");
    static void EnterName(); // older garage only: can't be cancelled; an empty name becomes "Player"
    static bool IsOpen() { return _instance && _instance->Owner().IsActive(); }

    void ClickOK();
    void ClickNO();
    void ConfirmRename();
    void OnEnterText(); // removes leading spaces; disables OK while a required name is missing
    void Hide();        // closes all dialogs without an answer

private:
    struct Dialog
    {
        Ref<Object> window;
        std::string header, body;
        Action onOK, onNO;
        bool isWarning = false, mayBeEmpty = false;
    };
    void Open(Dialog dialog);
    void AskName(Dialog dialog);
    void ShowNewest();
    void Answer(Action Dialog::* answer);
    Ref<Object> confirmWindow, messageWindow, renameWindow;
    Ref<Text> confirmHeader, confirmBody, messageHeader, messageBody, renameBody;
    Ref<Object> cancelName;
    Ref<TextInput> inputField;
    Ref<Button> applyName;
    Ref<ButtonFace> confirmYes;
    std::vector<Dialog> open; // the newest last
    static inline Ref<ModalWindows> _instance;
};
