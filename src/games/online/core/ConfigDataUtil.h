#pragma once

#include <string>
#include <vector>

#include "net/realtime/Settings.h"

namespace veloria {

// Finds the addresses of the servers for online games. Each game in the lobby has the id of its server, such as
// "HOKM_SERVER_ADDRESS". The addresses are in the preferences, where they are written when the game starts.
class ConfigDataUtil {
 public:
  // The address of a server's load balancer; empty, and logged, when it is not known.
  static std::string GetLoadBalancerAddress(const std::string& serverId);
  // The fixed addresses of a server, each as host:port; none, and logged, when there are none.
  static std::vector<std::string> GetAddresses(const std::string& serverId);
  // The address of a random voice server from the setting "VOICE_ADDRESSES", as host:port. Throws Error when there is
  // none.
  static std::string GetRandomVoiceAddress();

  // The address of the voice server for a room. The creator of the room has written an address into it, but that is
  // used only if the setting "VOICE_ADDRESSES" lists it. Otherwise another server from that setting is used, if
  // possible one with the same port. Empty if the setting lists none.
  static std::string GetVoiceAddress(const std::string& ofRoom);
  static void UseVoiceServer(RealTimeSettings& settings, const std::string& address);

  // Prepares a connection by the server's load balancer, which tells the server's address. This is tried first.
  static void UseLoadBalancer(RealTimeSettings& settings, const std::string& serverId);
  // Prepares a connection to one of the server's fixed addresses, for when the load balancer fails. Throws Error when
  // no address can be read.
  static void UseFixedAddress(RealTimeSettings& settings, const std::string& serverId);
};

}  // namespace veloria
