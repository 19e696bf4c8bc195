#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/scene/SceneFiles.h"
#include "engine/sound/SoundClip.h"
#include "services/backend/SocialTypes.h"
#include "services/packs/ShopItems.h"

namespace veloria {

// The content of a downloaded pack, such as avatars, cards, stickers and music. The game merges all packs into a single
// one, see `Shared`.
struct AssetBundlePack {
  // A template from a content pack, from which the game builds an object in a scene.
  struct ObjectTemplate {
    std::string name;
    std::shared_ptr<SceneFiles> files;

    // Builds the object as a child of `parent`. If the template is faulty, returns false and logs the reason.
    bool Instantiate(Object& parent) const;
  };

  struct MapSprite {
    std::string spriteId;
    Picture mapSprite;
  };
  struct MapParticle {
    std::string particleId;
    ObjectTemplate mapParticle;
  };

  enum class StickerType { normal, rare, epic, legendary, special };
  enum class StickerContentType { None, Bundle, URL };
  struct StickerItem {
    int id = 0;
    int packId = -1;
    Picture sprite;
    std::string emoji;    // the emoji that stands for the sticker where only text can be shown
    std::string payload;  // the GIF file of an animated sticker; empty for others
  };
  struct StickerPack {
    int id = 0;
    Words name;
    int price = 0;
    bool isFree = false;
    bool bought = false;
    bool ticketFee = false;
    // The address from which the stickers are downloaded; may be relative to the address of the pack's file.
    std::string baseUrl;
    StickerType stickerType = StickerType::normal;
    StickerContentType contentType = StickerContentType::None;
    VerificationType verificationType = VerificationType::None;
    std::vector<StickerItem> stickerItems;
  };

  enum class CupType { None, Client, Clan };
  enum class CupLevelType { None, Bronze, Silver, Gold };
  struct Cup {
    int id = 0;
    Picture sprite;
    CupType cupType = CupType::None;
    CupLevelType cupLevelType = CupLevelType::None;
    Words description;
  };

  struct Souvenir {
    bool enable = false;
    int id = 0;
    int price = 0;
    int maxCap = 0;
    int remainingCap = 0;
    Words name;
    Words description;
    Picture sprite;
    SouvenirPriceType priceType = SouvenirPriceType::None;
  };

  template <typename T>
  struct KeyValue {
    std::string key;
    T value;
  };
  struct ThemeModel {
    bool canApplyTheme = false;
    std::vector<KeyValue<Picture>> spritePool;
    std::vector<KeyValue<ObjectTemplate>> instantiatableObjectPool;
  };

  std::string version;
  std::vector<CosmeticInfo> avatars;
  std::vector<CosmeticInfo> frontCards;
  std::vector<CosmeticInfo> unoCards;
  std::vector<CosmeticInfo> fourStonesCards;
  std::vector<CosmeticInfo> shelemCards;
  std::vector<CosmeticInfo> backCards;
  std::vector<Object3dProductData> dices;
  std::vector<MapSprite> mapBackgroundSprites;
  std::vector<MapSprite> mapIconSprites;
  std::vector<MapSprite> mapIconHotSprites;
  std::vector<MapParticle> mapParticles;
  std::vector<StickerPack> stickerPacks;
  std::vector<Cup> cups;
  std::vector<Souvenir> souvenirs;
  Picture splashScreen;
  Sound mainGameMusic;
  // The colours and pictures with which the pack changes the user interface; may be null.
  std::shared_ptr<const ThemeModel> themeModel;

  // The single pack into which the game merges the content of all downloaded packs.
  static AssetBundlePack& Shared();

  // Removes all content of this pack except the theme.
  void Reset();
  // Takes over the content of another pack: an item replaces the one with the same id, or is added at the end.
  void Merge(const AssetBundlePack& other);
};

constexpr auto EnumNames(AssetBundlePack::StickerType) {
  return std::array{"normal", "rare", "epic", "legendary", "special"};
}
constexpr auto EnumNames(AssetBundlePack::StickerContentType) { return std::array{"None", "Bundle", "URL"}; }
constexpr auto EnumNames(AssetBundlePack::CupType) { return std::array{"None", "Client", "Clan"}; }
constexpr auto EnumNames(AssetBundlePack::CupLevelType) { return std::array{"None", "Bronze", "Silver", "Gold"}; }

// Replaces the item of a list that has the same id, or adds this item at the end; returns whether it has replaced one.
template <typename T, typename Id>
bool ReplaceOrAdd(std::vector<T>& list, const T& item, Id id) {
  const auto same = std::find_if(list.begin(), list.end(), [&](const T& one) { return one.*id == item.*id; });
  if (same == list.end()) {
    list.push_back(item);
    return false;
  }
  *same = item;
  return true;
}

}  // namespace veloria
