/*
 * Judges from the machine's own names and network devices whether a server may be reached, going
 * from the cheapest test to the list of devices.
 */
#include "engine/platform/Network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <netinet/in.h>
#include <strings.h>
#include <sys/utsname.h>

#include <memory>

namespace veloria {

bool HasNetworkTo(const std::string& host) {
  if (host.empty() || host == "localhost" || host.starts_with("127.")) return true;
  utsname machine{};
  if (uname(&machine) == 0 && strcasecmp(host.c_str(), machine.nodename) == 0) return true;
  ifaddrs* first = nullptr;
  // If the system doesn't list its networks, the server is assumed to be reachable.
  if (getifaddrs(&first) != 0) return true;
  const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> devices(first, &freeifaddrs);
  for (const ifaddrs* device = first; device; device = device->ifa_next) {
    // One running device besides the loopback is enough, whatever the host is.
    if ((device->ifa_flags & IFF_RUNNING) && !(device->ifa_flags & IFF_LOOPBACK)) return true;
    char own[NI_MAXHOST] = "";
    // A device may have no address. NI_NUMERICHOST writes the address in digits without asking a
    // name server.
    const bool hasAddress = device->ifa_addr && getnameinfo(device->ifa_addr, sizeof(sockaddr_in6), own, sizeof(own),
                                                            nullptr, 0, NI_NUMERICHOST) == 0;
    // Matters when no network runs: "::1" still matches the loopback device.
    if (hasAddress && host == own) return true;
  }
  return false;
}

}  // namespace veloria
