/*
 * Lets OpenSSL write the raw digest bytes, not hexadecimal digits, into a string that already has
 * their size.
 */
#include "base/Sha256.h"

#include <openssl/sha.h>

namespace veloria {

std::string Sha256(std::string_view text) {
  std::string digest(SHA256_DIGEST_LENGTH, '\0');
  SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(),
         reinterpret_cast<unsigned char*>(digest.data()));
  return digest;
}

}  // namespace veloria
