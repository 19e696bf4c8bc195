/*
 * Builds the list of online maps for the category that the player opens, and keeps its covers and
 * player counts up to date. `OpenCategory` makes the cards, sets their covers and counts from what
 * `OnlineDoor` knows, and then opens the panel. Later news about matches refreshes the covers and
 * counts, and changes in the player's economy refresh the list. Cards of categories opened earlier
 * stay in `gameModes`, so loops over it also reach cards of other games.
 */
#include "rooms/lobby/OnlineMaps.h"

#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "games/maps/OnlineDoor.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/IntentGameMode.h"
#include "rooms/lobby/OnlineGameMode.h"
#include "rooms/lobby/TutorialManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(OnlineMaps)

namespace {

// Each list of maps remembers its scroll position under a number. Online lists use this number and higher ones, and
// offline lists use lower ones.
constexpr int firstSlot = 100;

}  // namespace

void OnlineMaps::Describe(Type& type) {
  MapList::Describe(type);
  VELORIA_FIELDS(OnlineMaps, gameModeParent, title, tutorialBtn, startWords);
  VELORIA_OPERATIONS(OnlineMaps, ShowRules);
}

void OnlineMaps::Awake() {
  MapList::Awake();
  Economy::changed.Add(*this, [this](Economy::Currency) { ShowState(); });
  Economy::gained.Add(*this, [this](const Economy::Gain&) { ShowState(); });
  OnlineDoor::matchesTold.Add(*this, [this] {
    CoverMatches();
    ShowCounters();
  });
}

void OnlineMaps::SwitchDuelsMode(MapType duelType) {
  for (const Ref<OnlineGameMode>& card : gameModes) {
    if (card->info->mapType != MapType::ClanWars) continue;
    card->SetDisableCoverReason(OnlineGameMode::DisableReasonType::AnotherSeason, card->info->subMapType == duelType);
  }
}

OnlineGameMode* OnlineMaps::FindCard(const std::string& mapId) const {
  // The result is null for an unknown map and also for one whose category hasn't been opened yet,
  // so callers must test it.
  const auto found = std::ranges::find_if(gameModes, [&](const auto& card) { return card->info->id == mapId; });
  return found == gameModes.end() ? nullptr : found->Get();
}

bool OnlineMaps::Suits(const MapCard& card) const {
  // The pointer is null for cards that lead to other games. For those, the base class alone
  // decides.
  const OnlineGameMode* const online = card.GetObject().Find<OnlineGameMode>();
  return MapList::Suits(card) && !(online && online->info->isCustom);
}

void OnlineMaps::MakeCards(MapType mapType) {
  // `insert` reports whether the type is new. Opening a category again thus keeps its cards
  // instead of adding a second set.
  if (!made_.insert(mapType).second) return;
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    if (map->mapType != mapType || !map->isEnable || map->isPrivate) continue;
    const char* const look = mapType == MapType::ZoruZada ? "main/talk-card" : "main/online-card";
    OnlineGameMode& card = Instantiate(look, &*gameModeParent).Get<OnlineGameMode>();
    card.OnlineInit(map);
    gameModes.emplace_back(card);
  }
  for (const IntentGameInfo& game : MapCatalogue::intentGameInfos) {
    if (game.categoryType != mapType || game.intentDownloadLink.empty()) continue;
    Instantiate("main/intent-card", &*gameModeParent).Get<IntentGameMode>().Init(game);
  }
  // All categories share this one card. New cards are added after it when another category is
  // opened, so it has to be moved to the end each time.
  if (!mapComingSoon_) mapComingSoon_ = Instantiate("main/coming-card", &*gameModeParent);
  mapComingSoon_->MoveLast();
}

const OnlineGameMode* OnlineMaps::PresentMap() const { return Present() ? Present()->Find<OnlineGameMode>() : nullptr; }

MapType OnlineMaps::Game() const {
  // The category of clan duels mixes maps of several games, so the card in the middle decides.
  // Without an online map there, the result is `None`.
  if (open_ != MapType::ClanWars) return open_;
  const OnlineGameMode* const card = PresentMap();
  return card ? card->info->Game() : MapType::None;
}

void OnlineMaps::ShowStart() {
  MapList::ShowStart();
  // The button's own words are saved before they are first replaced. An empty English text means
  // that this hasn't happened yet; saving them later could store "See the rooms" as the usual
  // text.
  if (play_.en.empty()) play_ = {.fa = startWords->fa, .en = startWords->en};
  startWords->Set(open_ == MapType::ZoruZada ? Words{.fa = "دیدن اتاق‌ها", .en = "See the rooms"} : play_);
  tutorialBtn->SetActive(TutorialManager::Has(Game()));
}

void OnlineMaps::ShowRules() {
  const OnlineGameMode* const card = PresentMap();
  TutorialManager::instance->StartTutorial(Game(), card && card->info->HasOldRules());
}

void OnlineMaps::OpenCategory(const CategoryModel& category, int categoryIndex) {
  open_ = category.categoryType;
  // This must run before the steps below, which go through the new cards and use `mapComingSoon_`,
  // a card that doesn't exist until the first call.
  MakeCards(category.categoryType);
  SwitchDuelsMode(OnlineDoor::season.game);
  bool hasOtherGames = false;
  for (const auto& child : gameModeParent->Children()) {
    const IntentGameMode* const other = child->Find<IntentGameMode>();
    if (!other) continue;
    // Cards for other games from all opened categories have the same parent, so those of the
    // remaining categories must be hidden. The "coming soon" card appears only if this category
    // has none of its own.
    child->SetActive(other->info.categoryType == category.categoryType);
    hasOtherGames |= child->IsActive();
  }
  mapComingSoon_->SetActive(!hasOtherGames);
  title->Set(category.name);
  for (const auto& card : gameModes) {
    card->SetDisableCoverReason(OnlineGameMode::DisableReasonType::UpdateGame, !OnlineDoor::needsUpdate);
  }
  CoverMatches();
  // The category with index 3 remembers its scroll position under 103.
  ShowMaps(category.categoryType, firstSlot + categoryIndex);
  ShowCounters();
  UIManager::instance->OpenPanel(GetObject());
}

void OnlineMaps::CoverMatches() {
  for (const auto& card : gameModes) {
    // Maps with this mark don't depend on the match server here, so their covers are left alone.
    if (card->info->isRevavIzodaroRoom) continue;
    card->SetDisableCoverReason(OnlineGameMode::DisableReasonType::LowConnection, OnlineDoor::hasMatches);
  }
  ShowState();
}

void OnlineMaps::ShowCounters() {
  for (const auto& card : gameModes) {
    // The counts of matches are set first, and the general counters below replace them where they
    // know the map. With 12 here and 15 there, the card shows 15. A card in neither gets 0, which
    // hides its count.
    const auto known = OnlineDoor::matchCounts.find(card->info->id);
    card->SetPlayersCount(known == OnlineDoor::matchCounts.end() ? 0 : known->second);
  }
  for (const auto& [mapType, maps] : OnlineDoor::counters.gameModesCounter) {
    for (const models::CounterCacheItemData& map : maps) {
      if (OnlineGameMode* const card = FindCard(map.gameMode)) card->SetPlayersCount(map.playersCount);
    }
  }
}

}  // namespace veloria
