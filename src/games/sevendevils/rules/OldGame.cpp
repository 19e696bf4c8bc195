#include "games/sevendevils/rules/OldGame.h"

namespace veloria::rules::sevendevils {

namespace {

constexpr std::size_t cardsEach = 7;
// The position in the shuffled deck of the card that is laid open when the game begins.
constexpr std::size_t firstOpen = 50;

}  // namespace

Events OldGame::Deal(const Cards& deck, int firstSeat, Direction direction) {
  if (table.phase != Phase::Deal || !IsWholeDeck(deck)) throw Error("No deal now, or not a whole deck");
  Events events;
  auto next = deck.begin();
  for (int i = 0; i < table.seats; ++i) {
    const int seat = (firstSeat + i) % table.seats;
    const Cards cards(next, next + cardsEach);
    next += cardsEach;
    Give(seat, cards);
    events.push_back(CardsDealt{seat, cards});
  }
  pile.assign(next, deck.begin() + firstOpen);
  table.toMatch = deck[firstOpen];
  table.played = {table.toMatch};
  events.push_back(FirstCardLaid{table.toMatch});
  table.phase = Phase::Play;
  table.direction = direction;
  PassTurn(firstSeat);
  return events;
}

bool OldGame::CheckHand(int seat) const {
  return std::ranges::any_of(hands[seat], [&](Card card) { return Fits(card); });
}

std::optional<OldGame::Draw> OldGame::DueDraw() const {
  if (owed || table.phase != Phase::Play || CheckHand(table.turn)) return owed;
  return Draw{table.turn, 1};
}

std::vector<Move> OldGame::LegalMoves(int seat) const {
  std::vector<Move> moves;
  if (seat != table.turn) return moves;
  if (DueDraw()) return {TakeCard{}};
  if (table.phase == Phase::Play) {
    for (const Card card : hands[seat]) {
      if (Fits(card)) moves.push_back(PlayCard{card});
    }
  } else if (table.phase == Phase::ChoosePlayer) {
    for (int other = 0; other < table.seats; ++other) {
      if (other != seat) moves.push_back(ChoosePlayer{other});
    }
  } else if (table.phase == Phase::ChooseSuit) {
    for (const Suit suit : {Suit::Del, Suit::Pik, Suit::Gishniz, Suit::Khesht}) moves.push_back(ChooseHokm{suit});
  }
  return moves;
}

bool OldGame::IsLegal(int seat, const Move& move) const {
  const std::vector<Move> moves = LegalMoves(seat);
  return std::ranges::find(moves, move) != moves.end();
}

Events OldGame::Apply(int seat, const Move& move) {
  if (!IsLegal(seat, move)) throw Error("Zeviz Izevad: seat " + std::to_string(seat) + " may not do this now");
  Events events;
  std::visit([&](const auto& known) { Do(known, events); }, move);
  return events;
}

void OldGame::Do(const PlayCard& move, Events& events) {
  ReturnUsedCards(events);
  Lay(table.turn, move.card, events);
  // If the last player has played a 7 and this player doesn't answer with another 7, they first have to draw cards.
  // Only then does the card they have played take effect, or the game end because their hand is empty.
  if (penalty > 0 && move.card.value != 7) {
    owed = Draw{table.turn, std::exchange(penalty, 0)};
  } else {
    DoWhatTheCardSays(events);
  }
}

void OldGame::Do(const TakeCard&, Events& events) {
  const Draw draw = *DueDraw();
  DrawCards(draw, events);
  if (!std::exchange(owed, {})) return PassTurn(table.NextSeat(table.turn));
  if (draw.seat == table.turn) {
    ++steps;
    DoWhatTheCardSays(events);
  } else {
    // If the player had to draw because of a 7, it is their turn now. If they had to draw because of a 2, it is the
    // turn of the player after the one who has played the 2.
    PassTurn(table.played.back().value == 7 ? draw.seat : table.NextSeat(table.turn));
  }
}

void OldGame::Do(const ChoosePlayer& move, Events&) {
  table.phase = Phase::Play;
  owed = Draw{move.seat, 1};
}

void OldGame::Do(const ChooseHokm& move, Events& events) {
  table.phase = Phase::Play;
  table.toMatch.suit = move.suit;
  events.push_back(HokmChosen{table.turn, move.suit});
  ++steps;
  PassTurn(table.NextSeat(table.turn));
}

void OldGame::DoWhatTheCardSays(Events& events) {
  if (EndIfEmpty(table.turn, events)) return;
  const int next = table.NextSeat(table.turn);
  switch (table.played.back().value) {
    case 2:
      table.phase = Phase::ChoosePlayer;
      return PassTurn(table.turn);
    case 7: {
      penalty += 2;
      if (std::ranges::find(hands[next], 7, &Card::value) != hands[next].end()) return PassTurn(next);
      owed = Draw{next, std::exchange(penalty, 0)};
      return;
    }
    case 8:
      return PassTurn(table.turn);
    case 10:
      Reverse(events);
      return PassTurn(table.NextSeat(table.turn));
    case jack:
      table.phase = Phase::ChooseSuit;
      return PassTurn(table.turn);
    case ace:
      events.push_back(SeatSkipped{next});
      return PassTurn(table.NextSeat(next));
    default:
      PassTurn(next);
  }
}

void OldGame::PassTurn(int seat) {
  table.turn = seat;
  ++steps;
}

void OldGame::Give(int seat, const Cards& cards) {
  hands[seat].insert(hands[seat].end(), cards.begin(), cards.end());
  for (const Card card : cards) ++held[seat][static_cast<std::size_t>(card.suit)];
}

// Lets a player draw the cards that they have to draw, or as many as are left.
void OldGame::DrawCards(Draw draw, Events& events) {
  Cards drawn;
  const auto tell = [&] {
    if (drawn.empty()) return;
    Give(draw.seat, drawn);
    events.push_back(CardsTaken{draw.seat, std::exchange(drawn, {})});
  };
  ReturnUsedCards(events);
  while (drawn.size() < draw.count && !pile.empty()) {
    drawn.push_back(pile.back());
    pile.pop_back();
    if (!pile.empty()) continue;
    draw.count -= drawn.size();
    tell();
    ReturnUsedCards(events);
  }
  tell();
}

// Turns the played cards into a new draw pile when the old one is empty. The earliest played card is drawn first.
void OldGame::ReturnUsedCards(Events& events) {
  if (!pile.empty() || table.played.size() < 2) return;
  pile.assign(table.played.rbegin() + 1, table.played.rend());
  table.played = {table.played.back()};
  events.push_back(PileRenewed{});
}

}  // namespace veloria::rules::sevendevils
