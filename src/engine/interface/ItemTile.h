#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <string>

// A tile for an item: its image on the color of its rarity, its level, and how many parts the player has for the next
// level. Only works on copies of the template ItemTile, because it needs their child objects.
class ItemTile : public Component
{
public:
    void SetItem(std::string_view picture, const Color& rarity);
    void SetLevel(int level);
    void SetParts(int have, int needed);  // if there are enough: green, with an arrow
    void SetLocked(std::string_view why); // "League 4"; empty: unlocked

    Ref<Object> newMark, inUseMark, selectedMark; // call SetActive to show or hide them

private:
    void OnCreated() override { Show(); }
    void Show();
    std::string picture, locked;
    Color rarity = Color::Hex(0x9AA7B5);
    int level = 1, have = 0, needed = 0;
};
