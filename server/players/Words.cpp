/*
 * Chooses between two texts, asking for the player's language only if they differ.
 */
#include "server/players/Words.h"

#include "server/players/Players.h"

namespace veloria::server::players {

const std::string& Words::For(Core& core, const std::string& player) const {
  return fa != en && ReadsEnglish(core, player) ? en : fa;
}

}  // namespace veloria::server::players
