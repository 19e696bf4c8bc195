/*
 * Translates the wheel's kinds of prizes into the game's general kinds of rewards, so that the
 * wheel can share the helpers in GiftUtil. SpinManager finds a kind by its name while it reads the
 * tables, and has an amount drawn if the settings give a range. Later the same conversion serves
 * to check ownership and to show or give the prize. Nothing is stored here except the constant
 * table.
 */
#include "rewards/wheel/SpinGifInfo.h"

#include "rewards/GiftUtil.h"

namespace veloria {

namespace {

// The kind of reward that the player gets for each kind of prize on the wheel, in the order of GiftType.
constexpr GiftRewardType rewards[] = {GiftRewardType::none,
                                      GiftRewardType::coin,
                                      GiftRewardType::coin,
                                      GiftRewardType::coin,
                                      GiftRewardType::avatar,
                                      GiftRewardType::lucky,
                                      GiftRewardType::back_card,
                                      GiftRewardType::NormalSpin,
                                      GiftRewardType::xp,
                                      GiftRewardType::ticket,
                                      GiftRewardType::vipm,
                                      GiftRewardType::vip,
                                      GiftRewardType::ticket_donate,
                                      GiftRewardType::sticker_pack,
                                      GiftRewardType::front_card,
                                      GiftRewardType::uno_front_card,
                                      GiftRewardType::fourstones_front_card,
                                      GiftRewardType::dice};

// The index isn't checked, so each new GiftType needs an entry at its own position in the table.
GiftRewardType RewardTypeOf(GiftType type) { return rewards[static_cast<std::size_t>(type)]; }

}  // namespace

// The table's length also limits this search: a kind without an entry is never found by name.
GiftType SpinUtil::FindType(const std::string& name) {
  for (std::size_t i = 0; i < std::size(rewards); ++i) {
    if (name == NameOf(static_cast<GiftType>(i))) return static_cast<GiftType>(i);
  }
  return GiftType::None;
}

GiftPanelReward SpinUtil::RewardOf(GiftType type, int amount) { return {RewardTypeOf(type), std::to_string(amount)}; }

bool SpinUtil::IsOwned(const SpinGifInfo& gift) {
  return GiftUtil::IsOwned(RewardTypeOf(gift.giftType), gift.giftAmount);
}

void SpinUtil::UpdateSpinGiftAmountValue(SpinGifInfo& gift, int firstAmount, int lastAmount, int roundingMultiplier) {
  // A free spin is always a single one, whatever the range says.
  if (gift.giftType == GiftType::Spin) {
    gift.giftAmount = 1;
    return;
  }
  // Here the range holds ids and not amounts, so the rounding is left out.
  if (gift.giftType == GiftType::Dice) {
    gift.giftAmount = GiftUtil::DrawThing(GiftRewardType::dice, firstAmount, lastAmount);
    return;
  }
  DailyRewardItem drawn{RewardTypeOf(gift.giftType), gift.giftAmount};
  GiftUtil::UpdateDailyGiftAmountValue(drawn, firstAmount, lastAmount, roundingMultiplier);
  gift.giftAmount = drawn.dailyValue;
}

}  // namespace veloria
