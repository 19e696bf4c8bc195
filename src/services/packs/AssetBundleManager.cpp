#include "services/packs/AssetBundleManager.h"

#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/Describe.h"
#include "launch/StartSteps.h"
#include "services/packs/AssetBundleStorageHelper.h"

namespace veloria {

namespace {

// Adds the packs' items to a catalogue; items with a known id take the place of the old ones. Redrawn or not, what
// everybody begins with stays everybody's.
template <typename Entry, typename Item, typename Id, typename Convert>
void Extend(std::vector<Entry>& catalogue, const std::vector<Item>& items, Id Entry::* id, const char* kind,
            Convert convert) {
  for (const Item& item : items) {
    Entry entry = convert(item);
    if constexpr (requires { entry.bought, entry.selected; }) {
      if (const Entry* const known = FindBy(catalogue, id, entry.*id)) {
        entry.bought |= known->bought;
        entry.selected |= known->selected;
      }
    }
    if (!ReplaceOrAdd(catalogue, entry, id)) continue;
    log::Info(std::string(kind) + " with id " + Json(entry.*id).Write() + " already exist, so replace it");
  }
}

template <typename Item, typename Id>
void Extend(std::vector<Item>& catalogue, const std::vector<Item>& items, Id Item::* id, const char* kind) {
  Extend(catalogue, items, id, kind, [](const Item& item) { return item; });
}

template <typename Item>
void Sort(std::vector<Item>& items, int Item::* id) {
  std::stable_sort(items.begin(), items.end(), [id](const Item& a, const Item& b) { return a.*id < b.*id; });
}

// Sets of faces go to the shop and, whole, to the cards' own pictures.
template <typename Item>
void ExtendCards(std::vector<CardInfo>& shop, std::vector<CardData::CardList>& faces, std::vector<Item>& items,
                 int Item::* id, const char* kind) {
  Sort(items, id);
  Extend(shop, items, &CardInfo::id, kind, [](const Item& item) { return item.ToCardInfo(); });
  for (const Item& item : items) ReplaceOrAdd(faces, item.ToCardList(), &CardData::CardList::CardListId);
}

const bool isPlugged = StartSteps::Plug("AssetBundleManager.Init", [] {
  if (AssetBundleManager::Instance) AssetBundleManager::Instance->Init();
});

}  // namespace

VELORIA_COMPONENT(AssetBundleManager)

Catalogues& Catalogues::Get() {
  static Catalogues catalogues;
  return catalogues;
}

std::vector<CardInfo>& Catalogues::Cards(CardSet set) {
  std::vector<CardInfo>* const lists[] = {&cardInfo, &frontCardInfo, &unoCardInfo, &fourStonesCardInfo,
                                          &shelemCardInfo};
  return *lists[static_cast<std::size_t>(set)];
}

void AssetBundleManager::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(AssetBundleManager, missingAvatar, missingCard, missingMapBackground, missingMapIcon,
                          missingCategoryIcon, missingHotCategoryIcon, missingStickerIcon, missingCupIcon,
                          missingSouvenirIcon, missingDiceIcon, missingMapParticle, missingKhalSprites,
                          missingFourStonesColorSprites, missingShelemColorSprites, missingUnoColorSprites,
                          missingUnoChooseColorSprites, mainMusicSource);
}

void AssetBundleManager::Awake() {
  Instance = this;
  missingDice = {.sprites = {missingDiceIcon}, .textures = {Picture::Named("models/dice/00")}};
}

void AssetBundleManager::Init() {
  log::Guard("AssetBundleManager Init Error", [this] {
    CopyPack();
    PlaySong();
  });
}

void AssetBundleManager::MakeUpForStart() {
  const Ref<AssetBundleStorageHelper> storage = AssetBundleStorageHelper::Instance;
  if (!storage || !storage->AreAllClosed()) return;
  storage->AssetConfig([self = Ref(this)] {
    if (self) self->TakeLatePacks();
  });
}

void AssetBundleManager::TakeLatePacks() {
  CopyPack();
  extended.Invoke();
}

void AssetBundleManager::CopyPack() {
  using Pack = AssetBundlePack;
  Pack& pack = Pack::Shared();
  Catalogues& all = Catalogues::Get();
  Sort(pack.avatars, &Pack::Avatar::avatarId);
  Extend(all.avatarInfo, pack.avatars, &AvatarInfo::id, "avatar", [](const auto& item) { return item.ToAvatarInfo(); });
  ExtendCards(all.frontCardInfo, all.cardData.cards, pack.frontCards, &Pack::FrontCard::frontCardId, "frontCard");
  ExtendCards(all.unoCardInfo, all.cardData.unoCards, pack.unoCards, &Pack::UnoCard::unoCardId, "unoCard");
  ExtendCards(all.fourStonesCardInfo, all.cardData.fourStonesCards, pack.fourStonesCards, &Pack::FrontCard::frontCardId,
              "fourStonesCard");
  ExtendCards(all.shelemCardInfo, all.cardData.shelemCards, pack.shelemCards, &Pack::FrontCard::frontCardId,
              "shelemCard");
  Sort(pack.backCards, &Pack::BackCard::backCardId);
  Extend(all.cardInfo, pack.backCards, &CardInfo::id, "backCard", [](const auto& item) { return item.ToCardInfo(); });
  Extend(mapBackgroundSpritesCache, pack.mapBackgroundSprites, &Pack::MapSprite::spriteId, "mapBackgroundSprites");
  Extend(mapIconSpritesCache, pack.mapIconSprites, &Pack::MapSprite::spriteId, "mapIconSprites");
  Extend(mapIconHotSpritesCache, pack.mapIconHotSprites, &Pack::MapSprite::spriteId, "mapIconHotSprites");
  Extend(mapParticlesCache, pack.mapParticles, &Pack::MapParticle::particleId, "mapParticles");
  ProvideMapPictures();
  Extend(all.stickerPacks, pack.stickerPacks, &Pack::StickerPack::id, "stickerPacks");
  Extend(all.cupData, pack.cups, &Pack::Cup::id, "cup");
  Extend(all.souvenirsData, pack.souvenirs, &Pack::Souvenir::id, "souvenir");
  Extend(all.DicesData, pack.dices, &Object3dProductData::id, "dice");
}

void AssetBundleManager::PlaySong() {
  const Sound& song = AssetBundlePack::Shared().mainGameMusic;
  if (!song || !mainMusicSource) return;
  mainMusicSource->Stop();
  mainMusicSource->clip = song;
  mainMusicSource->Play();
}

// Categories and maps ask for their pictures by these names.
void AssetBundleManager::ProvideMapPictures() const {
  for (const auto& [id, picture] : mapBackgroundSpritesCache) Picture::Provide("scenes/ground-" + id, picture);
  for (const auto& [id, picture] : mapIconSpritesCache) {
    Picture::Provide("places/" + id, picture);
    Picture::Provide("icons/game-" + id, picture);
    Picture::Provide("lobby/game-" + id, picture);
  }
  for (const auto& [id, picture] : mapIconHotSpritesCache) Picture::Provide("lobby/hot-" + id, picture);
}

AssetBundlePack::BackCard AssetBundleManager::MissingBack(int id, bool isBought, bool isSelected) const {
  return {.backCardId = id,
          .backCardType = ShopItemRarity::Legendary,
          .backCardSprite = missingCard,
          .backCardBought = isBought,
          .backCardSelected = isSelected};
}

AssetBundlePack::FrontCard AssetBundleManager::MissingFaces(int id, bool isBought, bool isSelected) const {
  return {.frontCardId = id,
          .frontCardType = ShopItemRarity::Legendary,
          .frontCardSprites = std::vector(4, missingCard),
          .frontCardBought = isBought,
          .frontCardSelected = isSelected};
}

AssetBundlePack::UnoCard AssetBundleManager::MissingUno(int id, bool isBought, bool isSelected) const {
  return {.unoCardId = id,
          .unoCardType = ShopItemRarity::Legendary,
          .unoCardSprites = std::vector(4, missingCard),
          .unoCardBought = isBought,
          .unoCardSelected = isSelected};
}

void AssetBundleManager::AddBoughtItem(const Bought& avatars, const Bought& frontCards, const Bought& unoCards,
                                       const Bought& fourStonesCards, const Bought& backCards,
                                       const Bought& shelemCards) const {
  Catalogues& all = Catalogues::Get();
  all.newAvatarList.clear();
  for (const int id : avatars.indexes) {
    all.newAvatarList.push_back({.avatarId = id,
                                 .avatarType = ShopItemRarity::Legendary,
                                 .avatarSprite = missingAvatar,
                                 .avatarBought = true,
                                 .avatarSelected = id == avatars.selected,
                                 .avatarUnique = true});
  }
  const auto fill = [this](auto& cards, const Bought& bought, auto missing) {
    cards.clear();
    for (const int id : bought.indexes) cards.push_back((this->*missing)(id, true, id == bought.selected));
  };
  fill(all.newFrontCardList, frontCards, &AssetBundleManager::MissingFaces);
  fill(all.newUnoCardList, unoCards, &AssetBundleManager::MissingUno);
  fill(all.newFourStonesCardList, fourStonesCards, &AssetBundleManager::MissingFaces);
  fill(all.newShelemCardList, shelemCards, &AssetBundleManager::MissingFaces);
  fill(all.newBackCardList, backCards, &AssetBundleManager::MissingBack);
}

}  // namespace veloria
