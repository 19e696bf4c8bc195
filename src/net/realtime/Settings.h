#pragma once

#include <cstdint>
#include <string>

#include "net/LogUtil.h"
#include "net/packets/Enums.h"

namespace veloria {

// Tells how a real-time service is reached. The game fills this in before it connects.
struct RealTimeSettings {
  std::string appToken;
  std::int32_t appVersion = 0;

  // If a load balancer is used, it chooses the server and the protocol. Otherwise the server address and the protocol
  // below are used.
  bool useLoadBalancer = false;
  std::string loadBalancerAddress;
  std::string serverAddress;
  std::uint16_t serverPort = 0;
  net::ConnectionProtocol protocol = net::ConnectionProtocol::WebSocketSecure;

  bool enableTest = false;  // whether the game connects to the test server instead of the usual real-time server
  std::string testServerAddress;
  std::uint16_t testServerPort = 0;
  net::ConnectionProtocol testProtocol = net::ConnectionProtocol::WebSocketSecure;

  net::LogType logType = net::LogType::Normal;
};

}  // namespace veloria
