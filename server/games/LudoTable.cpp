/*
 * Runs a game of Ludo by passing rolls and moves to `game_` and copying the outcome into `board`,
 * the record that clients get. Players' calls arrive in OnMove, and turns that the server plays in
 * MoveFor; both end in Roll or MoveNut. These send what has happened first and let PushTurn name
 * the next player in a second message. So `board` lags behind `game_` for a while, and decisions
 * about the rules have to ask `game_`.
 */
#include "server/games/LudoTable.h"

#include "games/ludo/rules/ComputerPlayer.h"
#include "games/rules/Guesses.h"
#include "games/rules/Pauses.h"
#include "server/games/CardTable.h"

namespace veloria::server {

using namespace rules::ludo;
namespace pauses = rules::pauses;

namespace {

const Words noMove = {.fa = "هیچ مهره‌ای با این عدد حرکت نمی‌کند",
                      .en = "No piece can move with this number"};
const Words idle = {.fa = "به دلیل عدم فعالیت، بازی شما قطع شد", .en = "You were removed from the game for inactivity"};

}  // namespace

Properties LudoTable::Create() {
  if (!IsFriendly()) meta.ludoGameType = models::LudoGameType::AllPlayerOpponents;
  // Odd numbers go up to the next board: 3 becomes 4, and 5 becomes 6. A game with partners has
  // four seats in any case, and its goal can count the pieces of both partners, hence twice
  // `maxNuts`.
  meta.playersCount = IsFriendly() ? 4 : meta.playersCount <= 2 ? 2 : meta.playersCount <= 4 ? 4 : 6;
  meta.roomCondition = std::clamp(meta.roomCondition, 1, IsFriendly() ? 2 * maxNuts : maxNuts);
  // Whoever creates a table can change the chance of a six, but only up to 90%. A six brings another roll, so with
  // nothing but sixes a player whose start is blocked by their partner would roll for ever.
  meta.abnormalDicePercent = std::min(meta.abnormalDicePercent, 90);
  meta.ludoStartDelayInMilliseconds = std::clamp(meta.ludoStartDelayInMilliseconds, 0, 20'000);
  meta.moveNutDelayInMilliseconds = std::clamp(meta.moveNutDelayInMilliseconds, 0, 2'000);
  if (meta.notPlayCounter < 1) meta.notPlayCounter = 3;
  return {models::Property(board)};
}

void LudoTable::OnStarted() {
  const int seats = SeatCount();
  game_ = Game({.seats = seats, .winCondition = meta.roomCondition, .isFriendly = IsFriendly(), .online = true},
               services_.chance.lot(seats));
  for (int seat = 0; seat < seats; ++seat) RestoreLights(seat);
  board.nextPlayerId = PlayerAt(game_.table.turn);
  board.dice->isWaitingForRoll = true;
  WriteNuts();
  Push({.shows = Seconds(meta.ludoStartDelayInMilliseconds / 1000.0 + 1.1)}, meta, board);
}

void LudoTable::WriteNuts() {
  board.playersNuts.clear();
  for (int seat = 0; seat < SeatCount(); ++seat) {
    for (int nut = 0; nut < game_.NutCount(); ++nut) {
      board.playersNuts.push_back(
          {.id = nut, .ownerId = PlayerAt(seat), .nutPlacePosition = game_.table.places[seat][nut]});
    }
  }
}

bool LudoTable::IsOnTurn(int seat) const { return seat == game_.table.turn && game_.table.phase != Phase::Over; }

void LudoTable::OnReturned(const std::string& player) {
  Table::OnReturned(player);
  const int seat = SeatOf(player);
  // Spectators have no seat and so no lights to restore.
  if (meta.roomState != models::RoomState::Started || seat < 0) return;
  RestoreLights(seat);
  Push({}, board);
}

Properties LudoTable::Reseat(const std::string& former, const std::string& newcomer) {
  Rename(board, former, newcomer);
  return {models::Property(board)};
}

void LudoTable::OnMove(int seat, const RoomCall& call) {
  if (!IsOnTurn(seat)) return;
  if (call.name == "OnRollDice" && game_.table.phase == Phase::Roll) return Roll(seat);
  // Both calls mean the same move to the rules, and differ only in the record that names the
  // piece. A call to roll outside the phase Roll also gets here, and is dropped by the next line.
  const bool isNew = call.name == "OnEnterNut";
  if (!isNew && call.name != "OnMoveNut") return;
  const int nut = isNew ? call.Read<models::ludo::PlayerNut>(0).id : call.Read<models::ludo::MoveNut>(0).nutId;
  if (!game_.IsLegal(seat, rules::ludo::MoveNut{nut})) return;
  // Only a legal move of a piece gets this far, so neither a roll nor a refused call restores the
  // lights.
  RestoreLights(seat);
  MoveNut(seat, nut);
}

void LudoTable::MoveFor(int seat, const models::Text&) {
  const models::Text& player = PlayerAt(seat);
  const bool isIdle = !IsLeftToComputer(seat);
  // A player who is still in charge of their seat has let the time run out. From 3 the count goes
  // to 2, 1 and 0, and the third time they are sent away. The turn is played to its end all the
  // same.
  if (isIdle && --board.notPlayCounterRemaining[player] <= 0) SendAway(player, idle);
  if (game_.table.phase == Phase::Roll) Roll(seat);
  // After a roll that allows no move the phase isn't Move, and Roll has already passed the turn
  // on. Otherwise the same call goes on to move a piece.
  if (game_.table.phase != Phase::Move) return;
  MoveNut(seat, isIdle ? game_.GetAllPossibilities(game_.table.dice).front() : ChooseNut(game_));
}

void LudoTable::Roll(int seat) {
  const int value = services_.chance.dice(game_.CheckPlayerNut(seat) ? meta.abnormalDicePercent : 0);
  const Events events = game_.Apply(seat, rules::ludo::Roll{value});
  // One bit for each seat that has rolled: seat 2 sets the bit with the value 4.
  thrown_ |= 1u << seat;
  board.dice = {.value = value, .rolledBy = PlayerAt(seat), .rollCounter = board.dice->rollCounter + 1};
  Push({.shows = Seconds(pauses::dieRolls + pauses::link), .waits = true}, board);
  if (!Find<NoMoves>(events)) return;
  // The notice waits until clients have shown the die. It holds its own copy of the player's id,
  // since the turn has passed on by then.
  WhenShown([this, player = PlayerAt(seat)] {
    Notify(room_, player, noMove, {{{"cant_move_audio", models::Text("cant_move_audio")}}});
  });
  PushTurn({.shows = Seconds(0.5), .after = Seconds(2), .waits = true});
}

// The move must be legal, since the code relies on finding NutMoved among the events.
void LudoTable::MoveNut(int seat, int nut) {
  const Events events = game_.Apply(seat, rules::ludo::MoveNut{nut});
  const NutMoved& moved = *Find<NutMoved>(events);
  // From milliseconds to seconds: 300 gives 0.3 for each hop.
  const float hop = static_cast<float>(meta.moveNutDelayInMilliseconds) / 1000;
  Seconds shows(pauses::Walking(static_cast<int>(game_.WalkOf(moved).size()), hop) + pauses::link);
  if (Find<NutKicked>(events)) shows += Seconds(pauses::Striking(hop));
  if (game_.WinNutCount(seat) == game_.NutCount()) shows += Seconds(pauses::homeIsSeen);
  // The moved pieces are sent before the turn passes to the next player, since clients move them by the number of the
  // die in the same message. The next message changes the turn.
  WriteNuts();
  Push({.shows = shows, .waits = true}, board);
  if (const auto* over = Find<GameOver>(events)) return Finish(over->side);
  PushTurn({.shows = Seconds(0.5), .waits = true});
}

void LudoTable::PushTurn(Pace pace) {
  // Apply has already settled whose turn it is, and clients learn it here.
  board.nextPlayerId = PlayerAt(game_.table.turn);
  ++board.turnTimeCounter;
  board.dice->isWaitingForRoll = true;
  Push(pace, board);
}

void LudoTable::Finish(int side) {
  if (IsFriendly()) {
    board.winnerTeamType = TeamTypeOf(side);
  } else {
    board.winnerPlayerId = PlayerAt(side);
  }
  End({.after = apart}, board, [this](const models::RoomPlayerPrediction& guess) {
    return IsFriendly() ? guess.prediction == board.winnerTeamType
                        : guess.predictWinnerPlayerId == board.winnerPlayerId;
  });
}

std::optional<int> LudoTable::PrizeFor(const models::RoomPlayerPrediction& guess) const {
  // The guess has to fit the kind of game: with partners it names no single winner, without
  // partners it must name one. After that, one piece of any player that has gone `ludoSteps` steps
  // is enough to close the guesses.
  if (meta.predictAmount <= 0 || IsFriendly() != guess.predictWinnerPlayerId.empty()) return std::nullopt;
  for (int seat = 0; seat < SeatCount(); ++seat) {
    for (int nut = 0; nut < game_.NutCount(); ++nut) {
      if (game_.CountSteps(seat, game_.table.places[seat][nut]) >= rules::guesses::ludoSteps) return std::nullopt;
    }
  }
  return meta.predictAmount;
}

}  // namespace veloria::server
