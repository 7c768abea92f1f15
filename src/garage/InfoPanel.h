#pragma once
#include "engine/core/Component.h"

class ShopItemObj;
class Text;

namespace BoxholdUI
{
// Three lines of what an item does, as large as they have to be.
class ItemValues : public Component
{
public:
    void Show(const ShopItemObj& item);     // compared with its next level, or with the one in use
    void ShowNext(const ShopItemObj& item); // with its next level in any case
    void ShowStep(const ShopItemObj& item, int level, int before); // what a level has brought
};

// The one thing to do with the item that is looked at.
class ItemButton : public Component
{
public:
    enum class Deed
    {
        None,
        Use,
        Upgrade,
        Buy,
        Recolor,
        MoreLoot,
        Leagues
    };
    struct Label
    {
        const char *key, *icon;
        int cost; // in coins; 0 for what costs nothing
    };
    static Deed DeedFor(const ShopItemObj& item);
    static Label LabelFor(const ShopItemObj& item); // what a button says of that deed
    static void Do(const ShopItemObj& item);        // that deed
    void Act();
    bool IsPoor() const { return isPoor; } // there are too few coins for it
    bool IsNothingLeft() const { return deed == Deed::None; }
    void SetBtn(const ShopItemObj* item);

private:
    void OnCreated() override; // also while it is hidden: it shows itself again
    void OnDestroyed() override;
    void ShowAgain() { SetBtn(shown); }
    const ShopItemObj* shown = nullptr;
    Deed deed = Deed::None;
    bool isPoor = false;
    Ref<Text> what, price;
    Ref<Object> between;
};

// The item that is looked at: what it is, what it does, what the next level costs, and its buttons.
class InfoPanel : public Component
{
public:
    void Repaint();
    void Improve(); // what is not in use; for anything else that is the button's deed
    void OpenItemWindow();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void SelectItem(const ShopItemObj* item);
    void ShowAgain();
    void ShowFitted(const ShopItemObj& item);
    const ShopItemObj* shown = nullptr;
    Ref<Text> itemName, rarity, description, level, nextLevel, parts, xp, hint, improveCost;
    Ref<Object> levels, nextLevels, partsObject, xpObject, fitted, repaint, improve;
    Ref<ItemValues> values;
    Ref<ItemButton> button;
};
}
