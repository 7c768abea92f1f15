#pragma once
#include "engine/core/Component.h"
#include <functional>
#include <string_view>

class Button;
class Text;
class TextInput;

// Tells and asks, over everything else. The texts are shown as they are given.
class ModalWindows : public Component
{
public:
    using Action = std::function<void()>;
    static void Message(std::string_view header, std::string_view body, Action onOK = {});
    static void Confirm(std::string_view header, std::string_view body, Action ok, Action no = {});
    static void Rename(); // the player
    static bool IsOpen() { return _instance && _instance->Owner().IsActive(); }

    void ClickOK();
    void ClickNO();
    void ConfirmRename();
    void OnEnterText(); // a name begins with a letter, and is not empty
    void Hide();

private:
    static ModalWindows& instance(); // made on first use
    void Show(const Ref<Object>& window);
    void Answer(Action action);
    Ref<Object> confirmWindow, messageWindow, renameWindow;
    Ref<Text> confirmHeader, confirmBody, messageHeader, messageBody;
    Ref<TextInput> inputField;
    Ref<Button> applyName;
    Action onOK, onNO; // of the last one shown
    static inline Ref<ModalWindows> _instance;
};
