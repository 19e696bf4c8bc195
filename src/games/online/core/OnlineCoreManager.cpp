/*
 * Connects to a game server, first through its load balancer and after an error at one of its
 * fixed addresses. An error only schedules the next try; Step, which has to be called regularly,
 * carries it out and gives up at the deadline.
 */
#include "games/online/core/OnlineCoreManager.h"

#include "base/Log.h"
#include "games/online/core/ConfigDataUtil.h"
#include "games/online/core/DebugUtil.h"
#include "player/OwnId.h"

namespace veloria {

namespace {

constexpr auto connectWaitTime = std::chrono::seconds(30);
constexpr auto retryPause = std::chrono::milliseconds(500);
constexpr const char* coreName = "OnlineCoreManager";

}  // namespace

bool OnlineCoreManager::ConnectToServer(const std::string& serverId) {
  if (serverId == serverId_ && service.IsConnected()) return false;
  // Also drops the old deadline, so that the new server gets the full waiting time.
  Disconnect();
  serverId_ = serverId;
  DebugUtil::LogNormal(coreName, "ConnectToServer", "Connecting ...");
  ConfigDataUtil::UseLoadBalancer(service.settings, serverId);
  Connect();
  return true;
}

void OnlineCoreManager::Connect() {
  // Retries keep the first deadline: after an error at 10 seconds, the next try starts at about
  // 10.5 and has 19.5 left.
  if (!timeOut_) timeOut_ = Clock::now() + connectWaitTime;
  service.Connect(OwnId(), {}, [this, life = std::weak_ptr(life_)](const std::string& text) {
    // The answer may come after this object is gone; the expired pointer then stops the call.
    if (!life.expired()) OnConnectError(text);
  });
}

void OnlineCoreManager::OnConnectError(const std::string& text) {
  log::Warning("RealTime Connect Error: " + text);
  const bool hasAddress = DebugUtil::Guard(coreName, "ConnectToServer",
                                           [this] { ConfigDataUtil::UseFixedAddress(service.settings, serverId_); });
  if (hasAddress) {
    nextTry_ = Clock::now() + retryPause;
  } else {
    // Without an address a retry is pointless, so the next Step ends the attempt at once.
    timeOut_ = Clock::now();
  }
}

void OnlineCoreManager::Step() {
  const Clock::time_point now = Clock::now();
  if (nextTry_ && now >= *nextTry_) {
    nextTry_.reset();
    DebugUtil::LogNormal(coreName, "ConnectToServer", "Reconnecting...");
    // Disconnect would clear the deadline here, and failing retries could go on forever.
    EndLink();
    Connect();
  }
  if (timeOut_ && now >= *timeOut_) {
    timeOut_.reset();
    // The deadline also passes after a successful connection, and then nothing needs to happen.
    if (!service.IsConnected()) {
      Disconnect();
      screens.ShowTimeOut();
    }
  }
}

void OnlineCoreManager::Disconnect() {
  timeOut_.reset();
  nextTry_.reset();
  EndLink();
}

void OnlineCoreManager::EndLink() {
  if (service.Connection()) hasEndedLink_ = true;
  service.Disconnect();
}

}  // namespace veloria
