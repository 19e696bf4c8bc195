/*
 * Decides what a tap on a cosmetic item leads to: using it, paying for it or watching an advert.
 * Choose looks the item up and hands it to Buy or WatchFilm, and both end in Give. Their callbacks
 * can run later, so they look the item up again instead of relying on what was true at the tap.
 * The functions for surprise boxes stand apart: they pick an id and store it, but give nothing.
 */
#include "shop/cosmetics/CosmeticCounter.h"

#include "ads/AdsManager.h"
#include "base/Numbers.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "games/progression/Deeds.h"
#include "player/economy/VipManager.h"
#include "shop/checkout/Checkout.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

// Whether the player has the VIP+ membership if this item requires it. If they don't, a message tells them so.
bool CheckMembership(const Cosmetic& item) {
  if (!item.vip || VipManager::VIP()) return true;
  Tell({.fa = "برای خرید این مورد نیاز به اشتراک VIP+ دارید", .en = "You don't have a VIP+ membership"});
  return false;
}

// The common end of both ways to an item. Grant comes first, because the message says that the
// item is already in use.
void Give(const CosmeticKind& kind, int id) {
  kind.Grant(id);
  PlaySound(AudioManager::instance->buyItem);
  UIManager::instance->OpenErrorPanel(
      {.fa = "مال شما شد و از همین حالا انتخاب شده است", .en = "It's yours, and already in use"}, "toast-low");
}

// Chooses one of the ids in `left` at random as the content of a surprise box, and stores it under `key`. Returns false
// if the list is empty.
bool Draw(const std::vector<int>& left, const char* key) {
  // Must come before the draw, since an empty list has no index to choose. An id stored by an
  // earlier draw then stays under the key.
  if (left.empty()) return false;
  Preferences::SetInt(key, left[static_cast<std::size_t>(World::Get().random.Range(0, static_cast<int>(left.size())))]);
  return true;
}

}  // namespace

void CosmeticCounter::Choose(ShopItemType itemType, int id) {
  const CosmeticKind& kind = CosmeticKind::Of(itemType);
  const std::optional<Cosmetic> item = kind.Find(id);
  if (!item) return;
  // Ownership is checked before membership, so a player whose VIP+ has ended can still use a VIP
  // item that they own.
  if (item->bought) {
    PlaySound(AudioManager::instance->selectItem);
    return kind.Select(id);
  }
  // Both must be asked: the shelves set `video` only in their own copy of an item, so the item
  // found here doesn't show that it is in the row for adverts.
  const bool isForFilms = item->video || shelves_.FindForFilms(itemType, id);
  // Kinds with `asksFirst` put their question first, and their membership is checked after the
  // player has agreed.
  if (!kind.asksFirst && !CheckMembership(*item)) return;
  if (!isForFilms) return Buy(kind, *item);
  if (!kind.asksFirst) return WatchFilm(kind, id);
  const Goods goods{kind.title, item->sprites.back()};
  // The item is captured by value because the answer comes after this function has returned. The
  // counter itself must still exist then.
  PopupManager::AskToBuy(goods, kind.question, [this, &kind, item, id] {
    if (CheckMembership(*item)) WatchFilm(kind, id);
  });
}

void CosmeticCounter::Buy(const CosmeticKind& kind, const Cosmetic& asked) {
  const auto find = [&kind, id = asked.id, isAsked = false]() mutable -> std::optional<Sale> {
    const std::optional<Cosmetic> item = kind.Find(id);
    if (!item || item->bought) return std::nullopt;
    // `exchange` returns the old value, so the first call of `find` skips the membership check and
    // every later one makes it. This is why the lambda is mutable and keeps `isAsked` between
    // calls.
    if (std::exchange(isAsked, true) && !CheckMembership(*item)) return std::nullopt;
    // The price goes to one currency only: a price of 3 with `ticketFee` becomes 0 coins and 3
    // tickets, and without it 3 coins and 0 tickets.
    return Sale{.title = kind.title,
                .picture = item->sprites.back(),
                .coins = item->ticketFee ? 0 : item->price,
                .tickets = item->ticketFee ? item->price : 0,
                .sink = kind.sink + std::to_string(id),
                .isWorn = true,
                .question = kind.question};
  };
  Checkout::Sell(find, [&kind, id = asked.id] {
    // Only purchases count towards challenges; items got for adverts don't pass here. Kinds
    // without a deed, such as Shelem cards, are skipped.
    if (kind.deed) Deeds::Count(kind.deed);
    Give(kind, id);
    return true;
  });
}

void CosmeticCounter::WatchFilm(const CosmeticKind& kind, int id) {
  const CosmeticShelves::FreeItem* offer = shelves_.FindForFilms(kind.itemType, id);
  AdRequestInfo request{.ItemId = kind.placement};
  // Only an item in the special row is tied to the ad networks of its offer; other requests leave
  // the providers unset.
  if (offer && offer->item.adCount >= 1) request.ProviderTypes = shelves_.Providers(kind.itemType);
  const auto unlock = [this, &kind, id] {
    const Preferences::Hold hold;
    // Searches again rather than using `offer`, since the row may have been drawn anew during the
    // advert and that pointer would be invalid.
    if (CosmeticShelves::FreeItem* seen = shelves_.FindForFilms(kind.itemType, id)) {
      shelves_.CountFilm(*seen);
      // With an `adCount` of 3, the first two adverts only raise the count and announce the
      // change, and the third gives the item. An item that isn't in the row is given after one
      // advert.
      if (seen->adWatchCount < seen->item.adCount) return CosmeticShelves::changed.Invoke();
    }
    Give(kind, id);
  };
  AdsManager::RequestVideoAd(request, unlock, AdsManager::TellOfNoReward);
}

// The upper end is excluded: "5-20" means the ids 5 to 19. A single number such as "7" is read as
// both ends, and `lower + 1` then makes the range hold just id 7. If the last number comes out
// negative, the range ends before 100.
std::vector<int> CosmeticCounter::AvatarsLeft(const std::string& avatarRange) {
  const int last = IntegerOrNone(avatarRange.substr(avatarRange.rfind('-') + 1));
  const int lower = std::max(IntegerOrNone(avatarRange.substr(0, avatarRange.find('-'))), 0);
  const int upper = last < 0 ? 100 : std::max(last, lower + 1);
  std::vector<int> left;
  for (const Cosmetic& avatar : CosmeticKind::Of(ShopItemType::Avatar).Items()) {
    if (!avatar.bought && avatar.id >= lower && avatar.id < upper) left.push_back(avatar.id);
  }
  return left;
}

std::vector<int> CosmeticCounter::BacksLeft(const std::string& type) {
  std::vector<int> left;
  for (const Cosmetic& back : CosmeticKind::Of(ShopItemType::BackCard).Items()) {
    // Any type other than these two names admits card backs of every rarity.
    const bool isOfType = type == "Legendary" ? back.type == ShopItemRarity::Legendary
                          : type == "Rar"     ? back.type == ShopItemRarity::Rar
                                              : true;
    if (isOfType && !back.bought && !back.unique && !back.vip) left.push_back(back.id);
  }
  return left;
}

bool CosmeticCounter::RandomAvatar(const std::string& avatarRange) {
  return Draw(AvatarsLeft(avatarRange), "bought_avatar");
}

bool CosmeticCounter::RandomCard(const std::string& type) { return Draw(BacksLeft(type), "bought_back"); }

}  // namespace veloria
