/*
 * Prepares the offline part of the lobby while the game starts, and keeps it up to date
 * afterwards. The start step reads the catalogue, closes the games that have no offline table, and
 * only then builds the categories and the cards from what is left. Later, each change or gain in
 * the player's economy goes through `MapActivate`, which is also the last step of the first build.
 */
#include "rooms/lobby/OfflineMaps.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/scene/SceneFiles.h"
#include "games/maps/MapCatalogue.h"
#include "games/table/OfflineGames.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/CategoryManager.h"
#include "rooms/lobby/OfflineGameMode.h"
#include "services/settings/GameSettings.h"
#include "ui/language/LanguageManager.h"

namespace veloria {

VELORIA_COMPONENT(OfflineMaps)

namespace {

// Some games can't be played offline yet. They are marked as "coming soon", and their maps are hidden.
void CloseGamesWithoutTable() {
  // This sets only the mark on the category. The maps are handled below, by a flag that
  // `SetOfflineGameMode` tests.
  for (CategoryModel& category : MapCatalogue::offlineCategories) {
    if (!OfflineGames::Has(category.categoryType)) category.isComingSoon = true;
  }
  for (const OfflineMapRecord& map : MapCatalogue::offlineGameModeInfo) {
    if (!OfflineGames::Has(map->mapType)) map->isEnable = false;
  }
}

VELORIA_AT_START {
  StartSteps::Register("GameManager.GameInit", [] {
    MapCatalogue::Read();
    CloseGamesWithoutTable();
    // Without this key in the app data, the present setting isn't touched.
    if (GameSettings::AppData().Has("force_video")) {
      GameSettings::SetForceVideo(GameSettings::Setting("force_video", GameSettings::ForceVideo()));
    }
    CategoryManager::instance->InitOfflineCategories(MapCatalogue::offlineCategories);
    OfflineMaps::instance->SetOfflineGameMode();
  });
}

}  // namespace

void OfflineMaps::Describe(Type& type) {
  MapList::Describe(type);
  VELORIA_FIELDS(OfflineMaps, offlineGameParent, enterMapPopUp);
  VELORIA_OPERATIONS(OfflineMaps, AcceptMapEnter);
}

void OfflineMaps::Awake() {
  MapList::Awake();
  Economy::changed.Add(*this, [this](Economy::Currency) { MapActivate(); });
  Economy::gained.Add(*this, [this](const Economy::Gain&) { MapActivate(); });
}

void OfflineMaps::SetOfflineGameMode() {
  currentOfflineGameModeInfo.clear();
  for (const OfflineMapRecord& map : MapCatalogue::offlineGameModeInfo) {
    if (!map->isEnable) continue;
    OfflineGameMode& card = Instantiate("main/map-card", &*offlineGameParent).Get<OfflineGameMode>();
    card.OfflineInit(map);
    offlineGameMode.emplace_back(card);
    currentOfflineGameModeInfo.push_back(map);
    // This changes only the order on the screen, while both vectors keep the order of the
    // catalogue. If maps A and B both have the mark and B comes later in the catalogue, B ends up
    // before A.
    if (map->firstInList) card.GetObject().MoveFirst();
  }
  Instantiate("main/coming-card-home", &*offlineGameParent);
  LanguageManager::instance->ChangeMapsFeeLanguage();
  MapActivate();
}

void OfflineMaps::MapActivate() {
  ShowState();
  CategoryManager::instance->CheckOfflineCategoryItems();
}

}  // namespace veloria
