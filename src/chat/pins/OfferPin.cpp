/*
 * Shows an offer of the shop as a notice, and leads to the shop when it is pressed. The kind of
 * offer decides which parts of the content count: pictures, a sticker pack or VIP days; parts that
 * don't apply are hidden. Both SetData and Act depend on the shop having a special offer at that
 * moment.
 */
#include "chat/pins/OfferPin.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "chat/ChatManager.h"
#include "chat/Parts.h"
#include "chat/packs/StickerPreview.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/cosmetics/CardUtil.h"
#include "ui/doors/ShopDoor.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(OfferPin)

using chat::Show;

namespace {

// Splits the text of an offer, such as "English_فارسی", into both languages. Some kinds of offers may have a single
// text for both; for all others a single text is an error.
Words BothParts(PinType type, const std::string& text) {
  // The text of a VelorOffer is never split, so an underscore in it is shown as it is.
  if (type != PinType::VelorOffer && text.find('_') != text.npos) return Words::Split(text);
  if (type == PinType::VelorOffer || type == PinType::VelorOfferTwo) return Words::Same(text);
  throw Error("an offer in one language: " + text);
}

std::vector<Picture> PicturesOf(PinType type, const Json& content) {
  // A missing number becomes -1, which the checks below take as "not given".
  const auto number = [&](const char* key) { return content.GetOr(key, -1); };
  const auto face = [&](const char* key) { return AvatarUtil::GetAvatarSpriteById(number(key)); };
  const auto back = [&](const char* key) { return CardPicture(CardSet::Back, number(key)); };
  if (type == PinType::VelorOffer && number("avatar") >= 0) return {face("avatar")};
  if (type == PinType::VelorOfferTwo) return {face("avatar"), face("avatar2")};
  if (type == PinType::VelorOfferFive) return {back("back_card"), back("back_card_2")};
  // Kinds without pictures end here, as does a VelorOfferThree without a border. A VelorOffer
  // without an avatar falls through to this line too.
  if (type != PinType::VelorOfferThree || number("border") < 0) return {};
  return {BorderUtil::GetLegendaryBorderSprite(number("border"))};
}

bool IsOnSale() { return ShopDoor::instance && ShopDoor::instance->SpecialOffer(); }

}  // namespace

void OfferPin::Describe(Type& type) {
  PinRow::Describe(type);
  VELORIA_FIELDS(OfferPin, title_, coinText_, ticketText_, vipDays_, vipText_, pictures_, stickers_);
}

bool OfferPin::IsOffer(PinType type) {
  // The range relies on VelorOfferThree, VelorOfferFour and VelorOfferFive standing next to each
  // other in PinType. A kind inserted between them would count as an offer.
  return type == PinType::VelorOffer || type == PinType::VelorOfferTwo ||
         (type >= PinType::VelorOfferThree && type <= PinType::VelorOfferFive);
}

bool OfferPin::SetData(const PinData& pin) {
  // On false, PinHelper drops the new notice and leaves an earlier one of the same kind in place.
  if (!IsOnSale()) return false;
  const Json& content = pin.content;
  title_->Set(BothParts(pin.type, TextOf(content, "title")));
  words_->Set(BothParts(pin.type, TextOf(content, "info")));
  chat::Write(coinText_, FormatInteger(content.GetOr("coin", 0)));
  chat::Write(ticketText_, FormatInteger(content.GetOr("ticket", 0)));
  // Other kinds get 0 days even if their content names some, which hides the VIP part below.
  const int vipDays = pin.type == PinType::VelorOfferFour ? content.GetOr("vip", 0) : 0;
  vipText_->Set(
      {.fa = std::to_string(vipDays) + " روز", .en = std::to_string(vipDays) + (vipDays == 1 ? " day" : " days")});
  Show(vipDays_, vipDays > 0);
  const int stickers = pin.type == PinType::VelorOfferTwo ? content.GetOr("sticker_pack", -1) : -1;
  Show(stickers_, stickers >= 0);
  if (stickers >= 0) stickers_->SetData(stickers);
  // Stickers take the place of pictures: a VelorOfferTwo with a sticker pack doesn't show its
  // avatars.
  ShowPictures(stickers >= 0 ? std::vector<Picture>() : PicturesOf(pin.type, content));
  return true;
}

void OfferPin::ShowPictures(const std::vector<Picture>& pictures) {
  Show(pictures_, !pictures.empty());
  for (std::size_t i = 0; i < pictures_->Children().size(); ++i) {
    Object& place = pictures_->Child(static_cast<int>(i));
    // Places without a picture are hidden, so one picture in two places leaves the second empty.
    // Pictures beyond the last place are dropped.
    place.SetActive(i < pictures.size());
    if (i < pictures.size()) place.Get<Image>().picture = pictures[i];
  }
}

void OfferPin::Act() {
  // Asked again because the offer may have ended since the notice was built. This also makes sure
  // that the shop's door exists before it is used below.
  if (!IsOnSale()) {
    return Tell({.fa = "در حال حاضر امکان خرید وجود ندارد", .en = "You can't buy the offer right now"});
  }
  // The player is about to go to the shop, so the game stops looking for a table for them.
  if (TableDoor::instance) TableDoor::instance->StopWaiting(false);
  ShopDoor::instance->OpenSpecialOffer();
}

}  // namespace veloria
