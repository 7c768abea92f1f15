#include "spare/TextLocalizer.h"
#include "../profile/Player.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"

using TextLocalizerTest = WithPlayer;

TEST_F(TextLocalizerTest, TranslatesItsTextAndFollowsTheLanguage)
{
    Object& label = NewObject("Label");
    Text& text = label.Add<Text>();
    text.SetText("ID_CARS");
    TextLocalizer& localizer = label.Add<TextLocalizer>();
    const int language = Texts::Language();
    Texts::SetLanguage(0);
    const std::string first = text.GetText();
    Texts::SetLanguage(1);
    EXPECT_NE(first, "ID_CARS");
    EXPECT_NE(text.GetText(), first);
    localizer.SetText("Gaika");
    EXPECT_EQ(text.GetText(), "Gaika");
    Texts::SetLanguage(language);
}
