#pragma once

#include <openssl/pem.h>

#include <functional>
#include <memory>

#include "net/transport/Certificate.h"

namespace veloria {

// Writes a copy of a certificate that signs itself, with a change by the test.
inline void SignAnew(const net::Certificate& from, const std::string& file, const std::function<void(X509*)>& change) {
  const auto open = [](const std::string& path, const char* mode) {
    return std::unique_ptr<std::FILE, decltype(&std::fclose)>(std::fopen(path.c_str(), mode), std::fclose);
  };
  const std::unique_ptr<X509, decltype(&X509_free)> certificate(
      PEM_read_X509(open(from.file, "r").get(), nullptr, nullptr, nullptr), X509_free);
  const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      PEM_read_PrivateKey(open(from.keyFile, "r").get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
  change(certificate.get());
  X509_sign(certificate.get(), key.get(), EVP_sha256());
  PEM_write_X509(open(file, "w").get(), certificate.get());
}

}  // namespace veloria
