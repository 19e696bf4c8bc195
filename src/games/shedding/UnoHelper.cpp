/*
 * Hooks Uno into the online rooms: a static initializer registers how a room of this map type is
 * joined to this screen, and the start of a game is reported before the shared helper sets up the
 * table.
 */
#include "games/shedding/UnoHelper.h"

#include "analytics/AppMetricaManager.h"
#include "games/online/OnlineGames.h"

namespace veloria {

VELORIA_COMPONENT(UnoHelper)

const bool UnoHelper::isRegistered = OnlineGames::Register(
    [](Online& online) { Join<UnoHelper, OnlineShedding<rules::uno::Game>>(online, "UNORoom", models::MapType::UNO); });

void UnoHelper::Begin(const Screen::Start& start, Turn turn) {
  // Coming back to a running game doesn't count as another play.
  if (!start.isGoingOn) AppMetricaManager::ReportEvent("PlayUNO");
  OnlineSheddingHelper::Begin(start, std::move(turn));
}

}  // namespace veloria
