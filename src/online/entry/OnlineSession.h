#pragma once

#include "base/Words.h"
#include "engine/ui/Event.h"
#include "online/entry/OnlineData.h"
#include "online/room/OnlineActionsManager.h"

namespace veloria {

// Admits the player to online play: asks the back end whether this player may play online with this version of the
// game.
class OnlineSession {
 public:
  OnlineSession(OnlineCoreManager& core, OnlineActionsManager& actions) : core_(core), actions_(actions) {}

  // How the player enters online play: from the menu, or by returning to a running game. Returning is possible even
  // when online play is closed, because that game's fee is paid.
  enum class Way { In, Back };
  // Asks the back end whether the player may play online. If so, opens the online lobby and calls `onDone`; otherwise a
  // message tells the player why not.
  void ConnectToServer(std::function<void()> onDone = {}, Way way = Way::In);
  // Stops waiting for the back end's answer. False when no answer was awaited.
  bool GiveUp();
  // Whether the back end's last answer allowed the player to play online.
  bool IsAllowed() const { return isAllowed_; }

  // Passes on what the back end has told with its answer: closed chats, game categories and seasons.
  Event<const OnlineData&> onOnlineData;
  // Fired when the player can't enter online play, so that the game goes on offline.
  Event<> onRefused;

  // Whether this version of the game is at least the lowest one that may play online.
  static bool IsNewEnough(float version, const std::string& lowest);

 private:
  // Signs the player in to the back end. `isAgain` marks the second attempt, for a player whom the back end didn't
  // know; there is no third one.
  void SignIn(bool isAgain);
  void Ask(bool isAgain);
  void OnReply(const OnlineData& data);
  void Refuse(const Words& why);
  void StayOutside();
  void SetBanStatus(const OnlineData& data);

  OnlineCoreManager& core_;
  OnlineActionsManager& actions_;
  std::function<void()> onDone_;
  Way way_ = Way::In;
  bool isAllowed_ = false;
  std::shared_ptr<char> question_;  // exists while the back end's answer is awaited
};

}  // namespace veloria
