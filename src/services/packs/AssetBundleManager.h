#pragma once

#include "engine/Component.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Event.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// What the game can show and sell. Each list belongs to its own manager, the shop's to the shop; downloaded packs add
// to them.
struct Catalogues {
  // What a player owns without having its content on this device, by ids.
  struct Unknown {
    std::vector<int> owned;
    int selected = -1;  // the one that the player wears
  };

  std::vector<CosmeticInfo> avatars;
  std::array<std::vector<CosmeticInfo>, 5> cards;  // by CardSet
  std::vector<Object3dProductData> DicesData;
  std::vector<AssetBundlePack::StickerPack> stickerPacks;
  std::vector<AssetBundlePack::Cup> cupData;
  std::vector<AssetBundlePack::Souvenir> souvenirsData;
  Unknown unknownAvatars;
  std::array<Unknown, 5> unknownCards;  // by CardSet

  static Catalogues& Get();
  std::vector<CosmeticInfo>& Cards(CardSet set) { return cards[static_cast<std::size_t>(set)]; }
  Unknown& UnknownCards(CardSet set) { return unknownCards[static_cast<std::size_t>(set)]; }
};

// Brings the content of the loaded packs into the catalogues when the main scene starts, and holds the pictures that
// stand in for missing content.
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
  std::string missingMapParticle;   // one of templates/effects
  Object3dProductData missingDice;  // dresses a die whose looks aren't here
  std::vector<KhalSprite> missingKhalSprites;
  std::vector<KhalSprite> missingFourStonesColorSprites;
  std::vector<KhalSprite> missingShelemColorSprites;
  std::vector<UnoColorSprite> missingUnoColorSprites;
  std::vector<UnoColorSprite> missingUnoChooseColorSprites;
  Ref<AudioSource> mainMusicSource;

  // By their ids; packs add to them.
  std::vector<AssetBundlePack::MapSprite> mapBackgroundSpritesCache;
  std::vector<AssetBundlePack::MapSprite> mapIconSpritesCache;
  std::vector<AssetBundlePack::MapSprite> mapIconHotSpritesCache;
  std::vector<AssetBundlePack::MapParticle> mapParticlesCache;

  void Awake() override;
  static void Describe(Type& type);

  void Init();
  // Opens the packs now if the start had no network for it.
  void MakeUpForStart();
  // What was opened after the start. The season's song and looks wait for the next one.
  void TakeLatePacks();
  // The catalogues have become longer since the start.
  static inline Event<> extended;

 private:
  void CopyPack();
  void PlaySong();
  void ProvideMapPictures() const;
};

}  // namespace veloria
