#pragma once

#include <array>
#include <functional>
#include <optional>

#include "engine/Component.h"
#include "rules/shelem/Game.h"

namespace veloria {

class BasePlayer;
class Image;
class ScrollRect;
class TableView;
class Text;
class Translation;

// What Shelem shows beside its cards: the bids, the points of the hand and the list of all hands. "A" is always the
// player's own side.
class ShelemUiHelper : public Component {
 public:
  // --- The bidding ---
  Ref<Object> obligationPanel;
  Ref<Object> obligationItems;  // the buttons, named after their bids
  Ref<Image> timer;             // shows how much time is left while the other people wait for the player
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

  // Told the player's bid: 0 passes, 165 is Shelem.
  std::function<void(int value)> setObligation;

  // Asks the player for a bid above the highest one so far. They can always pass or bid Shelem.
  void SetAvailableObligate(int highest);
  void HideObligationPanel();
  // Shows how many seconds the player has for their bid or their card.
  void StartTimer(float seconds);
  void SetObligation(int value);
  // Shows the bubble with a bid at its seat.
  void ShowCurrentObligate(BasePlayer& player, int value, bool playAudio) const;

  void SetCurrentRoundScore(int scoreA, int scoreB);
  // Shows which side has promised how many points; nothing while the players still bid.
  void ShowObligateScore(std::optional<bool> isOurs, int value = 0);

  // Shows the faces of the players above their side's columns in the list of hands.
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
  int rounds_ = 0;  // how many hands are in the list
};

}  // namespace veloria
