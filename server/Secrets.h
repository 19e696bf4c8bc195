#pragma once

#include <filesystem>
#include <string>

namespace veloria::server {

// Makes secrets for players, and the fingerprints under which they are kept: the store holds no token in the clear.
class Secrets {
 public:
  // Reads the services' own key from the file. A new key is only made for a new store, since no other key fits what is
  // kept in an old one.
  Secrets(const std::filesystem::path& keyFile, bool isNewPlace);

  // The keyed fingerprint of a text, as 64 hexadecimal digits.
  std::string Fingerprint(const std::string& text) const;

  // A token of 64 random hexadecimal digits.
  static std::string NewToken();
  // Makes a random text of `length` characters from `letters`.
  static std::string NewText(std::size_t length, const std::string& letters);

 private:
  std::string key_;
};

}  // namespace veloria::server
