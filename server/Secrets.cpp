/*
 * Makes random tokens and texts, and keyed fingerprints, for which the constructor first loads the
 * key or writes a new one.
 */
#include "server/Secrets.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <fstream>

#include "base/Error.h"

namespace veloria::server {

namespace {

std::string RandomBytes(std::size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1) {
    throw Error("The system gives no random bytes");
  }
  return bytes;
}

std::string Hexadecimal(std::string_view bytes) {
  constexpr char digits[] = "0123456789abcdef";
  std::string text;
  for (const unsigned char byte : bytes) {
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}

}  // namespace

Secrets::Secrets(const std::filesystem::path& keyFile) {
  std::ifstream(keyFile) >> key_;
  // A missing file leaves the key empty, so a new one is made; a key of another length is refused,
  // not overwritten.
  if (key_.size() == 64) return;
  if (!key_.empty()) throw Error("The key file " + keyFile.string() + " is damaged");
  key_ = NewToken();
  std::ofstream file(keyFile);
  // The rights are narrowed while the file is still empty, so the key isn't written before they
  // hold.
  std::filesystem::permissions(keyFile, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
  file << key_ << std::flush;
  if (!file) throw Error("Cannot write the key file " + keyFile.string());
}

std::string Secrets::Fingerprint(const std::string& text) const {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned int size = 0;
  // The key is used as its 64 characters, not as 32 decoded bytes; changing that would alter all
  // fingerprints.
  HMAC(EVP_sha256(), key_.data(), static_cast<int>(key_.size()), reinterpret_cast<const unsigned char*>(text.data()),
       text.size(), digest, &size);
  return Hexadecimal({reinterpret_cast<const char*>(digest), size});
}

std::string Secrets::NewToken() { return Hexadecimal(RandomBytes(32)); }

// `letters` must have 1 to 256 characters. With 10 of them, bytes from 250 on are drawn again, so
// each letter stands for 25 byte values.
std::string Secrets::NewText(std::size_t length, const std::string& letters) {
  std::string text;
  while (text.size() < length) {
    const auto byte = static_cast<unsigned char>(RandomBytes(1)[0]);
    // Bytes beyond the last whole round would favour the first letters.
    if (byte < 256 / letters.size() * letters.size()) text += letters[byte % letters.size()];
  }
  return text;
}

}  // namespace veloria::server
