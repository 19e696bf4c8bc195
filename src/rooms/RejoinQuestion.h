#pragma once

#include <functional>

#include "games/maps/OnlineGameModeInfo.h"
#include "ui/Panels.h"

namespace veloria {

class Image;
class Translation;

// The window that asks whether the player wants to go back to an online game that was interrupted.
class RejoinQuestion : public Component, public BackListener {
 public:
  Ref<Image> picture;
  Ref<Translation> mapName;
  Ref<Translation> fee;  // the entry fee that the player has paid for the interrupted game, and would lose
  // Whether the game has ended without the player, so that only its result waits for them.
  bool isGameOver = false;
  bool areFriendsWaiting = false;  // whether this window recommends to go to friends instead

  // Asks whether the player wants to go back to the interrupted game on this map. `onNo` is called when they have given
  // that game up. If it `leadsToFriends`, it is also called when they have seen the result of a game that is over.
  void Ask(const OnlineGameModeInfo& map, std::function<void()> onNo = {}, bool leadsToFriends = false);
  // Leads on to where the player wanted to go when they were asked; empty if they weren't on their way.
  const std::function<void()>& WayOn() const { return onNo_; }
  // Called with the player's answer: leads back to the interrupted game, or gives it up.
  void RejoinToOldRoom(bool rejoin);
  void GoToFriends();
  // Called by the back key: closes the window without an answer. The player is asked again when the interrupted game is
  // over, and at the next start.
  void OnBack() override;

  static void Describe(Type& type);

 private:
  void Open();
  void GoToFriendsAfterResult();
  // Gives up the player's seat in the interrupted game, and leads them to where they wanted to go instead.
  void GiveUp();

  OnlineGameModeInfo map_;
  std::function<void()> onNo_;
  bool leadsToFriends_ = false;
};

}  // namespace veloria
