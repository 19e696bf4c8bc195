/*
 * Collects the content of several packs in one shared pack. `Reset` clears it before a new round,
 * and `Merge` then adds one pack at a time, so the order of the calls decides which pack wins.
 */
#include "services/packs/AssetBundlePack.h"

#include "base/Log.h"

namespace veloria {

namespace {

template <typename T, typename Id>
void MergeList(std::vector<T>& into, const std::vector<T>& from, Id id) {
  // Searches the growing list for each item, so among equal ids within `from` the last one stays.
  for (const T& item : from) ReplaceOrAdd(into, item, id);
}

}  // namespace

bool AssetBundlePack::ObjectTemplate::Instantiate(Object& parent) const {
  // Without files the result is false and nothing is logged.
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
  // The theme is moved out first, because the assignment below clears every field.
  auto theme = std::move(themeModel);
  *this = {};
  themeModel = std::move(theme);
}

void AssetBundlePack::Merge(const AssetBundlePack& other) {
  MergeList(avatars, other.avatars, &CosmeticInfo::id);
  MergeList(frontCards, other.frontCards, &CosmeticInfo::id);
  MergeList(unoCards, other.unoCards, &CosmeticInfo::id);
  MergeList(fourStonesCards, other.fourStonesCards, &CosmeticInfo::id);
  MergeList(shelemCards, other.shelemCards, &CosmeticInfo::id);
  MergeList(backCards, other.backCards, &CosmeticInfo::id);
  MergeList(mapBackgroundSprites, other.mapBackgroundSprites, &MapSprite::spriteId);
  MergeList(mapIconSprites, other.mapIconSprites, &MapSprite::spriteId);
  MergeList(mapIconHotSprites, other.mapIconHotSprites, &MapSprite::spriteId);
  MergeList(mapParticles, other.mapParticles, &MapParticle::particleId);
  MergeList(stickerPacks, other.stickerPacks, &StickerPack::id);
  MergeList(cups, other.cups, &Cup::id);
  MergeList(souvenirs, other.souvenirs, &Souvenir::id);
  MergeList(dices, other.dices, &Object3dProductData::id);
  // These three have no id: a later pack replaces them only if it brings its own, otherwise the
  // earlier value stays.
  if (other.mainGameMusic) mainGameMusic = other.mainGameMusic;
  if (other.splashScreen) splashScreen = other.splashScreen;
  if (other.themeModel) themeModel = other.themeModel;
}

}  // namespace veloria
