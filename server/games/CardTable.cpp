#include "server/games/CardTable.h"

#include "games/rules/Guesses.h"
#include "games/rules/Seats.h"

namespace veloria::server {

Properties CardTable::Create() {
  round.currentSymbol = std::string("None");
  return {models::Property(round), models::Property(models::RoomLockHand())};
}

Properties CardTable::ForView(int view, const Properties& changes) const {
  const auto cards = changes.find(records::coveredCards);
  if (cards == changes.end()) return {};
  if (view == outside) return {{cards->first, ""}};
  return {{cards->first, CoveredCards::SeenFrom(view == watching ? std::nullopt : std::optional(view), cards->second)}};
}

void CardTable::AddOwnRecords(Properties& records) {
  if (sentCards_ != covered.Record()) records[records::coveredCards] = sentCards_ = covered.Record();
}

Properties CardTable::Reseat(const std::string& former, const std::string& newcomer) {
  Rename(round, former, newcomer);
  // The newcomer may see the cards in their hand from now on.
  return {models::Property(round), {records::coveredCards, covered.Record()}};
}

rules::Cards CardTable::NewDeck() const {
  const float maxCap = meta.shuffleMaxCap > 0 ? std::clamp(meta.shuffleMaxCap, 2.0f, 13.0f) : 0;
  const float minCap = std::clamp(meta.shuffleMinCap, 0.0f, maxCap);
  rules::Cards deck;
  for (const int index : services_.chance.deck(minCap, maxCap)) deck.push_back(rules::Card::At(index));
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
  const int perPoint = (leastFee > 0 ? meta.roomFee / leastFee : 1) * meta.predictionFactor;
  return rules::guesses::Prize(guessFee, perPoint, meta.roomCondition, isForA ? lead : -lead);
}

double CardTable::StrengthAt(int seat) const {
  const auto& seats = meta.orderedRoomOnlinePlayers;
  bool haveLeft = false, haveOpponentsLeft = false, isOpponentHere = false;
  for (int other = 0; other < SeatCount(); ++other) {
    const bool isHere = !IsLeftToComputer(other);
    // The list of the seats tells who played when the game began.
    const bool hasLeft = IsPerson(seats[other]) && !isHere;
    if (rules::TeamOf(other) != rules::TeamOf(seat)) {
      haveOpponentsLeft = haveOpponentsLeft || hasLeft;
      isOpponentHere = isOpponentHere || isHere;
    } else if (other != seat && isHere) {
      return 1;  // people can rely on their partners
    } else {
      haveLeft = haveLeft || hasLeft;
    }
  }
  if (isOpponentHere && !haveLeft && IsLeftToComputer(seat)) return Strength();
  // Nobody should win more by leaving the game to the computer than by playing. So it plays for them as at home, and
  // their opponents think ahead. But it never throws the game away of somebody who is late, or away for a moment.
  if (haveOpponentsLeft) return std::max(Strength(), 0.75);
  return haveLeft ? 0 : std::max(Strength(), 0.0);
}

void CardTable::EndWith(Pace pace, std::optional<int> team) {
  if (!team) return End(pace, round, nullptr);
  End(pace, round, [&](const models::RoomPlayerPrediction& guess) { return guess.prediction == TeamTypeOf(*team); });
}

}  // namespace veloria::server
