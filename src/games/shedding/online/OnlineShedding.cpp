/*
 * Turns the server's records of a round into a game state and into the events that lead to it.
 * With each update, Follow lets Read build the new state, and News compares it with the state and
 * records kept from the last update. Only then are both replaced, because News needs the old ones.
 * The result goes to the screen as events, or as an empty list that makes it draw the table anew.
 * In the other direction, Send turns the player's moves into room calls. Small overloads at the
 * top hide where the two games differ.
 */
#include "games/shedding/online/OnlineShedding.h"

#include <ranges>

#include "base/Overloaded.h"
#include "games/online/room/Changes.h"
#include "games/records/Cards.h"
#include "games/records/Symbols.h"

namespace veloria {

namespace devils = rules::sevendevils;
namespace uno = rules::uno;
using models::CustomBehaviourType;
using models::RoomRoundData;
using rules::shedding::Phase;

namespace {

// --- What is each game's own ---

const auto& DataOf(const devils::Game&, const RoomRoundData& round) { return round.sevenDevilsData; }
const auto& DataOf(const uno::Game&, const RoomRoundData& round) { return round.unoData; }

// Reads which suit or colour counts for the next card. Returns false while a player has yet to choose it.
bool ReadSymbol(const RoomRoundData& round, rules::Card& toMatch) {
  const auto suit = records::SuitOf(round.GetKhalType());
  // Without a named suit, the card keeps the suit it came with, which in Read is that of the top
  // card.
  if (suit) toMatch.suit = *suit;
  return suit.has_value();
}
bool ReadSymbol(const RoomRoundData& round, uno::Card& toMatch) {
  const auto color = records::ColorOf(round.GetUnoColorType());
  if (color) toMatch.color = *color;
  return color.has_value();
}

devils::Event SuitNamed(int seat, rules::Card toMatch) { return devils::HokmChosen{seat, toMatch.suit}; }
uno::Event SuitNamed(int seat, uno::Card toMatch) { return uno::ColorChosen{seat, toMatch.color}; }

// A card that this player may not see.
template <typename Card>
constexpr Card Covered() {
  // All covered cards share this one index, so News can compare and search hands that contain
  // them.
  return Card::At(records::firstCovered);
}

// Skips indexes that the deck doesn't have, so the result can be shorter than the input. Read
// compares the two lengths to notice this.
template <typename Card>
std::vector<Card> CardsOf(const models::List<std::uint8_t>& indexes) {
  std::vector<Card> cards;
  for (const std::uint8_t index : indexes) {
    if (const auto card = records::CardAt<Card>(index)) cards.push_back(*card);
  }
  return cards;
}

}  // namespace

// --- The table ---

template <typename Game>
void OnlineShedding<Game>::Begin(const RoomMoment& now, bool isRejoin) {
  seats_ = OnlineSeats(RoomView(now));
  // The number of seats comes from the players in the room, so seats_ must be filled first.
  game_ = Game({.seats = static_cast<int>(seats_.ids.size()), .online = true});
  this->Open(isRejoin);
}

template <typename Game>
TableResult OnlineShedding<Game>::End(const RoomMoment& now) {
  const RoomRoundData& round = now.records.Get<RoomRoundData>();
  const auto& data = DataOf(game_, round);
  TableResult result;
  if (data && !data->winnerPlayerId.empty()) {
    result.winner = seats_.SeatOf(data->winnerPlayerId);
    // The hands are counted in the records passed in, not in game_, which may be older.
    const auto sizes = Read(now).CountHands();
    result.counts.assign(sizes.begin(), sizes.end());
  }
  result.hasWon = result.winner == 0;
  result.points = {result.hasWon, !result.hasWon};
  return this->Close(result);
}

// --- What the records tell ---

template <typename Game>
Game OnlineShedding<Game>::Read(const RoomMoment& now) const {
  const RoomRoundData& round = now.records.Get<RoomRoundData>();
  const SeenCards seen(now.records);
  // There is no check here: Follow and End call this only after they have found the round's data.
  const auto& data = *DataOf(game_, round);
  Game game(game_.settings);
  auto& table = game.table;
  for (const models::PlayerHandData& player : data.playersData) {
    auto& hand = game.hands[static_cast<std::size_t>(seats_.SeatOf(player.playerId))];
    for (const int number : player.hand) {
      const Card card = seen.At<Card>(number);
      hand.push_back(IsCovered(card) ? Covered<Card>() : card);
    }
  }
  table.turn = seats_.SeatOf(round.nextPlayerId);
  // Without a recorded direction, the one of a newly made game stays.
  if (data.turnDirectionType != models::TurnDirectionType::None) {
    table.direction = static_cast<rules::shedding::Direction>(data.turnDirectionType);
  }
  // Before the first card lies on the table, the server's data about the round has nothing more to read.
  if (!data.firstCard) return game;

  // The server keeps the first card apart from the played ones. With it in front, the pile has at
  // least one card, which back() below needs.
  models::List<std::uint8_t> indexes{data.firstCard->index};
  for (const models::PlayCard& play : round.playCards) indexes.push_back(play.cardIndex);
  table.played = CardsOf<Card>(indexes);
  if (table.played.size() != indexes.size()) throw Error("There is no such card on the table");
  table.toMatch = table.played.back();
  // A named suit replaces that of the top card, but not its value: if a heart lies on top and
  // spades were named, the next card must match spades.
  const bool isNamed = ReadSymbol(round, table.toMatch);
  const bool isPassing = data.behaviourData && data.behaviourData->customBehaviourType == CustomBehaviourType::PassCard;
  // The order of these tests matters: a winner ends the game even if a choice is still open, and a
  // missing suit comes before passing a card.
  table.phase = !data.winnerPlayerId.empty() ? Phase::Over
                : !isNamed                   ? Phase::ChooseSuit
                : isPassing                  ? Phase::ChoosePlayer
                                             : Phase::Play;
  return game;
}

// Returns nothing if the change can't be explained, but an empty list if there is nothing to tell.
// Follow treats the two differently. Played cards are taken out of a copy of the old hands, and
// whatever the new hands hold beyond that copy was drawn.
template <typename Game>
auto OnlineShedding<Game>::News(const RoomRoundData& round, const Game& next) const -> std::optional<Events> {
  const auto& data = *DataOf(game_, round);
  Events events;
  if (!known_) {
    // With no earlier records to compare, only a fresh deal can be told as events. A player who
    // joins later gets the whole table at once.
    if (next.table.phase != Phase::Deal) return {};
    for (int i = 0; i < next.table.seats; ++i) {
      // Goes once around from the player whose turn it is: with six seats and turn 4, the order is
      // 4, 5, 0, 1, 2, 3.
      const int seat = (next.table.turn + i) % next.table.seats;
      events.push_back(rules::shedding::CardsDealt<Card>{seat, next.hands[static_cast<std::size_t>(seat)]});
    }
    return events;
  }
  const bool isFirstLaid = data.firstCard && !DataOf(game_, *known_)->firstCard;
  if (isFirstLaid) events.push_back(rules::shedding::FirstCardLaid<Card>{next.table.played.front()});
  if (game_.table.phase == Phase::ChooseSuit && next.table.phase != Phase::ChooseSuit) {
    // The old state tells who had to choose, since the turn may have moved on in the new one. This
    // comes before the new cards, which were played after the choice.
    events.push_back(SuitNamed(game_.table.turn, next.table.toMatch));
  }
  auto hands = game_.hands;
  const std::vector<models::PlayCard> played = changes::NewCards(known_->playCards, round.playCards);
  for (const models::PlayCard& play : played) {
    const int seat = seats_.SeatOf(play.playedAs);
    auto& hand = hands[static_cast<std::size_t>(seat)];
    const Card card = Card::At(play.cardIndex);
    auto held = std::ranges::find(hand, card);
    // Hands of other players hold covered cards, so the card itself isn't found there and a
    // covered one is removed in its place.
    if (held == hand.end()) held = std::ranges::find(hand, Covered<Card>());
    // The player didn't have this card in the last records, so they have drawn and played it since then. The order of
    // these events is unknown, so no events are reported, and the table is set up anew.
    if (held == hand.end()) return {};
    events.push_back(rules::shedding::CardPlayed<Card>{seat, card});
    hand.erase(held);
  }
  if (next.table.direction != game_.table.direction) {
    events.push_back(rules::shedding::DirectionChanged{next.table.direction});
  }
  for (const models::PlayerHandData& player : data.playersData) {
    const int seat = seats_.SeatOf(player.playerId);
    const auto& before = hands[static_cast<std::size_t>(seat)];
    const auto& after = next.hands[static_cast<std::size_t>(seat)];
    // Drawn cards stand behind the others. At the end all hands are laid open.
    const bool isOpened = next.table.phase == Phase::Over && after.size() == before.size();
    // If 4 cards are left after the plays and the new hand has 6, the first 4 must be equal and
    // the last 2 were taken. If it has only 3, the lengths differ and the change is unexplained.
    // Hands laid open at the end are exempt, as covered cards have become real ones.
    if (!isOpened && !std::ranges::equal(before, std::views::take(after, std::ssize(before)))) return {};
    if (after.size() > before.size()) {
      events.push_back(rules::shedding::CardsTaken<Card>{seat, {after.begin() + std::ssize(before), after.end()}});
    }
  }
  const bool isBanned =
      data.behaviourData && data.behaviourData->customBehaviourType == CustomBehaviourType::IgnoreNextPlayer;
  // Needs a new card as well, so that a mark still standing in a later record isn't told again.
  if (isBanned && !played.empty()) {
    events.push_back(rules::shedding::SeatSkipped{next.table.NextSeat(seats_.SeatOf(played.front().playedAs))});
  }
  if (next.table.phase == Phase::Over) events.push_back(rules::shedding::GameOver{seats_.SeatOf(data.winnerPlayerId)});
  return events;
}

template <typename Game>
void OnlineShedding<Game>::Follow(const RoomMoment& now) {
  const RoomRoundData& round = now.records.Get<RoomRoundData>();
  isWaiting_ = false;
  const auto& data = DataOf(game_, round);
  if (!data || data->playersData.empty()) return;
  Game next = Read(now);
  if (known_) {
    for (const models::PlayCard& play : changes::NewCards(known_->playCards, round.playCards)) {
      // Leaves before anything is stored, so game_ and known_ still describe the same, older
      // records.
      if (!seats_.CountMove(room_.queue, play.playedAs, play.playedBy)) return;
    }
  }
  std::optional<Events> events = News(round, next);
  // A player may draw only once in a turn, for whatever reason. If it is unknown what has happened, for example after
  // an absence, the player counts as having drawn already.
  if constexpr (requires { next.hasDrawn; }) {
    const auto isDraw = [](const auto& event) {
      const auto* const taken = std::get_if<rules::shedding::CardsTaken<Card>>(&event);
      return taken && taken->seat == 0;
    };
    // An earlier draw carries over only while the player's turn lasts. If the turn was at seat 3
    // and now comes to seat 0 without a draw in the events, the player may still draw.
    const bool hasDrawn = (game_.hasDrawn && game_.table.turn == 0) || !events || std::ranges::any_of(*events, isDraw);
    next.hasDrawn = hasDrawn && next.table.turn == 0;
  }
  // The table can change without any event, for example when just the turn moves on. This must
  // reach the screen too.
  const bool isNews = !events || !events->empty() || next.table != game_.table;
  game_ = std::move(next);
  // Stored together with game_ even if there is nothing to show, because the next comparison needs
  // both from the same update.
  known_ = round;
  if (!isNews) return;
  // An unexplained change becomes an empty list, which tells the screen to set up the table anew.
  this->Show("Cards", events.value_or(Events()));
}

// --- The player's own moves ---

template <typename Game>
bool OnlineShedding<Game>::IsOn() const {
  // Send reads known_ without checking it, so no move is possible before the first records with
  // cards.
  return known_ && room_.CanPlay();
}

template <typename Game>
bool OnlineShedding<Game>::Send(const Move& move) {
  RoomCalls& calls = room_.calls;
  const auto& behaviour = DataOf(game_, *known_)->behaviourData;
  const bool isBonus = behaviour && behaviour->customBehaviourType == CustomBehaviourType::BonusCard;
  const auto send = Overloaded{
      [&](const rules::shedding::PlayCard<Card>& play) {
        // Among the moves sent here, only playing a card clears the missed moves; drawing or
        // choosing doesn't.
        room_.queue.ForgetIdleMoves();
        return isBonus ? calls.PlayBonusCard(play.card.Index()) : calls.PlayCard(play.card.Index(), 0, 0);
      },
      [&](const rules::shedding::TakeCard&) { return calls.TakeCard(); },
      [&](const devils::ChoosePlayer& choice) {
        // The room knows players by their ids, not by the seats as this player sees them.
        return calls.SetOrUpdatePassCard(seats_.ids[static_cast<std::size_t>(choice.seat)]);
      },
      [&](const devils::ChooseHokm& choice) { return calls.SetOrUpdateKhalType(records::KhalOf(choice.suit)); },
      [&](const uno::ChooseColor& choice) { return calls.SetOrUpdateUnoKhalType(records::ColorTypeOf(choice.color)); }};
  // Each game's moves use only some of these handlers. A move without a handler wouldn't compile.
  return std::visit(send, move);
}

// The template's methods are defined in this source file, so both games must be instantiated here
// for other code to link.
template class OnlineShedding<devils::Game>;
template class OnlineShedding<uno::Game>;

}  // namespace veloria
