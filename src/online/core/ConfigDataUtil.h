#pragma once

#include <string>
#include <vector>

#include "realtime/Settings.h"

namespace veloria {

// Tells where the servers of online games are. A server is named by the id that its lobby category carries, such as
// "HOKM_SERVER_ADDRESS"; the start-up has written all addresses into the preferences.
class ConfigDataUtil {
 public:
  // The load balancer of a server; empty, and logged, when its address is not known.
  static std::string GetLoadBalancerAddress(const std::string& serverId);
  // The fixed addresses of a server, each as host:port; none, and logged, when there are none.
  static std::vector<std::string> GetAddresses(const std::string& serverId);
  // One of the "VOICE_ADDRESSES", as host:port. Throws Error when there is none.
  static std::string GetRandomVoiceAddress();

  // The voice server that a room names, if that is one of "VOICE_ADDRESSES": the room's creator may be anybody.
  // Otherwise the server at the same port, which the creator reaches by another name, or else the first one, where
  // everybody else goes, too. Empty if there is none.
  static std::string GetVoiceAddress(const std::string& ofRoom);
  static void UseVoiceServer(RealTimeSettings& settings, const std::string& address);

  // Prepares the first way to connect to a server: its load balancer names the address.
  static void UseLoadBalancer(RealTimeSettings& settings, const std::string& serverId);
  // Prepares the second way to connect to a server: one of its fixed addresses. Throws Error when there is none that
  // can be read.
  static void UseFixedAddress(RealTimeSettings& settings, const std::string& serverId);
};

}  // namespace veloria
