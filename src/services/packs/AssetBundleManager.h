#pragma once

#include "engine/Component.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Event.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The lists of all avatars, cards, dice, stickers, cups and souvenirs that the game can show or sell. Downloaded
// content packs add items to them.
struct Catalogues {
  // Items that the player owns, but whose content isn't on this device, by their ids.
  struct Unknown {
    std::vector<int> owned;
    int selected = -1;  // the id of the item that the player uses, if its content is missing; otherwise -1
  };

  std::vector<CosmeticInfo> avatars;
  std::array<std::vector<CosmeticInfo>, 5> cards;  // the designs of playing cards, by CardSet
  std::vector<Object3dProductData> DicesData;
  std::vector<AssetBundlePack::StickerPack> stickerPacks;
  std::vector<AssetBundlePack::Cup> cupData;
  std::vector<AssetBundlePack::Souvenir> souvenirsData;
  Unknown unknownAvatars;
  std::array<Unknown, 5> unknownCards;  // card designs that the player owns but whose content is missing, by CardSet

  static Catalogues& Get();
  std::vector<CosmeticInfo>& Cards(CardSet set) { return cards[static_cast<std::size_t>(set)]; }
  Unknown& UnknownCards(CardSet set) { return unknownCards[static_cast<std::size_t>(set)]; }
};

// Adds the content of the loaded packs to the catalogues when the main scene starts, and holds the pictures that stand
// in for missing content.
class AssetBundleManager : public Component {
 public:
  static inline Ref<AssetBundleManager> Instance;

  Picture missingCard;
  Picture missingMapBackground;
  Picture missingMapIcon;
  Picture missingCategoryIcon;
  Picture missingHotCategoryIcon;
  Picture missingStickerIcon;
  Picture missingCupIcon;
  Picture missingSouvenirIcon;
  Picture missingDiceIcon;
  // The effect of a map whose own one is missing: a template's name in templates/effects.
  std::string missingMapParticle;
  Object3dProductData missingDice;  // the look of dice whose own look isn't on this device
  std::vector<KhalSprite> missingKhalSprites;
  std::vector<KhalSprite> missingFourStonesColorSprites;
  std::vector<KhalSprite> missingShelemColorSprites;
  std::vector<UnoColorSprite> missingUnoColorSprites;
  std::vector<UnoColorSprite> missingUnoChooseColorSprites;
  Ref<AudioSource> mainMusicSource;

  // The pictures of maps and categories by their ids, including those from content packs.
  std::vector<AssetBundlePack::MapSprite> mapBackgroundSpritesCache;
  std::vector<AssetBundlePack::MapSprite> mapIconSpritesCache;
  std::vector<AssetBundlePack::MapSprite> mapIconHotSpritesCache;
  std::vector<AssetBundlePack::MapParticle> mapParticlesCache;

  void Awake() override;
  static void Describe(Type& type);

  void Init();
  // Opens the content packs now, if there was no network for that when the game started.
  void MakeUpForStart();
  // Adds the content of packs that were opened after the start to the catalogues. A new look or song of the season is
  // used only from the next start on.
  void TakeLatePacks();
  // Told when items were added to the catalogues after the start.
  static inline Event<> extended;

 private:
  void CopyPack();
  void PlaySong();
  void ProvideMapPictures() const;
};

}  // namespace veloria
