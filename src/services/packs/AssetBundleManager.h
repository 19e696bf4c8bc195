#pragma once

#include "engine/Component.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Event.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The lists of all avatars, cards, dice, stickers, cups and souvenirs that the game can show or sell. Downloaded
// content packs add items to them.
struct Catalogues {
  // The ids of items, such as avatars, that the player owns but whose pictures aren't on this device.
  struct Unknown {
    std::vector<int> owned;
    int selected = -1;  // the id of the item that the player uses, if its pictures are missing; otherwise -1
  };

  std::vector<CosmeticInfo> avatars;
  // The designs of playing cards, one list for each kind of cards in `CardSet`.
  std::array<std::vector<CosmeticInfo>, 5> cards;
  std::vector<Object3dProductData> DicesData;
  std::vector<AssetBundlePack::StickerPack> stickerPacks;
  std::vector<AssetBundlePack::Cup> cupData;
  std::vector<AssetBundlePack::Souvenir> souvenirsData;
  Unknown unknownAvatars;
  // The card designs that the player owns but whose pictures are missing, for each kind of cards.
  std::array<Unknown, 5> unknownCards;

  static Catalogues& Get();
  std::vector<CosmeticInfo>& Cards(CardSet set) { return cards[static_cast<std::size_t>(set)]; }
  Unknown& UnknownCards(CardSet set) { return unknownCards[static_cast<std::size_t>(set)]; }
};

// Adds the items of downloaded content packs to the catalogues when the main scene starts. It also holds the pictures
// that are shown instead of missing ones.
class AssetBundleManager : public Component {
 public:
  static inline Ref<AssetBundleManager> instance;

  Picture missingCard;
  Picture missingMapBackground;
  Picture missingMapIcon;
  Picture missingCategoryIcon;
  Picture missingHotCategoryIcon;
  Picture missingStickerIcon;
  Picture missingCupIcon;
  Picture missingSouvenirIcon;
  Picture missingDiceIcon;
  // The name of the particle effect that is shown on a game map whose own effect isn't on this device. The effects are
  // templates in templates/effects.
  std::string missingMapParticle;
  Object3dProductData missingDice;  // the dice that are shown instead of dice whose pictures aren't on this device
  std::vector<KhalSprite> missingKhalSprites;
  std::vector<KhalSprite> missingFourStonesColorSprites;
  std::vector<KhalSprite> missingShelemColorSprites;
  std::vector<UnoColorSprite> missingUnoColorSprites;
  std::vector<UnoColorSprite> missingUnoChooseColorSprites;
  Ref<AudioSource> mainMusicSource;

  // The pictures of game maps (named places with tables for one game) and of game categories, by their ids. They
  // include those from downloaded content packs.
  std::vector<AssetBundlePack::MapSprite> mapBackgroundSpritesCache;
  std::vector<AssetBundlePack::MapSprite> mapIconSpritesCache;
  std::vector<AssetBundlePack::MapSprite> mapIconHotSpritesCache;
  std::vector<AssetBundlePack::MapParticle> mapParticlesCache;

  void Awake() override;
  static void Describe(Type& type);

  void Init();
  // Opens the content packs now, if that was impossible at the start of the game because there was no network.
  void OpenMissedPacks();
  // Adds the items of content packs that were opened after the start of the game to the catalogues. If such a pack
  // changes the look or the music of the game, that is used only from the next start on.
  void TakeLatePacks();
  // Raised when items were added to the catalogues after the start of the game.
  static inline Event<> extended;

 private:
  void CopyPack();
  void ChooseSong();
  void ProvideMapPictures() const;
};

}  // namespace veloria
