/*
 * Encrypts messages with AES-256-GCM under a secret that client and server share. Seal numbers
 * each message and builds the nonce from the sender's side and that number. Open rebuilds the
 * nonce from the frame, checks the seal, and only then lets CountOnce decide whether the number is
 * new. The text from NewText holds the id and the secret, which the constructor takes apart again.
 */
#include "net/transport/DatagramKey.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>

#include "base/Encoding.h"
#include "base/Error.h"

namespace veloria::net {

namespace {

// A frame begins like those of the other types: a filler byte, the type, another filler byte, 4 bytes for the
// key's id, and a last filler byte. The message's number follows.
constexpr std::size_t keyHeaderSize = 8;
constexpr std::size_t idSize = 4;
constexpr std::size_t secretSize = 32;
constexpr std::size_t numberSize = 8;
// A frame has 16 readable bytes, the message, and a seal of 16 bytes. A message of 5 bytes thus
// gives a frame of 37.
constexpr std::size_t readableSize = keyHeaderSize + numberSize;
constexpr std::size_t sealSize = 16;

using Nonce = std::array<std::uint8_t, 12>;

// Reads the lowest byte first, as Seal writes it. Each byte is cast before the shift, because an
// int is too narrow for the upper half of a 64-bit number.
template <typename Number>
Number ReadNumber(const std::uint8_t* bytes) {
  Number number = 0;
  for (std::size_t i = 0; i < sizeof number; ++i) number |= static_cast<Number>(bytes[i]) << (8 * i);
  return number;
}

// Both sides number their messages from 1, so the nonce also names the sender. No two messages may have the same nonce.
Nonce NonceFor(DatagramKey::Side sender, const std::uint8_t* number) {
  // Byte 0 is the side, bytes 1 to 3 stay 0, and the number fills bytes 4 to 11.
  Nonce nonce{static_cast<std::uint8_t>(sender)};
  std::copy_n(number, numberSize, nonce.end() - numberSize);
  return nonce;
}

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

// Begins to encrypt or decrypt a frame, whose beginning up to the message stays readable but can't be changed.
Cipher Begin(const Bytes& secret, const Nonce& nonce, std::span<const std::uint8_t> readable, bool isSealing) {
  Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  int size = 0;
  // An update without an output buffer gives GCM the readable part: it isn't encrypted, but the
  // seal covers it.
  if (EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, secret.data(), nonce.data(), isSealing) != 1 ||
      EVP_CipherUpdate(cipher.get(), nullptr, &size, readable.data(), static_cast<int>(readable.size())) != 1) {
    throw Error("AES-GCM can't begin");
  }
  return cipher;
}

}  // namespace

// 4 bytes for the id and 32 for the secret, in Base64. Failing random bytes must end this, since
// the secret would otherwise be known.
std::string DatagramKey::NewText() {
  std::string bytes(idSize + secretSize, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(bytes.size())) != 1) {
    throw Error("The system gives no random bytes");
  }
  return EncodeBase64(bytes);
}

std::uint32_t DatagramKey::IdIn(std::span<const std::uint8_t> frame) {
  if (frame.size() < keyHeaderSize) throw Error("a frame of a wrong length");
  return ReadNumber<std::uint32_t>(&frame[3]);
}

DatagramKey::DatagramKey(const std::string& text, Side side) : side_(side) {
  const std::string bytes = DecodeBase64(text);
  if (bytes.size() != idSize + secretSize) throw Error("a key of a wrong length");
  secret_.assign(bytes.begin(), bytes.end());
  id_ = ReadNumber<std::uint32_t>(secret_.data());
  // The id travels openly in each frame, so it must not be a part of the AES key. What remains are
  // the 32 bytes that AES-256 needs.
  secret_.erase(secret_.begin(), secret_.begin() + idSize);
}

Bytes DatagramKey::Seal(std::span<const std::uint8_t> message) {
  Bytes frame(readableSize + message.size() + sealSize);
  RAND_bytes(frame.data(), keyHeaderSize);
  frame[1] = type;
  for (std::size_t i = 0; i < idSize; ++i) frame[3 + i] = static_cast<std::uint8_t>(id_ >> (8 * i));
  // The counter is atomic, so two threads never get the same number. It starts anew with each
  // object, and a second object for the same side and secret would repeat nonces, which breaks
  // GCM.
  const std::uint64_t number = ++sent_;
  for (std::size_t i = 0; i < numberSize; ++i) frame[keyHeaderSize + i] = static_cast<std::uint8_t>(number >> (8 * i));
  // Header and number must be complete by now, because the nonce is read from the frame and the
  // seal covers both.
  const Cipher cipher =
      Begin(secret_, NonceFor(side_, &frame[keyHeaderSize]), std::span(frame).first(readableSize), true);
  int size = 0;
  if (EVP_CipherUpdate(cipher.get(), &frame[readableSize], &size, message.data(), static_cast<int>(message.size())) !=
          1 ||
      EVP_CipherFinal_ex(cipher.get(), &frame[readableSize + message.size()], &size) != 1 ||
      EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, sealSize, &frame[readableSize + message.size()]) != 1) {
    throw Error("a message that can't be encrypted");
  }
  return frame;
}

Bytes DatagramKey::Open(std::span<const std::uint8_t> frame) {
  if (frame.size() < readableSize + sealSize) throw Error("a frame of a wrong length");
  // The nonce is built for the other side, so a frame that this side has sealed itself can't be
  // opened here.
  const Side sender = side_ == Side::Client ? Side::Server : Side::Client;
  const Cipher cipher = Begin(secret_, NonceFor(sender, &frame[keyHeaderSize]), frame.first(readableSize), false);
  const auto secret = frame.subspan(readableSize, frame.size() - readableSize - sealSize);
  Bytes seal(frame.end() - sealSize, frame.end());
  Bytes message(secret.size() + 1);  // OpenSSL wants a place even for an empty message
  int size = 0;
  // The expected seal must be set before the final step, which compares it. Until that has
  // succeeded, the decrypted bytes must not be used.
  if (EVP_CipherUpdate(cipher.get(), message.data(), &size, secret.data(), static_cast<int>(secret.size())) != 1 ||
      EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, sealSize, seal.data()) != 1 ||
      EVP_CipherFinal_ex(cipher.get(), message.data() + secret.size(), &size) != 1) {
    throw Error("a frame that can't be deciphered");
  }
  message.resize(secret.size());
  // Comes after the check of the seal. Otherwise a forged frame with a high number could push the
  // window forward, and real messages would be refused.
  CountOnce(ReadNumber<std::uint64_t>(&frame[keyHeaderSize]));
  return message;
}

// Bit 0 of `wasRead_` stands for the newest number, bit 1 for the one before. If 13 comes after
// 10, the bits move by 3 and bit 0 is set for 13. Then 11 has the age 2 and is accepted once; a
// second 11 throws.
void DatagramKey::CountOnce(std::uint64_t number) {
  const std::lock_guard lock(mutex_);
  if (number > newest_) {
    const std::uint64_t step = number - newest_;
    // After a jump of 1024 or more none of the old numbers is left in the window, so all bits are
    // cleared.
    step < mostOvertaking ? wasRead_ <<= step : wasRead_.reset();
    newest_ = number;
  }
  const std::uint64_t age = newest_ - number;
  // A number that has left the window is refused even if it was never read, because nothing tells
  // any more whether it was.
  if (age >= mostOvertaking || wasRead_[age]) throw Error("a frame that has come before");
  wasRead_[age] = true;
}

}  // namespace veloria::net
