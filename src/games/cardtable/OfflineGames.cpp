/*
 * Keeps one set of callbacks for each map type and hands card taps to the game being played. An
 * online table goes before the present map; with neither, taps return false.
 */
#include "games/cardtable/OfflineGames.h"

#include "app/GameManager.h"

namespace veloria {

namespace {

std::map<models::MapType, OfflineGame>& Games() {
  // Built on first use, so Register also works during the static initialisation of other files.
  static std::map<models::MapType, OfflineGame> games;
  return games;
}

}  // namespace

bool OfflineGames::Register(models::MapType type, OfflineGame game) {
  // The first registration of a type stays; a second returns false.
  return Games().emplace(type, std::move(game)).second;
}

const OfflineGame* OfflineGames::Find(models::MapType type) {
  const auto found = Games().find(type);
  return found == Games().end() ? nullptr : &found->second;
}

const OfflineGame* OfflineGames::Present() {
  const auto& map = GameManager::instance->currentGameModeInfo;
  return onlineTable ? onlineTable : map ? Find(map->mapType) : nullptr;
}

bool OfflineGames::PlayCard(Card& card) {
  const OfflineGame* game = Present();
  return game && game->playCard(card);
}

bool OfflineGames::TapCard(Card& card) {
  const OfflineGame* game = Present();
  return game && game->tapCard && game->tapCard(card);
}

}  // namespace veloria
