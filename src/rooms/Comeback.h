#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "ui/Panels.h"

namespace veloria {

class Image;
class Translation;

// Asks whether the player wants to go back to an online game that was interrupted. Lies on the question's window.
class Comeback : public Component, public BackListener {
 public:
  Ref<Image> picture;
  Ref<Translation> mapName;
  Ref<Translation> fee;  // what the player has paid and would lose

  // Asks whether the player wants to go back to the interrupted game on this map. `onNo` leads to where they go
  // instead.
  void Ask(const OnlineGameModeInfo& map, std::function<void()> onNo = {});
  // Called when the player has answered whether they want to go back; a no gives the interrupted game up.
  void RejoinToOldRoom(bool rejoin);
  // Closes the question whether to go back, for now: it comes again when that game is over, and at the next start.
  void OnBack() override;

  static void Describe(Type& type);

 private:
  void Open();
  // Forgets the seat in the interrupted game, and goes where the player wanted to.
  void GiveUp();

  OnlineGameModeInfo map_;
  std::function<void()> onNo_;
};

}  // namespace veloria
