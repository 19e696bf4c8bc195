#pragma once

#include <atomic>
#include <bitset>
#include <functional>
#include <memory>
#include <mutex>
#include <span>
#include <string>

#include "net/codec/Value.h"

namespace veloria::net {

// The secret that one client shares with a server, to encrypt the messages of ENet and KCP connections. Each message
// has a number, and counts only once: whoever records it can't use it again, not even on another connection. So both
// sides keep this object for as long as they use the secret. Any thread may use it.
class DatagramKey {
 public:
  enum class Side : std::uint8_t { Client, Server };
  static constexpr std::uint8_t type = 3;  // the second byte of all frames that are encrypted with such a secret

  // The text of a new secret, which the server must send to the client over an encrypted connection.
  static std::string NewText();
  // Throws Error if the text can't be a secret.
  DatagramKey(const std::string& text, Side side);

  // The number by which a client tells the server which secret it uses. It is no secret itself.
  std::uint32_t Id() const { return id_; }
  static std::uint32_t IdIn(std::span<const std::uint8_t> frame);

  // Writes a message into an encrypted frame.
  Bytes Seal(std::span<const std::uint8_t> message);
  // Reads the message in a frame of the other side. Throws Error if the frame was changed, has another secret, or has
  // been read before.
  Bytes Open(std::span<const std::uint8_t> frame);

 private:
  // How many messages may overtake another one before that one is refused.
  static constexpr std::size_t mostOvertaking = 1024;

  void CountOnce(std::uint64_t number);

  const Side side_;
  std::uint32_t id_ = 0;
  Bytes secret_;
  std::atomic<std::uint64_t> sent_ = 0;
  std::mutex mutex_;  // protects the numbers of the messages that were read
  std::uint64_t newest_ = 0;
  std::bitset<mostOvertaking> wasRead_;  // for the newest message, the one before it, and so on
};

// Finds the key with this id; null if there is none. Any thread may call this.
using FindDatagramKey = std::function<std::shared_ptr<DatagramKey>(std::uint32_t id)>;

}  // namespace veloria::net
