#pragma once

#include <functional>

#include "services/backend/Post.h"

namespace veloria {

// Uploads what this device has stored about the player, and the part of it that other players see. Must be called after
// each change that the back end has to know. Only one upload runs at a time, so an older state can't arrive last. If
// this is called during an upload, another one follows with the newest state, and the caller is told about that one.
class ProfileUpload {
 public:
  static void SaveOnline(Post::Callback onDone = {}, Post::Callback onError = {});
  // Whether some changes to the player's data weren't uploaded yet, perhaps since an earlier run, and no upload is
  // running.
  static bool IsDue();
  // Gives the factor by which a booster multiplies the player's points in tournaments. The class that knows the
  // boosters sets this function.
  static inline std::function<float()> tournamentBoosterMultiplier;
};

}  // namespace veloria
