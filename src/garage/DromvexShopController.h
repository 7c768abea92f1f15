#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "profile/PlayerScriptCariera.h"

class GameMissionController;
class ShopItemObj;
class ShopTutorial;
class ShopTutorialStepShadowButtonLaunchGame;

namespace Boxhold
{
// The garage: knows which car and item are looked at, tells everybody about it, and starts the garage whenever the
// player comes in.
class DromvexShopController : public Component
{
public:
    static inline Ref<DromvexShopController> instance;

    // --- what is looked at
    static void ObjectSelected(const ShopItemObj* obj);
    static void CarChanged(int indx);
    static void CarCustomizationChanged() { onCarCustomizationChanged(); }
    static void ExitRoot() { onEnterRoot(); } // the garage itself is shown again
    static inline Signal<const ShopItemObj*> onSelectObject;
    static inline Signal<int> onCarChanged;
    static inline Signal<> onCarCustomizationChanged, onEnterRoot;
    int selectedCar() const { return selectedCarIndex; }
    const ShopItemObj* selectedObject() const { return lastSelectedObject; }

    static void GiveWhatIsDue();     // goals and presents, once the player can see it
    static void GiveBoxesForStars(); // and tells him if there is no place for one
    static void UpdateNotificationForEveryDay();
    void ReStart() { StartRoutine(StartGarage()); }
    virtual void OpenInitWindow(); // after an online round

    // --- into a round of the lessons; the loading screen stays meanwhile
    static void LoadAliveScene(ShopTutorialStepShadowButtonLaunchGame& race);
    static void LoadAliveScene(const GameMissionController& mission, PlayerScriptCariera::Tutorials tutr);

protected:
    virtual void Enter(); // all that it needs is loaded

private:
    void OnCreated() override { instance = this; }
    void OnStarted() override { ReStart(); }
    void OnDestroyed() override;
    Routine StartGarage();
    bool RunNextTutorial(); // true: it is a race
    Routine GiveOnEachDay();
    RoutineHandle visit;
    static void CountAbandonedRound();
    int selectedCarIndex = -1;
    const ShopItemObj* lastSelectedObject = nullptr;
    Ref<Object> pluginsObject; // shown with the car
    Ref<ShopTutorial> tutorialUpDuster, tutorialLootBox, tutorialRecolor, tutorialNewMode;
    Ref<ShopTutorialStepShadowButtonLaunchGame> race_1, race_2, race_3; // between them
};
}
