#pragma once

#include <chrono>
#include <memory>

#include "net/server/Allowance.h"
#include "net/transport/Link.h"

namespace veloria::net {

class Server;

// A player's connection to the server. Must be used on the network loop's thread only.
class Session final : public std::enable_shared_from_this<Session>, LinkOwner {
 public:
  Session(Server& server, std::shared_ptr<Link> link);

  const std::string& PlayerId() const { return playerId_; }
  std::string Peer() const { return link_->Peer(); }

  // Sends an answer or an event to the client. If the client doesn't read and its link can't take any more, the link is
  // closed soon after.
  template <PacketType Packet>
  void Send(OutgoingPacketActions action, const Packet& packet, SendType sendType = SendType::Reliable) {
    Send(action, Encode(packet), sendType);
  }
  // Sends a packet that is already encoded. This saves work when many players get the same packet.
  void Send(OutgoingPacketActions action, Bytes payload, SendType sendType = SendType::Reliable);

  // Ends the connection and logs the reason. After that the handler's `OnDisconnect` is called.
  void Close(const std::string& reason);

 private:
  friend class Server;
  enum class Stage { Waiting, Greeting, Greeted, Refused, Ended };

  void OnLinkMessage(std::span<const std::uint8_t> message) override;
  void OnLinkAlive() override {
    if (stage_ == Stage::Greeted) allowance_.Hear();
  }
  void OnLinkGarbage(const std::string& error) override;
  void OnLinkClosed(const std::string& reason, bool isClean) override;
  void Greet(const Envelope& envelope);
  // Finds out which player the client is. Gives false if the client isn't who they claim to be.
  bool Recognise(const std::string& claimedId, const std::string& token);
  void Refuse(const ErrorPacket& error);
  // Tells the client why the server ends the connection, which happens a moment later, so that the words get through.
  void Dismiss(const ErrorPacket& farewell);
  void Transmit(Envelope envelope);

  Server& server_;
  const std::shared_ptr<Link> link_;
  Stage stage_ = Stage::Waiting;
  bool isDismissed_ = false;
  std::string playerId_;
  Text clientToken_;
  // Messages for the client that are held back until the server has answered its request to connect.
  std::vector<Envelope> held_;
  Allowance allowance_;
};

}  // namespace veloria::net
