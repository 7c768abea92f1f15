#include "hud/UI_TextCacher.h"

#include "app/Screens.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "hud/GUIinGame2.h"
#include "hud/UI_InGameUIs.h"

static constexpr float Largest = 48; // pixels; larger texts are numbers and a few words, and would fill the atlas

void UI_TextCacher::OnStarted()
{
    if (!Screens::IsGarageShown())
        CacheAll();
}

void UI_TextCacher::CacheAll()
{
    const std::string letters = Texts::Get("ID_sh2_alpabet");
    for (const Object* root : {&GUIinGame2::instance->Owner(), &UI_InGameUIs::instance().Owner()})
        for (const Text* text : root->GetAllBelow<Text>(/*inactiveToo*/ true))
            if (text->size * Canvas::PixelsPerUnit() <= Largest)
                text->Prepare(letters);
}

DESCRIBE(UI_TextCacher, Component);
