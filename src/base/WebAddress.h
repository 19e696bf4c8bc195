#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Whether an address begins with http:// or https://. Other addresses, which could open files or programs, are refused.
inline bool IsWebAddress(std::string_view address) {
  return address.starts_with("https://") || address.starts_with("http://");
}

// The machine that a web address names, in small letters. The text may also be just the name of a machine.
std::string HostOf(std::string_view address);

// Whether a host is this machine itself, by a name that leads nowhere else.
bool IsThisMachine(const std::string& host);

// Whether an address leads to this machine or into its own network, as far as the address tells. Requests to such
// addresses don't go through a proxy: it couldn't reach the services there, and would see the player's token.
bool IsInOwnNetwork(std::string_view address);

// What the numbers of all machines in a caller's home have in common, for limits on how much may come from there. With
// IPv6 a home has endless numbers, and only their first half is its own.
std::string HomeOf(const std::string& number);

}  // namespace veloria
