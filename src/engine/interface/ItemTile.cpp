#include "engine/interface/ItemTile.h"
#include "engine/core/Object.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"

void ItemTile::SetItem(std::string_view name, const Color& color)
{
    picture = name;
    rarity = color;
    Show();
}

void ItemTile::SetLevel(int to)
{
    level = to;
    Show();
}

void ItemTile::SetParts(int now, int wanted)
{
    have = now;
    needed = wanted;
    Show();
}

void ItemTile::SetLocked(std::string_view why)
{
    locked = why;
    Show();
}

void ItemTile::Show()
{
    static const Color shut = Color::Hex(0x56607A), green = Color::Hex(0x5BD66F, 0.6f),
                       cyan = Color::Hex(0x35C9E0, 0.55f);
    const bool isLocked = !locked.empty(), isFull = needed > 0 && have >= needed;
    const auto find = [this](std::string_view name) -> Object& { return *Owner().Find(name); };

    Owner().Get<Accent>()->color = isLocked ? shut : rarity;
    Image& image = *find("Picture").Get<Image>();
    image.sprite = picture;
    image.grey = isLocked;
    image.color = isLocked ? Color{0.42f, 0.42f, 0.42f, 1} : Color();

    find("Level").SetActive(!isLocked);
    find("Level").Get<Text>()->SetText(Join(level));

    Image& parts = *find("Foot/Parts").Get<Image>();
    parts.fill = isLocked || needed <= 0 ? 0 : Clamp01(float(have) / float(needed));
    parts.color = isFull ? green : cyan;
    Text& count = *find("Foot/Count").Get<Text>();
    count.icon = isLocked ? "lock" : isFull ? "upgrade" : "";
    count.faint = isLocked;
    count.SetText(isLocked ? locked : needed > 0 ? Join(have, "/", needed) : "");
}

DESCRIBE(ItemTile, Component, newMark, inUseMark, selectedMark, picture, locked, rarity, level, have, needed);
