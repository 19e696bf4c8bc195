#pragma once

#include <functional>
#include <string>

#include "base/DateTime.h"
#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Event.h"
#include "tournament/LeaderboardUtil.h"

namespace veloria {

enum class TournamentState { None, PreStart, Running, End, NoTournament };

// The week's tournament: whether one runs, and how its points are earned. It knows no screen; those that show it
// listen.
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
  static inline double inGameDonatePercent = 0;                                     // of what is given at a table
  static inline double inGameLosePercent = 0;                                       // of the fee of a lost game
  static inline std::vector<std::optional<LeaderboardCustomReward>> customRewards;  // by place
  // The sign of its points.
  static Picture BadgeIcon();

  // The state, the sign or the rewards are others from now on.
  static inline Event<> changed;
  // The time is up.
  static inline Event<> finished;
  // Points have arrived; if wanted they are seen flying.
  static inline Event<int, bool> counted;

  // Finds out whether there is a tournament. Whatever goes wrong, there is none.
  static void Init();
  // The same with a fresh board for whoever wants to look at it.
  static void GetTournamentData(std::function<void(const std::string& board)> onDone, std::function<void()> onError);
  static int SecondsLeft();

  static int Points(int score, double percent);
  // Sends points, multiplied by the player's booster. They get there once, however bad the connection is, unless the
  // tournament ends before. `resourceName` tells statistics where they come from.
  static void SetScoreWithPercent(int score, double percent, const std::string& resourceName, bool show3dObjects);
  static void SetScoreWithoutPercent(int score, const std::string& resourceName, bool show3dObjects);

 private:
  static void GetLeaderBoardMetaData(const Json& board);
  static void Decide(DateTime now, const Json& board);
  static void CountDownTournamentTime(int seconds);
  static void TournamentFinished();
  static void SetNoTournament();
  static void FetchBadge(const std::string& url);
  static const bool isTrade;  // for its rules, which may call these

  static inline std::string startedAt_;  // tells the present tournament from others
};

}  // namespace veloria
