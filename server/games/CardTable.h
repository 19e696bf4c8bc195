#pragma once

#include "rules/Card.h"
#include "server/games/Table.h"

namespace veloria::server {

// A table for card games, whose state is the room's round data.
class CardTable : public Table {
 public:
  using Table::Table;

 protected:
  Properties Create() override;
  std::uint8_t RoundNumber() const override { return round.round; }
  std::array<int, 2> Points() const override { return {round.teamARoundScore, round.teamBRoundScore}; }

  // Shuffles a new deck; the cards are dealt in its order.
  models::ShuffledCard NewDeck() const;
  // Describes a card that the player at this seat has played, for the room's records.
  models::PlayCard CardBy(int seat, int cardIndex, int set, const models::Text& author) const;
  // Calculates what a spectator wins by guessing the winner, in games where that grows with the lead of the other team.
  // A right guess never brings less than it has cost.
  int PrizeByScore(const models::RoomPlayerPrediction& guess) const;
  // Ends the game: `team` has won or, without a team, nobody has.
  void EndWith(Pace pace, std::optional<int> team);

  models::RoomRoundData round;
};

rules::Cards CardsOf(const models::ShuffledCard& deck);

// The name of a team in the game's data: the players on seats 0 and 2 are team A.
constexpr models::TeamType TeamTypeOf(int team) {
  return team == 0 ? models::TeamType::TeamA : models::TeamType::TeamB;
}

}  // namespace veloria::server
