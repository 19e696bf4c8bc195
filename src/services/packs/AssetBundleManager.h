#pragma once

#include "engine/Component.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Event.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// What the game can show and sell. Each list belongs to its own manager, the shop's to the shop; downloaded packs add
// to them.
struct Catalogues {
  std::vector<AvatarInfo> avatarInfo;
  std::vector<CardInfo> frontCardInfo;
  std::vector<CardInfo> unoCardInfo;
  std::vector<CardInfo> fourStonesCardInfo;
  std::vector<CardInfo> shelemCardInfo;
  std::vector<CardInfo> cardInfo;  // backs
  std::vector<Object3dProductData> DicesData;
  std::vector<AssetBundlePack::StickerPack> stickerPacks;
  std::vector<AssetBundlePack::Cup> cupData;
  std::vector<AssetBundlePack::Souvenir> souvenirsData;
  CardData cardData;

  // What the player owns, but whose content isn't on this device.
  std::vector<AssetBundlePack::Avatar> newAvatarList;
  std::vector<AssetBundlePack::FrontCard> newFrontCardList;
  std::vector<AssetBundlePack::UnoCard> newUnoCardList;
  std::vector<AssetBundlePack::FrontCard> newFourStonesCardList;
  std::vector<AssetBundlePack::BackCard> newBackCardList;
  std::vector<AssetBundlePack::FrontCard> newShelemCardList;

  static Catalogues& Get();
  std::vector<CardInfo>& Cards(CardSet set);
};

// Brings the content of the loaded packs into the catalogues when the main scene starts, and holds the pictures that
// stand in for missing content.
class AssetBundleManager : public Component {
 public:
  static inline Ref<AssetBundleManager> Instance;

  Picture missingAvatar;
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

  // The ids of one kind that the player owns, and the one in use.
  struct Bought {
    std::vector<int> indexes;
    int selected = -1;
  };
  // What stands for cards that a player owns, but whose pictures aren't on this device.
  AssetBundlePack::BackCard MissingBack(int id, bool isBought, bool isSelected = false) const;
  AssetBundlePack::FrontCard MissingFaces(int id, bool isBought, bool isSelected = false) const;
  AssetBundlePack::UnoCard MissingUno(int id, bool isBought, bool isSelected = false) const;
  // Fills the lists of owned things without content anew.
  void AddBoughtItem(const Bought& avatars, const Bought& frontCards, const Bought& unoCards,
                     const Bought& fourStonesCards, const Bought& backCards, const Bought& shelemCards) const;

 private:
  void CopyPack();
  void PlaySong();
  void ProvideMapPictures() const;
};

}  // namespace veloria
