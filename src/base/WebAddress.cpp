#include "base/WebAddress.h"

#include <arpa/inet.h>

#include <algorithm>
#include <cctype>

namespace veloria {

namespace {

struct Network {
  const char* first;
  int bits;
};

// Recognises addresses of this machine or its local network. The first entry of each list is this machine. The range
// 100.64.0.0 belongs to networks that friends build over the internet.
constexpr Network near4[] = {{"127.0.0.0", 8},    {"10.0.0.0", 8},     {"172.16.0.0", 12},
                             {"192.168.0.0", 16}, {"169.254.0.0", 16}, {"100.64.0.0", 10}};
constexpr Network near6[] = {{"::1", 128}, {"fe80::", 10}, {"fc00::", 7}};

template <std::size_t size>
bool IsIn(int family, const std::string& host, const Network& network) {
  unsigned char address[size], first[size];
  if (inet_pton(family, host.c_str(), address) != 1 || inet_pton(family, network.first, first) != 1) return false;
  for (int bit = 0; bit < network.bits; ++bit) {
    if ((address[bit / 8] ^ first[bit / 8]) >> (7 - bit % 8) & 1) return false;
  }
  return true;
}

}  // namespace

std::string HostOf(std::string_view address) {
  std::string_view place = address.substr(IsWebAddress(address) ? address.find("://") + 3 : 0);
  place = place.substr(0, place.find_first_of("/?#"));
  place = place.substr(place.find('@') + 1);  // removes a user name and password, which may stand before the host name
  const bool isBareNumber = place.find(':') != place.rfind(':');  // of IPv6
  std::string host(place.starts_with('[') ? place.substr(1, place.find(']') - 1)
                   : isBareNumber         ? place
                                          : place.substr(0, place.find(':')));
  std::ranges::transform(host, host.begin(), [](unsigned char c) { return std::tolower(c); });
  return host;
}

bool IsThisMachine(const std::string& host) {
  return host == "localhost" || IsIn<4>(AF_INET, host, near4[0]) || IsIn<16>(AF_INET6, host, near6[0]);
}

bool IsInOwnNetwork(std::string_view address) {
  if (!IsWebAddress(address)) return false;
  const std::string host = HostOf(address);
  if (std::ranges::any_of(near4, [&](const Network& network) { return IsIn<4>(AF_INET, host, network); })) return true;
  if (std::ranges::any_of(near6, [&](const Network& network) { return IsIn<16>(AF_INET6, host, network); }))
    return true;
  return host.find_first_of(".:") == host.npos || host.ends_with(".local");
}

std::string HomeOf(const std::string& number) {
  in6_addr address;
  // Some numbers of IPv6 only wrap one of IPv4, which stands in their second half.
  if (inet_pton(AF_INET6, number.c_str(), &address) != 1 || IN6_IS_ADDR_V4MAPPED(&address)) return number;
  std::fill(std::begin(address.s6_addr) + 8, std::end(address.s6_addr), 0);
  char home[INET6_ADDRSTRLEN];
  return inet_ntop(AF_INET6, &address, home, sizeof home);
}

}  // namespace veloria
