#pragma once

#include <string>

namespace veloria::net {

// The files with which a server proves to its clients who it is, both in the PEM format. Without a certificate, `file`
// is empty.
struct Certificate {
  std::string file;
  std::string keyFile;
};

// The certificate of this machine's services. It is made at the first call, signs itself, and stays the same for good,
// because clients recognise the services by its key. Throws Error if the folder can't be written.
Certificate OwnCertificate(const std::string& folder);

}  // namespace veloria::net
