#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;
class TournamentBadgeHelper;
class Translation;

// The window of the special offer: its contents, the time until it ends, and its price. If the player gets only one of
// two cosmetics, they choose it here.
class UIShopPack : public Component {
 public:
  static inline Ref<UIShopPack> instance;

  Ref<Translation> title;
  Ref<Translation> description;
  Ref<Object> count;
  Ref<Text> countLb;
  Ref<Text> timer;
  Ref<Object> whichOneText;
  Ref<Object> things;
  Ref<Object> amounts;
  Ref<TournamentBadgeHelper> points;
  Ref<Object> sale;
  Ref<Text> discount;
  Ref<Text> cost;
  Ref<Text> realPrice;
  Ref<Image> currency;

  static void Open();
  void Buy();
  void Choose(int index);

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Init();
  void ShowThings();
};

}  // namespace veloria
