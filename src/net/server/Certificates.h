#pragma once

#include <string>
#include <vector>

namespace veloria::net {

// The files of a certificate for one machine's own use.
struct Certificates {
  std::string authority;  // what clients are told to trust
  std::string certificate;
  std::string key;
};

// Makes a local authority and a certificate for 127.0.0.1, localhost and these hosts in the folder, unless they are
// there and still good for a week. The authority's own key is thrown away, so nothing else can ever be signed with it.
// Throws Error when the folder can't be written.
Certificates LocalCertificates(const std::string& folder, const std::vector<std::string>& hosts = {});

}  // namespace veloria::net
