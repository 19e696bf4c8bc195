#pragma once

#include <string>
#include <vector>

namespace veloria::net {

// The names of the certificate files with which a server accepts encrypted connections from its own machine or local
// network.
struct Certificates {
  // The file with the certificate of the local certificate authority, which clients must trust to connect.
  std::string authority;
  std::string certificate;
  std::string key;
};

// Makes a local certificate authority, and a certificate for 127.0.0.1, localhost and `hosts`. Existing files that stay
// valid for another week are kept. The authority's private key is deleted, so nobody can use it to sign other
// certificates. Throws Error if the folder can't be written.
Certificates LocalCertificates(const std::string& folder, const std::vector<std::string>& hosts = {});

}  // namespace veloria::net
