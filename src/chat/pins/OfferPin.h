#pragma once

#include "chat/pins/PinRow.h"
#include "engine/draw/Picture.h"

namespace veloria {

class StickerPreview;

// A notice above the chat about something that the shop offers for a short time, with a button that opens the shop.
class OfferPin : public PinRow {
 public:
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
