#pragma once

#include <deque>
#include <thread>

#include "net/VNRConnection.h"
#include "net/packets/Chat.h"
#include "net/packets/InRoom.h"
#include "tests/server/LinkToken.h"

namespace veloria::server {

// A player in a test of the server. They are connected without the game, and can send and read single network packets.
class Peer {
 public:
  using Action = net::OutgoingPacketActions;

  // `station` says to which part of the server the player connects, such as "chat".
  Peer(Services& services, const std::string& station, const std::string& id,
       net::ConnectionProtocol protocol = net::ConnectionProtocol::Tcp)
      : Peer(services, station, id, LinkTokenOf(services, id), protocol) {
    if (isRefused) throw Error(id + " isn't let in");
  }
  // Connects a player who says that their id is `id`, but proves who they are with this login token.
  Peer(Services& services, const std::string& station, const std::string& id, const std::string& clientToken,
       net::ConnectionProtocol protocol = net::ConnectionProtocol::Tcp)
      : id(id) {
    const std::string address = services.Address(station);
    const bool isSecure =
        protocol == net::ConnectionProtocol::TcpSecure || protocol == net::ConnectionProtocol::WebSocketSecure;
    static const std::string token = configuration::Configuration().ProductToken();
    const std::size_t colon = address.rfind(':');
    connection = std::make_unique<net::VNRConnection>(
        queue, token, 1, address.substr(0, colon), static_cast<std::uint16_t>(std::stoi(address.substr(colon + 1))),
        true, protocol, net::LogType::None, isSecure ? services.Address("authority") : "");
    connection->onPlayerStateChanged = [this](net::PlayerState state, const auto&, const auto&) {
      if (state == net::PlayerState::Connected) connection->SetIsReady(true);
    };
    connection->onPacketReceived = [this](const net::Envelope& envelope) {
      received.push_back(envelope);
      heard.push_back(envelope.action);
    };
    connection->SetPlayerId(id);
    connection->SetSignInToken(clientToken);
    connection->Init();
    for (int i = 0; i < 10'000 && heard.empty(); ++i) {
      queue.Drain();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    isRefused = !heard.empty() && heard.front() == Action::ConnectWithRemoteConfigError;
    if (!isRefused) config = Await<net::RemoteConfigPacket>(Action::ConnectWithRemoteConfig);
  }

  template <typename Packet>
  void Send(Action action, Packet packet) {
    if (!connection->SendOp(action, packet)) throw Error("The packet can't be sent");
  }

  // Waits for the next packet of this type, and drops all packets before it.
  template <typename Packet>
  Packet Await(Action action) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (std::chrono::steady_clock::now() < end) {
      queue.Drain();
      while (!received.empty()) {
        const net::Envelope envelope = std::move(received.front());
        received.pop_front();
        if (envelope.action == action) return net::Decode<Packet>(*envelope.payload).value();
      }
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    throw Error(id + " waited in vain for action " + std::to_string(static_cast<int>(action)));
  }

  template <typename Reply, typename Packet>
  Reply Ask(Action action, Packet packet) {
    Send(action, std::move(packet));
    return Await<Reply>(action);
  }

  const std::string id;
  MainThreadQueue queue;
  std::deque<net::Envelope> received;
  std::vector<Action> heard;  // the types of all packets that this player has received from the server
  net::RemoteConfigPacket config;
  bool isRefused = false;
  std::unique_ptr<net::VNRConnection> connection;
};

}  // namespace veloria::server
