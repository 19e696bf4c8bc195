#include "games/fourstones/table/FourStonesRecord.h"

#include "games/records/Cards.h"
#include "games/records/FourStones.h"

namespace veloria {

using models::OfflineRoomRoundData;
using models::TeamType;
using namespace rules::fourstones;
using rules::Card;
using rules::Cards;

namespace {

constexpr std::array teams = {TeamType::TeamA, TeamType::TeamB};

// Whether a game that was read from a record is valid: each card exists at most once, and the stock matches the other
// cards.
bool IsSound(const Game& game) {
  Cards cards = game.stock;
  cards.insert(cards.end(), game.table.cards.begin(), game.table.cards.end());
  for (const Cards& hand : game.hands) cards.insert(cards.end(), hand.begin(), hand.end());
  const int dealt = 4 + 4 * game.table.seats * game.table.set;
  std::ranges::sort(cards);
  return std::ranges::adjacent_find(cards) == cards.end() &&
         static_cast<int>(game.stock.size()) == rules::deckSize - dealt &&
         (game.table.phase == Phase::Play || !game.table.cards.empty()) && !game.LegalMoves(game.table.turn).empty();
}

}  // namespace

OfflineRoomRoundData ToRecord(const Game& game) {
  const Table& table = game.table;
  OfflineRoomRoundData round;
  round.round = table.round;
  round.currentSet = table.set;
  round.hakemPlayerIndex = table.hakem;
  round.nextPlayerIndex = table.turn;
  round.teamARoundScore = table.points[0];
  round.teamBRoundScore = table.points[1];
  round.shelemData.reset();
  models::FourStoneData& stones = round.fourStoneData.emplace();
  stones.fourStoneGameScores = {};
  for (const std::size_t team : {0, 1}) stones.fourStoneGameScores[teams[team]] = table.points[team];
  // Between two rounds there are no cards to save.
  if (table.phase != Phase::Play && table.phase != Phase::Choose) return round;

  stones.isLastSet = table.IsLastSet();
  stones.fourStoneRoundScores = {};
  for (const std::size_t team : {0, 1}) stones.fourStoneRoundScores[teams[team]] = records::ToRecord(table.won[team]);
  for (const Card card : game.stock) stones.shuffleStack.push_back(records::ToStoneRecord(card));
  for (int seat = 0; seat < table.seats; ++seat) {
    models::PlayerHandData& hand = stones.playersData.emplace_back();
    hand.playerId = std::to_string(seat);
    hand.hand = records::IndexesOf(game.hands[static_cast<std::size_t>(seat)]);
  }
  for (const Card card : table.cards) {
    stones.tableCards.emplace_back().cardIndex = static_cast<std::uint8_t>(card.Index());
  }
  // The last move of the record tells which player captured last: at the end of the round, that player gets the cards
  // that are left on the table.
  round.playCards.emplace_back().playerIndex = table.lastWinner;
  // If a player has still to choose what their card captures, that card is the last one on the table.
  if (table.phase == Phase::Choose) stones.playCards.push_back(stones.tableCards.back());
  return round;
}

Game FromRecord(const OfflineRoomRoundData& round, const Settings& settings) {
  const auto seat = [&](int index) { return std::clamp(index, 0, settings.seats - 1); };
  Game game(settings, seat(round.hakemPlayerIndex));
  game.table.round = std::max(round.round, 1);
  game.table.points = {round.teamARoundScore, round.teamBRoundScore};
  if (!round.fourStoneData || round.fourStoneData->fourStoneRoundScores.IsNull()) return game;

  const models::FourStoneData& stones = *round.fourStoneData;
  Game running = game;
  Table& table = running.table;
  table.set = std::clamp(round.currentSet, 1, 12 / settings.seats);
  table.turn = seat(round.nextPlayerIndex);
  table.phase = stones.playCards.empty() ? Phase::Play : Phase::Choose;
  if (!round.playCards.empty()) table.lastWinner = seat(round.playCards.back().playerIndex);
  for (const std::size_t team : {0, 1}) {
    const auto score = stones.fourStoneRoundScores.find(teams[team]);
    if (score != stones.fourStoneRoundScores.end()) table.won[team] = records::WonOf(score->second);
  }
  const auto add = [](Cards& cards, int index) {
    if (const auto card = records::CardAt(index)) cards.push_back(*card);
  };
  for (const models::FourStoneCard& card : stones.shuffleStack) add(running.stock, card.index);
  for (const models::FourStonePlayCard& card : stones.tableCards) add(table.cards, card.cardIndex);
  for (std::size_t i = 0; i < std::min(stones.playersData.size(), static_cast<std::size_t>(settings.seats)); ++i) {
    for (const int index : stones.playersData[i].hand) add(running.hands[i], index);
  }
  return IsSound(running) ? running : game;
}

}  // namespace veloria
