/*
 * A player counts as silenced when `signs` returns false, and a name is whatever `attest` leaves
 * in an empty profile.
 */
#include "server/games/Silence.h"

namespace veloria::server {

bool IsSilenced(const RoomServices& services, const std::string& player) {
  net::TextMap signature;
  return !services.signs(player, signature);
}

models::Text NameFor(const RoomServices& services, const std::string& maker) {
  models::RoomOnlinePlayer profile;
  services.attest(maker, profile);
  return profile.name;
}

}  // namespace veloria::server
