#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/TaskReward.h"
#include <string>

class Image;
class Rectangle;
class Text;
struct BuyResourcesPreset;

// A resource bundle that costs crystals.
class UI_BuyResourcesItem : public Component
{
public:
    void InitWithValues(const BuyResourcesPreset& preset, const std::string& sprite, const Color& color);
    void BeginBuy();
    void BuyConfirmed();

private:
    Routine Ask();
    Ref<Text> name, costText, lineText;
    Ref<Image> mySprite, line; // line: banner for an optional text
    TaskReward m_reward;
    int cost = 0;
    bool isOnBuy = false; // ignores a second click in the same frame
};

// All bundles in a row. They are defined in data/tables/resources.json. Only the test scene GaragePieces uses this.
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

class UI_ResourceShower : public Component
{
public:
    void SetMoneyValue(int money);

private:
    Ref<Text> moneyText;
};

// A bar in a frame. `front` fills a fraction of `back`.
class UI_LevelFiller : public Component
{
public:
    void SetValue(float share);

private:
    Ref<Rectangle> back, front;
};
