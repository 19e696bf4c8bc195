#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "net/transport/DatagramKey.h"

namespace veloria::server {

// The keys with which players on other machines encrypt what they say. Any thread may use them.
class VoiceKeys {
 public:
  // Makes a new key for this player, and returns its text. Connections can still begin with the former key: a game that
  // isn't connected after five seconds asks for another one, while over a slow link its first message is on the way.
  std::string Renew(const std::string& player);
  std::shared_ptr<net::DatagramKey> Find(std::uint32_t id);

 private:
  std::mutex mutex_;
  std::map<std::uint32_t, std::shared_ptr<net::DatagramKey>> keys_;
  // The ids of each player's former and latest key, by the player's id.
  std::map<std::string, std::pair<std::uint32_t, std::uint32_t>> ofPlayer_;
};

}  // namespace veloria::server
