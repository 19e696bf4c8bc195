/*
 * Finds the name and reward of a gift on the wheel, and sets its amount. One table serves the
 * lookups in both directions: a GiftType is the index of its row, and a name is searched row by
 * row. Amounts come from GiftUtil, except for spins.
 */
#include "wheel/SpinGifInfo.h"

#include "rewards/GiftUtil.h"

namespace veloria {

namespace {

struct Kind {
  const char* name;
  GiftRewardType reward;
};
// In the order of GiftType.
constexpr Kind kinds[] = {{"None", GiftRewardType::none},
                          {"SmallGold", GiftRewardType::coin},
                          {"MediumGold", GiftRewardType::coin},
                          {"LargeGold", GiftRewardType::coin},
                          {"Avatar", GiftRewardType::avatar},
                          {"Lucky", GiftRewardType::lucky},
                          {"BackCard", GiftRewardType::back_card},
                          {"Spin", GiftRewardType::NormalSpin},
                          {"Xp", GiftRewardType::xp},
                          {"Ticket", GiftRewardType::ticket},
                          {"Vip", GiftRewardType::vipm},
                          {"VipPlus", GiftRewardType::vip},
                          {"DonateTicket", GiftRewardType::ticket_donate},
                          {"StickerPack", GiftRewardType::sticker_pack},
                          {"FrontCard", GiftRewardType::front_card},
                          {"UnoFrontCard", GiftRewardType::uno_front_card},
                          {"FourStoneFrontCard", GiftRewardType::fourstones_front_card},
                          {"Dice", GiftRewardType::dice}};

// There is no range check, so each GiftType needs its row, at the place of its value.
const Kind& KindOf(GiftType type) { return kinds[static_cast<std::size_t>(type)]; }

}  // namespace

const char* SpinUtil::NameOf(GiftType type) { return KindOf(type).name; }

// Names must match exactly, capitals included: "Xp" gives row 8, while "xp" gives None, as does
// any unknown name.
GiftType SpinUtil::FindType(const std::string& name) {
  for (std::size_t i = 0; i < std::size(kinds); ++i) {
    if (name == kinds[i].name) return static_cast<GiftType>(i);
  }
  return GiftType::None;
}

// The reward carries its amount as text: 250 becomes "250".
GiftPanelReward SpinUtil::RewardOf(GiftType type, int amount) { return {KindOf(type).reward, std::to_string(amount)}; }

// Overwrites the gift's amount. A spin always counts as 1, whatever the bounds; dice are drawn
// between the two amounts without using the multiplier.
void SpinUtil::UpdateSpinGiftAmountValue(SpinGifInfo& gift, int firstAmount, int lastAmount, int roundingMultiplier) {
  if (gift.giftType == GiftType::Spin) {
    gift.giftAmount = 1;
    return;
  }
  if (gift.giftType == GiftType::Dice) {
    gift.giftAmount = GiftUtil::DrawThing(GiftRewardType::dice, firstAmount, lastAmount);
    return;
  }
  // The daily gifts' function works on its own type, so the present amount goes in with the
  // reward's kind, and the result is copied back.
  DailyRewardItem drawn{KindOf(gift.giftType).reward, gift.giftAmount};
  GiftUtil::UpdateDailyGiftAmountValue(drawn, firstAmount, lastAmount, roundingMultiplier);
  gift.giftAmount = drawn.dailyValue;
}

}  // namespace veloria
