/*
 * Converts a running offline game to its saved form and back. Write and Read handle what both
 * games share: cards, turn, direction and phase. The public functions add the suit or colour to
 * match, which each game saves in a field of its own. Reading checks the record as it goes and
 * returns false if the game can't be continued. By then the given game may be partly filled, so
 * callers should pass a copy they can discard.
 */
#include "games/shedding/table/SheddingRecord.h"

#include "games/records/Cards.h"
#include "games/records/Symbols.h"

namespace veloria {

using models::CustomBehaviourType;
using models::OfflineRoomRoundData;
using models::TurnDirectionType;
using rules::shedding::Phase;

namespace {

// In a saved game, a value tells which choice a player has still to make: a suit, another player, or none. Returns this
// value for the given phase of the game.
CustomBehaviourType BehaviourOf(Phase phase) {
  if (phase == Phase::ChoosePlayer) return CustomBehaviourType::PassCard;
  // Deal and Over have no value of their own and become None, which is read back as Play.
  return phase == Phase::ChooseSuit ? CustomBehaviourType::ChangeHokm : CustomBehaviourType::None;
}

Phase PhaseOf(CustomBehaviourType behaviour) {
  if (behaviour == CustomBehaviourType::PassCard) return Phase::ChoosePlayer;
  return behaviour == CustomBehaviourType::ChangeHokm ? Phase::ChooseSuit : Phase::Play;
}

// Requires that the first card already lies on the table, because front() has no meaning on an
// empty pile.
template <typename Card, typename Data>
void Write(const rules::shedding::SheddingGame<Card>& game, const std::vector<std::string>& playerIds,
           OfflineRoomRoundData& round, Data& data) {
  const rules::shedding::Table<Card>& table = game.table;
  const std::size_t turn = static_cast<std::size_t>(table.turn);
  round.hakemPlayerIndex = table.turn;
  data.turnDirectionType = static_cast<TurnDirectionType>(table.direction);
  data.firstCard = records::ToRecord(table.played.front());
  // Starts at 1 because the first card has its own field: a pile of 4 is saved as that card and 3
  // played ones.
  for (std::size_t i = 1; i < table.played.size(); ++i) {
    round.playCards.emplace_back().cardIndex = table.played[i].Index();
  }
  for (std::size_t seat = 0; seat < static_cast<std::size_t>(table.seats); ++seat) {
    models::PlayerHandData& player = data.playersData.emplace_back();
    // Throws if there are fewer ids than seats. Players are saved in seat order, and Read goes by
    // this order, not by the ids.
    player.playerId = playerIds.at(seat);
    player.hand = records::IndexesOf(game.hands[seat]);
  }
  for (const Card card : game.pile) data.shuffleStack.push_back(records::ToRecord(card));
  models::CustomBehaviourData& behaviour = data.behaviourData.emplace();
  behaviour.customBehaviourType = BehaviourOf(table.phase);
  // An open choice belongs to the player whose turn it is.
  if (table.phase != Phase::Play) behaviour.targetPlayerId = playerIds.at(turn);
}

// Adds the card with this index to a list of cards; false if the deck has no such card.
template <typename Card>
bool AddCard(int index, std::vector<Card>& cards) {
  const std::optional<Card> card = records::CardAt<Card>(index);
  if (card) cards.push_back(*card);
  return card.has_value();
}

// Expects a new game with its number of seats set and no cards yet, because cards are appended to
// what is there.
template <typename Card, typename Data>
bool Read(const OfflineRoomRoundData& round, const std::optional<Data>& data,
          rules::shedding::SheddingGame<Card>& game) {
  rules::shedding::Table<Card>& table = game.table;
  // The number of saved hands must equal the number of seats, as the loop below uses the position
  // in the list as the seat.
  if (!data || !data->firstCard || data->playersData.size() != static_cast<std::size_t>(table.seats)) return false;
  // The turn is later used as a seat: with 4 seats, only 0 to 3 are accepted.
  if (round.hakemPlayerIndex < 0 || round.hakemPlayerIndex >= table.seats) return false;
  if (data->turnDirectionType == TurnDirectionType::None) return false;

  bool isWhole = AddCard(data->firstCard->index, table.played);
  // One unknown card is enough to reject the record, because isWhole can't become true again.
  for (const models::OfflinePlayCardData& play : round.playCards) isWhole &= AddCard(play.cardIndex, table.played);
  for (const auto& card : data->shuffleStack) isWhole &= AddCard(card.index, game.pile);
  for (std::size_t seat = 0; seat < data->playersData.size(); ++seat) {
    for (const int card : data->playersData[seat].hand) isWhole &= AddCard(card, game.hands[seat]);
    // A record in which a player has no cards left isn't continued.
    isWhole &= !game.hands[seat].empty();
  }
  if (!isWhole) return false;
  table.turn = round.hakemPlayerIndex;
  table.direction = static_cast<rules::shedding::Direction>(data->turnDirectionType);
  table.phase = data->behaviourData ? PhaseOf(data->behaviourData->customBehaviourType) : Phase::Play;
  // This is the card as printed. The caller must set the named suit or colour afterwards, or it
  // would be overwritten here.
  table.toMatch = table.played.back();
  return true;
}

// Whether a game that was read from a saved record can be continued. It can't if it waits for a choice that doesn't
// exist in this game.
bool CanGoOn(const auto& game) { return !game.LegalMoves(game.table.turn).empty(); }

}  // namespace

OfflineRoomRoundData ToRecord(const rules::sevendevils::Game& game, const std::vector<std::string>& playerIds) {
  OfflineRoomRoundData round;
  Write(game, playerIds, round, round.sevenDevilsData.emplace());
  // Saved apart from the cards, since a named suit can differ from that of the top card.
  round.khalType = records::KhalOf(game.table.toMatch.suit);
  return round;
}

OfflineRoomRoundData ToRecord(const rules::uno::Game& game, const std::vector<std::string>& playerIds) {
  OfflineRoomRoundData round;
  Write(game, playerIds, round, round.unoData.emplace());
  // Uno's colour is saved as the name of its enum value, so reading has to look the name up again.
  round.currentSymbol = NameOf(records::ColorTypeOf(game.table.toMatch.color));
  return round;
}

bool FromRecord(const OfflineRoomRoundData& round, rules::sevendevils::Game& game) {
  const std::optional<rules::Suit> suit = records::SuitOf(round.khalType);
  // The suit is checked first, so a record without a valid one leaves the game untouched.
  if (!suit || !Read(round, round.sevenDevilsData, game)) return false;
  game.table.toMatch.suit = *suit;
  return CanGoOn(game);
}

bool FromRecord(const OfflineRoomRoundData& round, rules::uno::Game& game) {
  // Gives nothing for an unknown name, and the record is then rejected before any card is read.
  const std::optional<std::int64_t> symbol = NamesOf(models::UnoColorType()).NumberOf(round.currentSymbol);
  if (!symbol || !Read(round, round.unoData, game)) return false;
  const std::optional<rules::uno::Color> color = records::ColorOf(static_cast<models::UnoColorType>(*symbol));
  if (color) game.table.toMatch.color = *color;
  // A known name may still stand for no playable colour. Then the result is false although the
  // cards were read.
  return color && CanGoOn(game);
}

}  // namespace veloria
