/*
 * Holds the rules of Hokm as a game that moves through phases. Deal gives out the first cards, and
 * Apply checks each move and passes it to the Do method for its kind, which changes the state and
 * adds events in the order they happen. With four seats, the trump is followed by the remaining
 * cards and then by play; in a duel, by discarding and choosing from pairs. EndHand returns to the
 * Deal phase or ends the game.
 */
#include "games/hokm/rules/Game.h"

#include "base/Error.h"

namespace veloria::rules::hokm {

// A win of 7:3 gives 1 point. A win of 7:0 gives 2 to the hakem's team, but 3 to the other team.
// At equal tricks team 1 is named, so the result means something only when one team leads.
HandEnded CalculateHandScore(const std::array<int, 2>& tricks, int hakem) {
  const int team = tricks[0] > tricks[1] ? 0 : 1;
  const bool kot = tricks[1 - team] == 0;
  return {team, !kot ? 1 : TeamOf(hakem) == team ? 2 : 3, kot};
}

// The last entry is the hakem's draw. With four seats, first seat 2 and an Ace as the third card,
// it is seat (2 + 2) % 4 = 0. An empty deck gives an empty list.
std::vector<Play> DrawHakem(const Cards& deck, int seats, int firstSeat) {
  std::vector<Play> draws;
  for (Card card : deck) {
    draws.push_back({(firstSeat + static_cast<int>(draws.size())) % seats, card});
    if (card.value == ace) break;
  }
  return draws;
}

bool Table::AHokmPlay() const {
  // The trump is tested first, because it may not be read before it has been chosen.
  return trump && std::ranges::any_of(
                      trick, [this](const Play& play) { return play.card.value == ace && IsTrump(play.card, *trump); });
}

Game::Game(Settings settings, int hakem) : settings(settings) {
  table.seats = settings.seats;
  table.hakem = table.turn = hakem;
}

Events Game::Deal(Cards deck) {
  if (table.phase != Phase::Deal || deck.size() != deckSize) throw Error("Hokm: no deal now, or not a whole deck");
  table.ClearHand();
  hands = {};
  stock = std::move(deck);
  Events events;
  // With four seats this takes 20 cards and leaves 32, just enough for two more rounds of four
  // each. In a duel it takes 10 and leaves 42, which are 21 pairs.
  DealRound(5, events);
  table.phase = Phase::Trump;
  table.turn = table.hakem;
  return events;
}

// Deals from the front of the stock, beginning with the hakem. The stock must still hold `count`
// cards for each seat.
void Game::DealRound(int count, Events& events) {
  for (int i = 0, seat = table.hakem; i < table.seats; ++i, seat = table.NextSeat(seat)) {
    Cards cards(stock.begin(), stock.begin() + count);
    stock.erase(stock.begin(), stock.begin() + count);
    hands[seat].insert(hands[seat].end(), cards.begin(), cards.end());
    events.push_back(CardsDealt{seat, std::move(cards)});
  }
}

std::vector<Move> Game::LegalMoves(int seat) const {
  std::vector<Move> moves;
  moves.reserve(16);
  if (table.phase == Phase::Remove && MustRemove(seat)) {  // both players of a duel put cards away at the same time
    for (Card card : hands[seat]) moves.push_back(RemoveCard{card});
  }
  // From here on only the seat on turn has moves. In the Remove, Deal and Over phases no branch
  // below applies.
  if (seat != table.turn) return moves;

  if (table.phase == Phase::Trump) {
    for (Trump trump : {Trump::Del, Trump::Pik, Trump::Gishniz, Trump::Khesht}) moves.push_back(ChooseTrump{trump});
    if (settings.haveModes) {
      for (Trump mode : {Trump::Saras, Trump::Naras, Trump::ANaras, Trump::ASaras}) moves.push_back(ChooseTrump{mode});
    }
  } else if (table.phase == Phase::Choose) {
    moves = {WantCard{true}, WantCard{false}};
  } else if (table.phase == Phase::Play) {
    for (Card card : LegalCards(hands[seat], table.trick)) moves.push_back(PlayCard{card});
  }
  return moves;
}

bool Game::IsLegal(int seat, const Move& move) const {
  const std::vector<Move> moves = LegalMoves(seat);
  return std::ranges::find(moves, move) != moves.end();
}

Events Game::Apply(int seat, const Move& move) {
  // The check comes before any change, so a refused move leaves the game as it was.
  if (!IsLegal(seat, move)) throw Error("Hokm: seat " + std::to_string(seat) + " may not do this now");
  Events events;
  std::visit([&](const auto& known) { Do(seat, known, events); }, move);
  return events;
}

void Game::Do(int seat, const ChooseTrump& move, Events& events) {
  table.trump = move.trump;
  events.push_back(TrumpChosen{seat, move.trump});
  if (table.seats == 2) {
    table.phase = Phase::Remove;
    return;
  }
  DealRound(4, events);
  DealRound(4, events);
  StartPlay();
}

// From five cards the hakem goes down to 2 and the other player to 3. The hakem also takes the
// first and the last of the 21 pairs, so 2 + 11 and 3 + 10 both make 13.
bool Game::MustRemove(int seat) const { return hands[seat].size() > (seat == table.hakem ? 2u : 3u); }

void Game::Do(int seat, const RemoveCard& move, Events& events) {
  std::erase(hands[seat], move.card);
  events.push_back(CardRemoved{seat, move.card});
  // The players may discard in any order. The turn stays with the hakem until they are done, then
  // passes to the other player if that one still has cards to put away.
  if (MustRemove(table.turn)) return;
  table.turn = table.NextSeat(table.hakem);
  if (MustRemove(table.turn)) return;
  table.phase = Phase::Choose;
  table.turn = table.hakem;
}

Cards Game::Offer(int seat) const {
  if (table.phase != Phase::Choose || seat != table.turn) return {};
  // The second card stays hidden until the last pair, so a computer player weighs the first one
  // alone.
  return stock.size() == 2 ? stock : Cards{stock.front()};
}

void Game::Do(int seat, const WantCard& move, Events& events) {
  // Both cards are copied before the erase below removes them from the stock.
  const Card taken = stock[move.first ? 0 : 1], dropped = stock[move.first ? 1 : 0];
  stock.erase(stock.begin(), stock.begin() + 2);
  hands[seat].push_back(taken);
  events.push_back(PairTaken{seat, taken, dropped});
  if (stock.empty()) {
    StartPlay();
  } else {
    table.turn = table.NextSeat(seat);
  }
}

void Game::StartPlay() {
  table.phase = Phase::Play;
  table.turn = table.hakem;
}

void Game::Do(int seat, const PlayCard& move, Events& events) {
  std::erase(hands[seat], move.card);
  const CardPlayed played = table.Put(seat, move.card);
  events.push_back(played);
  // A player who leads a trump in the first tricks of a hand asks their partner to lead trumps, too. The computer
  // players remember that.
  if (played.kind == PlayKind::Lead && IsTrump(move.card, *table.trump) && table.SumRound() <= 3) {
    table.memory[seat].needHokm = true;
  }

  // This holds while the trick is open; when it is full, the seat that takes it leads next.
  table.turn = table.NextSeat(seat);
  if (static_cast<int>(table.trick.size()) < table.seats) return;
  const TrickTaken taken = table.TakeTrick();
  events.push_back(taken);
  table.turn = taken.seat;
  // The hand ends as soon as a team has enough tricks, even if cards are left.
  if (table.tricks[TeamOf(taken.seat)] >= table.tricksToWin) EndHand(TeamOf(taken.seat), events);
}

void Game::EndHand(int team, Events& events) {
  // The score depends on the hakem's team, so it is worked out before the hakem can change.
  const HandEnded score = CalculateHandScore(table.tricks, table.hakem);
  events.push_back(score);
  table.points[team] += score.points;
  if (table.points[team] >= settings.winCondition) {
    table.phase = Phase::Over;
    events.push_back(GameOver{team});
    return;
  }
  table.phase = Phase::Deal;
  // The hakem stays while their team wins; otherwise the next seat takes over. After the last hand
  // of a game this isn't reached.
  if (TeamOf(table.hakem) != team) {
    table.hakem = table.NextSeat(table.hakem);
    events.push_back(HakemChanged{table.hakem});
  }
}

// Writes the whole state as text, with all hands; a trump that hasn't been chosen appears as
// "open".
std::string ToString(const Game& game) {
  const Table& table = game.table;
  const auto pair = [](const std::array<int, 2>& of) { return std::to_string(of[0]) + ":" + std::to_string(of[1]); };
  std::string text = "points " + pair(table.points) + ", tricks " + pair(table.tricks) + ", hakem " +
                     std::to_string(table.hakem) + ", turn " + std::to_string(table.turn) + ", trump " +
                     (table.trump ? ToString(*table.trump) : "open") + "\ntable:";
  for (const Play& play : table.trick) text += " " + std::to_string(play.seat) + "-" + ToString(play.card);
  for (int seat = 0; seat < table.seats; ++seat) {
    text += "\nseat " + std::to_string(seat) + ": " + ToString(game.hands[seat]);
  }
  return text + "\n";
}

}  // namespace veloria::rules::hokm
