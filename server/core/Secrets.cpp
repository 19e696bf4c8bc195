#include "server/core/Secrets.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <sys/stat.h>
#include <unistd.h>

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

// Writes a key file that only its owner can read, and returns when the file is safely on the disk. Only then may data
// be stored that can't be used without the key.
void WriteForGood(const std::filesystem::path& path, const std::string& text) {
  const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
  const bool isWritten = write(file, text.data(), text.size()) == std::ssize(text) && fsync(file) == 0;
  close(file);
  if (!isWritten) throw Error("Cannot write the key file " + path.string());
}

}  // namespace

Secrets::Secrets(const std::filesystem::path& keyFile, bool isNewPlace) {
  std::ifstream(keyFile) >> key_;
  if (key_.size() == 64) return;
  if (!key_.empty() || !isNewPlace) {
    throw Error(
        "The key file " + keyFile.string() +
        " is damaged or missing. Without it nobody's account can be opened: put back a copy of it, or empty the "
        "folder to begin anew");
  }
  key_ = NewToken();
  WriteForGood(keyFile, key_);
}

std::string Secrets::Fingerprint(const std::string& text) const {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned int size = 0;
  HMAC(EVP_sha256(), key_.data(), static_cast<int>(key_.size()), reinterpret_cast<const unsigned char*>(text.data()),
       text.size(), digest, &size);
  return Hexadecimal({reinterpret_cast<const char*>(digest), size});
}

std::string Secrets::NewToken() { return Hexadecimal(RandomBytes(32)); }

std::string Secrets::NewText(std::size_t length, const std::string& letters) {
  std::string text;
  while (text.size() < length) {
    const auto byte = static_cast<unsigned char>(RandomBytes(1)[0]);
    // Skips the highest values of a random byte: 256 is rarely a multiple of the number of letters, so the first
    // letters would otherwise come up more often.
    if (byte < 256 / letters.size() * letters.size()) text += letters[byte % letters.size()];
  }
  return text;
}

}  // namespace veloria::server
