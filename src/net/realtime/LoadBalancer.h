#pragma once

#include <functional>

#include "net/realtime/Settings.h"

namespace veloria {

// The address of the server to which a load balancer sends the game.
struct ServerEndpoint {
  std::string address;  // the server's host and port, with a colon between them
  net::ConnectionProtocol protocol{};
};

class LoadBalancerUtil {
 public:
  // Asks the load balancer for the address of a service: "realtime", "chat" or "voice". One of the two functions is
  // called, on the main thread. If `onResponse` throws, `onError` is called, too.
  static void GetAddress(const RealTimeSettings& settings, const std::string& service, bool isTest,
                         std::function<void(const ServerEndpoint&)> onResponse,
                         std::function<void(const std::string&)> onError);
  // Asks for the key with which ENet and KCP connections to another machine are encrypted, in the name of the player to
  // whom the token belongs. `onDone` is only called if there is one.
  static void GetKey(const RealTimeSettings& settings, const std::string& token,
                     std::function<void(const std::string& key)> onDone);
};

}  // namespace veloria
