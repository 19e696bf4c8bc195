#pragma once

#include <functional>
#include <string>

#include "engine/Ref.h"
#include "engine/Routine.h"
#include "engine/platform/Application.h"
#include "maps/OnlineGameModeInfo.h"
#include "ui/WindowTurn.h"

namespace veloria {

class Comeback;
class OnlineUIHelper;

// Leads the player back to where they were: into a game that goes on without them, or from a table that they watched to
// the screen on which they had found it.
class WayBack {
 public:
  explicit WayBack(OnlineUIHelper& ui) : ui_(ui) {}

  // Whether there may be a game that goes on without the player.
  bool IsOpen() const { return isOpen_; }
  // Asks whether the player wants to go back to their interrupted game, if there is one.
  void CheckRejoin();
  // Asks the player whether they want to go back to their interrupted game before they go somewhere else. `go` is
  // called if they don't want to go back, or can't any more.
  void OfferSeat(std::function<void()> go);
  void LongRejoin(const OnlineGameModeInfo& map);

  // Called when a player who had a seat in a game was led to the lobby instead. If that seat is gone, they are told so;
  // if it is kept, the menu leads to it.
  void OnLobby();

  void ReturnAfter(const std::string& roomId, std::function<void()> back) { watched_ = {roomId, std::move(back)}; }
  // Finds the way from a table that the player has watched back to the screen where they had found it, if there is one.
  std::function<void()> OnLeft(const std::string& roomId, bool isSeatKept);

 private:
  // Whether the player has yet to be asked if they want to go back, which happens as soon as the services say that
  // their seat is kept.
  bool IsDue() const;

  struct Watched {
    std::string roomId;
    std::function<void()> back;
  };

  // Asks the player once whether they want to go back to their game, and once more when the game is over; takes the
  // question back when the seat is gone. Only the services know for how long the seat is kept. `question` is one that
  // is already open.
  Routine AskWhileKept(OnlineGameModeInfo map, Ref<Comeback> question = {});
  Routine AskBefore(OnlineGameModeInfo map, std::function<void()> go);
  Routine AskInLobby(OnlineGameModeInfo map);
  // Asks the services about a talk that the player has left. Such a talk needs no way back, but it ends with the
  // services as well.
  Routine AskForTalk();
  // Gives up a seat that is gone, and tells the player what that means for them.
  void GiveUp(const OnlineGameModeInfo& map, const std::string& roomId, std::int64_t servicesBegan);
  Ref<Comeback> QuestionOf(const OnlineGameModeInfo& map, bool isGameOver);

  OnlineUIHelper& ui_;
  const WindowTurn turn_{WindowTurn::Rank::WayBack, [this] { return IsDue() && Application::IsReachable(); }};
  // Holds the shop's offers back until the player has answered whether they want to go back to their game. More
  // important windows don't wait for that: without a connection nobody can tell how long the services take to answer.
  const WindowTurn later_{WindowTurn::Rank::Gift, [this] { return IsDue(); }};
  bool isOpen_ = true;
  bool isDue_ = false;  // whether the player has yet to see the question, or the services to answer
  RoutineHandle asking_;
  Ref<Comeback> toGame_, toResult_, toTalk_;
  Watched watched_;
};

}  // namespace veloria
