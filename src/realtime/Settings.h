#pragma once

#include <cstdint>
#include <string>

#include "net/LogUtil.h"
#include "net/packets/Enums.h"

namespace veloria {

// How one of the real-time services is reached. The game fills it in before it connects.
struct RealTimeSettings {
  std::string appToken;
  std::int32_t appVersion = 0;

  // The load balancer names server and transport; without it the addresses below hold.
  bool useLoadBalancer = false;
  std::string loadBalancerAddress;
  std::string serverAddress;
  std::uint16_t serverPort = 0;
  net::ConnectionProtocol protocol = net::ConnectionProtocol::WebSocketSecure;

  bool enableTest = false;  // use the test server
  std::string testServerAddress;
  std::uint16_t testServerPort = 0;
  net::ConnectionProtocol testProtocol = net::ConnectionProtocol::WebSocketSecure;

  net::LogType logType = net::LogType::Normal;
};

}  // namespace veloria
