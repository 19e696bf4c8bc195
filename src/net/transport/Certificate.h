#pragma once

#include <string>
#include <vector>

namespace veloria::net {

// The files with which a server proves to its clients who it is, both in the PEM format. Without a certificate, `file`
// is empty.
struct Certificate {
  std::string file;
  std::string keyFile;
  // The certificate that an authority has signed, for clients who call the server by a public name or number. Without
  // one they see the server's own.
  std::string publicFile = {};
  std::string publicKeyFile = {};
};

// The certificates of this machine's services. Their own one is made at the first call, signs itself, and stays the
// same for good, because clients recognise the services by its key. An authority's one may lie in the same folder as
// host.pem and key.pem. Throws Error if the folder can't be written. Everybody who reaches the services can read
// `name`.
Certificate OwnCertificate(const std::string& folder, const std::string& name = "veloria");

// The public names for which this certificate holds; none if the file can't be read.
std::vector<std::string> PublicNames(const std::string& file);

}  // namespace veloria::net
