#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "rewards/RewardLook.h"

namespace veloria {

class Json;

// There are five kinds of special offers. They differ in what they may contain, and in whether the player chooses one
// of two items.
enum class VelorOfferVersion { One, Two, Three, Four, Five };

// A special offer as the shop shows it. Once it is bought, it is stored as JSON in the preferences until the player has
// got its contents.
struct SpecialPack {
  std::string ID;
  std::string packName;
  float packCost = 0;  // the price at which the special offer is sold, with its discount
  float realPrice = 0;
  Words title;
  Words description;
  bool packActive = false;
  // The ids of the cosmetics in the pack; -1 means that the pack contains none of that kind.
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
  int vipPlusAmount = 0;  // how many days of the VIP+ membership the offer contains
  int tournamentPointAmount = 0;
  int discount = 0;  // the offer's discount in percent

  // Reads an offer from the configuration. Throws Error if the offer's name lacks one of the languages.
  static SpecialPack Read(VelorOfferVersion version, const Json& item);
  // Reads a special offer from the JSON text that `ToJson` has made. Throws Error if the text can't be read.
  static SpecialPack FromJson(std::string_view text);
  std::string ToJson() const;

  // The title above the special offer. Some offers have only a Persian title; their English title is "Special offer".
  Words ShownTitle() const { return {.fa = title.fa, .en = title.en.empty() ? "Special offer" : title.en}; }
  Words ShownDescription() const {
    return {.fa = description.fa, .en = description.en.empty() ? "Something new, for a few days only" : description.en};
  }
  // Whether the player chooses one of two items in this kind of offer.
  bool IsChoice(VelorOfferVersion version) const;
  // `Things` lists the items in the special offer, such as avatars, and `Amounts` lists the rest, such as coins. If the
  // player gets only one of two items, both are listed.
  std::vector<GiftPanelReward> Things(VelorOfferVersion version) const;
  std::vector<GiftPanelReward> Amounts() const;
};

}  // namespace veloria
