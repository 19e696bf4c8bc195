#pragma once

#include <filesystem>
#include <string>

namespace veloria::server {

// Makes secrets for players, and the fingerprints under which they are kept: the store holds no token in the clear.
class Secrets {
 public:
  // Reads the services' own key from the file. Only a new place gets a new key: no other opens what is kept there.
  Secrets(const std::filesystem::path& keyFile, bool isNewPlace);

  // The keyed fingerprint of a text, 64 hexadecimal digits.
  std::string Fingerprint(const std::string& text) const;

  // 64 random hexadecimal digits.
  static std::string NewToken();
  // Random text of `length` characters from `letters`.
  static std::string NewText(std::size_t length, const std::string& letters);

 private:
  std::string key_;
};

}  // namespace veloria::server
