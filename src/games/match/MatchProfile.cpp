/*
 * Converts a player record to the JSON profile that goes to the match server, and a received
 * profile back into a record. Both directions must use the same property names, because the reader
 * fills in a default for a name it doesn't find.
 */
#include "games/match/MatchProfile.h"

#include "base/Log.h"

namespace veloria::matches {

Json WriteProfile(const models::RoomOnlinePlayer& player, bool isForClan) {
  Json profile = Json::Record{{"NickName", std::string(player.name)},
                              {"xp_level", player.border},
                              // Sends the level separately. It can't be told from the border around the player's
                              // picture, because players can choose another border.
                              {"level", player.level},
                              {"avatar", player.avatar},
                              {"id", std::string(player.playerId)}};
  if (isForClan) profile.Set("clanId", std::string(player.clanId));
  return profile;
}

models::RoomOnlinePlayer ReadProfile(const std::string& property) {
  models::RoomOnlinePlayer player;
  // Set before the parsing, so that even an unreadable profile gives a synced player.
  player.playerType = models::OnlinePlayerType::Player;
  player.playerState = models::OnlinePlayerState::Synced;
  log::Guard("Profile at a table", [&] {
    const Json profile = Json::Parse(property, {.depth = 4});
    player.playerId = profile.GetChecked("id", "");
    player.name = profile.GetChecked("NickName", "");
    player.avatar = profile.GetChecked("avatar", 43);
    player.border = profile.GetChecked("xp_level", 0);
    player.clanId = profile.GetChecked("clanId", "");
    // Needs the border read above: without a level, border 7 gives level 7, and border 0 gives
    // level 1.
    player.level = profile.GetChecked("level", std::max(player.border, 1));
  });
  return player;
}

}  // namespace veloria::matches
