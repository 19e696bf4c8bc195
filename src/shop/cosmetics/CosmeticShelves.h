#pragma once

#include <map>
#include <string>
#include <vector>

#include "ads/sdk/AdProviderType.h"
#include "engine/ui/Event.h"
#include "services/settings/Challenge.h"
#include "shop/cosmetics/Cosmetic.h"

namespace veloria {

// Chooses which avatars, cards and dice the shop shows today: a few of each kind that the player doesn't own, and some
// that the player gets for watching adverts. An item disappears from the shop as soon as the player owns it.
class CosmeticShelves {
 public:
  struct FreeItem {
    Cosmetic item;
    int adWatchCount = 0;  // how many adverts the player has watched to get this item
  };

  // Raised when the shop shows other cosmetic items than before.
  static inline Event<> changed;

  // Loads the items that were chosen for today. On a new day, chooses others.
  void Init();
  // Chooses new items when the shop has shown the present ones for a day, even if the game stays open.
  void Renew();
  // The cosmetics of a kind that are for sale, in the order in which the shop shows them.
  std::vector<Cosmetic> ForSale(ShopItemType kind) const;
  // The number of items of this kind that the player doesn't own yet. The shop sells a few of them each day.
  static std::size_t CountMissing(const CosmeticKind& kind);
  // The items that players get for watching adverts: avatars and one other kind, which is the first of card backs,
  // decks and dice that has any.
  std::vector<FreeItem>& ForFilms() { return free_; }
  FreeItem* FindForFilms(ShopItemType kind, int id);
  // Counts one more advert that the player has watched for a cosmetic. The count is kept until the day's offer ends.
  void CountFilm(FreeItem& free);
  // The ad networks that may show the adverts for this kind of cosmetics.
  const std::vector<AdProviderType>& Providers(ShopItemType kind) { return providers_[kind]; }
  // Removes the cosmetics that the player owns from the shop.
  void DropOwned();

  // The first and the last id of a range of items, such as avatars.
  struct Range {
    int StartIndex = -1;
    int EndIndex = -1;
  };
  // Reads a range of ids, such as "10-20", both ends included. Gives nothing if the text doesn't have two parts.
  static std::optional<Range> ReadRangeData(const std::string& text);

 private:
  void DrawSection(const CosmeticKind& kind);
  void DrawFreeItems(const CosmeticKind& kind);
  std::vector<Cosmetic> NewFreeItems(const CosmeticKind& kind, const Challenge::Step& settings) const;

  // The ids of the cosmetic items that the shop offers now, by kind, such as avatars or dice.
  std::map<ShopItemType, std::vector<int>> shown_;
  std::map<ShopItemType, std::vector<AdProviderType>> providers_;
  std::vector<FreeItem> free_;
};

}  // namespace veloria
