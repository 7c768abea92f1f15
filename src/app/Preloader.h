#pragma once
#include "engine/core/Component.h"

class GameMissionController;

// The loading screen: all scene changes go through it.
class Preloader : public Component
{
public:
    static Preloader& preloader(); // made on first use
    // A round's level comes beside the hidden garage; every other scene stands alone.
    void LoadScene(std::string_view level, GameMissionController* round, bool netDisconect = false,
                   bool isShowAd = false, std::string_view splash = "");
    void HidePreloader(); // the new scene is ready to be seen

    static void LoadBoxhold(); // the garage; ends a round that still exists
    static bool isInBoxhold() { return false; }

private:
    Routine HideEffect();
    static inline Ref<Preloader> _preloader;
};
