#pragma once
#include "engine/core/Component.h"

class Text;

namespace Dromvex::Client::UI
{
// Shows the progress of connecting to the game server.
class ServerConnectionWidget : public Component
{
private:
    void OnEnabled() override;
    void OnFrame() override;
    void ShowStage();
    Ref<Text> _textStatus;
    Ref<Object> _spriteWaiting, _spriteConnected; // visible while connecting, and while connected; may be null
    int _lastConnectingState = -1;
};
}

// Shows a new tip every five seconds while the player waits.
class MultiplayerFAQ : public Component
{
private:
    void OnStarted() override;
    void OnFrame() override;
    std::vector<std::string> idFAQ;
    int nowFAQ = 0;
    Ref<Text> text;
    float time = 5; // seconds left
};
