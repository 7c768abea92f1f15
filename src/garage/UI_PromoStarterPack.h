#pragma once
// Promotions in the garage: special offers, and news about rounds.
#include "garage/PopUpManager.h"

class Image;
class Text;
struct SpecialOffer;

// Full-screen special offer. The same offer isn't shown twice in a row.
class UI_PromoStarterPack : public PopUpWindow
{
public:
    bool IsNeedToShow() override;
    void SetVisible(bool isVisible) override;
    bool IsNews() const override { return true; }
    void ClickIt(); // opens the shop page where the offer can be claimed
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
    std::string headerText, descriptionText; // text keys
    std::string level;
};

// Full-screen news about a round that can be started right away. Opens automatically for rounds that the player hasn't
// tried, at most once a day.
class UI_PromoTrashball : public PopUpWindow
{
public:
    std::vector<BannerEntry> banners;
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
    bool isCanTap = false; // false for the first second, to ignore taps that were meant for the screen before
};

// Cycles through the news with a white flash. Pauses while the pointer is on the banner.
class UI_PromoAnimatedBanner : public Component
{
public:
    void OnClick();
    void OpenMultiplayer(); // not on any button

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Apply();
    bool IsPointedAt() const;
    Routine Cycle();
    Routine UpdateTapTarget();
    Ref<Text> headerText;
    Ref<Image> bannerImage, hightlightImage;
    std::size_t currentID = 0;
    std::size_t tapTargetID = 0; // what a tap opens: just after a change, still the previous news
};

// The promotion slot of the garage: shows the running offer, otherwise news, otherwise nothing.
class UI_PromoAnimatedBannerInAppSpecial : public Component
{
public:
    static void UpdateBanner(); // call it when the offer might have changed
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
