#pragma once

#include <cstdint>
#include <span>

#include "net/codec/Value.h"
#include "net/transport/DatagramKey.h"

namespace veloria::net {

// How many ENet or KCP connections a server accepts at one port.
constexpr std::size_t mostPeers = 4000;

enum class EncryptionType : std::uint8_t { None = 0, Aes256 = 1, Xxtea = 2 };

// Writes a message into an encrypted frame. The frame itself contains the encryption method and the key, so it hides
// the message only from a casual look. Secrets must be sent over connections with TLS.
Bytes WriteFrame(std::span<const std::uint8_t> payload, EncryptionType type);

// Reads the message in a frame. Throws Error if the frame is broken or of an unknown type.
Bytes ReadFrame(std::span<const std::uint8_t> frame, EncryptionType& type);

// Encrypts and decrypts the messages of one ENet or KCP connection. Between two machines they are encrypted with the
// client's own key. On one machine the server decides on the encryption method, and clients answer with the method of
// the last message that they have received.
class Framing {
 public:
  enum Side { Client, Server };
  // For a client, whose key may be null on the server's own machine.
  Framing(bool isUsed, std::shared_ptr<DatagramKey> key) : isUsed_(isUsed), side_(Client), key_(std::move(key)) {}
  // For a server, which finds the client's key when the client's first message comes.
  Framing(bool isUsed, FindDatagramKey find, bool isClientHere)
      : isUsed_(isUsed), side_(Server), find_(std::move(find)), needsKey_(find_ && !isClientHere) {}

  Bytes Wrap(std::span<const std::uint8_t> message) const;
  // Decrypts the message in a frame. Throws Error if the frame can't be read.
  Bytes Unwrap(std::span<const std::uint8_t> message);

 private:
  bool isUsed_;
  Side side_;
  FindDatagramKey find_;
  bool needsKey_ = false;
  // Once this is known, no other key counts on the connection. So no player can speak in the name of another one.
  std::shared_ptr<DatagramKey> key_;
};

}  // namespace veloria::net
