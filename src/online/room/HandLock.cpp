/*
 * Watches the ping in each frame and takes the right to play away when the link stays slow; the
 * first good frame gives it back and starts the count anew.
 */
#include "online/room/HandLock.h"

#include "base/Words.h"

namespace veloria {

namespace {

constexpr auto patience = std::chrono::seconds(2);
const Words tooSlowToPlay{.fa = "به دلیل کندی اینترنت نمیتوانید بازی کنید",
                          .en = "You Can't Play Because Of Slow Connection"};

}  // namespace

bool HandLock::IsSlow() const {
  return room_.IsInRoom() && core_.service.InRoom() && core_.service.IsConnected() &&
         core_.service.Ping() > core_.settings.playerLockHand;
}

void HandLock::Step() {
  if (!IsSlow() || room_.IsVisitor()) {
    slowSince_.reset();
    isTold_ = false;
    core_.canPlayGame = true;
    return;
  }
  if (!slowSince_) slowSince_ = Clock::now();
  const auto elapsed = Clock::now() - *slowSince_;
  // `Lock` clears `canPlayGame`, so it runs once per slow spell, after 2 seconds. The popup below
  // follows after 6.
  if (elapsed >= patience && core_.canPlayGame) Lock();
  if (elapsed >= 3 * patience && !std::exchange(isTold_, true)) core_.screens.ShowPopup(tooSlowToPlay);
}

void HandLock::Lock() {
  core_.canPlayGame = false;
  // From here on, only players who still wait for a game are sent out.
  if (room_.MetaData().roomState != models::RoomState::Waiting) return;
  core_.screens.ShowPopup(tooSlowToPlay);
  room_.KickPlayerOut({});
}

}  // namespace veloria
