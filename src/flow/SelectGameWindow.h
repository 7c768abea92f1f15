#pragma once
#include "engine/core/Component.h"

class MapsHolderData;
class UI_GameSelectMenu;

namespace BoxholdUI
{
// Keeps the play menu loaded when the scene changes, and gives access to all maps.
class SelectGameWindow : public Component
{
public:
    static inline Ref<SelectGameWindow> instance;
    static const MapsHolderData& mapsData();
    Ref<UI_GameSelectMenu> gameSelectMenu;
    void SetVisible(bool) {}

private:
    void OnStarted() override;
};
}
