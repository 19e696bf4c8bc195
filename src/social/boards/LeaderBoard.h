#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "social/boards/Board.h"

namespace veloria {

// Fetches rankings by their names - "daily", "donate", "cups" ... - and pays what the player has won on them.
class LeaderBoard : public Component {
 public:
  static inline Ref<LeaderBoard> instance;

  std::string currentBoard;  // the one that is shown

  // Another board is there to be seen, or its time went on.
  Event<> shown;
  Event<> ticked;
  // A board is on its way, can't be fetched without a connection, or the waiting is over.
  enum class Wait { Over, Connecting, Offline };
  Event<Wait> waiting;

  // The level that opens the rankings; -1 closes them for everybody.
  static int LeaderboardLevel();
  // Opens the screen; while it is closed it tells why, and leads back to the menu.
  void StartLeaderboard();
  void Leaderboard(const std::string& boardName);
  // The players of the week's tournament, as on its own page.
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
  // Whether the player still waits for it; then he does no longer.
  bool EndWait(const std::string& boardName);
  // The same when a request brings nothing: he may have sent another one since.
  bool HasFailed(const std::string& boardName, int request);
  void Receive(const std::string& boardName, const std::string& reply);
  // The time of all boards goes on, whichever is shown.
  Routine Timer();
  Routine SayIsOffline();
  Routine SayIsClosed(int level);
  // Back to the menu, if the player still looks at the screen.
  void Leave();
  // Leaves, and tells whoever is still looking why.
  void GiveUp();
  // Tells the player, once he has left, that the day's ranking ends soon.
  void LeaderboardLastHourNotif() const;

  Ref<Object> screen_;
  std::map<std::string, Board> boards_;
  std::map<std::string, double> fetchedAt_;
  std::string awaited_;  // the board that the player has chosen and that isn't there yet
  int request_ = 0;      // the number of his latest choice
  RoutineHandle timer_;
  RoutineHandle leaving_;
};

}  // namespace veloria
