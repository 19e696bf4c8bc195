#pragma once

#include <functional>

#include "engine/Component.h"

namespace veloria {

class Image;
class PriceTag;
class TournamentBadgeHelper;
class Translation;

// A legendary border for the player's picture, as the shop sells it: with its prices, the extras that come with it, and
// how many are left.
class LegendaryBorderItem : public Component {
 public:
  Ref<Image> border;
  Ref<Image> face;  // the player's own picture, shown within the border
  Ref<PriceTag> ticket;
  Ref<PriceTag> coin;
  Ref<Object> selected;
  Ref<Object> bought;
  Ref<Object> newItemObj;
  Ref<Object> extras;  // the extras that come with the border; if there are none, the picture is in the middle
  Ref<Object> vip;
  Ref<Translation> vipText;
  Ref<Object> verification;
  Ref<Translation> verificationTimeText;
  Ref<TournamentBadgeHelper> points;
  Ref<Object> itemCount;
  Ref<Translation> itemCountText;
  Ref<Object> buy;
  Ref<Object> soldOut;

  int borderIndex = -1;

  void Init(int index);
  void Set(bool isSelected, bool isBought);
  // Updates how many of these borders are left; to be called when one was sold.
  void SetItemCount();
  void SelectItemWithTicket() { Choose(true); }
  void SelectItemWithCoin() { Choose(false); }
  static void Describe(Type& type);

 private:
  void Choose(bool isTicket);
};

}  // namespace veloria
