#pragma once
#include "engine/core/Component.h"

// Loads the windows that stay loaded when the scene changes.
class UI_Loader : public Component
{
public:
    static constexpr const char* kUISceneName = "UndeadUIs";
    static void LoadUndeadUIs(); // does nothing if they are loading or loaded
    static bool isReady() { return _isReady; }
    static bool isOnLoad() { return _isOnLoad; }
    // Call it when the windows were destroyed, so that they can be loaded again.
    static void ResetUIs() { _isReady = _isOnLoad = false; }

private:
    void OnStarted() override;
    Routine Load();
    static inline bool _isReady = false, _isOnLoad = false;
};
