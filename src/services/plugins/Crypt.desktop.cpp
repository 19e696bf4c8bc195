/*
 * Encrypts and decrypts texts in whole 16-byte blocks with OpenSSL. Encrypt fills the text up with
 * zero bytes and Decrypt cuts them off again; both leave the cipher itself to Run, where the
 * length of the key chooses the AES variant.
 */
#include "services/plugins/Crypt.h"

#include <openssl/evp.h>

#include <random>

#include "base/Error.h"

namespace veloria {

namespace {

constexpr std::size_t blockSize = 16;

std::string Run(std::string bytes, const std::string& secret, bool isEncrypting) {
  const EVP_CIPHER* cipher = secret.size() == 16   ? EVP_aes_128_ecb()
                             : secret.size() == 24 ? EVP_aes_192_ecb()
                             : secret.size() == 32 ? EVP_aes_256_ecb()
                                                   : nullptr;
  if (!cipher) throw Error("A key has 16, 24 or 32 characters");
  // This check must stay: with padding off, OpenSSL would hold back an incomplete last block and
  // report no error here.
  if (bytes.size() % blockSize != 0) throw Error("The data are no whole number of blocks");
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                EVP_CIPHER_CTX_free);
  std::string result(bytes.size() + blockSize, '\0');
  int size = 0;
  // Padding is turned off after the cipher is set up and before any data. Otherwise OpenSSL would
  // hold back the last block when decrypting.
  const bool isDone =
      EVP_CipherInit_ex(context.get(), cipher, nullptr, reinterpret_cast<const unsigned char*>(secret.data()), nullptr,
                        isEncrypting) &&
      EVP_CIPHER_CTX_set_padding(context.get(), 0) &&
      EVP_CipherUpdate(context.get(), reinterpret_cast<unsigned char*>(result.data()), &size,
                       reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
  if (!isDone) throw Error("The cipher failed");
  result.resize(static_cast<std::size_t>(size));
  return result;
}

}  // namespace

std::string Crypt::GenerateKey() {
  std::random_device chance;
  std::uniform_int_distribution<int> digit('0', '9');
  std::string key;
  while (key.size() < blockSize) key += static_cast<char>(digit(chance));
  return key;
}

std::string Crypt::GenerateKey(std::string proposedKey, char padChar) {
  // A key of 10 characters gets 6 times `padChar`. One of 20 stays as it is, and Run refuses it.
  if (proposedKey.size() < blockSize) proposedKey.resize(blockSize, padChar);
  return proposedKey;
}

std::string Crypt::Encrypt(std::string_view text, const std::string& secret) {
  std::string bytes(text);
  // Rounds up to whole blocks: 20 bytes give 35 / 16 = 2 blocks, so 32 bytes. 16 bytes stay 16,
  // and an empty text stays empty.
  bytes.resize((bytes.size() + blockSize - 1) / blockSize * blockSize);
  return Run(std::move(bytes), secret, true);
}

std::string Crypt::Decrypt(std::string_view bytes, const std::string& secret) {
  std::string text = Run(std::string(bytes), secret, false);
  // If there are only zero bytes, the search gives npos, and npos + 1 wraps to 0, so the text
  // becomes empty.
  text.resize(text.find_last_not_of('\0') + 1);
  return text;
}

}  // namespace veloria
