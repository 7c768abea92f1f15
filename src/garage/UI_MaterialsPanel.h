#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/TaskReward.h"
#include <string>

class Image;
class Rectangle;
class Text;
struct BuyResourcesPreset;

// A bundle for crystals.
class UI_BuyResourcesItem : public Component
{
public:
    void InitWithValues(const BuyResourcesPreset& preset, const std::string& sprite, const Color& color);
    void BeginBuy();
    void BuyConfirmed();

private:
    Routine Ask();
    Ref<Text> name, costText, lineText;
    Ref<Image> mySprite, line; // the line is a banner, if there is something to say
    TaskReward m_reward;
    int cost = 0;
    bool isOnBuy = false; // a second press asks nothing
};

// All bundles, in a row. data/tables/resources.json says what is in them.
class UI_MaterialsPanel : public Component
{
public:
    void BuildPanel();

private:
    void OnEnabled() override { BuildPanel(); }
    Ref<Rectangle> contentPanel;
    Ref<UI_BuyResourcesItem> itemTemplate;
    std::vector<std::string> allSprite;
    std::vector<Color> colors;
    bool isBuilded = false;
};

// An amount of money.
class UI_ResourceShower : public Component // placed by nobody
{
public:
    void SetMoneyValue(int money);

private:
    Ref<Text> moneyText;
};

// A bar in a frame: the front one is as long as its share of the back one.
class UI_LevelFiller : public Component // placed by nobody
{
public:
    void SetValue(float share);

private:
    Ref<Rectangle> back, front;
};
