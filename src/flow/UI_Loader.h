#pragma once
#include "engine/core/Component.h"

// Loads the windows that stay for the whole run, once.
class UI_Loader : public Component
{
public:
    static constexpr const char* kUISceneName = "UndeadUIs";
    static void LoadUndeadUIs();
    static bool isReady() { return _isReady; }
    static bool isOnLoad() { return _isOnLoad; }
    static void ResetUIs() { _isReady = _isOnLoad = false; } // they are gone: the next start loads them again

private:
    void OnStarted() override;
    Routine Load();
    static inline bool _isReady = false, _isOnLoad = false;
};
