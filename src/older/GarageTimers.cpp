// Countdowns of the older garage: timed weapon upgrades, which nothing starts any more, and the offer for the car from
// the test drive.
#include "app/CountdownText.h"
#include "app/RealTimeManager.h"
#include "app/TextTools.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "older/GarageWidgets.h"
#include "older/Gui.h"
#include "older/ShopGUIController.h"
#include "older/SpecialMenu.h"
#include "profile/PlayerScript.h"

// ----------------------------------------------------------------------------------------------------- weapon upgrades
Inventory::PowerUp* ShopGUIController::waitThisWeapon() const
{
    Inventory::PowerUp* next = nullptr;
    for (Inventory::PowerUp& weapon : PlayerScript::playerScript().inventory().powerUps)
        if (weapon.upgradeEndTime != 0 && (!next || weapon.upgradeEndTimeGlobal < next->upgradeEndTimeGlobal))
            next = &weapon;
    return next;
}

bool ShopGUIController::CheckWeapons()
{
    LogInfo("!!! CheckWeapons()");
    bool isAny = false;
    for (Inventory::PowerUp& weapon : PlayerScript::playerScript().inventory().powerUps)
        if (weapon.CheckUpgrade() && weapon.upgradeLevel != std::exchange(weapon.lastCheckUpgrade, weapon.upgradeLevel))
            isAny = true;
    if (isAny)
        PlayerScript::playerScript().Save();
    return isAny;
}

void ShopGUIController::CheckTimer()
{
    timerWeapons.Stop();
    timerWeapons = StartRoutine(TimeWeaponCoroutine());
}

Routine ShopGUIController::TimeWeaponCoroutine()
{
    while (const Inventory::PowerUp* next = waitThisWeapon())
    {
        const TimeSpan left = next->UpgradeTimeLeft();
        UI_UpgradeButton& button = p_upgradeTimer.instance();
        button.Owner().SetActive(true);
        button.moneyCount->SetText(left > 0 ? CountdownText(left) : Texts::Get("ID_sh2_upgrade"));
        if (left > 0)
        {
            co_yield NextFrame();
            continue;
        }
        co_yield Seconds(1);
        if (CheckWeapons())
            ItemChanged();
    }
    p_upgradeTimer.Hide();
}

void ShopGUIController::OnPaused(bool)
{
    CheckTimer();
}

// -------------------------------------------------------------------------------------------- offer after a test drive
void ShopGUIController::StartOffer()
{
    Preferences::SetInt(TestDriveOffer::IsNew, 0);
    Preferences::SetText(TestDriveOffer::Until, Join((DateTime::Now() + TestDriveOffer::Lasts).ToFileTime()));
}

void ShopGUIController::ContinueOffer()
{
    if (Preferences::GetInt(TestDriveOffer::IsRunning) != 1)
        return specialCarButton->SetActive(false);
    const auto until = ToNumber<std::int64_t>(Preferences::GetText(TestDriveOffer::Until));
    specialCarTimer = until.value_or(0) - DateTime::Now().ToFileTime();
    if (specialCarTimer <= 0 || !TestDriveOffer::Read())
        return EndOffer();
    specialCarButton->SetActive(true);
    timerSpecialCar.Stop();
    timerSpecialCar = StartRoutine(SpecialCarTimer());
}

Routine ShopGUIController::SpecialCarTimer()
{
    // The offer stays valid while the confirmation dialog is open.
    while (specialCarTimer > 0 || p_confirmBuyWindow.IsOpen())
    {
        specialCarTime->SetText(CountdownText(specialCarTimer));
        co_yield NextFrame();
        specialCarTimer -= TimeSpan(double(Clock::FrameTime()) * OneSecond);
    }
    EndOffer();
}

void ShopGUIController::EndOffer()
{
    TestDriveOffer::End();
    specialCarTimer = 0;
    specialCarButton->SetActive(false);
    if (MainState() == int(GUIAnimationStates::special))
        Gui()->MainMenuBack();
}
