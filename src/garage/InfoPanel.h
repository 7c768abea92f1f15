#pragma once
#include "engine/core/Component.h"

class Button;
class ShopItemObj;
class Text;

namespace BoxholdUI
{
// Three lines of what an item does, as large as they have to be.
class ItemValues : public Component
{
public:
    void Show(const ShopItemObj& item); // compared with its next level, or with the one in use
    void ShowStep(const ShopItemObj& item, int level, int before); // what a level has brought
};

// The item that is looked at: what it is, what it does, what the next level costs, and the one thing to do with it.
class InfoPanel : public Component
{
public:
    void Act(); // presses its button
    void Repaint();

private:
    enum class Deed
    {
        None, // nothing is left to do
        Use,
        Upgrade,
        Buy,
        Recolor,
        MoreLoot
    };
    static Deed DeedFor(const ShopItemObj& item);
    void OnEnabled() override;
    void OnDisabled() override;
    void SelectItem(const ShopItemObj* item);
    void ShowAgain();
    void ShowButton(const ShopItemObj& item);
    void ShowFitted(const ShopItemObj& item);
    const ShopItemObj* shown = nullptr;
    Deed deed = Deed::None;
    Ref<Text> itemName, rarity, description, level, nextLevel, parts, xp, hint, what, price;
    Ref<Object> levels, nextLevels, partsObject, xpObject, between, fitted, repaint;
    Ref<ItemValues> values;
    Ref<Button> button;
};
}
