#pragma once

#include <functional>
#include <string>

#include "base/DateTime.h"
#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Event.h"
#include "player/tournament/LeaderboardUtil.h"

namespace veloria {

enum class TournamentState { None, PreStart, Running, End, NoTournament };

// Manages the weekly tournament: finds out whether one is running, and sends the points that the player earns. Pages
// that show the tournament listen to the events of this class.
class TournamentManager {
 public:
  static inline TournamentState tournamentState = TournamentState::None;
  static inline bool isTournamentRunning = false;
  static inline bool isTournamentActive = false;
  static inline Words startImageUrl;
  static inline Words mainPanelImageUrl;
  static inline Words rulesText;
  static inline Words endImageUrl;
  static inline Words endButtonText;
  static inline std::string endButtonLink;
  // How many tournament points a player gets for giving coins away at a table, in percent of the given amount.
  static inline double inGameDonatePercent = 0;
  // How many tournament points a player gets for a lost game, in percent of the fee they paid for it.
  static inline double inGameLosePercent = 0;
  // the tournament's rewards for each rank, beginning with the first
  static inline std::vector<std::optional<LeaderboardCustomReward>> customRewards;
  // The picture that stands for the tournament's points.
  static Picture BadgeIcon();

  // Event that is raised when a tournament begins or ends, and when its picture or its rewards have changed.
  static inline Event<> changed;
  // Event that is raised when the tournament's time is over.
  static inline Event<> finished;
  // Event that is raised when the player has earned tournament points. The first argument is their number; the second
  // one tells whether an animation shows the points flying.
  static inline Event<int, bool> counted;

  // Asks the server whether there is a tournament. If the request fails, the game behaves as if there were none.
  static void Init();
  // Asks the server whether there is a tournament, and for its ranking, when the player wants to look at it.
  static void GetTournamentData(std::function<void(const std::string& board)> onDone, std::function<void()> onError);
  static int SecondsLeft();

  static int Points(int score, double percent);
  // Sends the tournament points that the player has earned, multiplied by their booster. The server counts them exactly
  // once, even if the connection breaks, unless the tournament ends before they arrive. `resourceName` tells the
  // statistics how the player has earned them.
  static void SetScoreWithPercent(int score, double percent, const std::string& resourceName, bool show3dObjects);
  static void SetScoreWithoutPercent(int score, const std::string& resourceName, bool show3dObjects);

 private:
  static void GetLeaderBoardMetaData(const Json& board);
  static void Decide(DateTime now, const Json& board);
  static void CountDownTournamentTime(int seconds);
  static void TournamentFinished();
  static void SetNoTournament();
  static void FetchBadge(const std::string& url);
};

}  // namespace veloria
