#pragma once

#include <cstdint>
#include <span>

#include "net/codec/Value.h"

namespace veloria::net {

// Links at one port of ENet or KCP.
constexpr std::size_t mostPeers = 4000;

enum class EncryptionType : std::uint8_t { None = 0, Aes256 = 1, Xxtea = 2 };

// A frame hides a message from a casual eavesdropper; it names its cipher and carries its own key, so it is no
// protection against anybody else. Secrets belong on the transports with TLS.
Bytes WriteFrame(std::span<const std::uint8_t> payload, EncryptionType type);

// Throws Error when the frame is broken or of an unknown type.
Bytes ReadFrame(std::span<const std::uint8_t> frame, EncryptionType& type);

// Frames on a link of ENet or KCP. The server chooses the cipher, and all clients of a process follow the last frame
// that any of them could read.
class Framing {
 public:
  enum Side { Client, Server };
  Framing(bool isUsed, Side side) : isUsed_(isUsed), side_(side) {}

  Bytes Wrap(std::span<const std::uint8_t> message) const;
  // Throws Error when the frame can't be read.
  Bytes Unwrap(std::span<const std::uint8_t> message) const;

 private:
  bool isUsed_;
  Side side_;
};

}  // namespace veloria::net
