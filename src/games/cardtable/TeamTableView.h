#pragma once

#include <array>
#include <string>

#include "base/Words.h"
#include "games/cardtable/CardTableView.h"
#include "rules/Seats.h"

namespace veloria {

class Particles;

// A card table of two sides: their scores, and the hakem's crown. Teams are those of the rules; the player's own stands
// first. Texts called "ownTeam" and "otherTeam" name them, also on what lies over the table: as A and B for spectators,
// as the player and his rival when two are alone.
class TeamTableView : public CardTableView {
 public:
  Ref<Text> mainScoreALb;
  Ref<Text> mainScoreBLb;
  Ref<Particles> cutSparks;
  Ref<Object> endGamePanel;  // the score of a game of several rounds
  Ref<Text> yourScore;
  Ref<Text> opponentScore;

  // A side's name.
  Words NameOf(int team) const;
  // Follows it in a Persian line, where a Latin name would else take the number behind it along to its left.
  static constexpr const char* afterName = "\u200F";
  // What belongs to it in English: "Our".
  std::string Whose(int team) const;

  // The first one while nobody sits there yet.
  int OwnTeam() const { return Seats().empty() ? 0 : rules::TeamOf(Seats().front()); }
  void SetMainScore(std::array<int, 2> points);
  // Which teams' points rise; heard once.
  void ScoreUp(std::array<bool, 2> rises);
  void ChangeKingImage(int seat);
  // Sparks fly and the table shakes where this card comes down.
  void Strike(Card& card);

  // Of two players, the one opposite is on the other side.
  void SetSeats(int count, int ownSeat = 0) override;
  void SetWatched(bool isWatched) override;
  Routine ShowFinalScore(std::array<int, 2> points) override;
  void Clear() override;
  static void Describe(Type& type);
};

}  // namespace veloria
