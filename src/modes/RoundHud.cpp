#include "modes/RoundHud.h"

// Nothing is shown until the HUD stands.
namespace RoundHud
{
void Follow(CarScript&) {}
void CarReborn() {}
void Pause() {}
void Hide() {}
void ShowFinishBanner() {}

void ShowCounter(int) {}
void HideCounter() {}
void ShowPowerUpTimer(int) {}
void HidePowerUpTimer() {}
void ShowAbilityButtons(bool) {}
void ShowMap(bool) {}
void ShowOnMap(CarScript&, bool) {}
void TakeOffMap(CarScript&) {}
void ShowWaitPlayers(bool) {}

void ShowTime(float) {}
void ShowPlace(int, int) {}
void ShowInfo(const std::string&) {}
void Announce(const std::string&) {}
void ShowWrongWay() {}
void HideWrongWay() {}
void Toast(const std::string&, int) {}
void ShowKill(const std::string&, const std::string&, DamageType) {}
void ShowDisconnected(const std::string&) {}
}
