#include "flow/AdsController.h"

#include "app/LocalPlatform.h"
#include "app/PluginsManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/storage/Preferences.h"
#include "profile/PlayerScript.h"

bool AdsController::IsCanShowRewardedVido()
{
    return !LocalPlatform::behaviour.fails;
}

void AdsController::ShowRewardedVideo(Action onComplete, Action onCancel, std::string_view place)
{
    if (!IsCanShowRewardedVido())
    {
        if (onCancel)
            onCancel();
        return;
    }
    if (AdsController* replaced = _instance.Get())
        replaced->OnFail(); // its caller still waits for an answer
    AdsController& video = *Copy(Template("Video")).Get<AdsController>();
    video.Owner().MakePersistent();
    video.onCompleteAct = std::move(onComplete);
    video.onFailAct = std::move(onCancel);
    video.rewardedPlcae = place;
    _instance = video;
}

void AdsController::OnStarted()
{
    StartRoutine(Play());
}

Routine AdsController::Play()
{
    constexpr const char* isKnown = "isVideoKnown";
    constexpr float length = 2; // seconds
    screen->SetActive(!Preferences::GetInt(isKnown));
    for (float t = 0; t < length && screen->IsActive(); t += Clock::UnscaledFrameTime())
    {
        left->fill = t / length;
        co_yield NextFrame();
    }
    Preferences::SetInt(isKnown, 1);
    LogInfo("The ad was successfully shown.");
    OnComplete();
}

void AdsController::Skip()
{
    LogInfo("The ad was skipped before reaching the end.");
    OnFail();
}

void AdsController::OnComplete()
{
    const Action then = onCompleteAct;
    const std::string place = rewardedPlcae;
    Owner().Destroy();
    PlayerScript::playerScript().data.adManager().AddShowAd(place);
    LogInfo("Ads Showed. PostAction Now");
    onAdsShowed(place);
    if (const PluginsManagerAttribution* attribution = PluginsManagerAttribution::instance.Get())
        attribution->AdWatched(place);
    if (then)
        then();
}

void AdsController::OnFail()
{
    const Action then = onFailAct;
    Owner().Destroy();
    if (then)
        then();
}

DESCRIBE(AdsController, Component, screen, left, Skip);
