#pragma once

#include <string>

#include "engine/Component.h"
#include "online/room/RoomView.h"

namespace veloria {

class BasePlayer;

// A place in the waiting room: somebody who has come, or nobody yet.
class WaitingPlayer : public Component {
 public:
  Ref<Object> avatarPlace;
  Ref<BasePlayer> basePlayer;

  void Seat(const RoomView::WaitingSeat& seat);
  // Keeps the place for whoever comes.
  void Free();
  // No more than the creator of the room may do.
  void OnClickRemove();

  static void Describe(Type& type);

 private:
  std::string name_;
};

}  // namespace veloria
