#pragma once

#include <map>
#include <string>
#include <vector>

#include "ads/plugin/AdProviderType.h"
#include "engine/ui/Event.h"
#include "settings/Challenge.h"
#include "shop/cosmetics/Cosmetic.h"

namespace veloria {

// What the shop shows of all there is to wear: a few things of each kind that the player doesn't have, the same for a
// day, and some that he gets for watching films. What becomes his leaves the shelves, whoever gave it.
class CosmeticShelves {
 public:
  struct FreeItem {
    Cosmetic item;
    int adWatchCount = 0;  // films watched for it
  };

  // Something left the shelves, or all is new.
  static inline Event<> changed;

  // Fills them, with today's things or with new ones.
  void Init();
  // Puts new things on them when theirs have been there for a day, as happens in a game that stays open.
  void Renew();
  // What is for sale, in the order in which it is shown.
  std::vector<Cosmetic> ForSale(ShopItemType kind) const;
  // Whether another day may bring something of this kind: the player lacks things that are sold.
  static bool HasMore(const CosmeticKind& kind);
  // What costs films: avatars, and the first of backs, decks and dice that has any.
  std::vector<FreeItem>& ForFilms() { return free_; }
  FreeItem* FindForFilms(ShopItemType kind, int id);
  // One more film was watched for it. That counts until the day's offer ends.
  void CountFilm(FreeItem& free);
  // The networks that may show the films of a kind.
  const std::vector<AdProviderType>& Providers(ShopItemType kind) { return providers_[kind]; }
  // Takes away what the player owns.
  void DropOwned();

  // The settings of a free offer.
  struct Range {
    int StartIndex = -1;
    int EndIndex = -1;
  };
  // "10-20" from the first to the last id, both included; nothing for a text that isn't two parts.
  static std::optional<Range> ReadRangeData(const std::string& text);

 private:
  void DrawSection(const CosmeticKind& kind);
  void DrawFreeItems(const CosmeticKind& kind);
  std::vector<Cosmetic> NewFreeItems(const CosmeticKind& kind, const Challenge::Step& settings) const;

  std::map<ShopItemType, std::vector<int>> shown_;  // ids
  std::map<ShopItemType, std::vector<AdProviderType>> providers_;
  std::vector<FreeItem> free_;
};

}  // namespace veloria
