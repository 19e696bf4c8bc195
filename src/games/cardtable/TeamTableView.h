#pragma once

#include <array>
#include <string>

#include "base/Words.h"
#include "games/cardtable/CardTableView.h"
#include "rules/Seats.h"

namespace veloria {

class Particles;

// A card table of two sides: their scores, and the crown of the hakem. Teams are those of the rules; the player's own
// is shown first. Texts called "ownTeam" and "otherTeam" name the sides, also on what lies over the table: as A and B
// for spectators, as the player and their rival when only two play.
class TeamTableView : public CardTableView {
 public:
  Ref<Text> mainScoreALb;
  Ref<Text> mainScoreBLb;
  Ref<Particles> cutSparks;
  Ref<Object> endGamePanel;  // the score of a game of several rounds
  Ref<Text> yourScore;
  Ref<Text> opponentScore;

  // The name of a team as the table shows it.
  Words NameOf(int team) const;
  // The mark that follows a side's name in a Persian line: without this mark, a Latin name would pull the number behind
  // it to its left.
  static constexpr const char* afterName = "\u200F";
  // The English word before something that belongs to a team, such as "Our".
  std::string Whose(int team) const;

  // The player's own team; the first one while nobody sits at the table yet.
  int OwnTeam() const { return Seats().empty() ? 0 : rules::TeamOf(Seats().front()); }
  void SetMainScore(std::array<int, 2> points);
  // Shows at the scores which teams have won points, with one sound for all.
  void ScoreUp(std::array<bool, 2> rises);
  void ChangeKingImage(int seat);
  // Shows how a strong card comes down on the table: sparks fly and the table shakes.
  void Strike(Card& card);

  // Places the seats. Of two players, the one opposite is on the other side.
  void SetSeats(int count, int ownSeat = 0) override;
  void SetWatched(bool isWatched) override;
  Routine ShowFinalScore(std::array<int, 2> points) override;
  void Clear() override;
  static void Describe(Type& type);
};

}  // namespace veloria
