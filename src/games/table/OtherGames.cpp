/*
 * Builds the window in which a company picks its next game, by looking up one online table per
 * game in the map catalogue. Open fills the page with a tile for each game that has a suitable
 * table, and gives these tiles the same callback. Playing a tile closes the window and hands the
 * tile's own map to that callback.
 */
#include "games/table/OtherGames.h"

#include "base/FindBy.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "games/maps/CustomTable.h"
#include "games/maps/MapCatalogue.h"
#include "ui/UIManager.h"
#include "ui/widgets/KeyPrice.h"

namespace veloria {

VELORIA_COMPONENT(OtherGames)
VELORIA_COMPONENT(OtherGame)

namespace {

// The tiles appear in this order.
constexpr MapType games[] = {MapType::Hokm,        MapType::Shelem, MapType::FourBarg,
                             MapType::SevenDevils, MapType::UNO,    MapType::Mench};

// A table of the company's own, at which the shortest game with enough seats is played for the lowest fee.
std::optional<OnlineGameModeInfo> OwnTable(MapType game, int people) {
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    if (map->mapType != game || !map->isCustom || !map->isEnable || map->active != 1) continue;
    for (const CustomOnlineGameModeInfo& preset : map->customOnlineGameModeInfos) {
      // The first preset that fits is taken, so their order decides. Two people also get at least
      // three seats: a preset for 2 is passed over, one for 3 is accepted.
      if (preset.playersCount < std::max(people, 3)) continue;
      // The room's settings go into a copy, so the catalogue's entry stays as it is.
      OnlineGameModeInfo own = *map;
      SetCurrentRoomInfo(own, {.fee = preset.minFee,
                               .rounds = preset.rounds,
                               .playersCount = preset.playersCount,
                               .ludoGameType = preset.ludoGameType});
      return own;
    }
  }
  return {};
}

std::optional<OnlineGameModeInfo> TableFor(MapType game, const Company& company) {
  // The settings may leave a game out.
  if (!FindBy(MapCatalogue::onlineCategories, &CategoryModel::categoryType, game)) return {};
  const OnlineMapRecord map = MapCatalogue::CheapestFor(game, company.lowestLevel, company.people);
  // OwnTable is only the fallback and isn't given the level, so the company's lowest level doesn't
  // limit it.
  return map ? std::optional(*map) : OwnTable(game, company.people);
}

}  // namespace

void OtherGames::Describe(Type& type) { VELORIA_FIELDS(OtherGames, tiles); }

void OtherGames::Open(const Company& company, Choose choose) {
  OtherGames& page = Panels::Page<OtherGames>("main/other-games", "gifts");
  page.tiles->DestroyChildren();
  for (const MapType game : games) {
    const std::optional<OnlineGameModeInfo> map = TableFor(game, company);
    if (map) Instantiate("main/other-game", &*page.tiles).Get<OtherGame>().Show(*map, choose);
  }
  UIManager::instance->OpenPopup(page.GetObject());
}

void OtherGame::Describe(Type& type) {
  VELORIA_FIELDS(OtherGame, icon, title, fee);
  VELORIA_OPERATIONS(OtherGame, Play);
}

void OtherGame::Show(const OnlineGameModeInfo& map, OtherGames::Choose choose) {
  map_ = map;
  choose_ = std::move(choose);
  GetObject().name = NameOf(map.mapType);
  // Dereferenced without a check, which relies on TableFor having returned no map for a game
  // without a category.
  const CategoryModel& game = *FindBy(MapCatalogue::onlineCategories, &CategoryModel::categoryType, map.mapType);
  icon->picture = game.Icon();
  title->Set(game.name);
  fee->Show(map.pay, map.coinFee);
}

void OtherGame::Play() {
  // Closes the window before the callback runs, so that GoBack can't act on anything the callback
  // opens.
  UIManager::instance->GoBack();
  choose_(map_);
}

}  // namespace veloria
