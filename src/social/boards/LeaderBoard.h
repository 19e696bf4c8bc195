#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "social/boards/Board.h"

namespace veloria {

// Loads the rankings of the best players, such as "daily", "donate" and "cups", and pays the rewards that the player
// has won in them.
class LeaderBoard : public Component {
 public:
  static inline Ref<LeaderBoard> instance;

  std::string currentBoard;  // the name of the ranking that is shown, such as "daily"

  // `shown` is raised when a ranking has been loaded and can be shown, and `ticked` every second, when the remaining
  // time has changed.
  Event<> shown;
  Event<> ticked;
  // Tells the screen whether a ranking is being loaded (`Connecting`), can't be loaded without a network (`Offline`),
  // or no longer has to be waited for (`Over`).
  enum class Wait { Over, Connecting, Offline };
  Event<Wait> waiting;

  // The level from which players can open the rankings; -1 closes the rankings for everybody.
  static int LeaderboardLevel();
  // Opens the screen of the rankings. While they are closed, the screen tells why, and leads back to the menu.
  void StartLeaderboard();
  void Leaderboard(const std::string& boardName);
  // Opens the ranking of the week's tournament.
  void OpenTournamentLeaderboard() { Leaderboard("tournament"); }
  const Board& Current() const { return boards_.at(currentBoard); }
  bool HasCurrent() const { return boards_.contains(currentBoard); }

  void OnPause(bool isPaused) override;
  void OnQuit() override { LeaderboardLastHourNotif(); }
  static void Describe(Type& type);

 private:
  void Open(const std::string& boardName);
  void Fetch(const std::string& boardName, int request);
  void Show(const std::string& boardName);
  // Called when the server has answered the request for this ranking, or when the request has failed. Returns false if
  // the player isn't waiting for this ranking any more, for example because they have chosen another one.
  bool EndWait(const std::string& boardName);
  // Called when a ranking couldn't be loaded. Returns whether the player is still waiting for it.
  bool EndFailedWait(const std::string& boardName, int request);
  void Receive(const std::string& boardName, const std::string& reply);
  // Counts down the remaining time of all rankings, whichever is shown.
  Routine Timer();
  Routine SayIsOffline();
  Routine SayIsClosed(int level);
  // Returns to the menu if the player is still on the screen of the rankings.
  void Leave();
  // Called when no ranking could be loaded. If the player is still on the screen of the rankings, tells them to check
  // their network, and returns to the menu.
  void TellOfNoRanking();
  // Schedules a notification that the ranking of the day ends soon, if the player is among the best.
  void LeaderboardLastHourNotif() const;

  Ref<Object> screen_;
  std::map<std::string, Board> boards_;
  std::map<std::string, double> fetchedAt_;
  std::string awaited_;  // the name of the ranking that the player has chosen and that is still being loaded
  int request_ = 0;      // the number of the latest request for a ranking, for recognising answers to earlier requests
  RoutineHandle timer_;
  RoutineHandle leaving_;
};

}  // namespace veloria
