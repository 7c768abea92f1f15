#include "garage/GarageNeighbours.h"

#include "engine/storage/Texts.h"
#include "profile/TextTools.h"
#include "ui/ModalWindows.h"
#include "ui/PopUpManager.h"
#include "ui/UI_GasRefillWindow.h"

namespace GarageNeighbours
{
void Message(std::string_view titleKey, std::string_view textKey)
{
    ModalWindows::Message(Texts::Get(titleKey), Texts::Get(textKey));
}
void Confirm(std::string_view titleKey, std::string_view textKey, std::function<void()> yes)
{
    ModalWindows::Confirm(Texts::Get(titleKey), Texts::Get(textKey), std::move(yes));
}
void RefillGas(std::function<void()> then)
{
    UI_GasRefillWindow::ShowWindow(std::move(then));
}
void ShowInterstitial(std::function<void()> then) // AdsController, which never has one
{
    then();
}
void PreloadBoxes() {} // UI_LootBoxWindowSoloCard::PreloadLootboxReciver, UI_JunkYardWindow::PreloadJunkYard
void ShowClosedMap(int stars)
{
    ModalWindows::Message(Texts::Get("ID_contract_state_locked"),
                          WithNumber(Texts::Get("ID_ui_closed_map", "ui"), Join("<b>", stars, "</b>")));
}
void CheckWindows()
{
    PopUpManager::CheckWindows();
}
}
