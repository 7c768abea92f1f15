#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/CarCustomization.h"

class CarCustomizer;
class CarScript;
class ShopCar;
class ShopItemObj;

namespace Boxhold
{
// The car on the turntable. Items that the player tries on are mounted, but not saved.
class BoxholdCarController : public Component
{
public:
    static BoxholdCarController& instance(); // created on first use

    void ShowCar(int indx); // with the player's loadout
    void ShowCar(int indx, const CarCustomization& withCustomization);
    void ShowCurrentPlayerCar(); // does nothing outside the garage
    void UpdateCustomization();
    static CarCustomization GetCarCustomization(const ShopCar& c);
    CarScript* currentCar() const; // null if no car is shown
    CarCustomizer* currentCarCustomizer() const;
    // Returns a new car with the player's loadout, for display elsewhere. It neither moves nor reacts.
    static Object& MakeDisplayCar(int carIndex);
    CarCustomization currentCustomization; // what the car wears now, including items being tried on
    void ShowCustomization(const ShopItemObj* obj);

    // Animates newly mounted gear: it slides in from `direction`, and the car leans. `items` are its mount points.
    void UseAnimation(Vector3 direction, const std::vector<Ref<Object>>& items);

private:
    static constexpr float kCarScale = 1;
    void OnEnabled() override;
    void OnDisabled() override;
    void BuildCar(const ShopCar& carData, const CarCustomization& loadout);
    Routine MountGear(Vector3 direction, std::vector<Ref<Object>> items);
    static inline Ref<BoxholdCarController> _instance;
    Ref<CarScript> car;
};
}
