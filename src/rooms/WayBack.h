#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/Ref.h"
#include "engine/Routine.h"
#include "engine/platform/Application.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "ui/WindowTurn.h"

namespace veloria {

class RejoinQuestion;
class OnlineUIHelper;

// Leads the player back to where they were: into a game that goes on without them, or from a table that they watched to
// the screen on which they had found it.
class WayBack {
 public:
  explicit WayBack(OnlineUIHelper& ui) : ui_(ui) {}

  // Whether there may be an interrupted game to which the player can go back.
  bool IsOpen() const { return isOpen_; }
  // Asks whether the player wants to go back to their interrupted game, if there is one.
  void CheckRejoin();
  // Asks the player whether they want to go back to their interrupted game before they go somewhere else. `go` is
  // called if they don't want to go back, or can't any more.
  void OfferSeat(std::function<void()> go);
  // Lets the player go to friends who wait for them, past their interrupted game. They are asked before only if they
  // would lose a fee or a prize by that.
  void LeaveSeatForFriends(std::function<void()> go);
  void LongRejoin(const OnlineGameModeInfo& map);

  // Called when a player who had a seat in a game was led to the lobby instead. If the server no longer keeps that
  // seat, they are told so; otherwise the menu offers to go back.
  void OnLobby();

  void ReturnAfter(const std::string& roomId, std::function<void()> back) { watched_ = {roomId, std::move(back)}; }
  // Called when the player has left a room. If they had come to watch from another screen than the lobby, returns the
  // function that leads back there.
  std::function<void()> OnLeft(const std::string& roomId, bool isSeatKept);

 private:
  // Whether the player still has to be asked if they want to go back to an interrupted game. They are asked as soon as
  // the server has confirmed that it keeps their seat.
  bool IsDue() const;

  struct Watched {
    std::string roomId;
    std::function<void()> back;
  };

  // Asks the player whether they want to go back to their game, and asks again when that game is over. Closes the
  // question when the server no longer keeps the seat. `question` is a window that is already open.
  Routine AskWhileKept(OnlineGameModeInfo map, Ref<RejoinQuestion> question = {});
  // With `areFriendsWaiting`, the question recommends to go on.
  Routine AskBefore(OnlineGameModeInfo map, std::function<void()> go, bool areFriendsWaiting = false);
  Routine AskInLobby(OnlineGameModeInfo map);
  // Called when the player has left a talk that they had paid for. If the talk was lost because the server has
  // restarted, they get their money back.
  Routine AskForTalk();
  // Called when the server no longer keeps the player's seat. Forgets the seat, and tells the player what has become of
  // their entry fee.
  void OnSeatLost(const OnlineGameModeInfo& map, const std::string& roomId, std::int64_t servicesBegan);
  Ref<RejoinQuestion> QuestionOf(const OnlineGameModeInfo& map, bool isGameOver);
  Ref<RejoinQuestion> Question(const char* words);

  OnlineUIHelper& ui_;
  const WindowTurn turn_{WindowTurn::Rank::WayBack, [this] { return IsDue() && Application::IsReachable(); }};
  // Keeps windows with gifts and offers closed until the player has answered whether they want to go back to their
  // game. More important windows don't wait for that: without a connection nobody can tell how long the server takes to
  // answer.
  const WindowTurn later_{WindowTurn::Rank::Gift, [this] { return IsDue(); }};
  bool isOpen_ = true;
  // Whether the player still has to be asked if they want to go back to their game, or the server still has to answer
  // whether it keeps their seat.
  bool isDue_ = false;
  RoutineHandle asking_;
  std::map<std::string, Ref<RejoinQuestion>> questions_;  // by their templates
  Watched watched_;
};

}  // namespace veloria
