#pragma once

#include <array>
#include <functional>
#include <optional>

#include "engine/Component.h"
#include "games/shelem/rules/Game.h"

namespace veloria {

class BasePlayer;
class Image;
class ScrollRect;
class TableView;
class Text;
class Translation;

// The panels of the Shelem table: the bids, the points of the present hand, and the list of all hands. In the names
// below, "A" is the player's own team and "B" the other one.
class ShelemUiHelper : public Component {
 public:
  // --- The bidding ---
  Ref<Object> obligationPanel;
  Ref<Object> obligationItems;  // contains a button for each possible bid; the button's name is the number of points
  Ref<Image> timer;             // the picture that empties while the time for the player's turn runs out
  Ref<Text> timerText;
  // --- The points of this hand, and beside them what the hakem's side has promised ---
  Ref<Text> currentScoreAText;
  Ref<Text> currentScoreBText;
  Ref<Text> obligateScoreAText;
  Ref<Text> obligateScoreBText;
  // --- The list of hands ---
  Ref<Object> endRoundPanel;
  Ref<Object> endRoundPlayers;
  Ref<ScrollRect> scoreItemScroller;
  Ref<Object> scoreItemGrid;
  Ref<Text> totalScoreAText;
  Ref<Text> totalScoreBText;
  Ref<Translation> varianceText;

  // Called with the player's bid: 0 passes, 165 is the highest bid, "Shelem".
  std::function<void(int value)> setObligation;

  // Asks the player for a bid above the highest one so far. They can always pass or bid "Shelem", the highest bid.
  void SetAvailableObligate(int highest);
  void HideObligationPanel();
  // Shows how many seconds the player has for their bid or their card.
  void StartTimer(float seconds);
  void SetObligation(int value);
  // Shows a player's bid in a speech bubble at their seat.
  void ShowCurrentObligate(BasePlayer& player, int value, bool playAudio) const;

  void SetCurrentRoundScore(int scoreA, int scoreB);
  // Shows how many points a team has promised to win in this hand. Shows nothing while the players are still bidding.
  void ShowObligateScore(std::optional<bool> isOurs, int value = 0);

  // The list of played hands has a column for each team. Shows the pictures of the team's players above it.
  void SetPlayers(const TableView& table);
  void SetTotalScore(int scoreA, int scoreB);
  void AddScoreItem(const rules::shelem::HandEnded& hand, int ownTeam);
  void ClearScores();
  // Shows the list of all hands for some seconds, or until the player closes it.
  Routine ShowEndRound();
  void OnClickResultPanel();

  static void Describe(Type& type);

 private:
  Routine ObligateUIWaitFunction(float seconds);
  Routine StartEndPanelScroll();

  RoutineHandle waiting_;
  int rounds_ = 0;  // how many hands the list of played hands contains
};

}  // namespace veloria
