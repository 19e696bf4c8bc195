#pragma once

#include "engine/Routine.h"

namespace veloria {

class OnlineUIHelper;

// Handles a connection that is lost while the player needs it: a page covers the screen while they wait, and if the
// connection stays away, they are taken out of the room.
class LostLink {
 public:
  explicit LostLink(OnlineUIHelper& ui) : ui_(ui) {}

  bool IsAwaited() const { return watch_.IsRunning(); }
  void Await();
  void OnConnected();
  // Stops waiting for the lost connection, because the player no longer needs it.
  void Stop() { watch_.Stop(); }

 private:
  Routine Watch(bool isInGame);

  OnlineUIHelper& ui_;
  RoutineHandle watch_;
};

}  // namespace veloria
