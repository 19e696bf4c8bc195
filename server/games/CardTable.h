#pragma once

#include "games/rules/Card.h"
#include "server/games/CoveredCards.h"
#include "server/games/Table.h"

namespace veloria::server {

// A table for card games. The state of the game is in `round`, a record that is sent to the clients.
class CardTable : public Table {
 public:
  using Table::Table;
  void Keep(Keeper& keeper) override;

  Properties ForView(int view, const Properties& changes) const override;

 protected:
  Properties Create() override;
  void AddOwnRecords(Properties& records) override;
  Properties Reseat(const std::string& former, const std::string& newcomer) override;
  std::uint8_t RoundNumber() const override { return round.round; }
  std::array<int, 2> Points() const override { return {round.teamARoundScore, round.teamBRoundScore}; }

  // Shuffles a new deck; the cards are dealt in its order.
  rules::Cards NewDeck() const;
  // Describes a card that the player at this seat has played, in the form that clients read.
  models::PlayCard CardBy(int seat, int cardIndex, int set, const models::Text& author) const;
  // Calculates what a spectator wins by guessing the winner, in games where it is worth more to guess the team that
  // lies behind. A right guess never brings less than it has cost.
  int PrizeByScore(const models::RoomPlayerPrediction& guess) const;
  // How strong the computer plays for this seat now (see `StrengthFor`).
  double StrengthAt(int seat) const;
  // Chooses a move for a seat for which the computer plays.
  template <typename Game>
  auto ChooseMove(const Game& game, int seat) {
    const double strength = StrengthAt(seat);
    const double mood = random.Range(0.0f, 1.0f);
    if (mood >= ShareOfChance(strength)) return MoveInRoom(game, seat, mood < strength, random);
    const auto moves = CarelessMoves(game, seat);
    return moves[random.Range(0, static_cast<int>(moves.size()))];
  }
  // Ends the game: `team` has won or, without a team, nobody has.
  void EndWith(Pace pace, std::optional<int> team);

  models::RoomRoundData round;
  // The cards of `round` that lie face down, which each player is told as soon as they may see them.
  CoveredCards covered;

 private:
  std::string sentCards_;  // the covered cards as last sent
};

// The name that clients have for a team: the players on seats 0 and 2 are team A, the others team B.
constexpr models::TeamType TeamTypeOf(int team) {
  return team == 0 ? models::TeamType::TeamA : models::TeamType::TeamB;
}

}  // namespace veloria::server
