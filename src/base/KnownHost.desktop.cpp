#include "base/KnownHost.h"

#include <openssl/pem.h>
#include <openssl/ssl.h>

#include <algorithm>
#include <cctype>
#include <memory>
#include <mutex>

#include "base/Encoding.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/WebAddress.h"

namespace veloria {

namespace {

using Certificate = std::unique_ptr<X509, decltype(&X509_free)>;

struct Present {
  std::string host;            // empty while the player plays at home
  std::filesystem::path file;  // where the host's certificate is kept; empty if an authority has to vouch for the host
  bool hasChanged = false;
  bool isDiskFull = false;
};

std::mutex mutex;  // protects the present host, and the file with its certificate
Present present;

Certificate Read(const std::filesystem::path& path) {
  std::FILE* const file = std::fopen(path.c_str(), "re");
  Certificate read(file ? PEM_read_X509(file, nullptr, nullptr, nullptr) : nullptr, X509_free);
  if (file) std::fclose(file);
  return read;
}

void Keep(X509* shown) {
  std::filesystem::create_directories(present.file.parent_path());
  const std::filesystem::path draft = present.file.string() + ".new";
  std::FILE* const file = std::fopen(draft.c_str(), "we");
  const bool isWritten = file && PEM_write_X509(file, shown) == 1;
  if (!file || std::fclose(file) != 0 || !isWritten) throw Error("Can't write " + draft.string());
  std::filesystem::rename(draft, present.file);
}

// Called by OpenSSL with the certificate that somebody shows at the host's address. OpenSSL itself makes sure that they
// own its key.
int Check(X509_STORE_CTX* connection, void*) {
  const std::lock_guard lock(mutex);
  X509* const shown = X509_STORE_CTX_get0_cert(connection);
  const bool isKnown = log::Guard("The host's key", [&] {
    present.isDiskFull = !std::filesystem::exists(present.file);
    if (present.isDiskFull) {
      Keep(shown);
      present.isDiskFull = false;
      return;
    }
    const Certificate kept = Read(present.file);
    // If the file is damaged, the player decides as well whether this is the host: nothing else would repair it.
    present.hasChanged = !kept || EVP_PKEY_eq(X509_get0_pubkey(kept.get()), X509_get0_pubkey(shown)) != 1;
    if (present.hasChanged) throw Error("It isn't the one that is kept in " + present.file.string());
    // The host may have another certificate for the same key now. Films need the one that is shown.
    if (X509_cmp(kept.get(), shown) != 0) log::Guard("The host's new certificate", [&] { Keep(shown); });
  });
  X509_STORE_CTX_set_error(connection, isKnown ? X509_V_OK : X509_V_ERR_CERT_REJECTED);
  return isKnown;
}

}  // namespace

void KnownHost::Visit(const std::string& address, const std::filesystem::path& folder) {
  const std::lock_guard lock(mutex);
  present = {};
  const std::string host = HostOf(address);
  if (!address.starts_with("https://") || IsThisMachine(host)) return;
  present.host = host;
  // Each port may belong to services of their own, with a key of their own.
  std::string place = address.substr(8, address.find('/', 8) - 8);
  std::ranges::transform(place, place.begin(), [](unsigned char c) { return c == ':' ? '_' : std::tolower(c); });
  if (IsInOwnNetwork(address)) present.file = folder / (place + ".pem");
}

bool KnownHost::IsAt(const std::string& host) {
  const std::lock_guard lock(mutex);
  return !host.empty() && HostOf(host) == present.host;
}

std::string KnownHost::Encrypt(std::string address) {
  if (address.starts_with("http://") && IsAt(HostOf(address))) address.insert(4, "s");
  return address;
}

bool KnownHost::HasKey(const std::string& host) {
  const std::lock_guard lock(mutex);
  return !host.empty() && HostOf(host) == present.host && !present.file.empty();
}

void KnownHost::Guard(SSL_CTX* settings) { SSL_CTX_set_cert_verify_callback(settings, Check, nullptr); }

std::string KnownHost::Certificate() {
  const std::lock_guard lock(mutex);
  return std::filesystem::exists(present.file) ? present.file : "";
}

std::string KnownHost::Identity() {
  const std::lock_guard lock(mutex);
  const veloria::Certificate kept = Read(present.file);
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned int size = 0;
  if (!kept || X509_pubkey_digest(kept.get(), EVP_sha256(), digest, &size) != 1) return present.host;
  return EncodeBase64({reinterpret_cast<const char*>(digest), size});
}

bool KnownHost::HasChanged() {
  const std::lock_guard lock(mutex);
  return present.hasChanged;
}

bool KnownHost::IsDiskFull() {
  const std::lock_guard lock(mutex);
  return present.isDiskFull;
}

void KnownHost::Forget() {
  const std::lock_guard lock(mutex);
  std::filesystem::remove(present.file);
  present.hasChanged = false;
}

}  // namespace veloria
