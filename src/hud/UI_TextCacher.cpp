#include "hud/UI_TextCacher.h"

#include "app/Screens.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "hud/GUIinGame2.h"
#include "hud/UI_InGameUIs.h"
#include <chrono>

static constexpr const char* charsString = "ID_sh2_alpabet";
// Size in pixels up to which all letters are prepared. Larger texts are only numbers and a few words, and whole
// alphabets in their size would fill the atlas.
static constexpr float Largest = 48;

void UI_TextCacher::OnStarted()
{
    if (!Screens::IsGarageShown())
        StartRoutine(CacheAll());
}

// Spread over several frames, to keep the frame rate. Texts that are shown earlier render their own letters.
Routine UI_TextCacher::CacheAll()
{
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::milliseconds share(4);
    std::vector<Ref<Text>> texts;
    for (const Object* root : {&GUIinGame2::instance->Owner(), &UI_InGameUIs::instance().Owner()})
        for (Text* text : root->GetAllBelow<Text>(/*inactiveToo*/ true))
            texts.emplace_back(text);
    const std::string letters = Texts::Get(charsString);
    auto start = Clock::now();
    for (const Ref<Text>& text : texts)
    {
        if (text && text->size * Canvas::PixelsPerUnit() <= Largest)
            text->Prepare(letters);
        if (Clock::now() - start < share)
            continue;
        co_yield NextFrame();
        start = Clock::now();
    }
}

DESCRIBE(UI_TextCacher, Component);
