#pragma once

#include "engine/Routine.h"

namespace veloria {

class OnlineUIHelper;

// A link that is lost while the player needs it: he waits for it under the cover, and is taken out if it stays away.
class LostLink {
 public:
  explicit LostLink(OnlineUIHelper& ui) : ui_(ui) {}

  bool IsAwaited() const { return watch_.IsRunning(); }
  void Await();
  void OnConnected();
  // Whatever he needed it for is over.
  void Forget() { watch_.Stop(); }

 private:
  Routine Watch(bool isInGame);

  OnlineUIHelper& ui_;
  RoutineHandle watch_;
};

}  // namespace veloria
