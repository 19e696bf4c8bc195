#include "server/games/CardTable.h"

#include "rules/Seats.h"

namespace veloria::server {

Properties CardTable::Create() {
  round.currentSymbol = std::string("None");
  return {models::Property(round), models::Property(models::RoomLockHand())};
}

models::ShuffledCard CardTable::NewDeck() const {
  const float maxCap = meta.shuffleMaxCap > 0 ? std::clamp(meta.shuffleMaxCap, 2.0f, 13.0f) : 0;
  const float minCap = std::clamp(meta.shuffleMinCap, 0.0f, maxCap);
  models::ShuffledCard deck{.cardsIndex = models::List<std::uint8_t>()};
  for (const int index : services_.chance.deck(minCap, maxCap))
    deck.cardsIndex.push_back(static_cast<std::uint8_t>(index));
  return deck;
}

models::PlayCard CardTable::CardBy(int seat, int cardIndex, int set, const models::Text& author) const {
  return {.playedAs = PlayerAt(seat),
          .playedBy = author,
          .nextPlayer = round.nextPlayerId,
          .cardIndex = static_cast<std::uint8_t>(cardIndex),
          .setIndex = static_cast<std::uint8_t>(set),
          .roundIndex = round.round};
}

int CardTable::PrizeByScore(const models::RoomPlayerPrediction& guess) const {
  if (meta.roomFee <= 0) return 0;
  const int lead = round.teamARoundScore - round.teamBRoundScore;
  const bool isForA = guess.prediction == models::TeamType::TeamA;
  // The prize for a spectator who guesses the winner grows with the table's entry fee: twice the lowest possible fee
  // brings twice the prize.
  const int prize = (leastFee > 0 ? meta.roomFee / leastFee : 1) * meta.predictionFactor *
                    (meta.roomCondition + (isForA ? -lead : lead));
  return std::max(prize, guessFee);
}

bool CardTable::IsForLevelsAbove(int level) const {
  // This list tells who had a seat when the game began, so people who are away now still count.
  const auto& seats = meta.orderedRoomOnlinePlayers;
  return std::ranges::none_of(seats, IsPerson) ||
         std::ranges::any_of(seats, [=](const auto& player) { return IsPerson(player) && player.level > level; });
}

bool CardTable::ThinksAhead(int seat) const {
  const auto& seats = meta.orderedRoomOnlinePlayers;
  for (int other = 0; other < SeatCount(); ++other) {
    if (IsPerson(seats[other]) && rules::TeamOf(other) == rules::TeamOf(seat)) return true;
  }
  return IsForLevelsAbove(seat + 2 < SeatCount() ? 5 : 12);
}

void CardTable::EndWith(Pace pace, std::optional<int> team) {
  if (!team) return End(pace, round, nullptr);
  End(pace, round, [&](const models::RoomPlayerPrediction& guess) { return guess.prediction == TeamTypeOf(*team); });
}

rules::Cards CardsOf(const models::ShuffledCard& deck) {
  rules::Cards cards;
  for (const std::uint8_t index : deck.cardsIndex) cards.push_back(rules::Card::At(index));
  return cards;
}

}  // namespace veloria::server
