#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "social/boards/Board.h"

namespace veloria {

// Loads rankings by their names - "daily", "donate", "cups" ... - and pays the rewards that the player has won in them.
class LeaderBoard : public Component {
 public:
  static inline Ref<LeaderBoard> instance;

  std::string currentBoard;  // the name of the ranking that is shown

  // `shown` is called when another ranking can be shown, and `ticked` when the remaining time of its period has
  // changed.
  Event<> shown;
  Event<> ticked;
  // Whether the player is waiting for a ranking: it is being loaded, or there is no connection. `Over` means that they
  // aren't waiting.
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

  void Awake() override { instance = this; }
  void OnPause(bool isPaused) override;
  void OnQuit() override { LeaderboardLastHourNotif(); }
  static void Describe(Type& type);

 private:
  void Open(const std::string& boardName);
  void Fetch(const std::string& boardName, int request);
  void Show(const std::string& boardName);
  // Stops waiting for this ranking. Returns false if the player has already stopped waiting, or has chosen another
  // ranking.
  bool EndWait(const std::string& boardName);
  // Whether the player is still waiting for the ranking that couldn't be loaded. They may have chosen another one
  // meanwhile.
  bool HasFailed(const std::string& boardName, int request);
  void Receive(const std::string& boardName, const std::string& reply);
  // Counts down the remaining time of all rankings, whichever is shown.
  Routine Timer();
  Routine SayIsOffline();
  Routine SayIsClosed(int level);
  // Leads back to the menu, if the player is still on the screen of the rankings.
  void Leave();
  // Leaves the screen of the rankings because no ranking could be loaded. If the player is still on that screen, they
  // get a message.
  void GiveUp();
  // Tells the player that the day's ranking ends soon, once they have left the screen of the rankings.
  void LeaderboardLastHourNotif() const;

  Ref<Object> screen_;
  std::map<std::string, Board> boards_;
  std::map<std::string, double> fetchedAt_;
  std::string awaited_;  // the name of the ranking that the player has chosen and that is still being loaded
  int request_ = 0;      // the number of the latest request, for recognising outdated answers
  RoutineHandle timer_;
  RoutineHandle leaving_;
};

}  // namespace veloria
