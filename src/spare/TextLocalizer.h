#pragma once
#include "engine/core/Component.h"
#include <string>

class Text;

// Localizes the Text component on the same object. If myId is empty, the current text is used as the key.
class TextLocalizer : public Component
{
public:
    std::string myId, sheetName; // if sheetName is empty, the default sheets are used
    void init();
    void ApplyLocalizedText();
    void SetText(std::string_view text);
    void CheckLocalzer() { ApplyLocalizedText(); }

private:
    void OnCreated() override { init(); }
    Ref<Text> txtComp;
};
