#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Texts under AES in its simplest mode, padded with zero bytes. Equal blocks look equal in the result, and nothing
// shows that somebody changed it: good for old files, not for secrets.
class Crypt {
 public:
  // 16 random digits.
  static std::string GenerateKey();
  // Fills a shorter key up to 16 characters.
  static std::string GenerateKey(std::string proposedKey, char padChar);

  // `secret` has 16, 24 or 32 characters; others throw Error.
  static std::string Encrypt(std::string_view text, const std::string& secret);
  static std::string Decrypt(std::string_view bytes, const std::string& secret);
};

}  // namespace veloria
