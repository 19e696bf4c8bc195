#pragma once

#include <optional>

#include "models/offline/GameResultData.h"

namespace veloria {

// Keeps the result of a game whose prizes were paid, but not shown yet. If the player was interrupted, they see the
// result at the next start. The experience from the game is added after that.
class UnseenResult {
 public:
  static void Keep(const models::GameResultData& result);
  static bool Exists();
  // Reads the stored result of a game. Gives nothing if there is none, or if it can't be read.
  static std::optional<models::GameResultData> Get();
  // Removes the result at once, so that it doesn't come back even if the program ends in the next moment.
  static void Forget();
};

}  // namespace veloria
