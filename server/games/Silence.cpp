#include "server/games/Silence.h"

namespace veloria::server {

bool IsSilenced(const House& house, const std::string& player) {
  net::TextMap signature;
  return !house.signs(player, signature);
}

models::Text NameFor(const House& house, const std::string& maker) {
  models::RoomOnlinePlayer profile;
  house.attest(maker, profile);
  return profile.name;
}

}  // namespace veloria::server
