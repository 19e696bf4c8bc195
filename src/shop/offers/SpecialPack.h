#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "rewards/RewardLook.h"

namespace veloria {

class Json;

// The five kinds of offers. They differ in what they may hold, and in whether the player chooses one of two things.
enum class VelorOfferVersion { One, Two, Three, Four, Five };

// An offer as it is shown and given. Its JSON form waits in the preferences from the purchase until it is given.
struct SpecialPack {
  std::string ID;
  std::string packName;
  float packCost = 0;  // what is asked
  float realPrice = 0;
  Words title;
  Words description;
  bool packActive = false;
  // Things by their ids; -1: none.
  int avatarIndex = -1;
  int avatarIndex2 = -1;
  int stickerPackIndex = -1;
  int backCardIndex = -1;
  int secondBackCardIndex = -1;
  int frontCardIndex = -1;
  int diceIndex = -1;
  int legendaryBorderIndex = -1;
  int coinAmount = 0;
  int ticketAmount = 0;
  int donateTicketAmount = 0;
  int luckyAmount = 0;
  int vipPlusAmount = 0;  // days
  int tournamentPointAmount = 0;
  int discount = 0;  // per cent

  // From the configuration's record of a kind of offers. Throws Error for a name without its second language.
  static SpecialPack Read(VelorOfferVersion version, const Json& item);
  // Throws Error for anything that isn't such a record.
  static SpecialPack FromJson(std::string_view text);
  std::string ToJson() const;

  // What stands over it. The first kind has Persian words only: in English, these stand for them.
  Words ShownTitle() const { return {.fa = title.fa, .en = title.en.empty() ? "Special offer" : title.en}; }
  Words ShownDescription() const {
    return {.fa = description.fa, .en = description.en.empty() ? "Something new, for a few days only" : description.en};
  }
  // Of two things the player gets one.
  bool IsChoice(VelorOfferVersion version) const;
  // What it is shown with: the things first, of which two may be to choose from, then the amounts.
  std::vector<GiftPanelReward> Things(VelorOfferVersion version) const;
  std::vector<GiftPanelReward> Amounts() const;
};

}  // namespace veloria
