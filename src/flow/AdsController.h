#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include <functional>
#include <string>

class Image;

// Rewarded videos. This platform has none: a panel that says so is shown for two seconds instead, and closing it early
// forfeits the reward. After the player has waited once, later rewards are given immediately. A new request cancels the
// previous one.
class AdsController : public Component
{
public:
    using Action = std::function<void()>;
    static inline Signal<const std::string&> onAdsShowed; // a video was watched to the end; passes its `place`
    static bool IsCanShowRewardedVido();
    // place: names the video in the log and in onAdsShowed. If it is a key of AdManager, a video that was watched to
    // the end also counts towards the daily limit.
    static void ShowRewardedVideo(Action onComplete, Action onCancel, std::string_view place);
    // Interstitials are never shown on this platform.
    static void ShowInterstitial(const Action& onComplete)
    {
        if (onComplete)
            onComplete();
    }

    void Skip();

private:
    void OnStarted() override;
    Routine Play();
    void OnComplete();
    void OnFail();
    Ref<Object> screen;
    Ref<Image> left; // progress of the video
    Action onCompleteAct, onFailAct;
    std::string rewardedPlcae;
    static inline Ref<AdsController> _instance;
};
