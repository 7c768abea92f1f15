#include "profile/LootDropData.h"

#include "app/Constants.h"
#include "app/MoneyFormater.h"
#include "engine/storage/Texts.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "profile/ProfileServices.h"

std::string LootDropData::GetLootTypeName() const
{
    return Texts::Get("ERROR NAME");
}

Color LootDropData::GetRarityColor() const
{
    return Constants::instance().GetRarityColor(int(rarity()));
}

std::string LootDropData::GetRarityString(Rarity rarity)
{
    switch (rarity)
    {
    case Rarity::common:
        return Texts::Get("ID_card_common", "MainMenu");
    case Rarity::rare:
        return Texts::Get("ID_card_rare", "MainMenu");
    case Rarity::mythic:
        return Texts::Get("ID_card_epic", "MainMenu");
    default:
        LogError("error rarity!", Describing::enumNames<Rarity>[std::size_t(rarity)]);
        return {};
    }
}

// --------------------------------------------------------------------------------------------------------------- items

LootDropDataShopItem::LootDropDataShopItem(ShopItemObj* target) : _objectTarget(target)
{
    if (target)
        assetName = target->itemName;
}

ShopItemTypes LootDropDataShopItem::GetItemType() const
{
    return _objectTarget ? _objectTarget->type : ShopItemTypes::error;
}

LootType LootDropDataShopItem::GetLootType() const
{
    switch (GetItemType())
    {
    case ShopItemTypes::frontGear:
        return LootType::frontGear;
    case ShopItemTypes::sideGear:
        return LootType::sideGear;
    case ShopItemTypes::backGear:
        return LootType::backGear;
    case ShopItemTypes::car:
        return LootType::car;
    case ShopItemTypes::decal:
        return LootType::decal;
    case ShopItemTypes::wheels:
        return LootType::wheel;
    case ShopItemTypes::powerUpFire:
        return LootType::powerUpFire;
    case ShopItemTypes::powerUpDrop:
        return LootType::powerUpDrop;
    case ShopItemTypes::powerUpBuff:
        return LootType::powerUpBuff;
    default:
        return LootType::count;
    }
}

Rarity LootDropDataShopItem::GetRarity() const
{
    return _objectTarget ? _objectTarget->rarity() : Rarity::common;
}

int LootDropDataShopItem::GetLeague() const
{
    return _objectTarget ? _objectTarget->league() : 1;
}

int LootDropDataShopItem::GetItemID() const
{
    return _objectTarget ? _objectTarget->index : -1;
}

void LootDropDataShopItem::Recive(int count)
{
    LogInfo("Recive ", assetName, " ", count);
    PlayerScript::playerScript().inventory().AddCraftPart(*this, count);
}

std::string LootDropDataShopItem::GetLootTypeName() const
{
    const ShopItemTypes type = GetItemType();
    if (!_objectTarget)
        return "ERROR: target == null";
    if (IsGear(type))
        return Texts::Get("ID_GEARS");
    if (IsPowerUp(type))
        return Texts::Get("ID_WEAPONS");
    switch (type)
    {
    case ShopItemTypes::decal:
        return Texts::Get("ID_sh2_decal");
    case ShopItemTypes::car:
        return Texts::Get("ID_CARS");
    case ShopItemTypes::wheels:
        return Texts::Get("ID_sh2_wheels");
    default:
        return "ERROR: unknown item type";
    }
}

std::string LootDropDataShopItem::GetName() const
{
    return _objectTarget ? _objectTarget->itemNameTranslated() : GetLootTypeName();
}

void LootDropDataShopItem::SetLootParams(Rarity rarity, int league)
{
    if (_objectTarget)
        _objectTarget->SetLootValues(rarity, league);
}

std::string LootDropDataShopItem::GetSprite() const
{
    return _objectTarget ? _objectTarget->shopIcon() : std::string();
}

int LootDropDataShopItem::hasCount() const
{
    return _objectTarget->GetPartsCount();
}

int LootDropDataShopItem::needCount() const
{
    const int level = _objectTarget->GetLevel();
    return level >= UpgradesCount() ? 0 : CountToUpgrade(level);
}

int LootDropDataShopItem::SummOfAllParts() const
{
    return LootBoxLibrary::instance().partsCountToCraft();
}

int LootDropDataShopItem::UpgradesCount() const
{
    return LootBoxLibrary::instance().MaxLevel();
}

int LootDropDataShopItem::CountToUpgrade(int level) const
{
    return LootBoxLibrary::instance().GetCraftCount(level);
}

int LootDropDataShopItem::MoneyForUpgrade(int level) const
{
    return LootBoxLibrary::instance().GetCraftCost(level, GetRarity());
}

void LootDropDataShopItem::UpdaetAlert()
{
    isCanCraftOrUpgrade = _objectTarget && _objectTarget->IsCanUpgrade();
}

// ---------------------------------------------------------------------------------------------- money, boosters, boxes

int LootDropDataMoney::GenerateCount() const
{
    return count + Dice::Int(0, addRandCount);
}

void LootDropDataMoney::Recive(int amount)
{
    LogInfo("Recive ", amount, isCry() ? " Cry" : " Coins");
    PlayerScript& player = PlayerScript::playerScript();
    isCry() ? player.AddCry(amount, false) : player.AddGold(amount, false);
}

std::string LootDropDataMoney::GetName() const
{
    return Texts::Get("ID_coins", "MainMenu");
}

void LootDropDataBooster::Recive(int)
{
    PlayerScript::playerScript().data.AddBooster(_booster->boosterType);
}

std::string LootDropDataBooster::GetLootTypeName() const
{
    return Texts::Get("ID_boosters", "MainMenu");
}

std::vector<const Booster*> LootDropDataBoosterPack::GetListOfBoosters() const
{
    std::vector<const Booster*> list;
    for (const auto& [type, count] : boostersCount)
        for (const Booster& booster : Library::instance().boosters)
            if (booster.boosterType == type)
                list.push_back(&booster);
    return list;
}

void LootDropDataBoosterPack::Recive(int)
{
    for (const auto& [type, count] : boostersCount)
        for (int i = 0; i < count; ++i)
            PlayerScript::playerScript().data.AddBooster(type);
}

std::string LootDropDataBoosterPack::GetName() const
{
    return Texts::Get("ID_boosterpack", "Store");
}

void LootDropDataBox::Recive(int)
{
    PlayerScript::playerScript().inventory().AddLootBox();
    ProfileServices::CheckWindows();
}

std::string LootDropDataBox::GetName() const
{
    return Texts::Get("ID_lootbox", "MainMenu");
}

LootDropDataShopItem* LootDropDataFake::faceItem() const
{
    const auto& cards = Library::instance().lootBoxSettings.lootBoxCardsSorted;
    const int start = Dice::Int(0, int(cards.size()));
    for (int i = 0; !_faceItem && i < int(cards.size()); ++i)
        _faceItem = dynamic_cast<LootDropDataShopItem*>(cards[std::size_t(start + i) % cards.size()].get());
    return _faceItem;
}

std::shared_ptr<LootDropDataMoney> LootDropDataFake::moneyItem() const
{
    if (!_moneyItem)
    {
        _moneyItem = std::make_shared<LootDropDataMoney>();
        _moneyItem->InitWithValues(2000, 500);
    }
    return _moneyItem;
}

std::string LootDropDataFake::GetName() const
{
    return faceItem() ? faceItem()->GetName() : std::string();
}

// --------------------------------------------------------------------------------------------------------------- cards

LootCard::LootCard(std::shared_ptr<LootDropData> drop) : baseItem(std::move(drop))
{
    if (const auto* money = dynamic_cast<const LootDropDataMoney*>(baseItem.get()))
        m_count = money->GenerateCount();
}

std::string LootCard::GetName() const
{
    return dynamic_cast<const LootDropDataMoney*>(baseItem.get())
               ? Join(lootName(), " ", MoneyFormater::IntToMoneyString(m_count))
               : lootName();
}

void LootCard::Recive()
{
    if (const auto* fake = dynamic_cast<const LootDropDataFake*>(baseItem.get()))
    {
        _inside = std::make_shared<LootCard>(fake->moneyItem());
        return _inside->Recive();
    }
    const auto* item = dynamic_cast<const LootDropDataShopItem*>(baseItem.get());
    const bool wasOwned = !item || !item->target() || item->target()->IsOwned();
    baseItem->Recive(m_count);
    _isNew = !wasOwned && item->target()->IsOwned();
}

bool LootMask::IsCraftable() const
{
    return !Is(LootType::coins) && !Is(LootType::box) && !Is(LootType::booster) && !Is(LootType::cry);
}
