#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;
class Translation;

// Shows the daily offer, a box with several things, and its price, either on the shop's page or in a window of its own.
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

  // Opens the window with the daily offer, and returns it.
  static Object& OpenPage();
  void Buy();
  void Awake() override;
  static void Describe(Type& type);

 private:
  void Init();
};

}  // namespace veloria
