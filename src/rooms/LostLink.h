#pragma once

#include "engine/Routine.h"

namespace veloria {

class OnlineUIHelper;

// A link that is lost while the player needs it: the player waits under a cover, and is taken out of the room if the
// link stays away.
class LostLink {
 public:
  explicit LostLink(OnlineUIHelper& ui) : ui_(ui) {}

  bool IsAwaited() const { return watch_.IsRunning(); }
  void Await();
  void OnConnected();
  // Stops waiting, since the player no longer needs the link.
  void Forget() { watch_.Stop(); }

 private:
  Routine Watch(bool isInGame);

  OnlineUIHelper& ui_;
  RoutineHandle watch_;
};

}  // namespace veloria
