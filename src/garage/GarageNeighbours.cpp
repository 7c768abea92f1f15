#include "garage/GarageNeighbours.h"

#include "engine/core/Log.h"
#include "engine/storage/Texts.h"
#include "profile/Neighbours.h"

namespace GarageNeighbours
{
void Message(std::string_view titleKey, std::string_view textKey) // ModalWindows
{
    LogInfo(Texts::Get(titleKey), ": ", Texts::Get(textKey));
}
void Confirm(std::string_view, std::string_view, std::function<void()>) {} // ModalWindows; nobody says yes
void RefillGas(std::function<void()>) {}                                   // UI_GasRefillWindow::ShowWindow
void ShowInterstitial(std::function<void()> then)                          // AdsController, which never has one
{
    then();
}
void PreloadBoxes() {}  // UI_LootBoxWindowSoloCard::PreloadLootboxReciver, UI_JunkYardWindow::PreloadJunkYard
void ShowClosedMap() {} // the closed-map panel
void CheckWindows()
{
    Neighbours::CheckWindows();
}
}
