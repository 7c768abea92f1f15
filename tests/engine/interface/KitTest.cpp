#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "engine/drawing/Drawing.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include <gtest/gtest.h>

// Layouts are designed for English; longer translations must fit, too.
TEST(Kit, TextsFitInEveryLanguage)
{
    Screen::width = 1920;
    Screen::height = 1080;
    const auto window = Window::Open({.width = Screen::width, .height = Screen::height, .shown = false});
    ASSERT_TRUE(window);
    Drawing::Start();
    const int language = Texts::Language();
    for (const char* scene : {"InterfaceKit", "InterfaceTables", "InterfaceSigns"})
    {
        // Skips the level in InterfaceSigns, which takes longer to load.
        const std::string whole = ReadData(Join("scenes/", scene, ".txt")).value_or("");
        OverrideData("scenes/Test.txt", whole.substr(std::min(whole.find("\n/Screen"), whole.find("\n/Interface"))));
        World::Load("Test");
        World::RunFrame(0.02f);
        for (size_t i = 0; i < Texts::Languages().size(); i++)
        {
            Texts::SetLanguage(int(i));
            World::RunFrame(0.02f, true);
            const std::vector<Text*> texts = World::FindAll<Text>();
            EXPECT_GT(texts.size(), 5u);
            for (const Text* text : texts)
                EXPECT_TRUE(text->Fits()) << text->Owner().Path() << ": " << text->GetText();
        }
    }
    Texts::SetLanguage(language);
    OverrideData("scenes/Test.txt", std::nullopt);
    Drawing::Stop();
    World::Reset();
}
