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
  // Makes a new key for this player, and returns its text. A connection that uses the player's former key can go on
  // with it, but no other one can begin.
  std::string Renew(const std::string& player);
  std::shared_ptr<net::DatagramKey> Find(std::uint32_t id);

 private:
  std::mutex mutex_;
  std::map<std::uint32_t, std::shared_ptr<net::DatagramKey>> keys_;
  std::map<std::string, std::uint32_t> ofPlayer_;  // the id of each player's key, by the player's id
};

}  // namespace veloria::server
