/*
 * Converts a special offer between the app configuration, the SpecialPack struct and the JSON kept
 * on the device, and lists its contents. Read, FromJson and ToJson go through the one table
 * offerGifts, so they agree on which field belongs to which name. IsChoice and Things need the
 * kind of offer from the caller, because the pack doesn't hold it.
 */
#include "shop/offers/SpecialPack.h"

#include "base/Json.h"
#include "models/backend/OfferThings.h"
#include "services/settings/ShoppingCenter.h"

namespace veloria {

namespace {

// A kind of thing that a special offer can contain, with its name in the app configuration and its name in the offer
// that the device stores.
struct OfferGift {
  const char* item;
  int SpecialPack::* field;
  const char* key;
};
// A new kind of gift needs a row here to be read and stored, and also a line in Things or Amounts
// to be listed. If a key changes, packs already stored under the old key fall back to the field's
// default.
constexpr OfferGift offerGifts[] = {{"avatar", &SpecialPack::avatarIndex, "avatarIndex"},
                                    {"avatar2", &SpecialPack::avatarIndex2, "avatarIndex2"},
                                    {"sticker_pack", &SpecialPack::stickerPackIndex, "stickerPackIndex"},
                                    {"back_card", &SpecialPack::backCardIndex, "backCardIndex"},
                                    {"back_card_2", &SpecialPack::secondBackCardIndex, "secondBackCardIndex"},
                                    {"front_card", &SpecialPack::frontCardIndex, "frontCardIndex"},
                                    {"dice", &SpecialPack::diceIndex, "diceIndex"},
                                    {"border", &SpecialPack::legendaryBorderIndex, "legendaryBorderIndex"},
                                    {"coin", &SpecialPack::coinAmount, "coinAmount"},
                                    {"ticket", &SpecialPack::ticketAmount, "ticketAmount"},
                                    {"ticket_donate", &SpecialPack::donateTicketAmount, "donateTicketAmount"},
                                    {"lucky", &SpecialPack::luckyAmount, "luckyAmount"},
                                    {"vip", &SpecialPack::vipPlusAmount, "vipPlusAmount"},
                                    {"tournament_point", &SpecialPack::tournamentPointAmount, "tournamentPointAmount"}};

int OfferNumber(const Json& item, const char* key) { return item.GetOr(key, 0); }

// Splits a text of a special offer into Persian and English. Offers of the oldest kind have only Persian texts.
Words OfferWords(VelorOfferVersion version, const std::string& text) {
  // The English text stays empty here, and ShownTitle and ShownDescription then put a general one
  // in its place.
  if (version == VelorOfferVersion::One) return {.fa = text, .en = ""};
  const TwoNames both = TwoNames::Split(text);
  return {.fa = both.second, .en = both.first};
}

}  // namespace

SpecialPack SpecialPack::Read(VelorOfferVersion version, const Json& item) {
  SpecialPack pack;
  pack.ID = item.GetChecked("id", "");
  pack.packName = item.GetChecked("name", "");
  pack.packActive = item.GetChecked("offer", false);
  // In the configuration "discount" is the reduced price, not a percentage; the percentage is
  // calculated below.
  pack.packCost = static_cast<float>(OfferNumber(item, "discount"));
  pack.realPrice = static_cast<float>(OfferNumber(item, "price"));
  pack.title = OfferWords(version, pack.packName);
  pack.description = OfferWords(version, item.GetChecked("description", ""));
  for (const Json& gift : item["data"].Entries()) {
    const std::string name = gift["item"].As<std::string>();
    // The name is a std::string, so the comparison with the table's C strings is by text, not by
    // pointer.
    const auto* const known = std::ranges::find(offerGifts, name, &OfferGift::item);
    const bool isMeant = known != std::end(offerGifts) && models::FitsOffer(name, static_cast<int>(version));
    // For cosmetics "item_count" holds an id, for the rest an amount. An unknown gift, or one that
    // doesn't fit this kind of offer, is skipped and its field keeps the default. If a name occurs
    // twice, the last one counts.
    if (isMeant) pack.*known->field = OfferNumber(gift, "item_count");
  }
  // A cost of 750 and a price of 1000 give 100 - 75 = 25 percent. The cast drops the fraction
  // before the subtraction, so 2 of 3 gives 100 - 66 = 34. Without a real price the discount stays
  // 0, which avoids dividing by zero.
  if (pack.realPrice > 0) pack.discount = 100 - static_cast<int>(pack.packCost * 100 / pack.realPrice);
  return pack;
}

SpecialPack SpecialPack::FromJson(std::string_view text) {
  const Json record = Json::Parse(text);
  record.Members();
  SpecialPack pack;
  pack.ID = record.GetChecked("ID", "");
  pack.packName = record.GetChecked("packName", "");
  pack.packCost = record.GetChecked("packCost", 0.0f);
  pack.realPrice = record.GetChecked("realPrice", 0.0f);
  pack.title.en = record.GetChecked("titleEn", "");
  pack.title.fa = record.GetChecked("titleFa", "");
  pack.description.en = record.GetChecked("descriptionEn", "");
  pack.description.fa = record.GetChecked("descriptionFa", "");
  pack.packActive = record.GetChecked("packActive", false);
  pack.discount = record.GetChecked("discount", 0);
  // The field's own default is the fallback, so a missing cosmetic stays -1 and a missing amount
  // 0.
  for (const OfferGift& gift : offerGifts) pack.*gift.field = record.GetChecked(gift.key, pack.*gift.field);
  return pack;
}

// The keys must match those in FromJson, because a key that isn't found there gives a default
// instead.
std::string SpecialPack::ToJson() const {
  Json record = Json::Record{{"ID", ID},
                             {"packName", packName},
                             {"packCost", packCost},
                             {"realPrice", realPrice},
                             {"titleEn", title.en},
                             {"titleFa", title.fa},
                             {"descriptionEn", description.en},
                             {"descriptionFa", description.fa},
                             {"packActive", packActive},
                             {"discount", discount}};
  for (const OfferGift& gift : offerGifts) record.Set(gift.key, this->*gift.field);
  return record.Write();
}

bool SpecialPack::IsChoice(VelorOfferVersion version) const {
  // With a sticker pack, Things leaves the avatars out, so there is nothing to choose between.
  if (version == VelorOfferVersion::Two) return stickerPackIndex < 0 && avatarIndex >= 0 && avatarIndex2 >= 0;
  return version == VelorOfferVersion::Five && backCardIndex >= 0 && secondBackCardIndex >= 0;
}

// The order matters: in an offer with a choice, callers take entries 0 and 1 as the alternatives.
// Kind Two with avatars 5 and 8 and dice 2 gives avatar 5, avatar 8, dice 2.
std::vector<GiftPanelReward> SpecialPack::Things(VelorOfferVersion version) const {
  using enum GiftRewardType;
  std::vector<GiftPanelReward> things;
  const auto add = [&](GiftRewardType type, int id) {
    // 0 is a valid id, so only negative ones are left out; for the amounts below, 0 means none.
    if (id >= 0) things.push_back({type, std::to_string(id)});
  };
  add(sticker_pack, stickerPackIndex);
  if (stickerPackIndex < 0) {
    add(avatar, avatarIndex);
    if (version == VelorOfferVersion::Two) add(avatar, avatarIndex2);
  }
  add(back_card, backCardIndex);
  add(back_card, secondBackCardIndex);
  add(front_card, frontCardIndex);
  add(dice, diceIndex);
  add(border, legendaryBorderIndex);
  return things;
}

// Tournament points aren't listed here; the shop panel shows them in a badge of their own.
std::vector<GiftPanelReward> SpecialPack::Amounts() const {
  using enum GiftRewardType;
  std::vector<GiftPanelReward> amounts;
  const auto add = [&](GiftRewardType type, int amount) {
    if (amount > 0) amounts.push_back({type, std::to_string(amount)});
  };
  add(coin, coinAmount);
  add(ticket, ticketAmount);
  add(ticket_donate, donateTicketAmount);
  add(lucky, luckyAmount);
  add(vip, vipPlusAmount);
  return amounts;
}

}  // namespace veloria
