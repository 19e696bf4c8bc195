/*
 * Applies the rules of Zeviz Izevad to moves. Apply accepts only what LegalMoves lists, then hands
 * the move to the matching Do, which updates the phase and the turn. A 2 or a Jack splits a turn
 * in two: the phase waits for ChoosePlayer or ChooseHokm, whose Do returns to Phase::Play and
 * passes the turn on.
 */
#include "games/sevendevils/rules/Game.h"

namespace veloria::rules::sevendevils {

bool CheckCard(Card card, Card toMatch) {
  return card.suit == toMatch.suit || card.value == toMatch.value || card.value == jack;
}

Cards LegalCards(Cards hand, Card toMatch) {
  std::erase_if(hand, [&](Card card) { return !CheckCard(card, toMatch); });
  return hand;
}

bool Game::CheckHand(int seat) const {
  return std::ranges::any_of(hands[seat], [this](Card card) { return CheckCard(card, table.toMatch); });
}

Events Game::Deal(Cards deck, int firstSeat, Direction direction) {
  Events events;
  DealCards(std::move(deck), firstSeat, direction, [](Card) { return true; }, events);
  return events;
}

std::vector<Move> Game::LegalMoves(int seat) const {
  std::vector<Move> moves;
  if (seat != table.turn) return moves;
  moves.reserve(16);
  if (table.phase == Phase::Play) {
    for (Card card : hands[seat]) {
      if (CheckCard(card, table.toMatch)) moves.push_back(PlayCard{card});
    }
    // Offline, only a player without a fitting card draws. Online, one who could play may also
    // draw, but not again once `hasDrawn` is set.
    if (moves.empty() || (settings.online && !hasDrawn)) moves.push_back(TakeCard{});
  } else if (table.phase == Phase::ChoosePlayer) {
    for (int other = 0; other < table.seats; ++other) {
      if (other != seat) moves.push_back(ChoosePlayer{other});
    }
  } else if (table.phase == Phase::ChooseSuit) {
    for (Suit suit : {Suit::Del, Suit::Pik, Suit::Gishniz, Suit::Khesht}) moves.push_back(ChooseHokm{suit});
  }
  return moves;
}

bool Game::IsLegal(int seat, const Move& move) const {
  const std::vector<Move> moves = LegalMoves(seat);
  return std::ranges::find(moves, move) != moves.end();
}

Events Game::Apply(int seat, const Move& move, Random& random) {
  if (!IsLegal(seat, move)) throw Error("Zeviz Izevad: seat " + std::to_string(seat) + " may not do this now");
  Events events;
  std::visit([&](const auto& known) { Do(seat, known, random, events); }, move);
  if (table.turn != seat) hasDrawn = false;
  return events;
}

void Game::Do(int seat, const PlayCard& move, Random& random, Events& events) {
  Put(seat, move.card, events);
  // The card that ends the game has no effect. Without this return, a 2 or a Jack would overwrite
  // Phase::Over.
  if (table.phase == Phase::Over) return;
  switch (move.card.value) {
    case 2:
      table.phase = Phase::ChoosePlayer;
      break;
    case 7:
      PassPenalty(seat, random, events);
      if (table.phase != Phase::Over) PassTurnIfStuck();
      break;
    case 8:
      // An 8 leaves the turn where it is, so the player needs another fitting card or draws one.
      if (CheckHand(seat)) break;
      Take(seat, 1, random, events);
      PassTurnIfStuck();
      break;
    case 10:
      Reverse(events);
      table.turn = table.NextSeat(seat);
      break;
    case jack:
      table.phase = Phase::ChooseSuit;
      break;
    case ace:
      SkipNext(seat, events);
      break;
    default:
      table.turn = table.NextSeat(seat);
  }
}

void Game::Do(int seat, const TakeCard&, Random& random, Events& events) {
  // Must come before Take, since the drawn card may itself fit. Only a draw by choice sets the
  // flag; a forced one doesn't.
  hasDrawn = CheckHand(seat);
  Take(seat, 1, random, events);
  PassTurnIfStuck();
}

void Game::Do(int seat, const ChoosePlayer& move, Random& random, Events& events) {
  table.phase = Phase::Play;
  table.turn = table.NextSeat(seat);
  Take(move.seat, 1, random, events);
  // Offline, if seat 0 has picked the next player, that player loses the turn when nothing fits
  // even now. Otherwise they keep it and can still draw.
  if (!settings.online && seat == 0 && move.seat == table.turn) PassTurnIfStuck();
}

void Game::Do(int seat, const ChooseHokm& move, Random&, Events& events) {
  table.phase = Phase::Play;
  table.toMatch.suit = move.suit;
  table.turn = table.NextSeat(seat);
  events.push_back(HokmChosen{seat, move.suit});
}

// Passes the turn on if the current player, who has just drawn cards, still has none that fits.
void Game::PassTurnIfStuck() {
  // Moves on by one seat at most. The next player isn't tested, as they can draw in their own
  // turn.
  if (!CheckHand(table.turn)) table.turn = table.NextSeat(table.turn);
}

}  // namespace veloria::rules::sevendevils
