#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <span>

#include "net/codec/Value.h"

namespace veloria::net {

// The KCP protocol: whole messages, in order and without loss, over datagrams that may be lost. Conversation 0, quick
// retransmission timers, a congestion window, no early retransmission. It knows neither sockets nor threads; its clock
// is the milliseconds that it is told.
class Kcp {
 public:
  static constexpr std::size_t longestDatagram = 1199;
  static constexpr std::size_t headerSize = 24;
  static constexpr std::size_t longestPart = longestDatagram - headerSize;
  static constexpr std::uint32_t receiveWindow = 128;
  static constexpr std::size_t longestMessage = (receiveWindow - 1) * longestPart;

  explicit Kcp(std::function<void(std::span<const std::uint8_t>)> output) : output_(std::move(output)) {}

  // The caller sees to it that the message isn't longer than the longest one.
  void Send(std::span<const std::uint8_t> message);
  // Takes a datagram; false when it is none of this protocol.
  bool Input(std::span<const std::uint8_t> datagram, std::uint32_t now);
  // The next whole message that has arrived.
  std::optional<Bytes> Receive();
  // Sends what is due: answers, new parts, and parts that went unanswered.
  void Flush(std::uint32_t now);

  // The peer answers nothing any more.
  bool IsDead() const { return isDead_; }
  std::size_t WaitingBytes() const { return (waiting_.size() + flying_.size()) * longestPart; }

 private:
  struct Part {
    std::uint8_t partsAfter = 0;
    std::uint32_t number = 0;
    std::uint32_t resendAt = 0;
    std::uint32_t patience = 0;
    int sends = 0;
    Bytes data;
  };

  void Measure(std::uint32_t roundTrip);
  void Widen();
  void Accept(Part part);
  void Put(std::uint8_t command, const Part& part, std::uint32_t time);
  void PutOut();

  std::function<void(std::span<const std::uint8_t>)> output_;
  Bytes datagram_;

  std::deque<Part> waiting_;  // not sent yet
  std::deque<Part> flying_;   // sent, not answered
  std::uint32_t nextNumber_ = 0;
  std::uint32_t peerWindow_ = receiveWindow;
  std::uint32_t threshold_ = 2;
  std::uint32_t window_ = 1;  // congestion window in parts
  std::uint32_t windowBytes_ = longestPart;
  std::uint32_t smoothTrip_ = 0;
  std::uint32_t tripVariance_ = 0;
  std::uint32_t patience_ = 200;  // before a part is sent again
  std::uint32_t askAt_ = 0;       // when to ask for a closed window
  std::uint32_t askPause_ = 0;
  bool isDead_ = false;

  std::map<std::uint32_t, Part> early_;  // arrived before one that is missing
  std::deque<Part> arrived_;
  std::uint32_t expected_ = 0;
  std::vector<std::pair<std::uint32_t, std::uint32_t>> answers_;  // number and time of arrived parts
  bool isAsked_ = false;
};

}  // namespace veloria::net
