#pragma once

#include "chat/pins/PinRow.h"

namespace veloria {

class BasePlayer;

// A pin for a running game: who plays, and the way to watch it.
class LiveGamePin : public PinRow {
 public:
  // Shows the game. The pin has a place for each of the players, no more and no fewer.
  bool SetData(const PinData& pin) override;
  void Act() override;

  static void Describe(Type& type);

 private:
  std::string roomId_;
  std::string gameMode_;
  std::vector<Ref<BasePlayer>> players_;
};

}  // namespace veloria
