#pragma once

#include <cstdint>
#include <span>

#include "net/codec/Value.h"

namespace veloria::net {

// How many ENet or KCP connections a server accepts at one port.
constexpr std::size_t mostPeers = 4000;

enum class EncryptionType : std::uint8_t { None = 0, Aes256 = 1, Xxtea = 2 };

// Writes a message into an encrypted frame. The frame itself contains the encryption method and the key, so it hides
// the message only from a casual look. Secrets must be sent over connections with TLS.
Bytes WriteFrame(std::span<const std::uint8_t> payload, EncryptionType type);

// Reads the message in a frame. Throws Error if the frame is broken or of an unknown type.
Bytes ReadFrame(std::span<const std::uint8_t> frame, EncryptionType& type);

// Encrypts and decrypts the messages of ENet and KCP connections. The server decides on the encryption method, and
// clients answer with the method of the last message that they have received.
class Framing {
 public:
  enum Side { Client, Server };
  Framing(bool isUsed, Side side) : isUsed_(isUsed), side_(side) {}

  Bytes Wrap(std::span<const std::uint8_t> message) const;
  // Decrypts the message in a frame. Throws Error if the frame can't be read.
  Bytes Unwrap(std::span<const std::uint8_t> message) const;

 private:
  bool isUsed_;
  Side side_;
};

}  // namespace veloria::net
