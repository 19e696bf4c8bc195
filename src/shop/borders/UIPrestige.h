#pragma once

#include "cosmetics/ShopInfo.h"
#include "engine/Component.h"

namespace veloria {

class Image;
class PriceTag;
class Translation;

// Shows the player's picture in a border that they may buy, with its price. The same panel sells a prestige, which is
// extra experience for a level.
class UIPrestige : public Component {
 public:
  static inline Ref<UIPrestige> instance;

  Ref<Translation> title;
  Ref<Translation> description;
  Ref<Image> face;
  Ref<Image> border;
  Ref<Object> badge;  // the green badge, shown if it comes with the border
  Ref<PriceTag> ticket;
  Ref<PriceTag> coin;
  Ref<Translation> level;  // tells which level a player needs for a border
  Ref<Object> buy;

  static void Open(const BorderInfo& border, bool isTicket);
  static void OpenLevel();
  static void Close();
  void Buy();

  static void Describe(Type& type);

 private:
  static UIPrestige& Build();

  int index_ = -1;  // the number of the border that is shown; -1 while the panel sells a prestige
  bool isTicketPrice_ = false;
};

}  // namespace veloria
