#pragma once

#include <optional>
#include <string>
#include <vector>

#include "rewards/RewardLook.h"

namespace veloria {

class Json;

// The rewards for a gift code. -1 means that there is no reward of that kind.
struct GiftReward {
  struct Souvenir {
    int id = -1;
    bool isAnonymous = false;
  };

  // The parts of the gift that have no field of their own in this structure, such as coins and avatars.
  std::vector<GiftPanelReward> parts;
  int chat_pack = -1;
  int gold_spin = -1;
  int tournament_point = -1;
  std::optional<Souvenir> souvenir;

  // Reads a gift from the server's answer. Throws Error if any part of it can't be read, so that the player doesn't get
  // only a half of the gift.
  static GiftReward Read(const Json& record);
};

}  // namespace veloria
