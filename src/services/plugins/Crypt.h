#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Enciphers texts with AES in its simplest mode, filled up with zero bytes. Equal blocks look equal in the result, and
// changes can't be detected. So this is fit for reading old files, but not for secrets.
class Crypt {
 public:
  // Makes a key of 16 random digits.
  static std::string GenerateKey();
  // Fills a key up to 16 characters if it is shorter.
  static std::string GenerateKey(std::string proposedKey, char padChar);

  // These functions encrypt and decrypt a text with the key `secret`, which must have 16, 24 or 32 characters;
  // otherwise they throw Error.
  static std::string Encrypt(std::string_view text, const std::string& secret);
  static std::string Decrypt(std::string_view bytes, const std::string& secret);
};

}  // namespace veloria
