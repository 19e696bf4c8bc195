#include "server/Addresses.h"

namespace veloria::server {

namespace {

// The host of a "Host" header without its port; empty for a text that is no plain host name, since it would end up in
// the configuration.
std::string HostName(const std::string& host) {
  const std::string name = host.substr(0, host.starts_with('[') ? host.find(']') + 1 : host.find(':'));
  const bool plain = std::all_of(name.begin(), name.end(), [](unsigned char c) {
    return std::isalnum(c) || c == '.' || c == '-' || c == ':' || c == '[' || c == ']';
  });
  return name.empty() || !plain ? "127.0.0.1" : name;
}

}  // namespace

std::string Addresses::Localize(std::string text, const std::string& host) const {
  static constexpr std::string_view machine = "127.0.0.1";
  const std::string name = HostName(host);
  // Replaces all addresses in one pass over the text, since the real port of one server may be the standard port of
  // another.
  for (std::size_t at = text.find(machine); at != std::string::npos; at = text.find(machine, at + 1)) {
    std::size_t end = at + machine.size();
    std::string place = name;
    if (text[end] == ':') {
      const std::size_t digits = end + 1;
      end = std::min(text.find_first_not_of("0123456789", digits), text.size());
      const auto port = ports_.find(text.substr(digits, end - digits));
      if (port == ports_.end()) continue;
      place += ":" + port->second;
    } else if (at == 0 || text[at - 1] != '"' || (text[end] != '"' && text[end] != '\\')) {
      continue;  // the host is part of a longer text, so it isn't replaced
    }
    text.replace(at, end - at, place);
    at += place.size();
  }
  return text;
}

}  // namespace veloria::server
