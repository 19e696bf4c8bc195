#pragma once

#include "chat/pins/PinRow.h"

namespace veloria {

class BasePlayer;

// A notice above the chat about a running game: it shows who plays, and has a button to watch the game.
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
