#pragma once

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

// Asks the player whether to continue an offline game that was interrupted.
class OfflineUIHelper : public Component {
 public:
  static inline Ref<OfflineUIHelper> instance;

  Ref<Object> rejoinPanel;

  // Opens the list of offline maps, and asks whether to continue an interrupted game, if there is one.
  void CheckRejoin();
  // Whether a saved game can be continued.
  static bool CanRejoin();
  // Asks whether to continue an interrupted game; returns false when there is none. A saved game that can't be read is
  // deleted.
  bool OfferRejoin();
  // Called when the player has answered whether to continue the interrupted game; "no" gives that game up.
  void RejoinToOldRoom(bool rejoin);

  static void Describe(Type& type);
};

// The line below the menu's button for offline games, which tells when an interrupted game waits for the player.
class RejoinSign : public Component {
 public:
  Ref<Object> usual;
  Ref<Object> waiting;

  void OnEnable() override;
  static void Describe(Type& type);
};

// The question whether to continue an interrupted game. The back key closes the question and leaves the game saved.
class RejoinPanel : public Component, public BackListener {
 public:
  Ref<Object> feeIsLost;  // the warning that the player loses the entry fee if they give up their saved game

  void OnBack() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
