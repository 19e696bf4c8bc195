#pragma once

#include "services/backend/Post.h"

namespace veloria {

// Sends the back end what this device has saved, and the part of it that other players see. Call it after every change
// that the back end must learn of; nobody needs to wait for it. One upload is on its way at a time, so that an older
// state never arrives last; whoever calls meanwhile hears of the next one, which carries the newest.
class ProfileUpload {
 public:
  static void SaveOnline(Post::Callback onDone = {}, Post::Callback onError = {});
  // Whether the back end lacks something, perhaps since an earlier run, and nothing is on its way to it.
  static bool IsDue();
  // By how much a booster multiplies the player's points; set by whoever has the boosters.
  static inline std::function<float()> tournamentBoosterMultiplier;
};

}  // namespace veloria
