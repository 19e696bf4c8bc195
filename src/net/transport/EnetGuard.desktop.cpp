#include "net/transport/EnetGuard.h"

#include <enet/enet.h>

#include <cstring>
#include <span>

namespace veloria::net {

namespace {

// How far ahead of the last message that is complete another one may be. ENet searches all messages that wait for an
// earlier one whenever one of them is repeated. Speech never comes that far while its link holds.
constexpr std::uint16_t mostAhead = 300;

// ENet notes for each announced fragment whether it has come. Honest clients fill all fragments but the last.
bool HasFewFragments(const ENetProtocolSendFragment& fragment) {
  constexpr std::uint32_t smallest =
      ENET_PROTOCOL_MINIMUM_MTU - sizeof(ENetProtocolHeader) - sizeof(ENetProtocolSendFragment);
  return ntohl(fragment.fragmentCount) <= ntohl(fragment.totalLength) / smallest + 1;
}

bool IsNear(const ENetPeer& peer, std::uint8_t channel, std::uint16_t number) {
  if (channel >= peer.channelCount) return true;  // ENet refuses it
  const auto ahead = static_cast<std::int16_t>(number - peer.channels[channel].incomingReliableSequenceNumber);
  return ahead <= mostAhead;
}

// Whether the server should read this message of a datagram. The game sends all of them as reliable ones.
bool IsFair(const ENetPeer& peer, const ENetProtocol& message) {
  const ENetProtocolCommandHeader& head = message.header;
  switch (head.command & ENET_PROTOCOL_COMMAND_MASK) {
    case ENET_PROTOCOL_COMMAND_SEND_RELIABLE:
      return IsNear(peer, head.channelID, ntohs(head.reliableSequenceNumber));
    case ENET_PROTOCOL_COMMAND_SEND_FRAGMENT:
      return HasFewFragments(message.sendFragment) &&
             IsNear(peer, head.channelID, ntohs(message.sendFragment.startSequenceNumber));
    case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE:
    case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE_FRAGMENT:
    case ENET_PROTOCOL_COMMAND_SEND_UNSEQUENCED:
      return false;
    default:
      return true;
  }
}

std::size_t DataSize(const ENetProtocol& message) {
  switch (message.header.command & ENET_PROTOCOL_COMMAND_MASK) {
    case ENET_PROTOCOL_COMMAND_SEND_RELIABLE:
      return ntohs(message.sendReliable.dataLength);
    case ENET_PROTOCOL_COMMAND_SEND_FRAGMENT:
      return ntohs(message.sendFragment.dataLength);
    default:
      return 0;
  }
}

// Called by ENet for each datagram, before it reads that. Returns 1 if the datagram is to be dropped. Datagrams that
// break ENet's own rules are left to ENet.
int DropUnfair(ENetHost* host, ENetEvent*) {
  std::span<const std::uint8_t> rest(host->receivedData, host->receivedDataLength);
  std::uint16_t start = 0;
  if (rest.size() < sizeof start) return 0;
  std::memcpy(&start, rest.data(), sizeof start);
  start = ntohs(start);
  const std::size_t sender = start & ENET_PROTOCOL_MAXIMUM_PEER_ID;
  if (sender >= host->peerCount) return 0;
  const std::size_t head = start & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME ? sizeof(ENetProtocolHeader) : sizeof start;
  rest = rest.subspan(std::min(head, rest.size()));
  while (rest.size() >= sizeof(ENetProtocolCommandHeader)) {
    ENetProtocol message{};
    const int command = rest.front() & ENET_PROTOCOL_COMMAND_MASK;
    if (command >= ENET_PROTOCOL_COMMAND_COUNT) return 0;
    const std::size_t size = enet_protocol_command_size(static_cast<std::uint8_t>(command));
    if (size == 0 || size > rest.size()) return 0;
    std::memcpy(&message, rest.data(), size);
    if (!IsFair(host->peers[sender], message)) return 1;
    rest = rest.subspan(std::min(size + DataSize(message), rest.size()));
  }
  return 0;
}

}  // namespace

void Guard(_ENetHost& host) {
  host.intercept = DropUnfair;
  // What a client may have on its way, with the last message as a whole.
  host.maximumWaitingData = ENET_PROTOCOL_MAXIMUM_WINDOW_SIZE + host.maximumPacketSize;
}

}  // namespace veloria::net
