#pragma once

#include <string>
#include <vector>

#include "realtime/Settings.h"

namespace veloria {

// Where the servers of online games are. A server is named by the id that its lobby category carries, such as
// "HOKM_SERVER_ADDRESS"; the start-up has written all addresses into the preferences.
class ConfigDataUtil {
 public:
  // The load balancer of a server; empty, and logged, when nobody knows it.
  static std::string GetLoadBalancerAddress(const std::string& serverId);
  // The fixed addresses of a server, each host:port; none, and logged, when there are none.
  static std::vector<std::string> GetAddresses(const std::string& serverId);
  // A host:port out of "VOICE_ADDRESSES". Throws Error when there is none.
  static std::string GetRandomVoiceAddress();

  // The voice server that a room names, if it is one of "VOICE_ADDRESSES": its creator may be anybody. Otherwise the
  // one at the same port, which he reaches by another name, or else the first, where all others go, too. Empty without
  // any.
  static std::string GetVoiceAddress(const std::string& ofRoom);
  static void UseVoiceServer(RealTimeSettings& settings, const std::string& address);

  // The first way to a server: its load balancer names the address.
  static void UseLoadBalancer(RealTimeSettings& settings, const std::string& serverId);
  // The second: one of the fixed addresses. Throws Error when there is none that can be read.
  static void UseFixedAddress(RealTimeSettings& settings, const std::string& serverId);
};

}  // namespace veloria
