#pragma once
#include "engine/core/Component.h"

class ShopItemObj;
class Text;

namespace BoxholdUI
{
// Rows with an item's stats. Rows that the item doesn't need are hidden.
class ItemValues : public Component
{
public:
    void Show(const ShopItemObj& item);     // compared with the equipped item, or with its next level if it is equipped
    void ShowNext(const ShopItemObj& item); // compared with its next level, even if it isn't equipped
    void ShowStep(const ShopItemObj& item, int level, int before); // with the gain since level `before`
};

// Button for the one action that makes sense for the selected item.
class ItemButton : public Component
{
public:
    enum class Action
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
        int cost; // coins, 0 if free
    };
    static Action ActionFor(const ShopItemObj& item);
    static Label LabelFor(const ShopItemObj& item);
    static void Do(const ShopItemObj& item); // performs ActionFor(item)
    void Act();
    bool IsPoor() const { return isPoor; }
    bool IsNothingLeft() const { return action == Action::None; }
    void SetBtn(const ShopItemObj* item);

private:
    void OnCreated() override; // subscribes here and not in OnEnabled, because a hidden button must be able to reappear
    void OnDestroyed() override;
    void ShowAgain() { SetBtn(shown); }
    const ShopItemObj* shown = nullptr;
    Action action = Action::None;
    bool isPoor = false;
    Ref<Text> what, price;
    Ref<Object> between;
};

// Details of the selected item: description, stats, cost of the next level, and its buttons.
class InfoPanel : public Component
{
public:
    void Repaint();
    void Improve(); // upgrades an item that isn't equipped; ItemButton upgrades equipped items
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
