#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <span>

#include "net/codec/Value.h"

namespace veloria::net {

// The KCP protocol: it carries whole messages, in order and without loss, over datagrams that may get lost. It is used
// with conversation 0, quick retransmission timers, a congestion window, and without early retransmission. This class
// knows neither sockets nor threads, and its only clock is the time that the caller passes on.
class Kcp {
 public:
  static constexpr std::size_t longestDatagram = 1199;
  static constexpr std::size_t headerSize = 24;
  static constexpr std::size_t longestPart = longestDatagram - headerSize;
  static constexpr std::uint32_t receiveWindow = 128;
  static constexpr std::size_t longestMessage = (receiveWindow - 1) * longestPart;

  explicit Kcp(std::function<void(std::span<const std::uint8_t>)> output) : output_(std::move(output)) {}

  // Queues a message. The caller makes sure that it isn't longer than `longestMessage`.
  void Send(std::span<const std::uint8_t> message);
  // Reads a datagram. Gives false if the datagram doesn't belong to this protocol.
  bool Input(std::span<const std::uint8_t> datagram, std::uint32_t now);
  // The next complete message that has arrived, if there is one.
  std::optional<Bytes> Receive();
  // Sends everything that is due: confirmations, new parts of messages, and parts that the other side hasn't confirmed.
  void Flush(std::uint32_t now);

  // Whether the other side no longer responds.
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

  std::deque<Part> waiting_;  // parts of messages that were not sent yet
  std::deque<Part> flying_;   // parts of messages that were sent, but not confirmed yet
  std::uint32_t nextNumber_ = 0;
  std::uint32_t peerWindow_ = receiveWindow;
  std::uint32_t threshold_ = 2;
  std::uint32_t window_ = 1;  // the congestion window: how many parts of messages may be on their way at once
  std::uint32_t windowBytes_ = longestPart;
  std::uint32_t smoothTrip_ = 0;
  std::uint32_t tripVariance_ = 0;
  // How long to wait for a confirmation before a part of a message is sent again, in milliseconds.
  std::uint32_t patience_ = 200;
  std::uint32_t askAt_ = 0;  // when to ask whether the other side has room in its buffer again
  std::uint32_t askPause_ = 0;
  bool isDead_ = false;

  // Parts of messages that arrived before an earlier part, which is still missing.
  std::map<std::uint32_t, Part> early_;
  std::deque<Part> arrived_;
  std::uint32_t expected_ = 0;
  // The numbers and times of received parts, which will be confirmed to the sender.
  std::vector<std::pair<std::uint32_t, std::uint32_t>> answers_;
  bool isAsked_ = false;
};

}  // namespace veloria::net
