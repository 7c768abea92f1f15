#include "devtools/CarConfigPanel.h"

#include "engine/interface/Text.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"

// ----------------------------------------------------------------------------------------------------------------- row
void UI_ParamItem::SetParam(Action prev, Action next, GetTitle titleOf)
{
    onPrev = std::move(prev), onNext = std::move(next), getTitle = std::move(titleOf);
    Refresh();
}

void UI_ParamItem::SetNewTitle(const std::string& text)
{
    title->SetText(text);
}

void UI_ParamItem::Refresh()
{
    SetNewTitle(getTitle ? getTitle() : "");
}

void UI_ParamItem::ClickPrev()
{
    if (onPrev)
        onPrev();
    Refresh();
}

void UI_ParamItem::ClickNext()
{
    if (onNext)
        onNext();
    Refresh();
}

// --------------------------------------------------------------------------------------------------------------- panel
int UI_CarConfigPanel::maxLvl()
{
    return LootBoxLibrary::instance().MaxLevel();
}

int UI_CarConfigPanel::IntMove(int curLvl, int direction, int max)
{
    const int moved = curLvl + direction;
    if (direction < 0)
        return moved <= 0 ? max : moved;
    return moved > max ? 0 : moved;
}

UI_ParamItem& UI_CarConfigPanel::Row()
{
    return *paramSlots.at(used++);
}

void UI_CarConfigPanel::AddItem(const char* name, int& index, ShopItemTypes type)
{
    const auto step = [&index, type](bool isForward)
    {
        const Library& library = Library::instance();
        index = isForward ? library.GetNextValid(type, index) : library.GetPrevValid(type, index);
        if (type == ShopItemTypes::car)
            LogInfo("New Car Indx ", index);
    };
    const auto title = [=, &index]
    {
        const ShopItemObj* item = Library::instance().GetShopItemOfTypeByIndex(type, index);
        return Join(name, ": ", index, " ", item ? item->itemNameTranslated() : "");
    };
    Row().SetParam([=] { step(false); }, [=] { step(true); }, title);
}

void UI_CarConfigPanel::AddLevel(const char* name, int& level)
{
    const auto step = [&level](int by) { return [=, &level] { level = IntMove(level, by, maxLvl()); }; };
    Row().SetParam(step(-1), step(1), [=, &level] { return Join(name, " Lvl: ", level); });
}

void UI_CarConfigPanel::AddDecal(int& decal, const int& car)
{
    const auto step = [&decal, &car](int by)
    {
        return [=, &decal, &car]
        {
            const int last = int(Library::instance().GetCar(car).decals.size()) - 1;
            decal = last > 0 ? IntMove(decal, by, last) : 0;
        };
    };
    Row().SetParam(step(-1), step(1), [&decal] { return Join("Decal: ", decal); });
}

void UI_CarConfigPanel::InitForCar(AI_BotData& data, std::function<void()> onCl)
{
    onClose = std::move(onCl);
    CarCustomization& worn = data.carProfile.customization;
    used = 0;
    AddItem("Car", data.carProfile.index, ShopItemTypes::car);
    AddDecal(worn.usedDecal, data.carProfile.index);
    AddItem("Wheel", worn.usedWheel, ShopItemTypes::wheels);
    AddLevel("Car", data.carProfile.level);
    AddItem("Color", worn.usedColor, ShopItemTypes::color);
    AddLevel("Wheel", worn.usedWheelLvl);
    AddItem("Front Gear", worn.usedFrontGear, ShopItemTypes::frontGear);
    AddItem("Side Gear", worn.usedSideGear, ShopItemTypes::sideGear);
    AddItem("Back Gear", worn.usedBackGear, ShopItemTypes::backGear);
    AddLevel("Front Gear", worn.usedFrontGearLvl);
    AddLevel("Side Gear", worn.usedSideGearLvl);
    AddLevel("Back Gear", worn.usedBackGearLvl);
    AddItem("Fire Weapon", data.weaponSkill, ShopItemTypes::powerUpFire);
    AddItem("Drop Weapon", data.dropSkill, ShopItemTypes::powerUpDrop);
    AddItem("Buff Weapon", data.supportSkill, ShopItemTypes::powerUpBuff);
    AddLevel("Fire Weapon", data.LVLweaponSkill);
    AddLevel("Drop Weapon", data.LVLdropSkill);
    AddLevel("Buff Weapon", data.LVLsupportSkill);
    Owner().SetActive(true);
}

void UI_CarConfigPanel::Close()
{
    Owner().SetActive(false);
    if (onClose)
        onClose();
}

DESCRIBE(UI_ParamItem, Component, title, ClickPrev, ClickNext);
DESCRIBE(UI_CarConfigPanel, Component, paramSlots, Close);
