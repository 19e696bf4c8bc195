/*
 * Plays Hokm by exchanging messages, with the rules deciding what counts. OnMessage picks the move
 * out of a message and, where the message carries a number, compares it with this game's own
 * count. Move then checks the sender and the rules before Game::Apply changes the state and
 * returns the events to show. The Say methods work the other way round: they only send, with the
 * present counts, and leave the game as it is.
 */
#include "games/hokm/match/MatchHokm.h"

#include "base/Overloaded.h"
#include "games/hokm/rules/ComputerPlayer.h"
#include "games/hokm/rules/MatchPlayer.h"
#include "games/rules/Shuffle.h"

namespace veloria::matches {

using namespace rules::hokm;

void MatchHokm::Begin(const RoomMoment& now, bool isRejoin) {
  MatchedGame::Begin(now, isRejoin);
  // This game only holds the settings until the first deck arrives; Deal then replaces it by one
  // with the drawn hakem.
  game_ = Game({.seats = match_.SeatCount(), .winCondition = RoomView(now).meta.roomCondition});
}

// --- What is said ---

void MatchHokm::OnMessage(const std::string& key, const Json& value, int speaker) {
  const auto number = [&](std::size_t place) { return value[place].As<int>(); };
  const Table& table = game_.table;
  if (key == "shuffled_card") {
    Deal(value);
  } else if (key == "hokm" && number(1) == hands_) {
    const int suit = number(0);
    // The number comes from outside, so it is checked before the cast: only the four suits pass,
    // not the modes without a trump.
    if (suit < 0 || suit >= rules::suitCount) return;
    Move(table.turn, ChooseTrump{static_cast<rules::Trump>(suit)}, speaker);
    hands_ += table.trump.has_value();
  } else if (key == "removeCard") {
    // One message may hold several discards. Each is judged for its own player, and an unknown id
    // becomes seat -1, which Move turns away.
    for (const Json& removed : value.Entries()) {
      const int seat = SeatOfPlayer(removed["Key"].As<std::string>());
      Move(seat, RemoveCard{CardOf(removed["Value"].As<int>())}, speaker);
    }
  } else if (key == "chooseCard" && table.phase == Phase::Choose && value["round"].As<int>() == Pair()) {
    const rules::Card chosen = CardOf(value["chosenCard"].As<int>()), removed = CardOf(value["removedCard"].As<int>());
    const bool isFirst = chosen == game_.stock[0];
    // The two cards must be exactly the pair on top of the stock, one taken and one removed, in
    // either order.
    if (removed != game_.stock[isFirst ? 1 : 0] || chosen != game_.stock[isFirst ? 0 : 1]) return;
    Move(SeatOfPlayer(value["sender"].As<std::string>()), WantCard{isFirst}, speaker);
  } else if (key == "card" && number(1) == plays_) {
    // `table` refers to the live game, so a changed size after Move shows that the card was
    // accepted. A refused card leaves the number as it was, and a valid card with the same number
    // can still follow.
    const std::size_t before = table.played.size();
    Move(table.turn, PlayCard{CardOf(number(0))}, speaker);
    plays_ += table.played.size() != before;
  }
}

void MatchHokm::Move(int seat, const rules::hokm::Move& move, int speaker) {
  // Legality is asked here because Apply throws on an illegal move, while a bad message should
  // just be ignored.
  if (seat < 0 || !MaySpeakFor(seat, speaker) || !game_.IsLegal(seat, move)) return;
  Show("Cards", game_.Apply(seat, move));
  if (game_.table.phase == Phase::Over) match_.Finish();
}

void MatchHokm::Deal(const Json& order) {
  const auto deck = ReadDeck(order, deals_);
  if (!deck || game_.table.phase != Phase::Deal) return;
  // Only the second deck and later ones are dealt as hands. The first one merely decides the
  // hakem, who is the seat of the last card drawn, and leaves the game waiting for another deck.
  if (deals_++ > 0) return Show("GiveHokmHand", game_.Deal(*deck));
  const std::vector<rules::Play> draws = DrawHakem(*deck, match_.SeatCount(), SeatOf(0));
  game_ = Game(game_.settings, draws.back().seat);
  Open(false, draws);
}

int MatchHokm::SeatOfPlayer(const std::string& playerId) const {
  const auto found = std::ranges::find(seats_.ids, playerId);
  return found == seats_.ids.end() ? -1 : static_cast<int>(found - seats_.ids.begin());
}

// --- What this client says ---

bool MatchHokm::SayDeal() {
  if (game_.table.phase != Phase::Deal) return false;
  // The plain shuffle is sent as it is for drawing the hakem. For a hand it provides the places
  // that transform overwrites, since transform doesn't lengthen the deck.
  rules::Cards deck = rules::ShuffledDeck(Chance());
  if (deals_ > 0) {
    const OnlineSettings& settings = match_.Settings();
    std::ranges::transform(rules::FillShuffleDeck(settings.minCap, settings.maxCap, Chance()), deck.begin(),
                           rules::Card::At);
  }
  SendToAll("shuffled_card", WriteDeck(deck, deals_));
  return true;
}

void MatchHokm::SayMove(int seat, const rules::hokm::Move& move) {
  const std::string& player = seats_.ids[static_cast<std::size_t>(seat)];
  std::visit(
      Overloaded{
          [&](const ChooseTrump& choice) { SendToAll("hokm", Json::List{static_cast<int>(choice.trump), hands_}); },
          [&](const RemoveCard& put) {
            SendToAll("removeCard", Json::List{Json::Record{{"Key", player}, {"Value", put.card.Index()}}});
          },
          [&](const WantCard& wish) {
            SendToAll("chooseCard", Json::Record{{"sender", player},
                                                 {"removedCard", game_.stock[wish.first ? 1 : 0].Index()},
                                                 {"chosenCard", game_.stock[wish.first ? 0 : 1].Index()},
                                                 {"round", Pair()},
                                                 {"wantFirst", wish.first},
                                                 {"isLast", game_.stock.size() == 2}});
          },
          [&](const PlayCard& play) { SendToAll("card", Json::List{play.card.Index(), plays_}); }},
      move);
}

// Chooses a move for a computer player or a late player. In Hokm for two players, the cards to keep are chosen at
// random.
rules::hokm::Move MatchHokm::ChooseFor(int seat) {
  const rules::Cards& hand = game_.hands[static_cast<std::size_t>(seat)];
  if (game_.table.phase == Phase::Trump) return ChooseTrump{AiChooseTrump(hand)};
  if (game_.table.phase == Phase::Play) return PlayCard{MatchPlayer(game_.table, seat, hand, Chance()).Choose()};
  const auto moves = game_.LegalMoves(seat);
  // The seat must have a legal move here, as an empty list has no entry to pick.
  return moves[static_cast<std::size_t>(Chance().Range(0, static_cast<int>(moves.size())))];
}

// The stock of a duel has 42 cards when the first pair is offered, which gives pair 1; with the
// last two cards it is pair 21.
int MatchHokm::Number() const { return game_.table.phase == Phase::Choose ? Pair() : plays_; }

float MatchHokm::ThinkingTime() const {
  return game_.table.phase == Phase::Trump ? Chance().Range(2.5f, 4.0f) : MatchedGame::ThinkingTime();
}

// --- The end ---

TableResult MatchHokm::End(const RoomMoment&) {
  std::array<int, 2> points = game_.table.points;
  // `points` is a copy, so the table keeps its score. If the game goes to 7 and the player is left
  // alone at 3:5, the result is 7:5 and counts as won.
  if (match_.IsLeftAlone()) points[0] = game_.settings.winCondition;
  const bool hasWon = points[0] >= game_.settings.winCondition;
  if (hasWon) match_.CountForClan();
  return Close({.points = points, .hasWon = hasWon});
}

// Tricks count as well, so the first trick of a game is enough while the points are still 0:0.
bool MatchHokm::HasScore() const {
  const Table& table = game_.table;
  return table.points != std::array{0, 0} || table.tricks != std::array{0, 0};
}

}  // namespace veloria::matches
