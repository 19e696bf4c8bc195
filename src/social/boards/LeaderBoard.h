#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "social/boards/Board.h"

namespace veloria {

// Fetches rankings by their names - "daily", "donate", "cups" ... - and pays what the player has won on them.
class LeaderBoard : public Component {
 public:
  static inline Ref<LeaderBoard> instance;

  std::string currentBoard;  // the name of the board that is shown

  // `shown` is told when another ranking can be shown, and `ticked` when the remaining time of its period has changed.
  Event<> shown;
  Event<> ticked;
  // Whether the player waits for a ranking: it is being loaded, or there is no connection. `Over` means that they don't
  // wait.
  enum class Wait { Over, Connecting, Offline };
  Event<Wait> waiting;

  // The level that opens the rankings; -1 closes them for everybody.
  static int LeaderboardLevel();
  // Opens the screen. While the rankings are closed the screen tells why, and leads back to the menu.
  void StartLeaderboard();
  void Leaderboard(const std::string& boardName);
  // Shows the players of the week's tournament, as its own page does.
  void OpenTournamentLeaderboard() { Leaderboard("tournament"); }
  const Board& Current() const { return boards_.at(currentBoard); }
  bool HasCurrent() const { return boards_.contains(currentBoard); }

  void Awake() override { instance = this; }
  void OnPause(bool isPaused) override;
  void OnQuit() override { LeaderboardLastHourNotif(); }
  static void Describe(Type& type);

 private:
  void Open(const std::string& boardName);
  void Fetch(const std::string& boardName, int request);
  void Show(const std::string& boardName);
  // Stops waiting for this ranking. Gives false if the player has already stopped, or has chosen another one.
  bool EndWait(const std::string& boardName);
  // Whether the player still waits for the ranking whose request has failed. They may have chosen another one
  // meanwhile.
  bool HasFailed(const std::string& boardName, int request);
  void Receive(const std::string& boardName, const std::string& reply);
  // Counts down the time of all boards, whichever is shown.
  Routine Timer();
  Routine SayIsOffline();
  Routine SayIsClosed(int level);
  // Leads back to the menu, if the player still looks at the screen.
  void Leave();
  // Leaves the screen of the rankings because no ranking could be loaded. Players who still look at it are told so.
  void GiveUp();
  // Tells the player, once they have left the screen, that the day's ranking ends soon.
  void LeaderboardLastHourNotif() const;

  Ref<Object> screen_;
  std::map<std::string, Board> boards_;
  std::map<std::string, double> fetchedAt_;
  std::string awaited_;  // the board that the player has chosen and that isn't there yet
  int request_ = 0;      // the number of the player's latest choice
  RoutineHandle timer_;
  RoutineHandle leaving_;
};

}  // namespace veloria
