#pragma once

#include <string>
#include <vector>

namespace veloria::net {

// The files that a server needs to accept encrypted links from its own machine or network.
struct Certificates {
  std::string authority;  // the certificate that clients are told to trust
  std::string certificate;
  std::string key;
};

// Makes a local authority, and a certificate for 127.0.0.1, localhost and `hosts`. Files that are already there and
// valid for another week are kept. The authority's own key is thrown away, so nobody can ever use it to sign something
// else. Throws Error if the folder can't be written.
Certificates LocalCertificates(const std::string& folder, const std::vector<std::string>& hosts = {});

}  // namespace veloria::net
