#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Image;
class Text;
class Translation;

// The box of the day with its price: on the shop's page, where it comes and goes with the box, and in a window, which
// only OpenPage shows.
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
  bool isWindow = false;

  static void OpenPage();
  void Buy();
  void Awake() override;
  static void Describe(Type& type);

 private:
  void Init();
};

}  // namespace veloria
