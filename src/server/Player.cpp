#include "server/Player.h"

#include "framework/network/NetworkOperationFactory.h"
#include "framework/network/Sockets.h"

namespace Dromvex::Server
{
void MessageSender::Send(const Player& to, const Network::INetworkOperation& operation)
{
    if (to.isLeaving)
        return;
    _writer.Reset();
    Network::NetworkOperationFactory().Serialize(_writer, operation);
    _socket.Send(to.peer, _writer.Data(),
                 Vek::Client::UdpSocket::GetSendOptions(operation.IsReliable, operation.IsOrdered));
}

std::size_t MessageSender::SizeOf(const Network::BaseParam& param)
{
    _writer.Reset();
    param.Write(_writer);
    return _writer.Position();
}

void MessageSender::Disconnect(Player& player)
{
    player.isLeaving = true;
    _socket.Disconnect(player.peer);
}
}
