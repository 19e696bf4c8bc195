#pragma once

#include <chrono>
#include <memory>

#include "net/server/Allowance.h"
#include "net/transport/Link.h"

namespace veloria::net {

class Server;

// One player's link to the server. All of it belongs to the loop's thread.
class Session final : public std::enable_shared_from_this<Session>, LinkOwner {
 public:
  Session(Server& server, std::shared_ptr<Link> link);

  const std::string& PlayerId() const { return playerId_; }
  std::string Peer() const { return link_->Peer(); }

  // Sends a reply or an event. A link that can't take any more is closed soon after: its peer doesn't read.
  template <PacketType Packet>
  void Send(OutgoingPacketActions action, const Packet& packet, SendType sendType = SendType::Reliable) {
    Send(action, Encode(packet), sendType);
  }
  // The same with a packet that is encoded already, for those that go to many.
  void Send(OutgoingPacketActions action, Bytes payload, SendType sendType = SendType::Reliable);

  // Ends the link with a log line; the handler hears OnDisconnect when the present call is over.
  void Close(const std::string& reason);

 private:
  friend class Server;
  enum class Stage { Waiting, Greeting, Greeted, Refused, Ended };

  void OnLinkMessage(std::span<const std::uint8_t> message) override;
  void OnLinkGarbage(const std::string& error) override;
  void OnLinkClosed(const std::string& reason, bool isClean) override;
  void Greet(const Envelope& envelope);
  // Finds out who the client is. False when he isn't who he says.
  bool Recognise(const std::string& claimedId, const std::string& token);
  void Refuse(const ErrorPacket& error);
  void Transmit(Envelope envelope);

  Server& server_;
  const std::shared_ptr<Link> link_;
  Stage stage_ = Stage::Waiting;
  std::string playerId_;
  Secret clientToken_;
  std::vector<Envelope> held_;  // sent before the greeting was answered
  Allowance allowance_;
};

}  // namespace veloria::net
