#pragma once
// What the garage advertises: the special offer while one runs, and the news between two of them.
#include "garage/PopUpManager.h"

class Image;
class Text;
struct SpecialOffer;

// The offer over the whole screen, once for each new one.
class UI_PromoStarterPack : public PopUpWindow
{
public:
    bool IsNeedToShow() override;
    void SetVisible(bool isVisible) override;
    bool IsNews() const override { return true; }
    void ClickIt(); // to where it can be taken
    void Close();

private:
    void Fill(const SpecialOffer& offer);
    Routine Countdown();
    Ref<Text> headerText, timerText, costText, carName, crystals, coins, saleDiscount;
    Ref<Object> carPlace, disableAdsText;
    Ref<Image> bigPucture;
};

struct BannerEntry
{
    std::string headerText, descriptionText; // keys of texts
    std::string level;
};

// A piece of news over the whole screen: a round that can be driven at once. A player who has not is told of it once a
// day.
class UI_PromoTrashball : public PopUpWindow
{
public:
    std::vector<BannerEntry> banners; // all news
    bool IsNeedToShow() override;
    bool IsNews() const override { return true; }
    void Show(const BannerEntry& news);
    void Play();
    void Close();

private:
    void OnEnabled() override;
    Routine AllowTaps();
    Ref<Image> banner;
    Ref<Text> headerText, descriptionText;
    std::string level;
    bool isCanTap = false; // not in the first moment: the tap was meant for what was there before
};

// News take turns, with a white flash, but not while somebody points at them.
class UI_PromoAnimatedBanner : public Component
{
public:
    void OnClick();
    void OpenMultiplayer(); // no button does

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Apply();
    bool IsPointedAt() const;
    Routine Cycle();
    Routine MeanNewOne();
    Ref<Text> headerText;
    Ref<Image> bannerImage, hightlightImage;
    std::size_t currentID = 0;
    std::size_t meantID = 0; // what a tap is for: just after a change still the one before
};

// Into the stadium, alone or with others.
class UI_BannerTrasbalSingleRace : public Component
{
public:
    void ClickIt();

private:
    bool isMultiplayer = false;
};

// Its place in the garage: the offer that runs, else the news, else nothing.
class UI_PromoAnimatedBannerInAppSpecial : public Component
{
public:
    static void UpdateBanner(); // what is offered may have changed
    void ClickNews();

private:
    void OnEnabled() override;
    void CheckOffer();
    Routine Watch();
    Ref<UI_PromoAnimatedBanner> basicNews;
    Ref<Object> place, specialOfferObject;
    Ref<Image> iconImage;
    Ref<Text> timerText, descriptionText;
    static inline Ref<UI_PromoAnimatedBannerInAppSpecial> _instance;
};
