#include "tests/abuse/Datagrams.h"

#include <enet/enet.h>

#include "net/transport/DatagramFrame.h"

namespace veloria::abuse {

namespace {

// The same frames as those of a game on the server's own machine.
net::Framing Frames() { return {true, nullptr}; }

std::string Fragment(std::uint16_t number, std::uint32_t count, std::uint32_t length) {
  ENetProtocolSendFragment fragment{};
  fragment.header = {ENET_PROTOCOL_COMMAND_SEND_FRAGMENT, 1, htons(number)};
  fragment.startSequenceNumber = htons(number);
  fragment.dataLength = htons(1);
  fragment.fragmentCount = htonl(count);
  fragment.totalLength = htonl(length);
  return std::string(reinterpret_cast<const char*>(&fragment), sizeof fragment) + "x";
}

std::string Reliable(std::uint16_t number) {
  const ENetProtocolSendReliable message{{ENET_PROTOCOL_COMMAND_SEND_RELIABLE, 1, htons(number)}, htons(1)};
  return std::string(reinterpret_cast<const char*>(&message), sizeof message) + "x";
}

std::string Unreliable(int number) {
  const ENetProtocolSendUnreliable message{
      {ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE, 1, htons(1000)}, htons(static_cast<std::uint16_t>(number)), htons(1)};
  return std::string(reinterpret_cast<const char*>(&message), sizeof message) + "x";
}

}  // namespace

// All of them leave out the second message, so that the others have to wait for it.
const std::vector<Trick> tricks = {
    {"a million fragments",
     [](int number) { return Fragment(static_cast<std::uint16_t>(3 + number % 30'000), 1'000'000, 2000); }},
    {"a fragment of a long message",
     [](int number) { return Fragment(static_cast<std::uint16_t>(3 + number % 30'000), 2, 1500); }},
    {"the same message behind many others",
     [](int number) { return Reliable(static_cast<std::uint16_t>(number < 4000 ? 3 + number : 3)); }},
    {"a message that may get lost", Unreliable},
};

Caller::Caller(const Host& host, const Account& account) {
  static const bool isReady = enet_initialize() == 0;
  host_ = isReady ? enet_host_create(nullptr, 1, 2, 0, 0) : nullptr;
  if (!host_) return;
  ENetAddress place{.port = host.Port("voice")};
  enet_address_set_host_ip(&place, "127.0.0.1");
  ENetPeer* const peer = enet_host_connect(host_, &place, 2, 0);
  ENetEvent event;
  if (peer && enet_host_service(host_, &event, 1000) > 0 && event.type == ENET_EVENT_TYPE_CONNECT) peer_ = peer;
  if (!account.token.empty()) Say(Greeting(account));
}

Caller::~Caller() {
  if (peer_) enet_peer_disconnect_now(peer_, 0);
  if (host_) enet_host_destroy(host_);
}

void Caller::Say(const std::string& message) {
  if (!peer_) return;
  const net::Bytes frame = Frames().Wrap({reinterpret_cast<const std::uint8_t*>(message.data()), message.size()});
  ENetPacket* const packet = enet_packet_create(frame.data(), frame.size(), ENET_PACKET_FLAG_RELIABLE);
  if (enet_peer_send(peer_, 1, packet) != 0) enet_packet_destroy(packet);
  enet_host_flush(host_);
}

std::string Caller::Hear(milliseconds patience) {
  ENetEvent event;
  if (!peer_ || enet_host_service(host_, &event, static_cast<std::uint32_t>(patience.count())) <= 0) return {};
  if (event.type == ENET_EVENT_TYPE_DISCONNECT) peer_ = nullptr;
  if (event.type != ENET_EVENT_TYPE_RECEIVE) return {};
  const net::Bytes message = Frames().Unwrap({event.packet->data, event.packet->dataLength});
  enet_packet_destroy(event.packet);
  return {message.begin(), message.end()};
}

std::size_t Caller::SendRaw(const std::string& commands) {
  if (!peer_) return 0;
  const std::uint16_t start = htons(static_cast<std::uint16_t>(
      peer_->outgoingPeerID | peer_->outgoingSessionID << ENET_PROTOCOL_HEADER_SESSION_SHIFT));
  std::string datagram(reinterpret_cast<const char*>(&start), sizeof start);
  datagram += commands;
  const ENetBuffer buffer{.data = datagram.data(), .dataLength = datagram.size()};
  enet_socket_send(host_->socket, &peer_->address, &buffer, 1);
  return datagram.size();
}

}  // namespace veloria::abuse
