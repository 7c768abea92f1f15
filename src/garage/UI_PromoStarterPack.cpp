#include "garage/UI_PromoStarterPack.h"

#include "app/AudioSystemManager.h"
#include "app/CountdownText.h"
#include "app/MoneyFormater.h"
#include "app/Screens.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/input/Input.h"
#include "engine/interface/Image.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/UI_GameSelectMenu.h"
#include "garage/GarageItems.h"
#include "garage/ShopInAppPurchase.h"
#include "garage/UI_Shop.h"
#include "modes/GameMissionController.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

using namespace BoxholdUI;
using Packs = ShopInAppPurchaseCarPacks;

static std::string PictureOf(const std::string& level)
{
    const std::string map = UI_GameSelectMenu::GetMapIcon(level);
    return map.empty() ? Template<GameMissionController>(level).GetModeIcon() : map;
}

// New players see neither offers nor news.
static bool IsOfferShown()
{
    return UI_Shop::IsOpenForPlayer() && PlayerScript::playerScript().GetRate() > 0;
}

// ------------------------------------------------------------------------------------------------------- special offer
bool UI_PromoStarterPack::IsNeedToShow()
{
    if (!Screens::IsGarageShown() || !IsOfferShown())
        return false;
    constexpr TimeSpan worthIt = 30 * OneSecond;
    const auto offer = Packs::GetSpecialOffer();
    return offer && offer->key != PlayerScript::playerScript().data.lastSpecialInAppShowed &&
           Packs::TimeToSwitch() > worthIt;
}

void UI_PromoStarterPack::SetVisible(bool isVisible)
{
    PopUpWindow::SetVisible(isVisible);
    const auto offer = isVisible ? Packs::GetSpecialOffer() : std::nullopt;
    if (offer)
        Fill(*offer);
}

void UI_PromoStarterPack::Fill(const SpecialOffer& offer)
{
    LogInfo(offer.car ? " >> ShowCarPack" : " >> ShowCurrencyPack " + offer.key);
    headerText->SetText(Texts::Get(offer.key, "Store"));
    costText->SetText(ShopInAppPurchaseController::GetProductPriceByID(offer.key));
    bigPucture->sprite = Sprites::Large(offer.Picture());
    carPlace->SetActive(offer.car);
    if (offer.car)
        carName->SetText(offer.car->itemNameTranslated());
    crystals->SetText(MoneyFormater::IntToMoneyString(offer.crystals));
    coins->SetText(MoneyFormater::IntToMoneyString(offer.coins));
    disableAdsText->SetActive(offer.IsWithoutAds());
    saleDiscount->SetText(offer.Badge());
    saleDiscount->Owner().SetActive(offer.discount > 0);
    PlayerScript& player = PlayerScript::playerScript();
    player.data.lastSpecialInAppShowed = offer.key;
    player.Save();
    StartRoutine(Countdown());
}

Routine UI_PromoStarterPack::Countdown()
{
    // Read the remaining time only once, because a new offer with its own time can start afterwards.
    const DateTime end = DateTime::Now() + Packs::TimeToSwitch();
    for (; DateTime::Now() < end; co_yield NextFrame())
        timerText->SetText(CountdownText(end - DateTime::Now()));
    SetVisible(false);
}

void UI_PromoStarterPack::ClickIt()
{
    SetVisible(false);
    UI_Shop::OpenShop(ShopPages::real);
}

void UI_PromoStarterPack::Close()
{
    AudioSystemManager::ClickSound("ui_back");
    SetVisible(false);
}

// ---------------------------------------------------------------------------------------------------------------- news
static const std::vector<BannerEntry>& News()
{
    return PopUpManager::Window<UI_PromoTrashball>().banners;
}

bool UI_PromoTrashball::IsNeedToShow()
{
    constexpr const char* lastDay = "kPromoBannerLastDateShowed";
    const std::string shownNews = "kPromoBannerShowed_";
    const std::string today = DateTime::Now().Date().Text();
    constexpr int fromLevel = 3;
    if (!Screens::IsGarageShown() || !IsOfferShown() || PlayerScript::playerLevel() < fromLevel ||
        Preferences::GetText(lastDay) == today)
        return false;
    const auto isNew = [&, &player = PlayerScript::playerScript()](const BannerEntry& news)
    {
        const bool wasPlayed = player.GetMapPosition(news.level) != MapInfoSave::NoPlace ||
                               player.GetMapRecord(news.level) != 0; // deliveries have no final place
        return !wasPlayed && !Preferences::Has(shownNews + news.level);
    };
    const auto fresh = std::ranges::find_if(banners, isNew);
    if (fresh == banners.end())
        return false;
    Preferences::SetText(lastDay, today);
    Preferences::SetInt(shownNews + fresh->level, 1);
    Show(*fresh);
    return true;
}

void UI_PromoTrashball::Show(const BannerEntry& news)
{
    level = news.level;
    headerText->SetKey(news.headerText);
    descriptionText->SetKey(news.descriptionText);
    banner->sprite = PictureOf(level);
    Owner().SetActive(true);
}

void UI_PromoTrashball::OnEnabled()
{
    PopUpWindow::OnEnabled();
    StartRoutine(AllowTaps());
}

Routine UI_PromoTrashball::AllowTaps()
{
    isCanTap = false;
    co_yield Seconds(1);
    isCanTap = true;
}

void UI_PromoTrashball::Play()
{
    if (!isCanTap)
        return;
    AudioSystemManager::ClickSound();
    Owner().SetActive(false);
    Preloader::LobbyForQuickRace(level, /*isAnimated*/ true);
}

void UI_PromoTrashball::Close()
{
    AudioSystemManager::ClickSound("ui_back");
    Owner().SetActive(false);
}

void UI_PromoAnimatedBanner::OnEnabled()
{
    if (News().empty())
        return;
    Apply();
    tapTargetID = currentID;
    if (News().size() > 1)
        StartRoutine(Cycle());
}

void UI_PromoAnimatedBanner::OnDisabled()
{
    hightlightImage->color = {1, 1, 1, 0};
}

void UI_PromoAnimatedBanner::Apply()
{
    headerText->SetKey(News()[currentID].headerText);
    bannerImage->sprite = PictureOf(News()[currentID].level);
}

bool UI_PromoAnimatedBanner::IsPointedAt() const
{
    const Button* const button = Owner().GetAbove<Button>();
    const Object* const below = Interface::ObjectAt(Input::MousePosition());
    return button && (button->IsPressed() || (below && below->IsBelow(button->Owner())));
}

Routine UI_PromoAnimatedBanner::Cycle()
{
    constexpr float speed = 4, readingTime = 6; // alpha per second; seconds
    float& flash = hightlightImage->color.a;
    for (;;)
    {
        co_yield Seconds(readingTime);
        while (IsPointedAt())
            co_yield NextFrame();
        for (; flash < 1; co_yield NextFrame())
            flash = Clamp01(flash + speed * Clock::UnscaledFrameTime());
        currentID = (currentID + 1) % News().size();
        Apply();
        StartRoutine(UpdateTapTarget());
        for (; flash > 0; co_yield NextFrame())
            flash = Clamp01(flash - speed * Clock::UnscaledFrameTime());
    }
}

Routine UI_PromoAnimatedBanner::UpdateTapTarget()
{
    constexpr float reactionTime = 0.5f; // seconds
    co_yield Seconds(reactionTime);
    tapTargetID = currentID;
}

void UI_PromoAnimatedBanner::OnClick()
{
    AudioSystemManager::ClickSound();
    PopUpManager::Window<UI_PromoTrashball>().Show(News()[tapTargetID]);
}

void UI_PromoAnimatedBanner::OpenMultiplayer()
{
    BoxholdWindow::Push(BoxholdCommands::multiplayer);
}

// ------------------------------------------------------------------------------------------------------ promotion slot
void UI_PromoAnimatedBannerInAppSpecial::OnEnabled()
{
    _instance = this;
    StartRoutine(Watch());
}

void UI_PromoAnimatedBannerInAppSpecial::UpdateBanner()
{
    if (_instance)
        _instance->CheckOffer();
}

Routine UI_PromoAnimatedBannerInAppSpecial::Watch()
{
    for (;;)
    {
        if (Screens::IsGarageShown())
            CheckOffer();
        co_yield Seconds(1);
    }
}

void UI_PromoAnimatedBannerInAppSpecial::CheckOffer()
{
    const auto offer = IsOfferShown() ? Packs::GetSpecialOffer() : std::nullopt;
    place->SetActive(offer || (IsOfferShown() && !News().empty()));
    specialOfferObject->SetActive(bool(offer));
    basicNews->Owner().SetActive(!offer);
    if (!offer)
        return;
    iconImage->sprite = offer->Picture();
    descriptionText->SetText(Texts::Get(offer->key, "Store"));
    timerText->SetText(CountdownText(Packs::TimeToSwitch()));
}

void UI_PromoAnimatedBannerInAppSpecial::ClickNews()
{
    if (specialOfferObject->IsActive())
        UI_Shop::OpenShop(ShopPages::real);
    else
        basicNews->OnClick();
}

DESCRIBE_RECORD(BannerEntry, headerText, descriptionText, level);
DESCRIBE(UI_PromoStarterPack, PopUpWindow, headerText, timerText, costText, carName, crystals, coins, saleDiscount,
         carPlace, disableAdsText, bigPucture, ClickIt, Close);
DESCRIBE(UI_PromoTrashball, PopUpWindow, banners, banner, headerText, descriptionText, Play, Close);
DESCRIBE(UI_PromoAnimatedBanner, Component, headerText, bannerImage, hightlightImage, OpenMultiplayer);
DESCRIBE(UI_PromoAnimatedBannerInAppSpecial, Component, basicNews, place, specialOfferObject, iconImage, timerText,
         descriptionText, ClickNews);
