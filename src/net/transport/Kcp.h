#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <span>

#include "net/codec/Value.h"

namespace veloria::net {

// The KCP protocol, which sends messages over UDP so that all of them arrive, complete and in the right order. This
// class contains only the protocol: the caller sends and receives the UDP packets, and passes on the present time.
class Kcp {
 public:
  static constexpr std::size_t longestDatagram = 1199;
  static constexpr std::size_t headerSize = 24;
  static constexpr std::size_t longestPart = longestDatagram - headerSize;
  static constexpr std::uint32_t receiveWindow = 128;
  static constexpr std::size_t longestMessage = (receiveWindow - 1) * longestPart;

  explicit Kcp(std::function<void(std::span<const std::uint8_t>)> output) : output_(std::move(output)) {}

  // Puts a message into the queue for sending. The message must not be longer than `longestMessage`.
  void Send(std::span<const std::uint8_t> message);
  // Reads a datagram. Gives false if the datagram doesn't belong to this protocol.
  bool Input(std::span<const std::uint8_t> datagram, std::uint32_t now);
  // Returns the next message that has arrived completely, or nothing if there is none.
  std::optional<Bytes> Receive();
  // Sends what is waiting: confirmations, new parts of messages, and again those parts that the other side hasn't
  // confirmed in time.
  void Flush(std::uint32_t now);

  // Whether the connection is lost, because the other side has stopped answering.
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

  std::deque<Part> waiting_;  // parts of messages that still have to be sent
  std::deque<Part> flying_;   // parts of messages that were sent, but that the other side hasn't confirmed yet
  std::uint32_t nextNumber_ = 0;
  std::uint32_t peerWindow_ = receiveWindow;
  std::uint32_t threshold_ = 2;
  // How many unconfirmed parts of messages may be on their way at once (the congestion window).
  std::uint32_t window_ = 1;
  std::uint32_t windowBytes_ = longestPart;
  std::uint32_t smoothTrip_ = 0;
  std::uint32_t tripVariance_ = 0;
  // How long to wait for a confirmation before a part of a message is sent again, in milliseconds.
  std::uint32_t patience_ = 200;
  std::uint32_t askAt_ = 0;  // the time at which to ask the other side whether its full buffer has room again
  std::uint32_t askPause_ = 0;
  bool isDead_ = false;

  // Parts of messages that came too early: a part before them is still missing.
  std::map<std::uint32_t, Part> early_;
  std::deque<Part> arrived_;
  std::uint32_t expected_ = 0;
  // The numbers and times of the parts that have arrived and must still be confirmed to the sender.
  std::vector<std::pair<std::uint32_t, std::uint32_t>> answers_;
  bool isAsked_ = false;
};

}  // namespace veloria::net
