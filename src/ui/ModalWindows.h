#pragma once
#include "engine/core/Component.h"
#include <functional>
#include <string_view>
#include <vector>

class Button;
class ButtonFace;
class Text;
class TextInput;

// Tells and asks, over everything else. The texts are shown as they are given. The newest comes first; what it covered
// comes back once it is answered, with its own actions.
class ModalWindows : public Component
{
public:
    using Action = std::function<void()>;
    static ModalWindows& instance(); // made on first use
    static void Message(std::string_view header, std::string_view body, Action onOK = {});
    static void Confirm(std::string_view header, std::string_view body, Action ok, Action no = {});
    // What can't be undone: yes is red, and enter says no.
    static void Warn(std::string_view header, std::string_view body, Action ok, Action no = {});
    static void ChangeBody(std::string_view header, std::string_view body); // while it is asked
    // The player. With a question there is no way out but an answer.
    static void Rename(std::string_view question = "");
    static void EnterName(); // somebody new, who may leave it empty: then he is "Player"
    static bool IsOpen() { return _instance && _instance->Owner().IsActive(); }

    void ClickOK();
    void ClickNO();
    void ConfirmRename();
    void OnEnterText(); // a name begins with a letter, and is not empty
    void Hide();        // all of them, unanswered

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
    void Answer(Action Dialog::*answer);
    Ref<Object> confirmWindow, messageWindow, renameWindow;
    Ref<Text> confirmHeader, confirmBody, messageHeader, messageBody, renameBody;
    Ref<Object> cancelName;
    Ref<TextInput> inputField;
    Ref<Button> applyName;
    Ref<ButtonFace> confirmYes;
    std::vector<Dialog> open; // the newest last
    static inline Ref<ModalWindows> _instance;
};
