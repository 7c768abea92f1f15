#include "spare/TestDriveWindow.h"

#include "app/AudioSystemManager.h"
#include "engine/core/FirstCopy.h"
#include "engine/interface/Image.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/Text.h"
#include "engine/storage/Preferences.h"
#include "flow/AdsController.h"
#include "flow/Preloader.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "profile/TestDriveOffer.h"
#include "ui/CarPicture.h"

void TestDriveWindow::ShowTestDriveWindow(Action onRace, Action onCancel)
{
    TestDriveWindow& own = FirstCopy(_instance, "TestDriveWindow", /*active*/ false);
    const PlayerScript& player = PlayerScript::playerScript();
    const ShopCar& offered = Library::instance().GetCar(player.testCarIndex);
    own.onRace = std::move(onRace);
    own.onCancale = std::move(onCancel);
    own.carName->SetText(offered.itemNameTranslated());
    own.spriteCar->sprite = Sprites::Large(CarPicture(offered, player.testCustomization, player.data.weaponSkill));
    own.Owner().SetActive(true);
}

void TestDriveWindow::YesTestDrive()
{
    AudioSystemManager::ClickSound();
    Preloader::NotShowAdNow();
    LogInfo("YesTestDrive");
    if (AdsController::IsCanShowRewardedVido())
        AdsController::ShowRewardedVideo([this] { End(true); }, [this] { End(false); }, "TestDrive");
}

void TestDriveWindow::CencelTestDrive()
{
    AudioSystemManager::ClickSound("ui_back");
    End(false);
}

void TestDriveWindow::End(bool isDriving)
{
    PlayerScript::playerScript().testDrive = isDriving;
    Preferences::SetInt(TestDriveOffer::LostRaces, 0);
    Owner().SetActive(false);
    if (const Action then = isDriving ? onRace : onCancale)
        then();
}

DESCRIBE(TestDriveWindow, Component, carName, spriteCar, YesTestDrive, CencelTestDrive);
