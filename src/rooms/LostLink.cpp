#include "rooms/LostLink.h"

#include "base/Words.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/WaitPage.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

// How many seconds the game waits for a lost connection to come back.
constexpr float patience = 20;
constexpr float patienceInGame = 60;
const Words reconnecting{.fa = "ارتباط قطع شد\nدر حال برقراری مجدد ارتباط",
                         .en = "You are disconnected.\nTrying to reconnect..."};
const Words connected{.fa = "ارتباط با سرور برقرار شد", .en = "Connected successfully"};

}  // namespace

void LostLink::Await() {
  // Ignores a lost link when the player looks at the result of their game, and so needs no link, or when the news comes
  // late and the link is back or given up.
  const RevavIzodaroRealTime& service = ui_.GetOnline().core.service;
  const RoomEngine& engine = ui_.GetOnline().engines.Present();
  const bool isLost = service.Connection() && !service.IsConnected();
  if (engine.IsGameOver() || (engine.NeedsRoomService() && !isLost)) return;
  if (!IsAwaited()) PlaySound(AudioManager::instance->dontPlay);
  ui_.Cover().Show(reconnecting, WaitPage::Sign::LinkLost);
  watch_.Stop();
  watch_ = ui_.StartRoutine(Watch(engine.IsGameStarted()));
}

// Waits for the lost connection to come back. A seat in a game is kept much longer than that, so the player can still
// return to it later.
Routine LostLink::Watch(bool isInGame) {
  Online& online = ui_.GetOnline();
  co_await Seconds(isInGame ? patienceInGame : patience);
  online.engines.Present().KickPlayerOut({.becomesInactive = isInGame, .goesToMainMenu = true});
  online.core.Disconnect();
  ui_.CloseWaitPage(linkLost, 2);
}

void LostLink::OnConnected() {
  if (!IsAwaited()) return;
  watch_.Stop();
  ui_.CloseWaitPage(connected, 1);
}

}  // namespace veloria
