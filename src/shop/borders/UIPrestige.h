#pragma once

#include "engine/Component.h"
#include "player/cosmetics/ShopInfo.h"

namespace veloria {

class Image;
class PriceTag;
class Translation;

// A panel in the shop that sells a border, and shows the player's picture in it. The same panel sells a "prestige":
// extra experience points for coins, once at each level.
class UIPrestige : public Component {
 public:
  static inline Ref<UIPrestige> instance;

  Ref<Translation> title;
  Ref<Translation> description;
  Ref<Image> face;
  Ref<Image> border;
  Ref<Object> badge;  // the green badge of verified players; shown if the buyer of the border gets this badge, too
  Ref<PriceTag> ticket;
  Ref<PriceTag> coin;
  Ref<Translation> level;  // tells which level a player needs to buy this border for their profile picture
  Ref<Object> buy;

  static void Open(const BorderInfo& border, bool isTicket);
  static void OpenLevel();
  static void Close();
  void Buy();

  static void Describe(Type& type);

 private:
  static UIPrestige& Build();

  // The number of the profile picture border that this panel sells; -1 while it sells experience points instead.
  int index_ = -1;
  bool isTicketPrice_ = false;
};

}  // namespace veloria
