#pragma once

#include "base/Enum.h"

namespace veloria {

namespace audience {

VELORIA_ENUM(GroupType, std::int32_t, offer, vip, wale, pop, clan_donater, predictor, tiny_buyer, normal_buyer,
             wale_buyer, big_wale_buyer, tiny_supporter, normal_supporter, great_supporter, visitor, sticker_normal,
             sticker_rare, sticker_epic, sticker_legendary, sticker_special, newbie_offer, piggy_bank)

}  // namespace audience

// Assigns the player to the groups by which the back end selects players for offers and messages. The game doesn't wait
// for the server's answers.
class UserAudienceManager {
 public:
  using GroupType = audience::GroupType;

  static void SetUserGroup(GroupType groupType) { Tell("add", groupType); }
  static void DropUserGroup(GroupType groupType) { Tell("delete", groupType); }
  static void Set() { SetUserGroup(GroupType::offer); }

 private:
  static void Tell(std::string_view action, GroupType groupType);
};

}  // namespace veloria
