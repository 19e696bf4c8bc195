/*
 * Plays a game by the old rules through messages. SayDeal and SayMove send what this client
 * decides; a deal or a move is carried out when OnMessage receives it and hands it to Deal or
 * Move. Most messages for a move carry a number, which is compared with `plays_` or `game_.steps`
 * so that late or repeated ones are ignored.
 */
#include "games/sevendevils/match/MatchDevils.h"

#include "base/Overloaded.h"
#include "games/sevendevils/rules/ComputerPlayer.h"

namespace veloria::matches {

using namespace rules::sevendevils;

void MatchDevils::Begin(const RoomMoment& now, bool isRejoin) {
  MatchedGame::Begin(now, isRejoin);
  game_ = OldGame({.seats = match_.SeatCount(),
                   .online = true,
                   .minCap = match_.Settings().minCap,
                   .maxCap = match_.Settings().maxCap});
  Open(isRejoin);
}

// --- What is said ---

void MatchDevils::OnMessage(const std::string& key, const Json& value, int speaker) {
  const Phase phase = game_.table.phase;
  if (key == "shuffled_card") {
    Deal(value);
  } else if (key == "card" && value[1].As<int>() == plays_) {
    // Move returns whether it was carried out, so `plays_` rises by 1 or 0. If it is 12, the first
    // legal card numbered 12 makes it 13, and another one numbered 12 is ignored.
    plays_ += Move(PlayCard{CardOf(value[0].As<int>())}, speaker);
  } else if (key == "takeCard" && value["round"].As<int>() == game_.steps) {
    const OldGame::Draw draw{SeatOf(value["originalIndex"].As<int>()), value["count"].As<std::uint8_t>()};
    // TakeCard names neither seat nor count, so the message must agree with the draw that this
    // game expects. If none is due, the comparison is false.
    if (game_.DueDraw() == draw) Move(TakeCard{}, speaker);
  } else if (key == "cplayer" && phase == Phase::ChoosePlayer) {
    // This message has no number, so only the phase and the rules decide whether it still counts.
    Move(ChoosePlayer{SeatOf(value.As<int>())}, speaker);
  } else if (key == "chokm" && value["Key"].As<int>() == game_.steps) {
    const int suit = value["Value"].As<int>();
    if (suit >= 0 && suit < rules::suitCount) Move(ChooseHokm{static_cast<rules::Suit>(suit)}, speaker);
  }
}

bool MatchDevils::Move(const rules::sevendevils::Move& move, int speaker) {
  // The move is made for the seat whose turn it is, and MaySpeakFor decides whether the sender may
  // act for that seat.
  const int seat = game_.table.turn;
  if (game_.table.phase == Phase::Deal || !MaySpeakFor(seat, speaker) || !game_.IsLegal(seat, move)) return false;
  const Events events = game_.Apply(seat, move);
  // When somebody plays a 2, they choose another player, who must draw a card. This choice isn't shown by itself,
  // because the others see who gets the card.
  if (!std::holds_alternative<ChoosePlayer>(move)) Show("Cards", events);
  if (game_.table.phase == Phase::Over) match_.Finish();
  return true;
}

void MatchDevils::Deal(const Json& order) {
  const auto deck = ReadDeck(order, 0);
  if (!deck || game_.table.phase != Phase::Deal) return;
  const int first = match_.Conditions().GetOr("starter_player", 0);
  // A missing starter counts as 0, and so does one outside the room: with 4 seats, 5 becomes 0
  // before SeatOf converts it.
  const bool isSeat = first >= 0 && first < match_.SeatCount();
  Show("GiveHand", game_.Deal(*deck, SeatOf(isSeat ? first : 0)));
}

// --- What this client says ---

bool MatchDevils::SayDeal() {
  if (game_.table.phase != Phase::Deal) return false;
  SendToAll("shuffled_card", WriteDeck(game_.NewDeck(Chance()), 0));
  return true;
}

void MatchDevils::SayMove(int, const rules::sevendevils::Move& move) {
  // Sets the number of moves that the player has missed back to 0. Only games on the game server use this number; here
  // the class MatchedGame counts late moves.
  room_.queue.ForgetIdleMoves();
  std::visit(Overloaded{[&](const PlayCard& play) { SendToAll("card", Json::List{play.card.Index(), plays_}); },
                        [&](const TakeCard&) {
                          // A draw must be due when TakeCard is said, because the result is
                          // dereferenced here.
                          const OldGame::Draw draw = *game_.DueDraw();
                          // True if the player whose turn it is draws the cards that are owed.
                          // OnMessage doesn't read the flags that depend on this, only the seat,
                          // the count and the round.
                          const bool isAnswer = game_.owed && draw.seat == game_.table.turn;
                          SendToAll("takeCard", Json::Record{{"count", draw.count},
                                                             {"originalIndex", RoomSeat(draw.seat)},
                                                             {"onDoneChange", !isAnswer},
                                                             {"onChangeNext", !IsPenalty()},
                                                             {"makeTurnEmpty", !isAnswer},
                                                             {"round", game_.steps}});
                        },
                        [&](const ChoosePlayer& choice) { SendToAll("cplayer", RoomSeat(choice.seat)); },
                        [&](const ChooseHokm& choice) {
                          SendToAll("chokm",
                                    Json::Record{{"Key", game_.steps}, {"Value", static_cast<int>(choice.suit)}});
                        }},
             move);
}

rules::sevendevils::Move MatchDevils::ChooseFor(int seat) { return AiMove(game_, seat); }

float MatchDevils::TimeFor(int seat) const {
  if (!game_.DueDraw()) return MatchedGame::TimeFor(seat);
  // How many seconds pass before a player draws cards, so that all can see why they must draw.
  constexpr float beforeDraw = 2;
  // The pause applies if a draw is due though nothing is owed, or if a 7 makes somebody other than
  // the current player draw. Other owed cards, such as one after a 2, are drawn without delay.
  const bool isForWhoCannotPlay = !game_.owed || (game_.owed->seat != game_.table.turn && IsPenalty());
  return isForWhoCannotPlay ? beforeDraw : 0;
}

// --- The end ---

TableResult MatchDevils::End(const RoomMoment&) {
  const int winner = game_.table.turn;
  const HandSizes sizes = game_.CountHands();
  // The points set seat 0 against all others: if seat 2 wins, they are 0 and 1.
  return Close({.points = {winner == 0, winner != 0},
                .winner = winner,
                .counts = {sizes.begin(), sizes.end()},
                .hasWon = winner == 0});
}

}  // namespace veloria::matches
