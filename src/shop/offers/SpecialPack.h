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

// An offer as it is shown and given. From the purchase until it is given, its JSON form waits in the preferences.
struct SpecialPack {
  std::string ID;
  std::string packName;
  float packCost = 0;  // the present price
  float realPrice = 0;
  Words title;
  Words description;
  bool packActive = false;
  // The ids of the things in the pack; -1 means that the pack has no such thing.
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
  int vipPlusAmount = 0;  // in days
  int tournamentPointAmount = 0;
  int discount = 0;  // in per cent

  // Reads an offer from the configuration. Throws Error if the offer's name lacks one of the languages.
  static SpecialPack Read(VelorOfferVersion version, const Json& item);
  // Reads an offer from the text that `ToJson` has made. Throws Error when that is impossible.
  static SpecialPack FromJson(std::string_view text);
  std::string ToJson() const;

  // The title above the offer. The first kind has Persian words only, so English has a general title.
  Words ShownTitle() const { return {.fa = title.fa, .en = title.en.empty() ? "Special offer" : title.en}; }
  Words ShownDescription() const {
    return {.fa = description.fa, .en = description.en.empty() ? "Something new, for a few days only" : description.en};
  }
  // Whether the player gets one of two things.
  bool IsChoice(VelorOfferVersion version) const;
  // All that the offer shows: first the things, of which two may be to choose from, then the amounts.
  std::vector<GiftPanelReward> Things(VelorOfferVersion version) const;
  std::vector<GiftPanelReward> Amounts() const;
};

}  // namespace veloria
