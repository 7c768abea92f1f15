#pragma once
#include "engine/core/Component.h"

class Text;

namespace Dromvex::Client::UI
{
// How far the way to the game server is.
class ServerConnectionWidget : public Component
{
private:
    void OnEnabled() override;
    void OnFrame() override;
    void ShowStage();
    Ref<Text> _textStatus;
    Ref<Object> _spriteWaiting, stands; // while it connects, and then
    int _lastConnectingState = -1;
};
}

// Something to read while one waits: another tip every five seconds.
class MultiplayerFAQ : public Component
{
private:
    void OnStarted() override;
    void OnFrame() override;
    std::vector<std::string> idFAQ; // keys of texts
    int nowFAQ = 0;
    Ref<Text> text;
    float time = 5; // seconds left
};
