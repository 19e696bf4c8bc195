#pragma once

#include <functional>

#include "engine/Component.h"

namespace veloria {

class Image;
class PriceTag;
class TournamentBadgeHelper;
class Translation;

// Shows a legendary border, an ornament around the player's picture that the shop sells: its prices, what else the
// buyer gets, and how many are left.
class LegendaryBorderItem : public Component {
 public:
  Ref<Image> border;
  Ref<Image> face;  // the player's own profile picture, shown within the border that is for sale
  Ref<PriceTag> ticket;
  Ref<PriceTag> coin;
  Ref<Object> selected;
  Ref<Object> bought;
  Ref<Object> newItemObj;
  Ref<Object> extras;  // what the buyer gets in addition to the legendary border, such as VIP days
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
  // Shows how many of these borders are left. Called when one was sold.
  void SetItemCount();
  void SelectItemWithTicket() { Choose(true); }
  void SelectItemWithCoin() { Choose(false); }
  void SelectItem();
  static void Describe(Type& type);

 private:
  void Choose(bool isTicket);
};

}  // namespace veloria
