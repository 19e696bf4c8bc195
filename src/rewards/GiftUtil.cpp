#include "rewards/GiftUtil.h"

#include "engine/World.h"
#include "engine/text/StringExtensionsUtil.h"
#include "player/cosmetics/ShopInfo.h"
#include "rewards/HonorChamberManager.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

namespace {

int Draw(int first, int last) { return last > first ? World::Get().random.Range(first, last) : first; }

struct Thing {
  int id;
  bool isOwned;
};

template <typename Items, typename Id, typename Owned>
std::vector<Thing> Things(const Items& catalogue, Id id, Owned owned) {
  std::vector<Thing> things;
  for (const auto& item : catalogue) things.push_back({item.*id, item.*owned});
  return things;
}

// Lists all things that can be given as gifts of one kind, such as all avatars. The list is empty for kinds that are
// amounts, such as coins.
std::vector<Thing> CatalogueOf(GiftRewardType type) {
  Catalogues& all = Catalogues::Get();
  switch (type) {
    using enum GiftRewardType;
    case avatar:
      return Things(all.avatars, &CosmeticInfo::id, &CosmeticInfo::bought);
    case back_card:
    case front_card:
    case uno_front_card:
    case fourstones_front_card:
      return Things(all.Cards(*CardSetOf(type)), &CosmeticInfo::id, &CosmeticInfo::bought);
    case sticker_pack:
      return Things(all.stickerPacks, &AssetBundlePack::StickerPack::id, &AssetBundlePack::StickerPack::bought);
    case border:
      return Things(ShopInfo::instance->borderInfos, &BorderInfo::index, &BorderInfo::bought);
    case dice: {
      std::vector<Thing> things;
      for (const auto& one : all.DicesData) {
        const std::vector<int>& owned = ShopInfo::instance->purchaseDicesIds;
        things.push_back({one.id, std::ranges::find(owned, one.id) != owned.end()});
      }
      return things;
    }
    case chamber_cup: {
      std::vector<Thing> things;
      for (const auto& cup : HonorChamberManager::GetCurrentClientCups()) things.push_back({cup.id, true});
      return things;
    }
    default:
      return {};
  }
}

}  // namespace

void GiftUtil::UpdateDailyGiftAmountValue(DailyRewardItem& item, int firstAmount, int lastAmount,
                                          int roundingMultiplier) {
  lastAmount = std::max(firstAmount, lastAmount);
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
    case back_card:
    case front_card:
    case uno_front_card:
    case fourstones_front_card:
    case sticker_pack:
      item.dailyValue = DrawThing(item.giftRewardType, firstAmount, lastAmount);
      return;
    default:
      return;
  }
}

// Draws the id of a gift of this kind, such as an avatar, at random. A gift that the player already owns is usually
// drawn again, but not always, because each draw is compared with only one gift of the catalogue.
int GiftUtil::DrawThing(GiftRewardType type, int firstId, int lastId) {
  for (const Thing& thing : CatalogueOf(type)) {
    const int id = Draw(firstId, lastId);
    if (thing.isOwned && thing.id == id) continue;
    if (id != -1) return id;
    break;
  }
  return Draw(firstId, lastId);
}

bool GiftUtil::IsOwned(GiftRewardType type, int id) {
  return std::ranges::any_of(CatalogueOf(type), [&](const Thing& thing) { return thing.id == id && thing.isOwned; });
}

}  // namespace veloria
