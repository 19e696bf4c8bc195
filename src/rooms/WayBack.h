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

// Back to where the player was: into a game that goes on without him, and from a table that he watched to the screen on
// which he had found it.
class WayBack {
 public:
  explicit WayBack(OnlineUIHelper& ui) : ui_(ui) {}

  // Whether there may be a game that goes on without him.
  bool IsOpen() const { return isOpen_; }
  // Asks whether to go back to it, if there is one.
  void CheckRejoin();
  // The same before he goes somewhere else, which he does if he doesn't want to, or can't any more.
  void OfferSeat(std::function<void()> go);
  void LongRejoin(const OnlineGameModeInfo& map);

  // He was led to the lobby, though he had a seat: if it is gone, he reads it there. To one that is kept the menu
  // leads.
  void OnLobby();

  void ReturnAfter(const std::string& roomId, std::function<void()> back) { watched_ = {roomId, std::move(back)}; }
  // Gives the way from this table, if he has one.
  std::function<void()> OnLeft(const std::string& roomId, bool isSeatKept);

 private:
  // Whether he has yet to be asked, as soon as the services have said that his seat is kept.
  bool IsDue() const;

  struct Watched {
    std::string roomId;
    std::function<void()> back;
  };

  // Asks him once, and once more when the game is over; takes the question back when the seat is gone. How long it is
  // kept only the services know. `question` is the one that he has been asked already.
  Routine AskWhileKept(OnlineGameModeInfo map, Ref<Comeback> question = {});
  Routine AskBefore(OnlineGameModeInfo map, std::function<void()> go);
  Routine AskInLobby(OnlineGameModeInfo map);
  // A talk that he has left needs no way back, but ends with the services as well.
  Routine AskForTalk();
  // The seat is gone, and he reads what that means for him.
  void GiveUp(const OnlineGameModeInfo& map, const std::string& roomId, std::int64_t servicesBegan);
  Ref<Comeback> QuestionOf(const OnlineGameModeInfo& map, bool isGameOver);

  OnlineUIHelper& ui_;
  const WindowTurn turn_{WindowTurn::Rank::WayBack, [this] { return IsDue() && Application::IsReachable(); }};
  // Without a link nobody can tell how long that takes. Only offers wait.
  const WindowTurn later_{WindowTurn::Rank::Gift, [this] { return IsDue(); }};
  bool isOpen_ = true;
  bool isDue_ = false;  // he has yet to see the question, or the services to answer
  RoutineHandle asking_;
  Ref<Comeback> toGame_, toResult_, toTalk_;
  Watched watched_;
};

}  // namespace veloria
