/*
 * Connects Uno's table to the server's "UNORoom" rooms at program start, and reports newly begun
 * games.
 */
#include "games/uno/table/UnoHelper.h"

#include "base/AtStart.h"
#include "games/table/online/OnlineGames.h"
#include "services/analytics/AppMetricaManager.h"

namespace veloria {

VELORIA_COMPONENT(UnoHelper)

VELORIA_AT_START {
  OnlineGames::Register([](Online& online) {
    UnoHelper::Join<UnoHelper, OnlineShedding<rules::uno::Game>>(online, "UNORoom", models::MapType::UNO);
  });
}

void UnoHelper::Begin(const Screen::Start& start, Turn turn) {
  if (!start.isGoingOn) AppMetricaManager::ReportEvent("PlayUNO");
  // `turn` is moved away here, so nothing after this call may use it.
  OnlineSheddingHelper::Begin(start, std::move(turn));
}

}  // namespace veloria
