#include "rewards/GiftUtil.h"

#include "engine/World.h"
#include "services/packs/AssetBundleManager.h"
#include "text/StringExtensionsUtil.h"

namespace veloria {

namespace {

int Draw(int first, int last) { return last > first ? World::Get().random.Range(first, last) : first; }

// One draw for each thing of the catalogue, until one is not that thing owned already.
template <typename Item>
int DrawItem(const std::vector<Item>& catalogue, bool Item::*owned, int first, int last) {
  for (const Item& item : catalogue) {
    const int id = Draw(first, last);
    if (item.*owned && item.id == id) continue;
    if (id != -1) return id;
    break;
  }
  return Draw(first, last);
}

}  // namespace

void GiftUtil::UpdateDailyGiftAmountValue(DailyRewardItem& item, int firstAmount, int lastAmount,
                                          int roundingMultiplier) {
  const Catalogues& all = Catalogues::Get();
  const auto draw = [&](const std::vector<CardInfo>& cards) {
    return DrawItem(cards, &CardInfo::buyed, firstAmount, lastAmount);
  };
  switch (item.giftRewardType) {
    using enum GiftRewardType;
    case coin:
    case ticket:
    case ticket_donate:
    case lucky:
    case xp:
      item.dailyValue =
          NumberExtensionsUtil::GetRandomRoundedByMultiplier(firstAmount, lastAmount, std::max(roundingMultiplier, 1));
      return;
    case vip:
    case vipm:
      item.dailyValue = Draw(firstAmount, lastAmount);
      return;
    case avatar:
      item.dailyValue = DrawItem(all.avatarInfo, &AvatarInfo::buyed, firstAmount, lastAmount);
      return;
    case back_card:
      item.dailyValue = draw(all.cardInfo);
      return;
    case front_card:
      item.dailyValue = draw(all.frontCardInfo);
      return;
    case uno_front_card:
      item.dailyValue = draw(all.unoCardInfo);
      return;
    case fourstones_front_card:
      item.dailyValue = draw(all.fourStonesCardInfo);
      return;
    case sticker_pack:
      item.dailyValue = DrawItem(all.stickerPacks, &AssetBundlePack::StickerPack::bought, firstAmount, lastAmount);
      return;
    default:
      return;
  }
}

}  // namespace veloria
