#pragma once

#include <deque>
#include <thread>

#include "net/VNRConnection.h"
#include "net/packets/Chat.h"
#include "net/packets/InRoom.h"
#include "server/configuration/Configuration.h"

namespace veloria::server {

// A player on a bare connection, who sends and reads single packets.
class Peer {
 public:
  using Action = net::OutgoingPacketActions;

  // `address` is one from the services' ready line.
  Peer(const std::string& address, const std::string& id,
       net::ConnectionProtocol protocol = net::ConnectionProtocol::Tcp, const std::string& authority = "")
      : id(id) {
    static const std::string token = configuration::Configuration().ProductToken();
    const std::size_t colon = address.rfind(':');
    connection = std::make_unique<net::VNRConnection>(queue, token, 1, address.substr(0, colon),
                                                      static_cast<std::uint16_t>(std::stoi(address.substr(colon + 1))),
                                                      true, protocol, net::LogType::None, authority);
    connection->onPlayerStateChanged = [this](net::PlayerState state, const auto&, const auto&) {
      if (state == net::PlayerState::Connected) connection->SetIsReady(true);
    };
    connection->onPacketReceived = [this](const net::Envelope& envelope) {
      received.push_back(envelope);
      heard.push_back(envelope.action);
    };
    connection->SetPlayerId(id);
    connection->Init();
    config = Await<net::RemoteConfigPacket>(Action::ConnectWithRemoteConfig);
  }

  template <typename Packet>
  void Send(Action action, Packet packet) {
    if (!connection->SendOp(action, packet)) throw Error("The packet can't be sent");
  }

  // The next packet of this action; those before it are passed over.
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
  std::vector<Action> heard;  // all that ever came
  net::RemoteConfigPacket config;
  std::unique_ptr<net::VNRConnection> connection;
};

}  // namespace veloria::server
