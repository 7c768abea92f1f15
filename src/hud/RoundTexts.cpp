// What rounds say to the player.
#include "hud/GUIinGame2.h"

void GUIinGame2::SetPlayerPosition(int, int, std::string_view) {}
void GUIinGame2::SetPositionText(std::string_view) {}
void GUIinGame2::SetInfoText(std::string_view) {}
void GUIinGame2::ShowTime(float) {}
void GUIinGame2::ShowPing(float) {}
std::string GUIinGame2::FloatToTimeString(float, bool)
{
    return "";
}
std::string GUIinGame2::FloatToPingString(float)
{
    return "";
}
void GUIinGame2::showFinalLap() {}
void GUIinGame2::ShowGoalMessage(int, const std::string&) {}
void GUIinGame2::showWrongWay() {}
void GUIinGame2::HideWrongWay() {}
Routine GUIinGame2::HideItems()
{
    co_return;
}
void GUIinGame2::SendMessageUI(float, const std::string&, int, int) {}
Routine GUIinGame2::WaitSend(float, std::string, int, int)
{
    co_return;
}
void GUIinGame2::ShowDisconnectedPlayer(const std::string&) {}
void GUIinGame2::SetNetworkConnectionProblem(bool) {}
void GUIinGame2::ShowWaitPlayersPanel(bool) {}
void GUIinGame2::Statistic() {}
