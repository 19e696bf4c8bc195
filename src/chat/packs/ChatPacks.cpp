/*
 * Handles owning, buying and counting the use of chat packs, with the preference keys and texts
 * that a subclass passes in its Kind. Buy lets the checkout run the sale and ends in
 * SaveBoughtItem, which records the pack, lets the subclass react and then informs the listeners.
 * Uses are counted per item, and the counts are turned into a pack of favourites on request.
 */
#include "chat/packs/ChatPacks.h"

#include "base/FindBy.h"
#include "base/Json.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/VerificationManager.h"
#include "shop/checkout/Checkout.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

constexpr const char* owned = "shop_info";

}  // namespace

// --- Owning ---

bool ChatPacks::IsBought(int packId) const {
  const Json record = Preferences::GetRecord(owned);
  const Json* ids = record.Find(kind_.ownedKey);
  return ids && ids->IsList() && std::ranges::find(ids->Entries(), Json(packId)) != ids->Entries().end();
}

// May be called again for a pack that is already owned: the id isn't added twice, but OnBought and
// `changed` still run. They come after saving, and OnBought comes first, so that listeners who
// read the packs again see the new owner state.
void ChatPacks::SaveBoughtItem(int packId) {
  PlaySound(AudioManager::instance->buyItem);
  if (!IsBought(packId)) {
    Json record = Preferences::GetRecord(owned);
    Json& ids = record.FindOrAdd(kind_.ownedKey);
    if (!ids.IsList()) ids = Json::List();
    ids.Add(packId);
    PlayerData::Save(owned, record.Write());
    ProfileUpload::SaveOnline();
  }
  OnBought(packId);
  changed.Invoke(packId);
}

// --- Buying ---

bool ChatPacks::CheckBadge(const ChatPack& pack) const {
  const VerificationType own = VerificationManager::GetVerificationType();
  const VerificationType needed = pack.verificationType;
  if (needed == VerificationType::None || own == needed) return true;
  // Any badge is enough for a blue pack, while gold and green packs need exactly their own badge.
  if (needed == VerificationType::Blue && own != VerificationType::None) return true;
  const Words badges[] = {{}, {.fa = "آبی", .en = "blue"}, {.fa = "طلایی", .en = "gold"}, {.fa = "سبز", .en = "green"}};
  const Words& badge = badges[static_cast<std::size_t>(needed)];
  Tell({.fa = kind_.badge.fa + " به تیک " + badge.fa + " نیاز دارید",
        .en = "You need " + badge.en + " verification to buy " + kind_.badge.en});
  return false;
}

void ChatPacks::Buy(const ChatPack& pack) {
  const auto find = [this, pack]() -> std::optional<Sale> {
    const bool isSold = pack.isForSale && pack.payment != PackPayment::None;
    // CheckBadge comes last because it shows a message, which would be out of place for a pack
    // that is owned or not sold.
    if (!isSold || IsBought(pack.id) || !CheckBadge(pack)) return std::nullopt;
    const bool hasPicture = !pack.items.empty() && pack.items.front().sprite;
    return Sale{.title = pack.name,
                .picture = hasPicture ? pack.items.front().sprite : Picture::Named("icons/chat"),
                .coins = pack.payment == PackPayment::Coin ? pack.price : 0,
                .tickets = pack.payment == PackPayment::Ticket ? pack.price : 0,
                .sink = kind_.sink + std::to_string(pack.id)};
  };
  Checkout::Sell(find, [this, id = pack.id] {
    SaveBoughtItem(id);
    return true;
  });
}

// --- What is used most ---

void ChatPacks::AddToFavorite(const ChatPackItem& item) {
  Json uses = Preferences::GetRecord(kind_.favoritesKey);
  // Pack 7 and item 3 give the key "7_3", which GetFavoritePack takes apart again.
  const std::string key = std::to_string(item.packId) + "_" + std::to_string(item.id);
  uses.Set(key, uses.GetOr(key, 0) + 1);
  Preferences::SetString(kind_.favoritesKey, uses.Write());
}

// Returns a copy, because Packs() builds a temporary list and a pointer into it would dangle.
std::optional<ChatPackItem> ChatPacks::FindItem(int packId, int itemId) {
  for (const ChatPack& pack : Packs()) {
    if (pack.id != packId) continue;
    if (const ChatPackItem* item = FindBy(pack.items, &ChatPackItem::id, itemId)) return *item;
  }
  return {};
}

ChatPack ChatPacks::GetFavoritePack() {
  constexpr std::size_t most = 20;
  const Json uses = Preferences::GetRecord(kind_.favoritesKey);
  std::vector<std::pair<int, std::string>> keys;
  for (const auto& [key, count] : uses.Members()) keys.emplace_back(uses.GetOr(key, 0), key);
  // Sorts by falling count. Items with equal counts keep their order in the record.
  std::ranges::stable_sort(keys, std::greater(), [](const auto& entry) { return entry.first; });

  ChatPack favorites{.isBought = true};
  for (const auto& [count, key] : keys) {
    // The limit counts the items found, so keys that are malformed or name an item that FindItem
    // doesn't know take up no place.
    if (favorites.items.size() == most) break;
    int packId = -1, itemId = -1;
    if (std::sscanf(key.c_str(), "%d_%d", &packId, &itemId) != 2) continue;
    if (const auto item = FindItem(packId, itemId)) favorites.items.push_back(*item);
  }
  return favorites;
}

}  // namespace veloria
