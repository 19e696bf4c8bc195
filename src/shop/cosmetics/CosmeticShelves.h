#pragma once

#include <map>
#include <string>
#include <vector>

#include "ads/plugin/AdProviderType.h"
#include "engine/ui/Event.h"
#include "settings/Challenge.h"
#include "shop/cosmetics/Cosmetic.h"

namespace veloria {

// What the shop shows of all there is to wear: a few things of each kind that the player doesn't have, the same ones
// for a day, and some for watching adverts. Things that the player gets leave the shelves, wherever they come from.
class CosmeticShelves {
 public:
  struct FreeItem {
    Cosmetic item;
    int adWatchCount = 0;  // how many adverts were watched for it
  };

  // Told when a thing has left the shop's shelves, or when all of them were filled anew.
  static inline Event<> changed;

  // Fills the shelves with the things that were chosen today or, on a new day, with others.
  void Init();
  // Fills the shelves anew when their things have been there for a day, as happens in a game that stays open.
  void Renew();
  // The things of a kind that are for sale, in the order in which they are shown.
  std::vector<Cosmetic> ForSale(ShopItemType kind) const;
  // Whether the shop can offer something else of this kind on another day, because the player doesn't have everything
  // yet.
  static bool HasMore(const CosmeticKind& kind);
  // What can be had for adverts: avatars, and things of the first kind among backs, decks and dice that has any.
  std::vector<FreeItem>& ForFilms() { return free_; }
  FreeItem* FindForFilms(ShopItemType kind, int id);
  // Counts one more advert for a thing. That count holds until the day's offer ends.
  void CountFilm(FreeItem& free);
  // The networks that may show the adverts for a kind.
  const std::vector<AdProviderType>& Providers(ShopItemType kind) { return providers_[kind]; }
  // Removes the things that the player owns from the shelves.
  void DropOwned();

  // The settings of a free offer.
  struct Range {
    int StartIndex = -1;
    int EndIndex = -1;
  };
  // Reads a range of ids, such as "10-20", both ends included; nothing for a text that doesn't have two parts.
  static std::optional<Range> ReadRangeData(const std::string& text);

 private:
  void DrawSection(const CosmeticKind& kind);
  void DrawFreeItems(const CosmeticKind& kind);
  std::vector<Cosmetic> NewFreeItems(const CosmeticKind& kind, const Challenge::Step& settings) const;

  std::map<ShopItemType, std::vector<int>> shown_;  // the ids on the shelves
  std::map<ShopItemType, std::vector<AdProviderType>> providers_;
  std::vector<FreeItem> free_;
};

}  // namespace veloria
