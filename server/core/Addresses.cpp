#include "server/core/Addresses.h"

namespace veloria::server {

namespace {

// Returns the host name from a request's "Host" header, without the port. If it is missing or has unusual characters,
// returns 127.0.0.1 instead, since the name is written into the configuration that the client gets.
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
  // Replaces all server addresses in one pass over the text. The real port of one server may be the standard port of
  // another, so a second pass could replace it again.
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
      continue;  // a host name without a port is only translated if it is the whole text between two quotation marks
    }
    text.replace(at, end - at, place);
    at += place.size();
  }
  return text;
}

}  // namespace veloria::server
