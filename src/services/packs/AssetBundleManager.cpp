#include "services/packs/AssetBundleManager.h"

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "services/packs/AssetBundleStorageHelper.h"

namespace veloria {

namespace {

// Adds the items of downloaded content packs to a catalogue, such as the list of avatars. An item with a known id
// replaces the old one; if the player owned or used that, the same is true of the new one.
template <typename Item, typename Id>
void Extend(std::vector<Item>& catalogue, const std::vector<Item>& items, Id id, const char* kind) {
  for (Item item : items) {
    if constexpr (requires { item.bought, item.selected; }) {
      if (const Item* const known = FindBy(catalogue, id, item.*id)) {
        item.bought |= known->bought;
        item.selected |= known->selected;
      }
    }
    if (!ReplaceOrAdd(catalogue, item, id)) continue;
    log::Info(std::string(kind) + " with id " + Json(item.*id).Write() + " already exist, so replace it");
  }
}

// Which four cards of a deck the shop shows as a sample, by their positions in the deck.
constexpr std::array<std::size_t, 4> shownCards = {9, 23, 37, 51};
constexpr std::array<std::size_t, 4> shownUnoCards = {9, 23, 49, 51};

void ExtendCosmetics(std::vector<CosmeticInfo>& catalogue, std::vector<CosmeticInfo>& items, const char* kind,
                     const std::array<std::size_t, 4>& shown = shownCards) {
  constexpr std::size_t deckSize = 52;
  std::ranges::stable_sort(items, {}, &CosmeticInfo::id);
  for (CosmeticInfo& item : items) {
    if (item.faces.size() < deckSize || !item.frontSprites.empty()) continue;
    for (const std::size_t card : shown) item.frontSprites.push_back(item.faces[card]);
  }
  Extend(catalogue, items, &CosmeticInfo::id, kind);
}

VELORIA_AT_START {
  StartSteps::Register("AssetBundleManager.Init", [] {
    if (AssetBundleManager::instance) AssetBundleManager::instance->Init();
  });
}

}  // namespace

VELORIA_COMPONENT(AssetBundleManager)

Catalogues& Catalogues::Get() {
  static Catalogues catalogues;
  return catalogues;
}

void AssetBundleManager::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(AssetBundleManager, missingCard, missingMapBackground, missingMapIcon, missingCategoryIcon,
                          missingHotCategoryIcon, missingStickerIcon, missingCupIcon, missingSouvenirIcon,
                          missingDiceIcon, missingMapParticle, missingKhalSprites, missingFourStonesColorSprites,
                          missingShelemColorSprites, missingUnoColorSprites, missingUnoChooseColorSprites,
                          mainMusicSource);
}

void AssetBundleManager::Awake() {
  missingDice = {.sprites = {missingDiceIcon}, .textures = {Picture::Named("models/dice/00")}};
}

void AssetBundleManager::Init() {
  log::Guard("AssetBundleManager Init Error", [this] {
    CopyPack();
    ChooseSong();
  });
}

void AssetBundleManager::OpenMissedPacks() {
  const Ref<AssetBundleStorageHelper> storage = AssetBundleStorageHelper::instance;
  if (!storage || !storage->WasOffline()) return;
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
  ExtendCosmetics(all.avatars, pack.avatars, "avatar");
  ExtendCosmetics(all.Cards(CardSet::Hokm), pack.frontCards, "frontCard");
  ExtendCosmetics(all.Cards(CardSet::Uno), pack.unoCards, "unoCard", shownUnoCards);
  ExtendCosmetics(all.Cards(CardSet::FourStones), pack.fourStonesCards, "fourStonesCard");
  ExtendCosmetics(all.Cards(CardSet::Shelem), pack.shelemCards, "shelemCard");
  ExtendCosmetics(all.Cards(CardSet::Back), pack.backCards, "backCard");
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

// Doesn't play the song yet: the music begins after the jingle of the start.
void AssetBundleManager::ChooseSong() {
  const Sound& song = AssetBundlePack::Shared().mainGameMusic;
  if (song && mainMusicSource) mainMusicSource->clip = song;
}

// Registers the pictures of game maps and game categories from downloaded content packs under the file names by which
// the screens load them.
void AssetBundleManager::ProvideMapPictures() const {
  for (const auto& [id, picture] : mapBackgroundSpritesCache) Picture::Provide("scenes/ground-" + id, picture);
  for (const auto& [id, picture] : mapIconSpritesCache) {
    Picture::Provide("places/" + id, picture);
    Picture::Provide("icons/game-" + id, picture);
    Picture::Provide("lobby/game-" + id, picture);
  }
  for (const auto& [id, picture] : mapIconHotSpritesCache) Picture::Provide("lobby/hot-" + id, picture);
}

}  // namespace veloria
