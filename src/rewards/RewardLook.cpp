/*
 * Turns a reward into a picture and a text, and draws the result into an image. `Of` looks for the
 * kind among the amounts first, then handles the kinds whose value has a form of its own, and
 * takes the value of the rest as the id of a thing. Most lookups by id fall back on a general
 * picture when the thing's own isn't there. `ShowIn` can be used repeatedly on the same image,
 * because it reuses or hides the child object that an earlier border left.
 */
#include "rewards/RewardLook.h"

#include "base/FindBy.h"
#include "base/Numbers.h"
#include "chat/packs/StickerPreview.h"
#include "engine/draw/Image.h"
#include "engine/text/Factors.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/cosmetics/CardUtil.h"
#include "player/cosmetics/CosmeticsUtil.h"
#include "player/cosmetics/Souvenirs.h"
#include "services/packs/AssetBundleManager.h"
#include "ui/UIManager.h"
#include "ui/music/MusicCover.h"
#include "ui/music/MusicManager.h"

namespace veloria {

namespace {

using enum GiftRewardType;

Picture CardOf(CardSet set, int id) {
  const CosmeticInfo* card = FindBy(Catalogues::Get().Cards(set), &CosmeticInfo::id, id);
  const Picture own = card ? card->Preview() : Picture();
  return own ? own : Picture::Named("missing/card");
}

Picture StickerOf(int id) {
  const auto* pack = FindBy(Catalogues::Get().stickerPacks, &AssetBundlePack::StickerPack::id, id);
  // The pack's first sticker stands for the whole pack, so a pack that is unknown, empty or
  // without that picture gets the substitute.
  const bool isHere = pack && !pack->stickerItems.empty() && pack->stickerItems.front().sprite;
  return isHere ? pack->stickerItems.front().sprite : Picture::Named("missing/sticker");
}

// The picture of a song. Until it has loaded, the general icon for music is used.
Picture CoverOf(int id) {
  const Music* song = MusicUtil::GetMusicByID(id);
  const Picture cover = song ? MusicCover::Find(song->imageUrl) : Picture();
  return cover ? cover : Picture::Named("icons/music");
}

Picture PictureOfItem(GiftRewardType type, int id) {
  // Designs for cards are dealt with here, so the switch needs no cases for them. Kinds that it
  // doesn't know get an empty picture.
  if (const auto set = CardSetOf(type)) return CardOf(*set, id);
  switch (type) {
    case avatar:
      return AvatarUtil::GetAvatarSpriteById(id);
    case chamber_cup:
      return HonorCupUtil::GetHonorCupSpriteById(id);
    case dice:
      return CosmeticsUtil::GetDiceSpriteById(id);
    case souvenir:
      return SouvenirUtil::GetSouvenirSpriteById(id);
    case border:
      return BorderUtil::GetLegendaryBorderSprite(id);
    case sticker_pack:
      return StickerOf(id);
    default:
      return {};
  }
}

struct Amount {
  GiftRewardType type;
  const char* picture;
  const char* sign = "+";
  bool isGrouped = false;  // whether the amount of such a reward is written with commas, as in 12,000
};
// For these kinds the text is the sign followed by the value: "12000" coins become "+12,000",
// while "50" xp stays "50" because its sign is empty.
constexpr std::array amounts = {
    Amount{coin, "icons/coin", "+", true},
    Amount{ticket, "icons/ticket", "+", true},
    Amount{ticket_donate, "icons/ticket-donate", "+", true},
    Amount{diamond, "icons/diamond", "+", true},
    Amount{vip, "icons/vip-plus"},
    Amount{vipm, "icons/vip"},
    Amount{lucky, "icons/lucky"},
    Amount{green_verification, "icons/badge-green"},
    Amount{profile_visitor, "icons/visitors"},
    Amount{xp, "icons/experience", ""},
};

}  // namespace

std::optional<CardSet> CardSetOf(GiftRewardType type) {
  // The kinds of rewards that are designs for cards, in the order of the enum `CardSet`.
  constexpr std::array cards = {back_card, front_card, uno_front_card, fourstones_front_card, shelem_front_card};
  const auto place = std::ranges::find(cards, type);
  // The position in the array is used as the enum's value, so `front_card` at position 1 gives the
  // `CardSet` with the value 1. A new kind must have the same place in both.
  return place == cards.end() ? std::nullopt : std::optional(static_cast<CardSet>(place - cards.begin()));
}

RewardLook RewardLook::Of(const GiftPanelReward& reward) {
  const auto& [type, value, vipShare] = reward;
  if (const auto* amount = std::ranges::find(amounts, type, &Amount::type); amount != amounts.end()) {
    return {Picture::Named(amount->picture), {}, amount->sign + (amount->isGrouped ? UIManager::SetNut(value) : value)};
  }
  if (type == music) return {CoverOf(IntegerOrNone(value))};
  if (type == NormalSpin) return {Picture::Named("icons/wheel")};
  // The value of a tournament booster has the form "24-1.5", which means a factor of 1.5 for 24 hours.
  if (type == tournament_booster) {
    // In "24-1.5" the dash is at 2, so the text is made from "1.5". Without a dash, `npos + 1`
    // wraps round to 0 and the whole value is used.
    return {Picture::Named("icons/booster"), {}, FactorText(value.substr(value.find('-') + 1))};
  }
  if (type == double_avatar) {
    // "3-12" is split into "3" and "12". Without a dash, `dash` becomes the length, so the first
    // part is the whole value and the second is empty; the limit below keeps `substr` from
    // throwing.
    const std::size_t dash = std::min(value.find('-'), value.size());
    const auto face = [](std::string_view id) { return AvatarUtil::GetAvatarSpriteById(IntegerOrNone(id)); };
    return {face(std::string_view(value).substr(0, dash)),
            face(std::string_view(value).substr(std::min(dash + 1, value.size())))};
  }
  const int id = IntegerOrNone(value);
  return {.picture = PictureOfItem(type, id),
          .wearer = type == border ? AvatarUtil::GetSelectedAvatar() : Picture(),
          .stickers = type == sticker_pack ? id : -1};
}

void RewardLook::ShowIn(Image& image) const {
  StickerPreview::ShowOn(image, stickers);
  // The picture of a sticker pack is left to StickerPreview, so it isn't set here.
  if (stickers < 0) image.picture = picture;
  Object& ring = image.GetObject();
  Object* face = ring.Find("wearer");
  // An image that showed a border before still has this child, which must be hidden when the next
  // reward has no wearer.
  if (face) face->SetActive(static_cast<bool>(wearer));
  if (!wearer) return;
  if (!face) face = &Object::Create("wearer", &ring);
  // The size of the opening in a border, where the avatar is shown: 144 of the picture's 240 units.
  constexpr float opening = 144.0f / 240;
  // The shorter side counts, so that the avatar stays square: a ring of 120 by 100 gives a face of
  // 60 by 60.
  face->SetSize(Vec2{1, 1} * (std::min(ring.Size().x, ring.Size().y) * opening));
  Image* drawn = face->Find<Image>();
  (drawn ? *drawn : face->Add<Image>()).picture = wearer;
}

}  // namespace veloria
