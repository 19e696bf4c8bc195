#include "services/packs/AssetBundlePack.h"

#include "base/Log.h"

namespace veloria {

namespace {

// The four faces that the shop shows of a whole set.
std::vector<Picture> Preview(const std::vector<Picture>& faces, const std::array<std::size_t, 4>& places) {
  std::vector<Picture> preview;
  if (faces.size() < 52) return preview;
  for (const std::size_t place : places) preview.push_back(faces[place]);
  return preview;
}

template <typename T, typename Id>
void MergeList(std::vector<T>& into, const std::vector<T>& from, Id T::* id) {
  for (const T& item : from) ReplaceOrAdd(into, item, id);
}

}  // namespace

AvatarInfo AssetBundlePack::Avatar::ToAvatarInfo() const {
  return {.id = avatarId,
          .type = avatarType,
          .sprite = avatarSprite,
          .price = avatarPrice,
          .bought = avatarBought,
          .selected = avatarSelected,
          .vip = avatarVip,
          .video = avatarVideo,
          .newItem = avatarNewItem,
          .ticketFee = avatarTicketFee,
          .unique = avatarUnique};
}

CardInfo AssetBundlePack::FrontCard::ToCardInfo() const {
  return {.id = frontCardId,
          .type = frontCardType,
          .frontSprites = Preview(frontCardSprites, {9, 23, 37, 51}),
          .khalSprites = frontCardKhalSprites,
          .price = frontCardPrice,
          .bought = frontCardBought,
          .selected = frontCardSelected,
          .vip = frontCardVip,
          .video = frontCardVideo,
          .newItem = frontCardNewItem,
          .ticketFee = frontCardTicketFee,
          .isUnique = isUnique};
}

CardInfo AssetBundlePack::BackCard::ToCardInfo() const {
  return {.id = backCardId,
          .type = backCardType,
          .sprite = backCardSprite,
          .price = backCardPrice,
          .bought = backCardBought,
          .selected = backCardSelected,
          .vip = backCardVip,
          .video = backCardVideo,
          .newItem = backCardNewItem,
          .ticketFee = backCardTicketFee,
          .isUnique = isUnique};
}

CardInfo AssetBundlePack::UnoCard::ToCardInfo() const {
  return {.id = unoCardId,
          .type = unoCardType,
          .frontSprites = Preview(unoCardSprites, {9, 23, 49, 51}),
          .unoColorSprites = unoCardColorSprites,
          .unoChooseColorSprites = unoCardChooseColorSprites,
          .price = unoCardPrice,
          .bought = unoCardBought,
          .selected = unoCardSelected,
          .vip = unoCardVip,
          .video = unoCardVideo,
          .newItem = unoCardNewItem,
          .ticketFee = unoCardTicketFee,
          .isUnique = isUnique};
}

bool AssetBundlePack::ObjectTemplate::Instantiate(Object& parent) const {
  if (!files) return false;
  const std::vector<std::string> errors = files->BuildTemplate(name, parent);
  for (const std::string& error : errors) log::Warning(error);
  return errors.empty();
}

AssetBundlePack& AssetBundlePack::Shared() {
  static AssetBundlePack shared;
  return shared;
}

void AssetBundlePack::Reset() {
  auto theme = std::move(themeModel);
  *this = {};
  themeModel = std::move(theme);
}

void AssetBundlePack::Merge(const AssetBundlePack& other) {
  MergeList(avatars, other.avatars, &Avatar::avatarId);
  MergeList(frontCards, other.frontCards, &FrontCard::frontCardId);
  MergeList(unoCards, other.unoCards, &UnoCard::unoCardId);
  MergeList(fourStonesCards, other.fourStonesCards, &FrontCard::frontCardId);
  MergeList(shelemCards, other.shelemCards, &FrontCard::frontCardId);
  MergeList(backCards, other.backCards, &BackCard::backCardId);
  MergeList(mapBackgroundSprites, other.mapBackgroundSprites, &MapSprite::spriteId);
  MergeList(mapIconSprites, other.mapIconSprites, &MapSprite::spriteId);
  MergeList(mapIconHotSprites, other.mapIconHotSprites, &MapSprite::spriteId);
  MergeList(mapParticles, other.mapParticles, &MapParticle::particleId);
  MergeList(stickerPacks, other.stickerPacks, &StickerPack::id);
  MergeList(cups, other.cups, &Cup::id);
  MergeList(souvenirs, other.souvenirs, &Souvenir::id);
  MergeList(dices, other.dices, &Object3dProductData::id);
  if (other.mainGameMusic) mainGameMusic = other.mainGameMusic;
  if (other.splashScreen) splashScreen = other.splashScreen;
  if (other.themeModel) themeModel = other.themeModel;
}

}  // namespace veloria
