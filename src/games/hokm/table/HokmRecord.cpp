/*
 * Translates between a running hand and its saved form, which lists the cards by seat instead of
 * in dealing order. ToRecord splits the deck among the seats, and FromRecord merges the lists
 * again. Both rely on TurnOf, which must match the way the game deals. FromRecord replays nothing
 * itself and returns as much as the record allows: the score, then the deck, then the trump with
 * the plays.
 */
#include "games/hokm/table/HokmRecord.h"

#include "games/records/Symbols.h"

namespace veloria {

using models::KhalType;
using models::OfflineRoomRoundData;
using rules::Trump;
using rules::hokm::Phase;

namespace {

// Finds out who gets the card at this index of the deck. Players are counted from the hakem. Each player gets five
// cards, then twice four.
constexpr int TurnOf(int place) { return place < 20 ? place / 5 : (place - 20) / 4 % 4; }

}  // namespace

OfflineRoomRoundData ToRecord(const rules::hokm::Game& game, const rules::Cards& deck,
                              const std::array<rules::hokm::OfflineDealer::Draws, 4>& draws) {
  const rules::hokm::Table& table = game.table;
  OfflineRoomRoundData round;
  round.round = table.points[0] + table.points[1] + 1;
  round.teamASetScore = table.points[0];
  round.teamBSetScore = table.points[1];
  round.hakemPlayerIndex = table.hakem;
  round.khalType = KhalType::WaitingForHokm;
  // Between two hands there are no cards to save.
  if (table.phase != Phase::Trump && table.phase != Phase::Play) return round;

  if (table.trump) round.khalType = records::KhalOf(*table.trump);
  round.shuffledCards.resize(4);
  for (std::size_t seat = 0; seat < 4; ++seat) {
    round.shuffledCards[seat].rndDefs = draws[seat].rndDefs;
    round.shuffledCards[seat].rndAis = draws[seat].rndAis;
  }
  for (std::size_t place = 0; place < deck.size(); ++place) {
    // With hakem 2, places 0 to 4 and 20 to 23 belong to seat 2, and place 24 to seat 3.
    const int seat = (table.hakem + TurnOf(static_cast<int>(place))) % 4;
    round.shuffledCards[static_cast<std::size_t>(seat)].cardsIndexes.push_back(deck[place].Index());
  }
  for (const rules::Play& play : table.played) {
    models::OfflinePlayCardData& saved = round.playCards.emplace_back();
    saved.playerIndex = play.seat;
    saved.cardIndex = play.card.Index();
  }
  return round;
}

SavedHokm FromRecord(const OfflineRoomRoundData& round, const rules::hokm::Settings& settings) {
  const int hakem = std::clamp(round.hakemPlayerIndex, 0, 3);
  SavedHokm saved{rules::hokm::Game(settings, hakem)};
  saved.game.table.points = {round.teamASetScore, round.teamBSetScore};
  if (round.shuffledCards.size() != 4) return saved;

  std::array<std::size_t, 4> dealt{};
  for (int place = 0; place < rules::deckSize; ++place) {
    const std::size_t seat = static_cast<std::size_t>((hakem + TurnOf(place)) % 4);
    const auto& cards = round.shuffledCards[seat].cardsIndexes;
    // Each seat's list is read in order. If a list is too short, its places are passed over, so
    // the deck lacks cards and fails the test below.
    if (dealt[seat] < cards.size()) saved.deck.push_back(rules::Card::At(cards[dealt[seat]++]));
  }
  if (!rules::IsWholeDeck(saved.deck)) {
    saved.deck.clear();
    return saved;
  }
  const std::optional<rules::Suit> suit = records::SuitOf(round.khalType);
  // Without a suit for the trump, the result ends with the deck, and the plays aren't read.
  if (!suit) return saved;
  // The cast needs Trump to number the suits in the same way as Suit.
  saved.trump = static_cast<Trump>(*suit);
  for (const models::OfflinePlayCardData& play : round.playCards) {
    saved.plays.push_back({play.playerIndex, rules::Card::At(play.cardIndex)});
  }
  return saved;
}

}  // namespace veloria
