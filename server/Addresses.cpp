#include "server/Addresses.h"

#include "base/Replace.h"

namespace veloria::server {

namespace {

// The host without its port. Anything that is no plain host name would end up in the configuration, so it is dropped.
std::string HostName(const std::string& host) {
  const std::string name = host.substr(0, host.starts_with('[') ? host.find(']') + 1 : host.find(':'));
  const bool plain = std::all_of(name.begin(), name.end(), [](unsigned char c) {
    return std::isalnum(c) || c == '.' || c == '-' || c == ':' || c == '[' || c == ']';
  });
  return name.empty() || !plain ? "127.0.0.1" : name;
}

}  // namespace

std::string Addresses::Localize(std::string text, const std::string& host) const {
  const std::string name = HostName(host);
  for (const auto& [standardPort, port] : ports_) {
    text = ReplaceAll(std::move(text), "127.0.0.1:" + std::to_string(standardPort), name + ":" + std::to_string(port));
  }
  return text;
}

}  // namespace veloria::server
