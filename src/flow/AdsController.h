#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include <functional>
#include <string>

class Image;

// Videos that players watch for a reward. This machine has none: the first time a panel says so, which takes a moment
// and can be left early; then the reward comes at once. One at a time; a new one takes the place of what was asked for
// before.
class AdsController : public Component
{
public:
    using Action = std::function<void()>;
    static inline Signal<const std::string&> onAdsShowed; // watched to the end, with its place
    static bool IsCanShowRewardedVido();
    // `place` is the key of its counter in AdManager; it is counted only when it was watched.
    static void ShowRewardedVideo(Action onComplete, Action onCancel, std::string_view place);
    // None is ever shown here.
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
    Ref<Image> left; // of the video
    Action onCompleteAct, onFailAct;
    std::string rewardedPlcae;
    static inline Ref<AdsController> _instance;
};
