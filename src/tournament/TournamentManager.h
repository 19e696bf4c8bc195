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

// The week's tournament: whether one runs, and how players earn its points. This class knows no screen; screens listen
// to its events.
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
  // The tournament points for a gift that the player makes at a table, in percent of the given amount.
  static inline double inGameDonatePercent = 0;
  // The tournament points for a lost game, in percent of its fee.
  static inline double inGameLosePercent = 0;
  // the tournament's rewards for each rank, beginning with the first
  static inline std::vector<std::optional<LeaderboardCustomReward>> customRewards;
  // The picture that stands for the tournament's points.
  static Picture BadgeIcon();

  // Told when a tournament begins or ends, and when its picture or its rewards have changed.
  static inline Event<> changed;
  // Told when the time of the tournament is over.
  static inline Event<> finished;
  // Told when the player has got points. The second argument is true if the points should be seen flying.
  static inline Event<int, bool> counted;

  // Finds out whether there is a tournament. If anything goes wrong, there is none.
  static void Init();
  // Finds out whether there is a tournament, and loads its ranking for a player who wants to look at it.
  static void GetTournamentData(std::function<void(const std::string& board)> onDone, std::function<void()> onError);
  static int SecondsLeft();

  static int Points(int score, double percent);
  // Sends points, multiplied by the player's booster. They are counted once, however bad the connection is, unless the
  // tournament ends before. `resourceName` tells statistics where the points come from.
  static void SetScoreWithPercent(int score, double percent, const std::string& resourceName, bool show3dObjects);
  static void SetScoreWithoutPercent(int score, const std::string& resourceName, bool show3dObjects);

 private:
  static void GetLeaderBoardMetaData(const Json& board);
  static void Decide(DateTime now, const Json& board);
  static void CountDownTournamentTime(int seconds);
  static void TournamentFinished();
  static void SetNoTournament();
  static void FetchBadge(const std::string& url);
  // Registers the kind of request that sends points. This is a member of the class, because it calls private functions.
  static const bool isTrade;

  static inline std::string startedAt_;  // tells the present tournament from others
};

}  // namespace veloria
