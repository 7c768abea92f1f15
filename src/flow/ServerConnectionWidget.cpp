#include "flow/ServerConnectionWidget.h"

#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/interface/Text.h"
#include "multiplayer/ConnectionManager.h"
#include "multiplayer/MultiplayerApplication.h"

using Dromvex::Client::ConnectionManager;
using Dromvex::Client::MultiplayerApplication;
using Dromvex::Client::UI::ServerConnectionWidget;

void ServerConnectionWidget::OnEnabled()
{
    _lastConnectingState = -1;
}

void ServerConnectionWidget::OnFrame()
{
    if (!MultiplayerApplication::IsInitialized()) // the online menu hasn't been opened yet
        return;
    const int stage = int(ConnectionManager::Instance().ConnectingStage());
    if (std::exchange(_lastConnectingState, stage) != stage)
        ShowStage();
}

void ServerConnectionWidget::ShowStage()
{
    static constexpr std::array keys = {"ID_mp_timeout",    "ID_mp_disconnecting", "ID_mp_settings",
                                        "ID_mp_settings",   "ID_mp_update",        "ID_mp_update",
                                        "ID_mp_searching",  "ID_mp_searching",     "ID_mp_connecting",
                                        "ID_mp_connecting", "ID_mp_authorization", "ID_mp_authorization"};
    const bool isConnected = ConnectionManager::Instance().IsConnectedProperly();
    if (isConnected)
        _textStatus->SetKey("ID_Connected");
    else
        _textStatus->SetKeyOf(keys.at(std::size_t(_lastConnectingState)), "mp");
    if (_spriteWaiting)
        _spriteWaiting->SetActive(_lastConnectingState != int(ConnectionManager::Stage::None));
    if (_spriteConnected)
        _spriteConnected->SetActive(isConnected);
}

void MultiplayerFAQ::OnStarted()
{
    if (!idFAQ.empty())
        text->SetKey(idFAQ[std::size_t(nowFAQ)]);
}

void MultiplayerFAQ::OnFrame()
{
    if (idFAQ.empty())
        return;
    time -= Clock::FrameTime();
    if (time >= 0)
        return;
    time = 5;
    nowFAQ = (nowFAQ + 1) % int(idFAQ.size());
    text->SetKey(idFAQ[std::size_t(nowFAQ)]);
}

DESCRIBE(ServerConnectionWidget, Component, _textStatus, _spriteWaiting, _spriteConnected);
DESCRIBE(MultiplayerFAQ, Component, idFAQ, text);
