#pragma once
#include "older/ShopController.h"
#include "older/ShopGUIControllerGamma.h"

// The controller of the older garage's screens, or null outside the older garage.
inline ShopGUIControllerGamma* Gui()
{
    ShopController* garage = ShopController::instance();
    return garage ? garage->shopGUIcontroler() : nullptr;
}
