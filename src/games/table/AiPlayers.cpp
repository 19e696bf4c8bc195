/*
 * Reads the computer players on the first call, and returns the same list from then on.
 */
#include "games/table/AiPlayers.h"

#include "engine/platform/Assets.h"

namespace veloria {

const std::vector<AiPlayer>& AiPlayers() {
  static const std::vector<AiPlayer> players = [] {
    std::vector<AiPlayer> read;
    for (const Json& entry : ReadAsset("settings/AiPlayers.json").Entries()) {
      // The order of the entries matters, because saved games store indexes into this list.
      read.push_back({ReadWords(entry), Picture::Named("avatars/" + entry["avatar"].As<std::string>()),
                      entry["border"].As<int>()});
    }
    return read;
  }();
  return players;
}

}  // namespace veloria
