#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "ui/Panels.h"

namespace veloria {

class Image;
class Translation;

// Offers to go back to an online game that was interrupted. Lies on the question.
class Comeback : public Component, public BackListener {
 public:
  Ref<Image> picture;
  Ref<Translation> mapName;
  Ref<Translation> fee;  // what he has paid and would lose

  // `onNo` leads to where he goes instead.
  void Ask(const OnlineGameModeInfo& map, std::function<void()> onNo = {});
  // The player's answer; no gives the game up.
  void RejoinToOldRoom(bool rejoin);
  // Closes it for now: the question comes again when the game is over, and at the next start.
  void OnBack() override;

  static void Describe(Type& type);

 private:
  void Open();
  // Forgets the seat, and goes where he wanted to.
  void GiveUp();

  OnlineGameModeInfo map_;
  std::function<void()> onNo_;
};

}  // namespace veloria
