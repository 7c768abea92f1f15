#include "tutorial/TutorialComics.h"

#include "app/AudioSystemManager.h"
#include "app/Screens.h"
#include "engine/core/Clock.h"
#include "engine/interface/Sprite.h"
#include "garage/UI_Shop.h"
#include "hud/GUIinGame2.h"

void TutorialComics::OnCreated()
{
    for (const ComicPicture* picture : Owner().GetAllBelow<ComicPicture>(/*inactiveToo*/ true))
        if (!picture->sprite.empty())
            Sprites::Expect(picture->sprite);
    Show(0);
    if (!Screens::IsGarageShown())
        Clock::SetScale(0);
}

void TutorialComics::Show(int page) const
{
    for (int i = 0; i < int(Panels.size()); ++i)
        Panels[std::size_t(i)]->SetActive(i <= page);
}

void TutorialComics::NextPanel()
{
    AudioSystemManager::ClickSound("ui_tab");
    if (++now < int(Panels.size()))
        return Show(now);
    if (Screens::IsGarageShown())
        Owner().SetActive(false); // the comic can be shown again
    else
        Owner().Destroy();
}

void TutorialComics::OnFrame()
{
    const BoxholdUI::UI_Shop* const shop = BoxholdUI::UI_Shop::instance.Get();
    if (shop && shop->IsVisible()) // the comic would cover the shop
        Owner().SetActive(false);
}

void TutorialComics::OnDisabled()
{
    Clock::SetScale(1);
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->isComicsTutorNow = false;
    now = 0;
    Show(0);
}

void ComicPicture::Draw(Painter& paint, const Rect& r) const
{
    constexpr float frame = 8, lean = 44;   // units
    constexpr float darkShare = 0.45f;      // fraction of the height that is darker, behind the text
    constexpr float aspect = 480.f / 600.f; // width / height of the sprites
    const float left = leansLeft ? lean / 2 : 0, right = leansRight ? lean / 2 : 0;
    const auto outline = [&](float inset, float from, float to) // from, to: fractions of the height
    {
        const float in = inset * paint.unit, low = r.y + r.height * from + (from == 0 ? in : 0),
                    high = r.y + r.height * to - (to == 1 ? in : 0);
        const auto side = [&](float x, float slant, float y)
        { return Vector2(x + slant * paint.unit * 2 * ((y - r.y) / r.height - 0.5f), y); };
        return std::array{side(r.x + in, left, high), side(r.Right() - in, right, high),
                          side(r.Right() - in, right, low), side(r.x + in, left, low)};
    };
    if (sprite.empty())
        return paint.Polygon(outline(0, 0, 1), Color::Hex(0xF4F6FB).WithAlpha(0.06f));
    paint.Polygon(outline(0, 0, 1), Color::Hex(0xF4F6FB));
    const Sprite& picture = Sprites::Find(sprite);
    const float width = r.width + lean * paint.unit, height = width / aspect; // covers the whole outline
    const Rect whole{r.Middle().x - width / 2, r.Middle().y - height / 2, width, height};
    const Color dark = Color::Hex(0x12161F);
    if (picture.texture)
        paint.Picture(*picture.texture, picture.part, whole, outline(frame, 0, 1));
    else // still loading: dark, so that the panel doesn't flash white
        paint.Polygon(outline(frame, 0, 1), dark);
    for (int twice = 0; twice < 2; ++twice) // twice, for a soft edge that quickly gets dark
        paint.Polygon(outline(frame, 0, darkShare), {dark.WithAlpha(0), dark.WithAlpha(0.95f)});
}

DESCRIBE(TutorialComics, Component, Panels, NextPanel);
DESCRIBE(ComicPicture, Graphic, sprite, leansLeft, leansRight);
