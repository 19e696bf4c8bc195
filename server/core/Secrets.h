#pragma once

#include <filesystem>
#include <string>

namespace veloria::server {

// Makes secret tokens for players. The database holds only their fingerprints (keyed hashes), never the tokens
// themselves.
class Secrets {
 public:
  // Reads the server's secret key from the file. A new key is only made for a new database, since the data of an old
  // one can't be used with another key.
  Secrets(const std::filesystem::path& keyFile, bool isNewPlace);

  // Returns the fingerprint (keyed hash) of a text, as 64 hexadecimal digits.
  std::string Fingerprint(const std::string& text) const;

  // What tells these services from all others. Everybody may know it.
  std::string Host() const { return Fingerprint("host").substr(0, 16); }

  // A token of 64 random hexadecimal digits.
  static std::string NewToken();
  // Makes a random text of `length` characters from `letters`.
  static std::string NewText(std::size_t length, const std::string& letters);

 private:
  std::string key_;
};

}  // namespace veloria::server
