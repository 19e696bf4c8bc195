#pragma once

#include "engine/Component.h"
#include "shop/offers/NewbieOfferManager.h"

namespace veloria {

class Text;
class Translation;

// A pack of the welcome offer, with everything that it contains.
class NewbieOfferPack : public Component {
 public:
  Ref<Translation> nameText;
  Ref<Object> discount;
  Ref<Text> discountPercent;
  Ref<Object> contents;
  Ref<Text> timeRemainText;
  Ref<Object> realPrice;
  Ref<Text> realPriceText;
  Ref<Object> priceIcons;
  Ref<Text> priceText;

  void Init(const NewbieOfferManager::NewbiePackage& package);
  void Buy();
  static void Describe(Type& type);

 private:
  void UpdatePrice(const NewbieOfferManager::NewbiePackage& package);

  std::string id_;
};

// The page of the welcome offer.
class NewbieOfferPanel : public Component {
 public:
  static inline Ref<NewbieOfferPanel> instance;

  std::vector<Ref<NewbieOfferPack>> packs;

  static void Open();
  static void Close();

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
