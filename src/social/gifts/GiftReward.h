#pragma once

#include <optional>
#include <string>
#include <vector>

#include "rewards/RewardLook.h"

namespace veloria {

class Json;

// What a gift code brings. -1 stands for nothing.
struct GiftReward {
  struct Souvenir {
    int id = -1;
    bool isAnonymous = false;
  };

  std::vector<GiftPanelReward> parts;  // the parts that are given and shown like those of every other gift
  int chat_pack = -1;
  int gold_spin = -1;
  int tournament_point = -1;
  std::optional<Souvenir> souvenir;

  // Throws Error when a part can't be read, so that nothing is given of a broken gift.
  static GiftReward Read(const Json& record);
};

}  // namespace veloria
