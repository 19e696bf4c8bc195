#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;
class Translation;

// The box of the day with its price: on the shop's page, and in a window that opens by itself. Both are gone when the
// box is; no other box comes before the game is started anew.
class OfferPack : public Component {
 public:
  Ref<Translation> packName;
  Ref<Text> time;
  Ref<Image> picture;
  Ref<Text> coin;
  Ref<Text> ticket;
  Ref<Text> lucky;
  Ref<Image> avatar;
  Ref<Text> price;
  Ref<Text> realPrice;
  Ref<Image> currency;

  static void OpenPage();
  void Buy();
  void Awake() override;
  static void Describe(Type& type);

 private:
  void Init();
};

}  // namespace veloria
