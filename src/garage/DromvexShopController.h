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
// The garage controller: keeps track of the selected car and item, notifies subscribers, and starts the garage each
// time the player enters it.
class DromvexShopController : public Component
{
public:
    static inline Ref<DromvexShopController> instance;

    // --- selection
    static void ObjectSelected(const ShopItemObj* obj);
    static void CarChanged(int indx);
    static void CarCustomizationChanged() { onCarCustomizationChanged(); }
    static void ExitRoot() { onEnterRoot(); } // the main screen is shown again
    static inline Signal<const ShopItemObj*> onSelectObject;
    static inline Signal<int> onCarChanged;
    static inline Signal<> onCarCustomizationChanged, onEnterRoot;
    int selectedCar() const { return selectedCarIndex; }
    const ShopItemObj* selectedObject() const { return lastSelectedObject; }

    static void GivePendingRewards(); // rewards and gifts; call it once the player can see them
    static void GiveBoxesForStars();  // tells the player if there is no free slot for a box
    static void UpdateNotificationForEveryDay();
    void ReStart() { StartRoutine(StartGarage()); }
    virtual void OpenInitWindow(); // opens the play menu after an online round

    // --- tutorial races
    // The loading screen stays up until the race starts.
    static void LoadAliveScene(ShopTutorialStepShadowButtonLaunchGame& race);
    static void LoadAliveScene(const GameMissionController& mission, PlayerScriptCariera::Tutorials tutr);

protected:
    virtual void Enter(); // called once everything is loaded

private:
    void OnCreated() override { instance = this; }
    void OnStarted() override { ReStart(); }
    void OnDestroyed() override;
    Routine StartGarage();
    bool RunNextTutorial(); // true if the next one is a race
    Routine GiveOnEachDay();
    RoutineHandle visit;
    static void CountAbandonedRound();
    int selectedCarIndex = -1;
    const ShopItemObj* lastSelectedObject = nullptr;
    Ref<Object> pluginsObject; // activated once the car is shown
    Ref<ShopTutorial> tutorialUpDuster, tutorialLootBox, tutorialRecolor, tutorialNewMode;
    Ref<ShopTutorialStepShadowButtonLaunchGame> race_1, race_2, race_3; // between the tutorials
};
}
