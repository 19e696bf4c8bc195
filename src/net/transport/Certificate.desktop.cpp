/*
 * Makes the services' own certificate and key when own.pem doesn't exist yet, and reads the names
 * out of a certificate. OwnCertificate sets the paths and calls Make, which takes over an older
 * key and certificate if it can, and otherwise makes new ones with Sign. All writing goes through
 * Create, so a file is either complete or not there under its name. The state lies in the files
 * alone, and whether own.pem exists decides if anything is made.
 */
#include "net/transport/Certificate.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <filesystem>
#include <memory>

#include "base/Error.h"

namespace veloria::net {

namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Signed = std::unique_ptr<X509, decltype(&X509_free)>;
using File = std::unique_ptr<std::FILE, decltype(&std::fclose)>;

// Adds one extension in OpenSSL's text notation. The certificate is named as issuer and subject at
// once, because it signs itself. X509_add_ext stores a copy, so the extension is freed here.
void Extend(X509* certificate, int kind, const char* value) {
  X509V3_CTX context;
  X509V3_set_ctx(&context, certificate, certificate, nullptr, nullptr, 0);
  X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, &context, kind, value);
  X509_add_ext(certificate, extension, -1);
  X509_EXTENSION_free(extension);
}

// Writes a file that only its owner can read. The file appears under its name only when it is complete.
template <typename Write>
void Create(const std::string& path, const Write& write) {
  const std::string draft = path + ".new";
  // A draft may be left over from an interrupted run, and O_EXCL would then refuse to create the
  // file. A newly created file is sure to get the mode 0600.
  std::filesystem::remove(draft);
  const int place = open(draft.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
  File file(place < 0 ? nullptr : fdopen(place, "w"), [](std::FILE* file) { return file ? std::fclose(file) : 0; });
  // The data must be on the disk before the file is renamed. Otherwise a crash could leave the
  // final name on an incomplete file. If a step fails, a file that already has the final name
  // stays as it is.
  const bool isWritten = file && write(file.get()) == 1 && std::fflush(file.get()) == 0 && fsync(place) == 0;
  if (!isWritten) throw Error("Can't write " + path);
  std::filesystem::rename(draft, path);
}

File Open(const std::string& path) {
  return {std::fopen(path.c_str(), "re"), [](std::FILE* file) { return file ? std::fclose(file) : 0; }};
}

// Gives null if the file is missing or holds no readable key, so that Make can try the next
// source.
Key ReadKey(const std::string& path) {
  const File file = Open(path);
  return {file ? PEM_read_PrivateKey(file.get(), nullptr, nullptr, nullptr) : nullptr, EVP_PKEY_free};
}

// Reads a certificate that has signed itself and belongs to this key; null if the file holds anything else.
Signed ReadOwn(const std::string& path, EVP_PKEY* key) {
  const File file = Open(path);
  Signed read(file ? PEM_read_X509(file.get(), nullptr, nullptr, nullptr) : nullptr, X509_free);
  const bool isOwn = read && X509_self_signed(read.get(), 1) == 1 && X509_check_private_key(read.get(), key) == 1;
  return isOwn ? std::move(read) : Signed(nullptr, X509_free);
}

// Makes a certificate for this key in which subject and issuer are the same name, and signs it
// with the key itself.
Signed Sign(EVP_PKEY* key, const std::string& called) {
  constexpr long day = 24 * 60 * 60;
  Signed made(X509_new(), X509_free);
  // The field counts from zero, so 2 means version 3, the first version that may have extensions.
  X509_set_version(made.get(), 2);
  ASN1_INTEGER_set(X509_get_serialNumber(made.get()), 1);
  // Begins a day in the past, so that clients whose clocks are somewhat slow accept the new
  // certificate too.
  X509_gmtime_adj(X509_getm_notBefore(made.get()), -day);
  X509_time_adj_ex(X509_getm_notAfter(made.get()), 50 * 365, 0, nullptr);
  X509_set_pubkey(made.get(), key);
  X509_NAME* const name = X509_get_subject_name(made.get());
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_UTF8, reinterpret_cast<const unsigned char*>(called.c_str()), -1, -1,
                             0);
  X509_set_issuer_name(made.get(), name);
  Extend(made.get(), NID_basic_constraints, "critical,CA:TRUE");
  // Programs on this machine may check the name as well. Other machines know the services by their key.
  Extend(made.get(), NID_subject_alt_name, ("DNS:" + called + ",DNS:localhost,IP:127.0.0.1").c_str());
  // The signature covers all fields and extensions, so it must come last. Any later change would
  // make it invalid.
  if (X509_sign(made.get(), key, EVP_sha256()) == 0) throw Error("A certificate can't be signed");
  return made;
}

// Writes the services' own certificate and its key. Older versions kept both in the files that now belong to an
// authority's certificate, and guests go on knowing the services by the key that they have seen.
void Make(const Certificate& own, const std::string& name) {
  // The key is looked for in own-key.pem, then in key.pem, and is made new only if neither can be
  // read. It is written before the certificate: if the program stops between the two, own.pem is
  // still missing, and the next call finds the same key again.
  Key key = ReadKey(own.keyFile);
  if (!key) {
    key = ReadKey(own.publicKeyFile);
    if (!key) key.reset(EVP_EC_gen("P-256"));
    Create(own.keyFile, [&](std::FILE* file) {
      return PEM_write_PrivateKey(file, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    });
  }
  // An older certificate is kept only if it signed itself with this key. One from an authority
  // fails this test, and a new one is signed instead.
  Signed certificate = ReadOwn(own.publicFile, key.get());
  if (!certificate) certificate = Sign(key.get(), name);
  Create(own.file, [&](std::FILE* file) { return PEM_write_X509(file, certificate.get()); });
}

}  // namespace

Certificate OwnCertificate(const std::string& folder, const std::string& name) {
  Certificate own{folder + "/own.pem", folder + "/own-key.pem", folder + "/host.pem", folder + "/key.pem"};
  std::filesystem::create_directories(folder);
  if (!std::filesystem::exists(own.file)) Make(own, name);
  // Without host.pem both public paths become empty, even if key.pem exists, so callers see either
  // a pair or nothing.
  if (!std::filesystem::exists(own.publicFile)) own.publicFile = own.publicKeyFile = "";
  return own;
}

std::vector<std::string> PublicNames(const std::string& file) {
  const File opened = Open(file);
  const Signed read(opened ? PEM_read_X509(opened.get(), nullptr, nullptr, nullptr) : nullptr, X509_free);
  const std::unique_ptr<GENERAL_NAMES, decltype(&GENERAL_NAMES_free)> all(
      static_cast<GENERAL_NAMES*>(read ? X509_get_ext_d2i(read.get(), NID_subject_alt_name, nullptr, nullptr)
                                       : nullptr),
      GENERAL_NAMES_free);
  std::vector<std::string> names;
  // For a missing file or a certificate without such names the list is null. OpenSSL then gives -1
  // as its length, and the loop doesn't run.
  for (int i = 0; i < sk_GENERAL_NAME_num(all.get()); ++i) {
    const GENERAL_NAME* const entry = sk_GENERAL_NAME_value(all.get(), i);
    if (entry->type != GEN_DNS) continue;
    const ASN1_STRING* const text = entry->d.dNSName;
    const std::string name(reinterpret_cast<const char*>(ASN1_STRING_get0_data(text)), ASN1_STRING_length(text));
    const bool isPlain =
        std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '.'; });
    // Wildcards such as *.example.com fail the test for plain characters, and names without a dot,
    // such as localhost, aren't public.
    if (isPlain && name.find('.') != name.npos) names.push_back(name);
  }
  return names;
}

}  // namespace veloria::net
