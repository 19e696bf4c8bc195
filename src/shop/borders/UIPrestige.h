#pragma once

#include "cosmetics/ShopInfo.h"
#include "engine/Component.h"

namespace veloria {

class Image;
class PriceTag;
class Translation;

// Shows the player's face in a border that he may buy, with its price. The same panel sells the prestige of a level.
class UIPrestige : public Component {
 public:
  static inline Ref<UIPrestige> instance;

  Ref<Translation> title;
  Ref<Translation> description;
  Ref<Image> face;
  Ref<Image> border;
  Ref<Object> badge;  // the green one, when it comes along
  Ref<PriceTag> ticket;
  Ref<PriceTag> coin;
  Ref<Translation> level;  // from which on a border can be had
  Ref<Object> buy;

  static void Open(const BorderInfo& border, bool isTicket);
  static void OpenLevel();
  static void Close();
  void Buy();

  static void Describe(Type& type);

 private:
  static UIPrestige& Build();

  int index_ = -1;  // -1: the prestige of a level
  bool isTicketPrice_ = false;
};

}  // namespace veloria
