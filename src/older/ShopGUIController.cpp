// Selecting and showing items. Buying is in ShopBuying.cpp, countdowns are in GarageTimers.cpp, and GarageSchedule.cpp
// opens windows that are due.
#include "older/ShopGUIController.h"

#include "app/AudioSystemManager.h"
#include "app/GameConfig.h"
#include "engine/animation/Animator.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/storage/Preferences.h"
#include "flow/Preloader.h"
#include "flow/SelectGameWindow.h"
#include "flow/UI_GameSelectMenu.h"
#include "flow/UI_GlobalMultiplayerMode.h"
#include "garage/BoxholdCarController.h"
#include "garage/BoxholdWindow.h"
#include "garage/GarageItems.h"
#include "garage/UI_Shop.h"
#include "older/GarageWidgets.h"
#include "older/Gui.h"
#include "older/ParameterBars.h"
#include "older/RightPanelMod.h"
#include "older/ShopGUI_Item.h"
#include "older/ShopStrips.h"
#include "older/SpecialMenu.h"
#include "older/UI_BoxholdTopPanel.h"
#include "older/UI_BuyButton.h"
#include "older/UI_ConfirmWindow.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "vehicle/CarRayControll.h"

using namespace BoxholdUI;
using Boxhold::DromvexShopController;

UI_ConfirmWindow& ShopGUIController::confirmWindow()
{
    return p_confirmBuyWindow.instance();
}
UI_WeaponsUpgrade& ShopGUIController::weaponsUpgrade()
{
    return p_weaponsUpgrade.instance();
}
UI_BoxholdTopPanel& ShopGUIController::topPanel()
{
    return p_topMenu.instance();
}
RightPanelMod& ShopGUIController::panelMod()
{
    return p_rightPanel.instance();
}
SpecialMenu& ShopGUIController::specialMenu()
{
    return p_specialOfferCarMenu.instance();
}

// ---------------------------------------------------------------------------------------------------------- item strip
void ShopGUIController::SelectShopItemCategory(ShopItemTypes type)
{
    if (type != currentCategory)
    {
        AudioSystemManager::ClickSound("ui_tab");
        RevertCustomization();
    }
    currentCategory = type;
    panelMod().SetModeByType(type);
    ShowShopItems(GarageItems::ListOf(type));
    shopScroller->allItemCount = int(shopItems.size());
    shopScroller->startPosition = shopItemsContent->AnchoredPosition().x;
    if (const int place = ItemPosByIndex(lastSelected); place >= 0)
        ShopScrollerClick(place);
}

ShopGUIController::Items ShopGUIController::PrepareArray(Items items)
{
    std::ranges::stable_sort(items, {}, &ShopItemObj::showInShopIndex);
    const ShopItemObj* inUse = GarageItems::InUse(currentCategory);
    lastSelected = inUse ? inUse->index : -1;
    ClearContent();
    return items;
}

void ShopGUIController::ShowShopItemsAtContent(const Items& items)
{
    constexpr int inRow = 3;
    constexpr Vector2 step{UI_ShopItemScroller::Tile, 211}; // units
    const int rows = (int(items.size()) + inRow - 1) / inRow;
    shopItemsContent->SetSize({step.x * inRow, step.y * float(rows)});
    for (const ShopItemObj* item : items)
    {
        const int place = int(shopItems.size());
        AddTile(*item, step * Vector2(place % inRow, -(place / inRow)));
    }
    const int used = ItemPosByIndex(lastSelected);
    shopScrollView->SetVertical(used < 0 || rows < 2 ? 1 : 1 - float(used / inRow) / float(rows - 1));
}

void ShopGUIController::AddTile(const ShopItemObj& item, Vector2 place, bool isSeen)
{
    Object& tile = Copy(*shopItemTemplate, &shopItemsContent->Owner(), isSeen);
    Rectangle::Of(tile).SetAnchoredPosition(Rectangle::Of(tile).AnchoredPosition() + place);
    shopItems.emplace_back(tile.Get<ShopGUI_Item>());
    shopItems.back()->controller = this;
    shopItems.back()->SetLibraryItem(item);
}

void ShopGUIController::ClearContent()
{
    for (const Ref<ShopGUI_Item>& tile : std::exchange(shopItems, {}))
        if (tile)
            tile->Owner().Destroy();
}

int ShopGUIController::ItemPosByIndex(int index) const
{
    const auto found =
        std::ranges::find_if(shopItems, [=](const Ref<ShopGUI_Item>& tile) { return tile->index() == index; });
    return found == shopItems.end() ? -1 : int(found - shopItems.begin());
}

void ShopGUIController::ShopScrollerClick(int place)
{
    if (place >= 0 && place < int(shopItems.size()))
        shopItems[std::size_t(place)]->ClickIt();
}

void ShopGUIController::SetShopScroller()
{
    shopScroller->SetNowPosition(ItemPosByIndex(lastSelected) + 1);
}

const ShopItemObj* ShopGUIController::SelectedItem() const
{
    const int place = ItemPosByIndex(lastSelected);
    return place < 0 ? nullptr : shopItems[std::size_t(place)]->libraryItem();
}

void ShopGUIController::ShopItemClicked(int index, ShopItemTypes type)
{
    if (index < 0 || type != currentCategory)
        return;
    if (index != std::exchange(lastSelected, index))
    {
        AudioSystemManager::ClickSound("ui_tab");
        ShakeCar();
    }
    const ShopItemObj* item = SelectedItem();
    if (!item)
        return;
    if (item->IsOwned())
        PlayerScript::playerScript().inventory().AlertItemRemove(*item);
    for (const Ref<ShopGUI_Item>& tile : shopItems)
        tile->Select(tile->index() == index);
    DromvexShopController::ObjectSelected(item); // also puts it on the car
    SetCurrentShopItem(item, GarageItems::InUse(type));
    const GameConfig& config = GameConfig::instance();
    const bool isForLess = type == ShopItemTypes::car && !item->IsOwned() && index == config.GetInt("DiscontCarIndex");
    if (isForLess)
        panelMod().buyWithDiscontButton->SetPrice(config.GetInt("DiscontCarFullPrice"),
                                                  config.GetInt("DiscontCarPrice"), /*isCry*/ true);
    panelMod().SwitchToDiscontView(isForLess);
}

// ------------------------------------------------------------------------------------------------------- selected item
void ShopGUIController::SetCurrentShopItem(const ShopItemObj* now, const ShopItemObj* was)
{
    isCarUpgradeMode = -1;
    if (!now)
        return;
    RightPanelMod& panel = panelMod();
    panel.itemNameText->SetText(now->itemNameTranslated());
    panel.itemDescriptionText->SetText(GarageItems::DescriptionOf(*now));
    SetPerk(now);
    panel.buyButton->SetValues(now);
    if (const auto* gear = dynamic_cast<const ShopGear*>(now))
    {
        constexpr int most = 450;
        const auto* worn = dynamic_cast<const ShopGear*>(was);
        const int armor = int(gear->GetArmorForPlayer(0)), damage = int(gear->GetDamageForPlayer(0));
        panel.armText->SetValues(armor, worn ? int(worn->GetArmorForPlayer(0)) : 0, most, armor);
        panel.dmgText->SetValues(damage, worn ? int(worn->GetDamageForPlayer(0)) : 0, most, damage);
    }
}

void ShopGUIController::SetPerk(const ShopItemObj* item)
{
    RightPanelMod& panel = panelMod();
    const std::size_t count = item ? item->perks.size() : 0;
    if (count > 0)
        panel.itemDescriptionText->SetText("");
    panel.description->SetActive(item && !panel.itemDescriptionText->GetText().empty());
    for (std::size_t i = 0; i < panel.perkShopSettings.size(); ++i)
    {
        const PerkShop& row = panel.perkShopSettings[i];
        row.myObject->SetActive(i < count);
        if (i >= count)
            continue;
        const Perk& perk = item->perks[i];
        row.description->SetText(perk.GetPerkName());
        row.value->SetText(perk.GetPerkValue());
        row.iconObject->SetActive(!perk.icon.empty());
        row.icon->sprite = perk.icon;
    }
}

Routine ShopGUIController::UpdateTextSize()
{
    co_yield NextFrame(); // wait for the layout
    const Text& words = *panelMod().itemDescriptionText;
    if (Text* place = panelMod().itemDescriptionTextForSize.Get())
        place->SetText(std::string(std::size_t(words.Lines(Rectangle::Of(words.Owner()).Width())), '\n'));
}

void ShopGUIController::RevertCustomization()
{
    Boxhold::BoxholdCarController::instance().UpdateCustomization();
}

void ShopGUIController::ShakeCar()
{
    if (auto* car = dynamic_cast<CarRayControll*>(ShopController::instance()->car()))
        car->FlPower();
}

void ShopGUIController::CarUpgradeByCategory(int param)
{
    constexpr const char* names[] = {"ID_car_upgrade_SPEED", "ID_car_upgrade_ACCELERATION", "ID_car_upgrade_DURABILITY",
                                     "ID_car_upgrade_HANDLING"};
    isCarUpgradeMode = param;
    AudioSystemManager::ClickSound("ui_tab");
    if (param >= 0 && param < int(std::size(names)))
        panelMod().itemNameText->SetKey(names[param]);
    panelMod().buyButton->SetValues(GarageItems::InUse(ShopItemTypes::car), param);
}

// ------------------------------------------------------------------------------------------------------------- screens
int ShopGUIController::MainState() const
{
    return animator->GetInt(ShopGUIControllerGamma::kAnimStateMain);
}

void ShopGUIController::SetMainAnimatorState(int state)
{
    using State = GUIAnimationStates;
    using Panels = UI_BoxholdTopPanel::Panels;
    static constexpr std::pair<State, Panels> panels[] = {{State::settings, Panels::settings},
                                                          {State::playMenu, Panels::playMenu},
                                                          {State::credits, Panels::credits},
                                                          {State::shop, Panels::shop},
                                                          {State::chellenges, Panels::chalanges}};
    const auto panel = std::ranges::find(panels, State(state), &std::pair<State, Panels>::first);
    animator->SetInt(ShopGUIControllerGamma::kAnimStateMain, state);
    // The screens for missions and events cover the 3D view.
    ShopController::instance()->SetBoxholdCamerasActive(state != int(State::chellenges));
    topPanel().ShowPanel(panel == std::end(panels) ? Panels::mainMenu : panel->second);
    topPanel().ShowBackButton(state != int(State::mainMenu));
    topPanel().newsButton->SetActive(state == int(State::mainMenu));
}

void ShopGUIController::SetCameraFull(bool isFull)
{
    if (cameraAnimator)
        cameraAnimator->SetBool("CameraFull", isFull);
}

void ShopGUIController::GoToMainMenu()
{
    lastOpenCategori.clear();
    SetMainAnimatorState(int(GUIAnimationStates::mainMenu));
}

void ShopGUIController::OpenShop()
{
    if (!UI_Shop::IsOpenForPlayer())
        return;
    p_specialOfferCarMenu.Hide();
    const int before = MainState();
    if (lastOpenCategori.empty() || lastOpenCategori.back() != before)
        lastOpenCategori.push_back(before);
    SetMainAnimatorState(int(GUIAnimationStates::shop));
    UI_Shop::OpenShop(ShopPages::coins);
}

void ShopGUIController::ShowMissionWindow()
{
    AudioSystemManager::ClickSound("ui_tab");
    BoxholdWindow::Push(BoxholdCommands::missions);
}

void ShopGUIController::ShowTimeLimitedWindow()
{
    AudioSystemManager::ClickSound("ui_tab");
    BoxholdWindow::Push(BoxholdCommands::events);
}

void ShopGUIController::FinishDownloding()
{
    if (!animator)
        animator = Owner().Get<Animator>();
}

void ShopGUIController::OnEnabled()
{
    FinishDownloding();
    DromvexShopController::onCarCustomizationChanged.Add(this, &ShopGUIController::ItemChanged);
}

void ShopGUIController::OnDisabled()
{
    DromvexShopController::onCarCustomizationChanged.RemoveAll(this);
}

Routine ShopGUIController::HidePreloader()
{
    for (int frame = 0; frame < 5; ++frame)
        co_yield EndOfFrame();
    Preloader::HidePreloaderStatic();
}

void ShopGUIController::StartUp()
{
    StartRoutine(HidePreloader());
    CheckTimer();
    CheckWindows(/*isArrival*/ true);
    if (Preferences::GetInt(TestDriveOffer::IsNew) == 1)
    {
        StartOffer();
        ShowTimedOffer();
    }
    else
        OpenWhereTheRoundBegan();
    ContinueOffer();
}

void ShopGUIController::OpenWhereTheRoundBegan()
{
    const int mode = std::exchange(PlayerScript::playerScript().returningFromGame, -1);
    if (mode < 0 || !PlayerScript::playerScript().cariera.CheckTutorial(PlayerScriptCariera::Tutorials::Lootbox))
        return;
    UI_GameSelectMenu& menu = *SelectGameWindow::instance->gameSelectMenu;
    menu.InitThisPanel();
    if (mode != PlayerScript::OnlineMenu)
        menu.SelectMode(mode);
    BoxholdWindow::Push(BoxholdCommands::selectGame);
    if (mode == PlayerScript::OnlineMenu)
        UI_GlobalMultiplayerMode::instance->Open();
}

DESCRIBE(ShopGUIController, ShopGUIControllerBetta, shopScroller, specialCarButton, specialOfferBanner,
         shopItemTemplate, shopItemsContent, shopScrollView, specialCarTime, myTuttoro, cameraAnimator,
         disabledWheelsSprite, OpenShop, UseSelected, ShowMissionWindow, ShowTimeLimitedWindow, CarUpgradeByCategory);
