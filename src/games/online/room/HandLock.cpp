/*
 * Keeps the player from playing while their ping stays above the limit, and lets them play again
 * at the first Step that finds no reason for the lock.
 */
#include "games/online/room/HandLock.h"

#include "base/Words.h"

namespace veloria {

namespace {

constexpr auto patience = std::chrono::seconds(2);
constexpr auto betweenWords = std::chrono::seconds(6);
const Words tooSlowToPlay{.fa = "به دلیل کندی اینترنت نمی‌توانید بازی کنید",
                          .en = "You can't play because of your slow connection"};

}  // namespace

bool HandLock::IsSlow() const {
  return room_.IsInRoom() && core_.service.InRoom() && core_.service.IsConnected() &&
         core_.service.Ping() > core_.settings.playerLockHand;
}

void HandLock::Step() {
  if (!IsSlow() || !room_.LocksHands() || room_.IsVisitor() || room_.IsGameOver()) {
    slowSince_.reset();
    core_.canPlayGame = true;
    return;
  }
  const auto now = Clock::now();
  // If a slow spell starts at 0 s, the hand is locked at the first Step from 2 s on, and popups
  // follow from 6 s on, at least 6 s apart.
  if (!slowSince_) {
    slowSince_ = now;
    nextWord_ = now + betweenWords;
  }
  // Lock clears `canPlayGame`, which keeps it from running again in the same spell.
  if (now - *slowSince_ >= patience && core_.canPlayGame) Lock();
  if (now < nextWord_) return;
  nextWord_ = now + betweenWords;
  core_.screens.ShowPopup(tooSlowToPlay);
}

void HandLock::Lock() {
  core_.canPlayGame = false;
  // While the room is still waiting, the player is told at once and removed; in other states they
  // are only locked.
  if (room_.MetaData().roomState != models::RoomState::Waiting) return;
  core_.screens.ShowPopup(tooSlowToPlay);
  room_.KickPlayerOut({});
}

}  // namespace veloria
