/*
 * Chooses the items that the shop shows for a day: a random section for sale of each kind, and a
 * row of items for adverts. Init fills `shown_` first and `free_` after it, because the row leaves
 * out what is already for sale. Both choices are stored in Preferences with the time of the draw,
 * so a restart within the day brings back the same items. After a purchase or a gift, DropOwned
 * removes the item from memory and from the stored choice. `changed` tells listeners that the
 * shelves are different.
 */
#include "shop/cosmetics/CosmeticShelves.h"

#include <algorithm>

#include "base/FindBy.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "player/economy/ServerClock.h"
#include "services/settings/Configuration.h"

namespace veloria {

namespace {

using models::ShopFreeData;
using models::ShopFreeItemData;
using models::ShopItem;
using models::ShopItemList;

// One stored list holds the sections of all kinds, while each offer for adverts has a key of its
// own (FreeKey).
constexpr const char* itemsKey = "shop_items";
// In seconds, like the result of AgeOf.
constexpr double day = 24 * 3600;

models::DateTime Now() {
  return models::DateTime::FromUnixMilliseconds(static_cast<std::int64_t>(Configuration::ServerTime().Milliseconds()));
}

// The stored time is in milliseconds and is converted to seconds: 1500 becomes 1.5. Dividing as a
// double keeps the fraction.
double AgeOf(const models::DateTime& time) {
  return ServerClock::AgeOf(DateTime::FromUnixSeconds(static_cast<double>(time.UnixMilliseconds()) / 1000));
}

// --- What is stored of today's things; what can't be read is drawn anew ---

ShopItemList StoredItems() {
  ShopItemList stored;
  log::Guard("TryGetShopItemData Err", [&] {
    stored = models::FromJson<ShopItemList>(Preferences::GetString(itemsKey, "{}")).value_or(ShopItemList());
  });
  return stored;
}

// Reads the whole list, puts in this one section and writes everything back, so that the sections
// of the other kinds are kept.
void Store(ShopItem item) {
  ShopItemList stored = StoredItems();
  stored.Set(std::move(item));
  Preferences::SetString(itemsKey, models::ToString(stored));
}

// Needs a kind that has a `freeType`, because it is dereferenced here. Init only draws offers for
// such kinds, so everything in `free_` meets this.
std::string FreeKey(const CosmeticKind& kind) { return "free_shop_package_" + std::string(NameOf(*kind.freeType)); }

// Returns nothing both when no offer is stored and when the text can't be read; either way
// DrawFreeItems draws a new one.
std::optional<ShopFreeData> StoredFreeItems(const CosmeticKind& kind) {
  const std::string text = Preferences::GetString(FreeKey(kind));
  std::optional<ShopFreeData> stored;
  if (!text.empty()) log::Guard("Free items", [&] { stored = models::FromJson<ShopFreeData>(text); });
  return stored;
}

// The key under which the device stores how many adverts the player has watched to get this item.
std::string FilmsKey(const CosmeticKind& kind, int id) {
  return "free_shop_films_" + std::string(NameOf(*kind.freeType)) + "_" + std::to_string(id);
}

// The settings of the offer in which players get items of this kind for watching adverts, or null if there is no such
// offer now.
const Challenge::Step* FreeSettings(const CosmeticKind& kind) {
  const Challenge* record = Challenge::Find(Configuration::GameData(), "free_shop_packages");
  const Challenge::Step* step = record ? record->FindStep(kind.freeStep) : nullptr;
  // Starts at 1, so an offer whose settings don't mention "enable" counts as enabled.
  int isEnabled = 1;
  if (ChallengeStepUtil::TryGetWinConditionItemIntValue(step, "enable", isEnabled) && isEnabled != 1) return nullptr;
  return step;
}

// Avatars that can be had for an advert aren't put up for sale, but cards and dice with `video`
// are. VIP items pass too; the counter checks membership when the player wants one.
bool CanBeSold(const Cosmetic& item) {
  const bool isFree = item.video && item.kind == ShopItemType::Avatar;
  return !item.bought && !item.unique && !isFree;
}

}  // namespace

// Accepts exactly one hyphen: "5-20" gives 5 and 20, while "7" and "1-2-3" give nothing.
std::optional<CosmeticShelves::Range> CosmeticShelves::ReadRangeData(const std::string& text) {
  const std::size_t line = text.find('-');
  if (line == text.npos || text.find('-', line + 1) != text.npos) return std::nullopt;
  return Range{IntegerOrNone(text.substr(0, line)), IntegerOrNone(text.substr(line + 1))};
}

void CosmeticShelves::Init() {
  // DrawFreeItems only appends, so without this a second Init would list the items twice.
  free_.clear();
  // All sections must be drawn before the first offer, since NewFreeItems reads `shown_` for its
  // kind.
  for (const CosmeticKind& kind : CosmeticKind::All()) DrawSection(kind);
  for (const CosmeticKind& kind : CosmeticKind::All()) {
    // One row of the shop has items that players get for watching adverts. It shows avatars and only one other kind of
    // items, so once there is such a kind, further kinds are left out.
    const bool isFull =
        std::ranges::any_of(free_, [](const FreeItem& free) { return free.item.kind != ShopItemType::Avatar; });
    // Only items really added make the row full. If the player owns every card back in the offer,
    // for example, the Hokm cards get their turn.
    if (kind.freeType && !isFull) log::Guard(kind.freeStep, [&] { DrawFreeItems(kind); });
  }
  changed.Invoke();
}

// One section older than a day is enough to run Init, which still keeps the sections that are
// younger. If nothing is stored, nothing happens.
void CosmeticShelves::Renew() {
  const ShopItemList stored = StoredItems();
  if (std::ranges::any_of(stored.shopItems, [](const ShopItem& item) { return AgeOf(item.saveTime) > day; })) Init();
}

void CosmeticShelves::DrawSection(const CosmeticKind& kind) {
  // Creates the entry for this kind if it is missing; NewFreeItems later relies on its presence.
  std::vector<int>& shown = shown_[kind.itemType];
  const ShopItemList stored = StoredItems();
  const ShopItem* today = FindBy(stored.shopItems, &ShopItem::itemType, kind.itemType);
  if (today && AgeOf(today->saveTime) <= day) {
    shown.assign(today->indexes.begin(), today->indexes.end());
    return;
  }
  shown.clear();
  for (const Cosmetic& item : kind.Items()) {
    if (CanBeSold(item)) shown.push_back(item.id);
  }
  // Shuffling and then cutting gives a random choice without duplicates: of 20 avatars, 3 remain.
  // If there are fewer than `drawn`, all of them are shown.
  World::Get().random.Shuffle(shown);
  if (shown.size() > static_cast<std::size_t>(kind.drawn)) shown.resize(static_cast<std::size_t>(kind.drawn));
  ShopItem drawn{.itemType = kind.itemType, .saveTime = Now()};
  drawn.indexes.assign(shown.begin(), shown.end());
  // Stored even if the section is empty, so an empty section also stays as it is for a day.
  Store(std::move(drawn));
}

// Needs DrawSection to have run for this kind, since `at` throws if the entry is missing. Up to
// three id ranges are joined, and without a readable one no item qualifies.
std::vector<Cosmetic> CosmeticShelves::NewFreeItems(const CosmeticKind& kind, const Challenge::Step& settings) const {
  std::vector<Range> ranges;
  for (const char* key : {"range", "range_2", "range_3"}) {
    std::string text;
    if (!ChallengeStepUtil::TryGetWinConditionItemValue(&settings, key, text)) continue;
    if (const auto range = ReadRangeData(text)) ranges.push_back(*range);
  }
  std::vector<Cosmetic> items;
  const std::vector<int>& sold = shown_.at(kind.itemType);
  for (Cosmetic& item : kind.Items()) {
    // Both ends belong to the range, so "5-20" includes the item with id 20.
    const bool isInRange = std::ranges::any_of(
        ranges, [&](const Range& range) { return item.id >= range.StartIndex && item.id <= range.EndIndex; });
    const bool isCard = kind.cards.has_value();
    // Leaves out what an offer couldn't add anything to or shouldn't give away: items that are
    // owned, need VIP+ or are already for sale today, cards that can be had for an advert anyway,
    // and unique card backs. Avatars with `video` may be in the offer.
    const bool isOut = item.bought || item.vip || (isCard && item.video) ||
                       (kind.itemType == ShopItemType::BackCard && item.unique) ||
                       std::ranges::count(sold, item.id) > 0;
    if (isInRange && !isOut) items.push_back(std::move(item));
  }
  World::Get().random.Shuffle(items);
  // A negative amount is raised to 0 before the conversion, because as an unsigned number it would
  // become huge and cut nothing.
  const auto amount = static_cast<std::size_t>(std::max(settings.Number("amount"), 0));
  if (items.size() > amount) items.resize(amount);
  return items;
}

void CosmeticShelves::DrawFreeItems(const CosmeticKind& kind) {
  const Challenge::Step* settings = FreeSettings(kind);
  if (!settings) return;
  std::string networks;
  ChallengeStepUtil::TryGetWinConditionItemValue(settings, "ad_provider", networks);
  // The networks come from the present settings even when the items come from a stored offer.
  providers_[kind.itemType] = AdsUtil::GetAdsProviderList(networks);
  const int adCount = settings->Number("ad_count", -1);
  // -1 stands for a missing number, so an offer without networks, "ad_count" or "amount" isn't
  // shown at all.
  if (providers_[kind.itemType].empty() || adCount < 0 || settings->Number("amount", -1) < 0) return;

  std::optional<ShopFreeData> offer = StoredFreeItems(kind);
  if (!offer || AgeOf(offer->saveTime) >= day) {
    offer = ShopFreeData{.saveTime = Now()};
    offer->itemData.assign(0, {});
    for (const Cosmetic& item : NewFreeItems(kind, *settings)) {
      // The number of adverts is stored with the item, so a change in the settings affects only
      // the next draw and not an offer that players have already begun.
      offer->itemData.push_back({item.id, adCount});
      // Forgets how many adverts the player watched for this item in an earlier offer.
      Preferences::Delete(FilmsKey(kind, item.id));
    }
    // If the shop has found no items that players can get for watching adverts, this isn't stored, so that it looks for
    // some again at its next start: a new content pack may bring a suitable item.
    if (offer->itemData.empty()) return;
    Preferences::SetString(FreeKey(kind), models::ToString(*offer));
  }
  for (const ShopFreeItemData& free : offer->itemData) {
    std::optional<Cosmetic> item = kind.Find(free.id);
    // A stored item can have been bought since the draw, or be absent from the present catalogue.
    if (!item || item->bought) continue;
    item->video = true;
    item->adCount = free.adCount;
    // Takes up the stored count, so a player who has watched 2 of 3 adverts needs just one more
    // after a restart.
    free_.push_back({*item, Preferences::GetInt(FilmsKey(kind, free.id))});
  }
}

// Only ids are kept, and the items are looked up at each call, so price and ownership are current.
// Ids that aren't in the catalogue are skipped, and before the first draw the result is empty.
std::vector<Cosmetic> CosmeticShelves::ForSale(ShopItemType kind) const {
  std::vector<Cosmetic> items;
  const auto shown = shown_.find(kind);
  if (shown == shown_.end()) return items;
  for (const int id : shown->second) {
    if (const auto item = CosmeticKind::Of(kind).Find(id)) items.push_back(*item);
  }
  return items;
}

// Counts by the same rule as the daily draw, so unique items and avatars for adverts aren't
// included even if the player lacks them.
std::size_t CosmeticShelves::CountMissing(const CosmeticKind& kind) {
  return static_cast<std::size_t>(std::ranges::count_if(kind.Items(), CanBeSold));
}

// The pointer leads into `free_` and is valid only until that list changes, so don't keep it
// across Init or DropOwned.
CosmeticShelves::FreeItem* CosmeticShelves::FindForFilms(ShopItemType kind, int id) {
  const auto found =
      std::ranges::find_if(free_, [&](const FreeItem& free) { return free.item.kind == kind && free.item.id == id; });
  return found == free_.end() ? nullptr : &*found;
}

void CosmeticShelves::CountFilm(FreeItem& free) {
  // The count is raised before it is stored, so memory and device agree: after the second advert
  // both hold 2.
  Preferences::SetInt(FilmsKey(CosmeticKind::Of(free.item.kind), free.item.id), ++free.adWatchCount);
}

void CosmeticShelves::DropOwned() {
  bool isChanged = false;
  for (const CosmeticKind& kind : CosmeticKind::All()) {
    std::vector<int>& shown = shown_[kind.itemType];
    // Erases and asks in one step; if nothing was removed, the stored section needs no rewriting.
    if (std::erase_if(shown, [&](int id) { return kind.IsOwned(id); }) == 0) continue;
    isChanged = true;
    const ShopItemList stored = StoredItems();
    if (const ShopItem* today = FindBy(stored.shopItems, &ShopItem::itemType, kind.itemType)) {
      // The copy keeps the old save time, so the section still expires when it would have. The gap
      // isn't filled before then.
      ShopItem left = *today;
      left.indexes.assign(shown.begin(), shown.end());
      Store(std::move(left));
    }
  }
  // `|=` always evaluates its right side. With `||`, the row would be left uncleaned whenever a
  // section had already changed.
  isChanged |=
      std::erase_if(free_, [](const FreeItem& free) {
        const CosmeticKind& kind = CosmeticKind::Of(free.item.kind);
        if (!kind.IsOwned(free.item.id)) return false;
        // Removes the item from the stored offer too. An offer emptied in this way stays stored,
        // so no new one is drawn until its day is over.
        if (std::optional<ShopFreeData> offer = StoredFreeItems(kind)) {
          std::erase_if(offer->itemData, [&](const ShopFreeItemData& item) { return item.id == free.item.id; });
          Preferences::SetString(FreeKey(kind), models::ToString(*offer));
        }
        return true;
      }) > 0;
  // Comes after both lists are up to date, and only once however many items were dropped.
  if (isChanged) changed.Invoke();
}

}  // namespace veloria
