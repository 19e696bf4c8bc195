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
  // Doesn't wait for the lost connection if the game is over, because the player doesn't need it then, or if the
  // connection is already back or was given up.
  const RevavIzodaroRealTime& service = ui_.GetOnline().core.service;
  const RoomEngine& engine = ui_.GetOnline().engines.Present();
  const bool isLost = service.Connection() && !service.IsConnected();
  if (engine.IsGameOver() || (engine.NeedsRoomService() && !isLost)) return;
  if (!IsAwaited()) PlaySound(AudioManager::instance->dontPlay);
  ui_.Cover().Show(reconnecting, WaitPage::Sign::LinkLost);
  watch_.Stop();
  watch_ = ui_.StartRoutine(Watch(engine.IsGameStarted()));
}

// Takes the player out of the room if the lost connection doesn't come back in time. The server keeps their seat in a
// game much longer, so they can still return to it later.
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
