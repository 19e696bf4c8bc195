#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <thread>

#include "net/VNRConnection.h"
#include "net/packets/InRoom.h"
#include "net/server/Server.h"

namespace veloria::net {

// A server for tests that sends back all data to the client from which they have come.
class EchoHandler : public ServerHandler {
 public:
  std::optional<ErrorPacket> OnConnect(Session& session, const ConnectPacket& request,
                                       RemoteConfigPacket& config) override {
    ++connects;
    if (request.appVersion < 1) return ErrorPacket{-101, "too old"};
    config.roomCacheData.emplace().id = "room of " + session.PlayerId();
    session.Send(OutgoingPacketActions::RoomData, RoomDataResponsePacket{});
    return std::nullopt;
  }
  void OnPacket(Session& session, const Envelope& envelope) override {
    if (envelope.action == OutgoingPacketActions::RoomSendData) {
      session.Send(envelope.action, *envelope.payload, envelope.sendType);
    }
  }
  void OnDisconnect(Session&) override { ++disconnects; }

  std::atomic<int> connects = 0;
  std::atomic<int> disconnects = 0;
};

// Runs the tasks that other threads have left for the main thread, until the condition is true. Gives false if that
// takes too long.
inline bool PumpUntil(MainThreadQueue& queue, const std::function<bool()>& condition,
                      std::chrono::milliseconds longest = std::chrono::seconds(15)) {
  const auto end = std::chrono::steady_clock::now() + longest;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    queue.Drain();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

}  // namespace veloria::net
