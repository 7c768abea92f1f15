#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <string>

// Something to collect: its picture on the colour of its rarity, its level, and how many parts of the next one are
// there. The template ItemTile has all of it. Marks for new, in use and selected are objects of their own: SetActive.
class ItemTile : public Component
{
public:
    void SetItem(std::string_view picture, const Color& rarity);
    void SetLevel(int level);
    void SetParts(int have, int needed);  // enough of them: green, with an arrow
    void SetLocked(std::string_view why); // "League 4"; empty: open again

    Ref<Object> newMark, inUseMark, selectedMark;

private:
    void OnCreated() override { Show(); }
    void Show();
    std::string picture, locked;
    Color rarity = Color::Hex(0x9AA7B5);
    int level = 1, have = 0, needed = 0;
};
