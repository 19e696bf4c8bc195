#pragma once

#include <functional>

#include "chat/pins/PinRow.h"

namespace veloria {

class BasePlayer;

// A running game: who plays, and the way to watch it.
class LiveGamePin : public PinRow {
 public:
  // Seats the player among the spectators of a room; false when its map isn't known. Put here by online play, which the
  // chat doesn't know.
  static inline std::function<bool(const std::string& roomId, const std::string& gameMode)> watch;

  // There is a place for each of the players, no more and no fewer.
  bool SetData(const PinData& pin) override;
  void Act() override;

  static void Describe(Type& type);

 private:
  std::string roomId_;
  std::string gameMode_;
  std::vector<Ref<BasePlayer>> players_;
};

}  // namespace veloria
