#pragma once

#include <string>

#include "engine/Component.h"
#include "games/online/room/RoomView.h"

namespace veloria {

class BasePlayer;

// A place in the waiting room, with the player who has taken it, if any.
class WaitingPlayer : public Component {
 public:
  Ref<Object> avatarPlace;
  Ref<BasePlayer> basePlayer;

  void Seat(const RoomView::WaitingSeat& seat);
  void Free();
  // Called when the room's creator taps the button that sends this player away.
  void OnClickRemove();

  void Update() override;
  static void Describe(Type& type);

 private:
  std::string name_;
  bool isNameless_ = false;  // whether this is a computer player without a profile
};

}  // namespace veloria
