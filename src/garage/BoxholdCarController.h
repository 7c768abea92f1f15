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
// The car on the turntable. It wears what the player looks at; nothing of that is saved.
class BoxholdCarController : public Component
{
public:
    static BoxholdCarController& instance(); // made beside the garage's controller on first use

    void ShowCar(int indx); // as the player has it
    void ShowCar(int indx, const CarCustomization& withCustomization);
    void ShowCurrentPlayerCar(); // only in the garage
    void UpdateCustomization();
    static CarCustomization GetCarCustomization(const ShopCar& c);
    CarScript* currentCar() const;
    CarCustomizer* currentCarCustomizer() const;
    static Object& MakeStatue(int carIndex); // as the player has it, to be looked at elsewhere: nothing of it lives
    CarCustomization currentCustomization;   // what it wears now
    void ShowCustomization(const ShopItemObj* obj);

    // Something was mounted from that side: it slides in, and the car leans. `items` are the places it sits on.
    void UseAnimation(Vector3 direction, const std::vector<Ref<Object>>& items);

private:
    static constexpr float kCarScale = 1;
    void OnEnabled() override;
    void OnDisabled() override;
    void BuildCar(const ShopCar& carData, const CarCustomization& loadout);
    Routine MountGear(Vector3 direction);
    static inline Ref<BoxholdCarController> _instance;
    Ref<CarScript> car;
    std::vector<Ref<Object>> mounted;
};
}
