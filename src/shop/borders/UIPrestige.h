#pragma once

#include "cosmetics/ShopInfo.h"
#include "engine/Component.h"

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
  Ref<Object> badge;  // the green badge, shown if the buyer of the border gets one, too
  Ref<PriceTag> ticket;
  Ref<PriceTag> coin;
  Ref<Translation> level;  // the text that tells which level a player needs for the border
  Ref<Object> buy;

  static void Open(const BorderInfo& border, bool isTicket);
  static void OpenLevel();
  static void Close();
  void Buy();

  static void Describe(Type& type);

 private:
  static UIPrestige& Build();

  int index_ = -1;  // the number of the border for sale; -1 while the panel sells extra experience points instead
  bool isTicketPrice_ = false;
};

}  // namespace veloria
