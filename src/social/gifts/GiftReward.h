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

  std::vector<GiftPanelReward> parts;  // the rewards that are given and shown in the same way as those of other gifts
  int chat_pack = -1;
  int gold_spin = -1;
  int tournament_point = -1;
  std::optional<Souvenir> souvenir;

  // Throws Error when a part of the gift can't be read, so that an invalid gift isn't given in part.
  static GiftReward Read(const Json& record);
};

}  // namespace veloria
