#include "hud/TreasureHuntSigns.h"

#include "engine/core/Templates.h"
#include "engine/interface/Rectangle.h"
#include "hud/MapZoom.h"
#include "hud/MinimapTokenScript.h"
#include "modes/TreasureHuntDropPlace.h"
#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "vehicle/CarScript.h"

void TreasureHuntUsefulItem::UpdateInterestPoint()
{
    constexpr float near = 8; // metres; too close to need an arrow
    const CarScript* const car = Car();
    const std::optional<Vector3> aim = car && !car->isDestroyed ? RoundView::Now().Aim(*car) : std::nullopt;
    isVisible = aim && Distance(*aim, car->Owner().Position()) > near;
    if (aim)
        SetInterestPoint(*aim);
}

void TreasureHuntMap::OnStarted()
{
    const TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
    if (!hunt || !MapZoom::current)
        return SetOn(false);
    const MapZoom& map = *MapZoom::current;
    for (std::size_t i = 0; i < hunt->GetDropPlaces().size(); ++i)
        places.emplace_back(Copy(Template("MapDropPlace"), map.places.Get()));
    treasure = Copy(Template("MapTreasure"), map.places.Get());
}

void TreasureHuntMap::OnLateFrame()
{
    const TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
    if (!hunt || !hunt->treasure || !treasure || !MapZoom::current)
        return;
    const TreasureHuntItem& item = *hunt->treasure;
    for (std::size_t i = 0; i < places.size(); ++i)
    {
        Rectangle::Of(*places[i]).SetAnchors(MapZoom::current->OnMap(hunt->GetDropPlaces()[i]->myPosition()));
        places[i]->Child(0).SetActive(item.ownerCar && int(i) == hunt->GetCurrentDropPlace());
    }
    treasure->Child(0).SetActive(item.IsMeteorMode());
    treasure->Child(1).SetActive(item.IsOnMap());
    Rectangle::Of(*treasure).SetAnchors(MapZoom::current->OnMap(item.Owner().Position()));
    for (const auto& driver : hunt->players)
        if (const CarScript* car = driver->currentCar.Get(); car && car->myMinimap)
            car->myMinimap->BuffHunt(item.ownerCar == car);
}

DESCRIBE(TreasureHuntUsefulItem, UsefulItem);
DESCRIBE(TreasureHuntMap, Component);
