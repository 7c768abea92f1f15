#include "spare/TextLocalizer.h"

#include "engine/interface/Text.h"

void TextLocalizer::init()
{
    txtComp = Owner().Get<Text>();
    if (txtComp && myId.empty())
        myId = txtComp->GetText();
    ApplyLocalizedText();
}

void TextLocalizer::ApplyLocalizedText()
{
    if (txtComp)
        txtComp->SetKeyOf(myId, sheetName); // the component also updates the text when the language changes
}

void TextLocalizer::SetText(std::string_view text)
{
    if (txtComp)
        txtComp->SetText(text);
}

DESCRIBE(TextLocalizer, Component, myId, sheetName, SetText);
