/*
 * Turns messages into frames with an 8-byte header and a body, and back. Framing chooses the way
 * for each message: a DatagramKey if the connection has one, otherwise a plain copy, or a frame by
 * WriteFrame and ReadFrame. Those two take the cipher's key from bytes 3 to 6 of the header, and
 * its second byte tells which cipher to use. The clients of the process share one encryption type,
 * which follows the last such frame that one of them could read.
 */
#include "net/transport/DatagramFrame.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <atomic>
#include <cstring>
#include <memory>
#include <string>

#include "base/Error.h"

namespace veloria::net {

namespace {

// The size of a frame's header: a filler byte, the type, another filler byte, 4 bytes for the key, and a last filler
// byte.
constexpr std::size_t headerSize = 8;
constexpr std::size_t blockSize = 16;

using Words = std::vector<std::uint32_t>;
using FrameKey = std::array<std::uint32_t, 4>;

// The lowest byte comes first, whatever the machine's own order is. The last byte is cast before
// the shift, because as an int it could reach the sign bit.
std::uint32_t ReadWord(const std::uint8_t* bytes) {
  return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | static_cast<std::uint32_t>(bytes[3]) << 24;
}

void WriteWord(std::uint8_t* bytes, std::uint32_t word) {
  for (int i = 0; i < 4; ++i) bytes[i] = static_cast<std::uint8_t>(word >> (8 * i));
}

// The round function of XXTEA. `before` and `after` are the neighbours of the word that changes,
// and `at` and `e` choose one of the four key words. Both directions must call it with the same
// values to undo each other.
std::uint32_t Mix(const FrameKey& key, std::uint32_t sum, std::uint32_t before, std::uint32_t after, std::size_t at,
                  std::uint32_t e) {
  return (((before >> 5) ^ (after << 2)) + ((after >> 3) ^ (before << 4))) ^
         ((sum ^ after) + (key[(at & 3) ^ e] ^ before));
}

// XXTEA's own constant; both sides need the same one.
constexpr std::uint32_t delta = 0x9E3779B9;

// Encrypts the words in place with XXTEA. Short messages get more cycles: 2 words get 6 + 52 / 2 =
// 32, and from 53 words on it is 6. Fewer than 2 words stay unchanged, because the method needs a
// neighbour.
void Encipher(Words& words, const FrameKey& key) {
  const std::size_t count = words.size();
  if (count < 2) return;
  std::uint32_t sum = 0;
  std::uint32_t last = words.back();
  for (std::size_t cycles = 6 + 52 / count; cycles > 0; --cycles) {
    sum += delta;
    const std::uint32_t e = sum >> 2 & 3;
    // `last` is the word before, already changed in this cycle; for the first word it is the final
    // one of the message. The index of the word after wraps round to 0 in the same way.
    for (std::size_t i = 0; i < count; ++i) last = words[i] += Mix(key, sum, last, words[(i + 1) % count], i, e);
  }
}

// Undoes Encipher by going through cycles and words backwards. The sum starts where Encipher
// ended, and reaches 0 after the same number of cycles.
void Decipher(Words& words, const FrameKey& key) {
  const std::size_t count = words.size();
  if (count < 2) return;
  std::uint32_t sum = static_cast<std::uint32_t>(6 + 52 / count) * delta;
  std::uint32_t next = words.front();
  for (; sum != 0; sum -= delta) {
    const std::uint32_t e = sum >> 2 & 3;
    for (std::size_t i = count; i-- > 0;) next = words[i] -= Mix(key, sum, words[(i + count - 1) % count], next, i, e);
  }
}

Bytes ToBytes(const Words& words) {
  Bytes bytes(words.size() * 4);
  for (std::size_t i = 0; i < words.size(); ++i) WriteWord(&bytes[i * 4], words[i]);
  return bytes;
}

// Fills the payload up with zeros to whole words and adds its real length as a last word. 5 bytes
// become 8, and with the length 12. An empty payload gives an empty body, which DecipherXxtea
// accepts.
Bytes EncipherXxtea(std::span<const std::uint8_t> payload, std::uint32_t key) {
  if (payload.empty()) return {};
  Bytes padded(payload.begin(), payload.end());
  padded.resize((padded.size() + 3) / 4 * 4);
  Words words;
  for (std::size_t i = 0; i < padded.size(); i += 4) words.push_back(ReadWord(&padded[i]));
  words.push_back(static_cast<std::uint32_t>(payload.size()));
  // The number from the header is the first of the four key words; the other three are 0.
  Encipher(words, {key});
  return ToBytes(words);
}

Bytes DecipherXxtea(std::span<const std::uint8_t> secret, std::uint32_t key) {
  if (secret.empty()) return {};
  // Even a payload of one byte gives two words, one for the data and one for the length, so 8
  // bytes are the least.
  if (secret.size() % 4 != 0 || secret.size() < 8) throw Error("a frame of a wrong length");
  Words words;
  for (std::size_t i = 0; i < secret.size(); i += 4) words.push_back(ReadWord(&secret[i]));
  Decipher(words, {key});
  const std::size_t size = words.back();
  const std::size_t room = (words.size() - 1) * 4;
  // The length must fit the padding: for 12 bytes the room is 8, so 5 to 8 are possible. With a
  // wrong key the last word is most likely outside this range.
  if (size > room || size + 3 < room) throw Error("a frame that can't be deciphered");
  Bytes payload = ToBytes(words);
  // Cuts off the padding and the length word together.
  payload.resize(size);
  return payload;
}

// PBKDF2 with HMAC-SHA1 and 1000 rounds. Both sides must use the same numbers, or their keys
// differ.
Bytes Derive(const std::string& password, std::span<const std::uint8_t> salt, std::size_t size) {
  Bytes key(size);
  PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), salt.data(), static_cast<int>(salt.size()),
                    1000, EVP_sha1(), static_cast<int>(size), key.data());
  return key;
}

// Calculates the AES key of an encrypted message from the number that stands in the message's header. The sender and
// the receiver both use the decimal text of this number.
Bytes DeriveAesKey(std::uint32_t frameKey) {
  // The number is read as signed: 0xFFFFFFFF gives the password "-1", and with its length the seed
  // "-12".
  const std::string password = std::to_string(static_cast<std::int32_t>(frameKey));
  const std::string seed = password + std::to_string(password.size());
  std::uint8_t hash[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  EVP_Digest(seed.data(), seed.size(), hash, &size, EVP_sha512(), nullptr);
  Bytes digits;
  for (unsigned i = 0; i < size; ++i) {
    digits.push_back("0123456789ABCDEF"[hash[i] >> 4]);
    digits.push_back("0123456789ABCDEF"[hash[i] & 15]);
  }
  // The 128 hexadecimal digits of the SHA-512 hash are the salt for 64 bytes, which in turn are
  // the salt for the 32 bytes of the AES key. This is done anew for each message, and costs far
  // more than XXTEA.
  return Derive(password, Derive(password, digits, 64), 32);
}

Bytes RunAes(std::span<const std::uint8_t> input, const Bytes& key, const std::uint8_t* vector, bool isEnciphering) {
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                EVP_CIPHER_CTX_free);
  // CBC pads up to the next whole block, and a full block more if the size already fits: 16 bytes
  // become 32.
  Bytes output(input.size() + blockSize);
  int size = 0;
  int rest = 0;
  if (!EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key.data(), vector, isEnciphering) ||
      !EVP_CipherUpdate(context.get(), output.data(), &size, input.data(), static_cast<int>(input.size())) ||
      !EVP_CipherFinal_ex(context.get(), output.data() + size, &rest)) {
    throw Error("a frame that can't be deciphered");
  }
  output.resize(size + rest);
  return output;
}

// Puts a random initialisation vector in front of the encrypted body, where DecipherAes finds it.
Bytes EncipherAes(std::span<const std::uint8_t> payload, std::uint32_t key) {
  Bytes secret(blockSize);
  RAND_bytes(secret.data(), blockSize);
  const Bytes body = RunAes(payload, DeriveAesKey(key), secret.data(), true);
  secret.insert(secret.end(), body.begin(), body.end());
  return secret;
}

Bytes DecipherAes(std::span<const std::uint8_t> secret, std::uint32_t key) {
  // The vector takes one block, and even an empty payload is padded to another.
  if (secret.size() < 2 * blockSize) throw Error("a frame of a wrong length");
  return RunAes(secret.subspan(blockSize), DeriveAesKey(key), secret.data(), false);
}

// The method with which clients encrypt their messages. It is the one that the server uses, and all clients in this
// process share it.
std::atomic<EncryptionType> clientType = EncryptionType::Xxtea;
constexpr EncryptionType serverType = EncryptionType::Xxtea;

}  // namespace

// Fills the whole header with random bytes and then overwrites the type. The key is what chance
// has put into bytes 3 to 6, so the receiver reads it from the same place.
Bytes WriteFrame(std::span<const std::uint8_t> payload, EncryptionType type) {
  Bytes frame(headerSize);
  RAND_bytes(frame.data(), headerSize);
  frame[1] = static_cast<std::uint8_t>(type);
  const std::uint32_t key = ReadWord(&frame[3]);
  const Bytes body = type == EncryptionType::Xxtea    ? EncipherXxtea(payload, key)
                     : type == EncryptionType::Aes256 ? EncipherAes(payload, key)
                                                      : Bytes(payload.begin(), payload.end());
  frame.insert(frame.end(), body.begin(), body.end());
  return frame;
}

Bytes ReadFrame(std::span<const std::uint8_t> frame, EncryptionType& type) {
  if (frame.size() < headerSize) throw Error("a frame of a wrong length");
  const std::uint32_t key = ReadWord(&frame[3]);
  const auto body = frame.subspan(headerSize);
  // The byte may hold a number that is no type. Then no case matches, and the error after the
  // switch is thrown.
  type = static_cast<EncryptionType>(frame[1]);
  switch (type) {
    case EncryptionType::None:
      return Bytes(body.begin(), body.end());
    case EncryptionType::Aes256:
      return DecipherAes(body, key);
    case EncryptionType::Xxtea:
      return DecipherXxtea(body, key);
  }
  throw Error("a frame of an unknown type");
}

Bytes Framing::Wrap(std::span<const std::uint8_t> message) const {
  // A key goes before `isUsed_`: with one, messages are encrypted even if the other encryption is
  // switched off.
  if (key_) return key_->Seal(message);
  if (!isUsed_) return Bytes(message.begin(), message.end());
  return WriteFrame(message, side_ == Server ? serverType : clientType.load());
}

Bytes Framing::Unwrap(std::span<const std::uint8_t> message) {
  const bool hasKey = message.size() > 1 && message[1] == DatagramKey::type;
  // Looks for a key only as long as the connection has none. Once it is set, each later message
  // must open with it, and a frame of another type fails there.
  if (!key_ && find_ && hasKey) key_ = find_(DatagramKey::IdIn(message));
  if (key_) return key_->Open(message);
  if (needsKey_) throw Error("a frame without a key that is known here");
  if (!isUsed_) return Bytes(message.begin(), message.end());
  // The server refuses messages that are encrypted with another method than its own. Otherwise a client could choose a
  // method that takes much time to decrypt.
  if (side_ == Server && (message.size() < headerSize || message[1] != static_cast<std::uint8_t>(serverType))) {
    throw Error("a frame of another type than the server's");
  }
  EncryptionType type;
  Bytes payload = ReadFrame(message, type);
  // Comes after ReadFrame, which throws for a broken frame, so such a frame doesn't change the
  // type for the other clients.
  if (side_ == Client) clientType = type;
  return payload;
}

}  // namespace veloria::net
