#pragma once

#include "chat/pins/PinRow.h"

namespace veloria {

class BasePlayer;

// A notice above the chat about a running game: it shows who plays, and has a button to watch the game.
class LiveGamePin : public PinRow {
 public:
  // Shows the players of the game in the notice. Returns false if the notice has room for more or for fewer players.
  bool SetData(const PinData& pin) override;
  void Act() override;

  static void Describe(Type& type);

 private:
  std::string roomId_;
  std::string gameMode_;
  std::vector<Ref<BasePlayer>> players_;
};

}  // namespace veloria
