#pragma once

#include "base/Words.h"
#include "engine/ui/Event.h"
#include "online/entry/OnlineData.h"
#include "online/room/OnlineActionsManager.h"

namespace veloria {

// The way from the menu into online play: the back end says whether this player, with this version, may come in.
class OnlineSession {
 public:
  OnlineSession(OnlineCoreManager& core, OnlineActionsManager& actions) : core_(core), actions_(actions) {}

  // The way back into a running game, whose fee is paid, stays open when online play is closed.
  enum class Way { In, Back };
  // Asks, and opens the online lobby if he may; `onDone` is called then. Otherwise he is told why not.
  void ConnectToServer(std::function<void()> onDone = {}, Way way = Way::In);
  // He waits no longer for the answer. False when there is none to come.
  bool GiveUp();
  // As of the last answer.
  bool IsAllowed() const { return isAllowed_; }

  // The back end's words for others: chats that are closed to the player, categories, seasons.
  Event<const OnlineData&> onOnlineData;
  // He stays outside: the game is offline again.
  Event<> onRefused;

  // Compares this game's version with the lowest one that may play.
  static bool IsNewEnough(float version, const std::string& lowest);

 private:
  // `isAgain` after the back end hasn't known who asks, which signing in anew mends once or never.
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
  std::shared_ptr<char> question_;  // until it is answered
};

}  // namespace veloria
