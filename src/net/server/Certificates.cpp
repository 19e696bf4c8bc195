/*
 * Provides the three PEM files for encrypted local connections: an authority's certificate, a
 * server certificate signed by it, and the server's key. `LocalCertificates` first asks whether
 * the present files will do, and otherwise makes all three anew, because they only fit together as
 * a set. A renewal therefore brings a new authority, which clients must trust again.
 */
#include "net/server/Certificates.h"

#include <arpa/inet.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/stat.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <memory>

#include "base/Error.h"

namespace veloria::net {

namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Certificate = std::unique_ptr<X509, decltype(&X509_free)>;
using File = std::unique_ptr<std::FILE, decltype(&std::fclose)>;

constexpr long day = 24 * 60 * 60;

void Extend(X509* certificate, X509* issuer, int kind, const char* value) {
  X509V3_CTX context;
  X509V3_set_ctx(&context, issuer, certificate, nullptr, nullptr, 0);
  X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, &context, kind, value);
  // Adds a copy at the end of the list, so the extension made here still has to be freed.
  X509_add_ext(certificate, extension, -1);
  X509_EXTENSION_free(extension);
}

// Makes a TLS certificate. `hosts` lists the machines for which it is valid, in OpenSSL's form. The certificate of a
// certificate authority has no hosts.
Certificate Make(const char* name, int serial, EVP_PKEY* key, X509* issuer, EVP_PKEY* issuerKey,
                 const std::string& hosts = {}) {
  Certificate made(X509_new(), X509_free);
  // X.509 counts versions from zero, so 2 means version 3, the first that allows extensions.
  X509_set_version(made.get(), 2);
  ASN1_INTEGER_set(X509_get_serialNumber(made.get()), serial);
  // Starts a day in the past, so that machines whose clocks are somewhat behind accept it too.
  X509_gmtime_adj(X509_getm_notBefore(made.get()), -day);
  X509_gmtime_adj(X509_getm_notAfter(made.get()), 365 * day);
  X509_set_pubkey(made.get(), key);
  X509_NAME_add_entry_by_txt(X509_get_subject_name(made.get()), "CN", MBSTRING_UTF8,
                             reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
  // Without an issuer the certificate signs itself. Its own name must be set before this, because
  // the next step copies it as the issuer's name.
  if (!issuer) issuer = made.get();
  X509_set_issuer_name(made.get(), X509_get_subject_name(issuer));
  const bool isAuthority = issuer == made.get();
  Extend(made.get(), issuer, NID_basic_constraints, isAuthority ? "critical,CA:TRUE" : "CA:FALSE");
  if (!isAuthority) Extend(made.get(), issuer, NID_subject_alt_name, hosts.c_str());
  // The signature covers everything set above, so it has to come last.
  if (X509_sign(made.get(), issuerKey, EVP_sha256()) == 0) throw Error("A certificate can't be signed");
  return made;
}

// Creates a file that only its owner can read.
File Create(const std::string& path) {
  // With this mask a new file gets mode 0600 instead of 0666. The mask belongs to the whole
  // process, so it is put back before an error can be thrown.
  const mode_t former = umask(077);
  File file(std::fopen(path.c_str(), "w"), std::fclose);
  umask(former);
  if (!file) throw Error("Can't write " + path);
  return file;
}

bool IsNumber(const std::string& host) {
  in_addr address;
  return inet_pton(AF_INET, host.c_str(), &address) == 1;
}

bool HoldsFor(X509* certificate, const std::string& host) {
  // Certificates list addresses and names as different kinds of entries, and each kind needs its
  // own check.
  return IsNumber(host) ? X509_check_ip_asc(certificate, host.c_str(), 0) == 1
                        : X509_check_host(certificate, host.c_str(), host.size(), 0, nullptr) == 1;
}

bool IsStillGood(const Certificates& files, const std::vector<std::string>& hosts) {
  const File file(std::fopen(files.certificate.c_str(), "r"),
                  [](std::FILE* file) { return file ? std::fclose(file) : 0; });
  if (!file || !std::filesystem::exists(files.authority) || !std::filesystem::exists(files.key)) return false;
  const Certificate present(PEM_read_X509(file.get(), nullptr, nullptr, nullptr), X509_free);
  // `X509_cmp_time` gives 0 on an error, which counts as expired below. Only the server
  // certificate's date is read; the authority's was set in the same run. With 365 days of
  // validity, files are renewed after about 358.
  std::time_t nextWeek = std::time(nullptr) + 7 * day;
  return present && X509_cmp_time(X509_get0_notAfter(present.get()), &nextWeek) > 0 &&
         std::ranges::all_of(hosts, [&](const std::string& host) { return HoldsFor(present.get(), host); });
}

}  // namespace

Certificates LocalCertificates(const std::string& folder, const std::vector<std::string>& hosts) {
  const Certificates files{folder + "/authority.pem", folder + "/certificate.pem", folder + "/key.pem"};
  if (IsStillGood(files, hosts)) return files;
  std::string names = "IP:127.0.0.1,DNS:localhost";
  // A host called `box` adds `,DNS:box`, and a dotted IPv4 address adds an `IP:` entry.
  for (const std::string& host : hosts) names += (IsNumber(host) ? ",IP:" : ",DNS:") + host;
  std::filesystem::create_directories(folder);
  // This key stays in memory and is freed on return; only the server's own key is written.
  const Key authorityKey(EVP_EC_gen("P-256"), EVP_PKEY_free);
  const Key key(EVP_EC_gen("P-256"), EVP_PKEY_free);
  const Certificate authority = Make("Veloria local authority", 1, authorityKey.get(), nullptr, authorityKey.get());
  const Certificate certificate = Make("127.0.0.1", 2, key.get(), authority.get(), authorityKey.get(), names);
  // The temporary file object closes at the end of the statement, which also writes out what is
  // buffered.
  PEM_write_X509(Create(files.authority).get(), authority.get());
  PEM_write_X509(Create(files.certificate).get(), certificate.get());
  PEM_write_PrivateKey(Create(files.key).get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
  return files;
}

}  // namespace veloria::net
