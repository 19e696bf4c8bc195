#pragma once

#include "rules/Card.h"
#include "server/games/Table.h"

namespace veloria::server {

// A table for card games. The state of the game is in `round`, a record that is sent to the clients.
class CardTable : public Table {
 public:
  using Table::Table;

 protected:
  Properties Create() override;
  std::uint8_t RoundNumber() const override { return round.round; }
  std::array<int, 2> Points() const override { return {round.teamARoundScore, round.teamBRoundScore}; }

  // Shuffles a new deck; the cards are dealt in its order.
  models::ShuffledCard NewDeck() const;
  // Describes a card that the player at this seat has played, in the form that clients read.
  models::PlayCard CardBy(int seat, int cardIndex, int set, const models::Text& author) const;
  // Calculates what a spectator wins by guessing the winner, in games where it is worth more to guess the team that
  // lies behind. A right guess never brings less than it has cost.
  int PrizeByScore(const models::RoomPlayerPrediction& guess) const;
  // Whether somebody at the table has a higher level than this one. Computer players among themselves are above all.
  bool IsForLevelsAbove(int level) const;
  // Whether the computer thinks ahead when it plays for this seat. Partners of people always do, and so do those who
  // stand in for them. Of two opponents, one begins to when somebody at the table is no newcomer any more, and the
  // other a few levels later; a single opponent is like the latter. Otherwise people would lose most games.
  bool ThinksAhead(int seat) const;
  // Ends the game: `team` has won or, without a team, nobody has.
  void EndWith(Pace pace, std::optional<int> team);

  models::RoomRoundData round;
};

rules::Cards CardsOf(const models::ShuffledCard& deck);

// The name that clients have for a team: the players on seats 0 and 2 are team A, the others team B.
constexpr models::TeamType TeamTypeOf(int team) {
  return team == 0 ? models::TeamType::TeamA : models::TeamType::TeamB;
}

}  // namespace veloria::server
