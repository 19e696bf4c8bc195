#pragma once

#include <functional>

#include "realtime/Settings.h"

namespace veloria {

// Where a load balancer sends the game.
struct ServerEndpoint {
  std::string address;  // a host, a colon and a port
  net::ConnectionProtocol protocol{};
};

class LoadBalancerUtil {
 public:
  // Asks for the server of a service: "realtime", "chat" or "voice". Exactly one of the two is called, on the main
  // thread; what `onResponse` throws goes to `onError` as well.
  static void GetAddress(const RealTimeSettings& settings, const std::string& service, bool isTest,
                         std::function<void(const ServerEndpoint&)> onResponse,
                         std::function<void(const std::string&)> onError);
};

}  // namespace veloria
