#pragma once

#include <optional>

#include "models/offline/GameResultData.h"

namespace veloria {

// The result of a game, at home or online, that was paid, but has yet to be shown. Whoever was interrupted in
// between finds it at the next start, and the experience it brought is added after that.
class UnseenResult {
 public:
  static void Keep(const models::GameResultData& result);
  static bool Exists();
  // None either when it can't be read.
  static std::optional<models::GameResultData> Get();
  // For good, however soon the program ends.
  static void Forget();
};

}  // namespace veloria
