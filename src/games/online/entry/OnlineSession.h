#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/ui/Event.h"
#include "games/online/entry/OnlineData.h"
#include "games/online/room/OnlineActionsManager.h"

namespace veloria {

// Admits the player to online play: asks the back end whether this player may play online with this version of the
// game.
class OnlineSession {
 public:
  OnlineSession(OnlineCoreManager& core, OnlineActionsManager& actions) : core_(core), actions_(actions) {}

  // How the player enters online play: `In` from the menu, or `Back` to return to a game that is still running.
  // Returning is allowed even while online play is closed, because the player has paid for that game.
  enum class Way { In, Back };
  // Asks the back end whether the player may play online. If so, opens the online lobby and calls `onDone`; otherwise a
  // message tells the player why not.
  void ConnectToServer(std::function<void()> onDone = {}, Way way = Way::In);
  // Stops waiting for the server's answer. Returns false if there was nothing to wait for.
  bool StopConnecting();
  // Whether the back end's last answer allowed the player to play online.
  bool IsAllowed() const { return isAllowed_; }

  // Raised when the server has answered. The answer also tells which games are open, whether the chats are closed, and
  // whether clans compete.
  Event<const OnlineData&> onOnlineData;
  // Raised when the player can't play online. The game then goes on offline.
  Event<> onRefused;

  // Whether this version of the game is at least the lowest one that may play online.
  static bool IsNewEnough(float version, const std::string& lowest);

 private:
  // Signs the player in on the server. If the server then doesn't recognize them, this is tried a second time, with
  // `isAgain` as true, but not a third time.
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
  // Exists only while the game waits for the server's answer, so that answers which come later are ignored.
  std::shared_ptr<char> question_;
};

}  // namespace veloria
