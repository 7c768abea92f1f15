#pragma once
#include "engine/core/Component.h"
#include <string>

class Text;

// Puts a text of the player's language on the text element beside it. Without a key, what stands there is the key.
class TextLocalizer : public Component
{
public:
    std::string myId, sheetName; // no sheet: the usual ones
    void init();
    void ApplyLocalizedText();
    void SetText(std::string_view text);
    void CheckLocalzer() { ApplyLocalizedText(); }

private:
    void OnCreated() override { init(); }
    Ref<Text> txtComp;
};
