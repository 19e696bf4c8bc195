#pragma once

#include <functional>
#include <optional>

#include "chat/pins/PinRow.h"
#include "engine/draw/Picture.h"

namespace veloria {

class StickerPreview;

// What the shop offers for a short time, with the way to it.
class OfferPin : public PinRow {
 public:
  struct Offer {
    std::string titleFa;
    std::string descriptionFa;
    int coinAmount = 0;
    int ticketAmount = 0;
    int avatarIndex = 0;
  };
  // Both are put here by the shop, which the chat doesn't know; without them nothing is offered.
  static inline std::function<std::optional<Offer>()> specialOffer;  // nothing while none is for sale
  static inline std::function<void()> openOffer;

  static bool IsOffer(PinType type);
  bool SetData(const PinData& pin) override;
  void Act() override;

  static void Describe(Type& type);

 private:
  void ShowPictures(const std::vector<Picture>& pictures);

  Ref<Translation> title_;
  Ref<Text> coinText_, ticketText_;
  Ref<Object> vipDays_;
  Ref<Translation> vipText_;
  Ref<Object> pictures_;
  Ref<StickerPreview> stickers_;
};

}  // namespace veloria
