/*
 * Asks the operating system under which addresses and names this machine can be reached. Both
 * functions give an empty list if there is no usable answer.
 */
#include "net/server/OwnHosts.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <memory>

namespace veloria::net {

std::vector<std::string> OwnAddresses() {
  ifaddrs* first = nullptr;
  if (getifaddrs(&first) != 0) return {};
  const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owned(first, freeifaddrs);
  std::vector<std::string> cards, others;
  for (const ifaddrs* at = first; at; at = at->ifa_next) {
    const bool isInUse = (at->ifa_flags & IFF_RUNNING) && !(at->ifa_flags & IFF_LOOPBACK);
    // An interface can lack an address, so the pointer is checked before the family is read.
    if (!isInUse || !at->ifa_addr || at->ifa_addr->sa_family != AF_INET) continue;
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(at->ifa_addr)->sin_addr, text, sizeof text);
    // Linux shows a `device` entry only for interfaces backed by a device. Where the path doesn't
    // exist, the address counts among the others.
    const bool isCard = std::filesystem::exists("/sys/class/net/" + std::string(at->ifa_name) + "/device");
    (isCard ? cards : others).push_back(text);
  }
  cards.insert(cards.end(), others.begin(), others.end());
  return cards;
}

std::vector<std::string> OwnNames() {
  char text[256] = "";
  // The last byte stays zero, because a name cut short may come without its end.
  gethostname(text, sizeof text - 1);
  std::string name = text;
  std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
  const bool isPlain =
      std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '.' || c == '_'; });
  if (name.empty() || !isPlain) return {};
  // `Box.lan` gives `box.lan` and `box.local`.
  return {name, name.substr(0, name.find('.')) + ".local"};
}

}  // namespace veloria::net
