#pragma once

#include "base/Words.h"
#include "engine/ui/Event.h"
#include "online/entry/OnlineData.h"
#include "online/room/OnlineActionsManager.h"

namespace veloria {

// The way from the menu into online play: asks the back end whether this player, with this version, may come in.
class OnlineSession {
 public:
  OnlineSession(OnlineCoreManager& core, OnlineActionsManager& actions) : core_(core), actions_(actions) {}

  // How the player comes into online play: from the menu, or back into a running game. The latter is possible even when
  // online play is closed, since the fee for that game is paid.
  enum class Way { In, Back };
  // Asks the back end, and opens the online lobby if the player may enter; `onDone` is called then. Otherwise the
  // player is told why not.
  void ConnectToServer(std::function<void()> onDone = {}, Way way = Way::In);
  // Stops waiting for the answer. False when no answer is awaited.
  bool GiveUp();
  // Whether the player was allowed in when the back end answered last.
  bool IsAllowed() const { return isAllowed_; }

  // Tells other parts of the game what the back end has answered: closed chats, categories and seasons.
  Event<const OnlineData&> onOnlineData;
  // Told when the player can't come into online play, so that the game is offline again.
  Event<> onRefused;

  // Whether this version of the game is at least the lowest one that may play online.
  static bool IsNewEnough(float version, const std::string& lowest);

 private:
  // Signs the player in. `isAgain` says that the back end didn't know them; if it still doesn't after this, there is no
  // third try.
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
  std::shared_ptr<char> question_;  // exists until the question is answered
};

}  // namespace veloria
