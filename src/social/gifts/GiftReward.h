#pragma once

#include <optional>
#include <string>
#include <vector>

#include "rewards/RewardLook.h"

namespace veloria {

class Json;

// What a gift code brings. -1 and empty texts stand for nothing.
struct GiftReward {
  struct Souvenir {
    int id = -1;
    bool isAnonymous = false;
  };

  int coin = 0;
  int ticket = 0;
  int ticket_donate = 0;
  int vip = 0;   // days
  int vipm = 0;  // days
  int lucky = 0;
  int xp = 0;
  int avatar = -1;
  int back_card = -1;
  int front_card = -1;
  int uno_front_card = -1;
  int fourstones_front_card = -1;
  int shelem_front_card = -1;
  int sticker_pack = -1;
  int chat_pack = -1;
  int chamber_cup = -1;
  int border = -1;
  int gold_spin = -1;
  int dice = -1;
  int profile_visitor = -1;
  int green_verification = -1;  // days
  int tournament_point = -1;
  int music = -1;
  int diamond = -1;
  std::optional<Souvenir> souvenir;
  std::string double_avatar;       // two ids, as "12-15"
  std::string tournament_booster;  // how long and by how much, as "24-1.5"

  // Those of its contents that are given and shown as everywhere.
  std::vector<GiftPanelReward> Parts() const;

  // Throws Error when something can't be read, so that nothing is given of a broken gift.
  static GiftReward Read(const Json& record);
};

}  // namespace veloria
