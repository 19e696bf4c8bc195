#pragma once

#include <array>
#include <string>

#include "base/Words.h"
#include "games/rules/Seats.h"
#include "games/table/cards/CardTableView.h"

namespace veloria {

// A card table with two teams: it shows their scores, and the crown of the hakem. The player's own team is shown first.
// Texts called "ownTeam" and "otherTeam" name the teams: as A and B for spectators, as the player and their rival when
// only two play.
class TeamTableView : public CardTableView {
 public:
  Ref<Text> mainScoreALb;
  Ref<Text> mainScoreBLb;
  Ref<Object> scoreParticleA;  // the light that shines behind the score of the player's own team when it has won points
  Ref<Object> scoreParticleB;
  Ref<Object> endGamePanel;  // the panel with the final score of a game that had several rounds
  Ref<Text> yourScore;
  Ref<Text> opponentScore;

  // The name of a team as the table shows it.
  Words NameOf(int team) const;
  // The invisible character that follows a team's name in a Persian line: without it, a Latin name would pull the
  // number behind it to its left.
  static constexpr const char* afterName = "\u200F";
  // The English word that says that something belongs to this team, such as "Our" or "Their".
  std::string Whose(int team) const;

  // The number of the player's own team, which is 0 as long as nobody sits at the table.
  int OwnTeam() const { return Seats().empty() ? 0 : rules::TeamOf(Seats().front()); }
  void SetMainScore(std::array<int, 2> points);
  // Highlights the scores of the teams that have won points, with one sound for all.
  void ScoreUp(std::array<bool, 2> rises);
  void ChangeKingImage(int seat);
  // Lets a sign fly from where it is to a point of the bar at the top. It flies sideways at first, and then up, so that
  // it passes beside the player who sits there.
  Routine FlyToBar(Ref<Object> sign, Vec2 point, float seconds);

  // Places the players around the table. If there are only two, they sit opposite each other and play against each
  // other.
  void SetSeats(int count, int ownSeat = 0) override;
  void SetWatched(bool isWatched) override;
  Routine ShowFinalScore(std::array<int, 2> points) override;
  bool IsCovered() const override;
  void Clear() override;
  static void Describe(Type& type);
};

}  // namespace veloria
