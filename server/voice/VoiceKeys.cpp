/*
 * Gives out voice keys and finds them by id, keeping each player's latest two.
 */
#include "server/voice/VoiceKeys.h"

namespace veloria::server {

std::string VoiceKeys::Renew(const std::string& player) {
  const std::string text = net::DatagramKey::NewText();
  auto key = std::make_shared<net::DatagramKey>(text, net::DatagramKey::Side::Server);
  const std::lock_guard lock(mutex_);
  auto& [former, latest] = ofPlayer_[player];
  // A third key pushes out the first: with 11 as former and 12 as latest, 11 is erased and 12
  // becomes the former.
  keys_.erase(former);
  former = std::exchange(latest, key->Id());
  keys_[latest] = std::move(key);
  return text;
}

std::shared_ptr<net::DatagramKey> VoiceKeys::Find(std::uint32_t id) {
  const std::lock_guard lock(mutex_);
  const auto found = keys_.find(id);
  return found == keys_.end() ? nullptr : found->second;
}

}  // namespace veloria::server
