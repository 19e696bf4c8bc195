/*
 * Shows an online Ludo game and passes the player's choices to it. Join ties each new room to this
 * table; the room then calls Begin, Show, ChangeTurn and the other reports, most of which start a
 * routine kept in showing_. Once a report has been shown, Offer asks the rules what the player may
 * do and opens the die or the pieces. Roll and the tapped pieces go back through game_, which is
 * valid only until Clear.
 */
#include "games/ludo/table/OnlineClassicLudoHelper.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Toggle.h"
#include "games/ludo/table/ClassicLudoManager.h"
#include "games/ludo/table/DiceBoardHelper.h"
#include "games/ludo/table/LudoCameraManager.h"
#include "games/ludo/table/LudoDeeds.h"
#include "games/online/entry/Online.h"
#include "games/table/Player.h"
#include "games/table/online/OnlineGames.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::ludo;

VELORIA_COMPONENT(OnlineClassicLudoHelper)

namespace {

VELORIA_AT_START {
  OnlineGames::Register([](Online& online) { OnlineClassicLudoHelper::Join(online.core, online.room, online.games); });
}

}  // namespace

void OnlineClassicLudoHelper::Describe(Type& type) { VELORIA_OPERATIONS(OnlineClassicLudoHelper, OnClickAutoDice); }

ClassicLudoManager& OnlineClassicLudoHelper::Table() const { return GetObject().Get<ClassicLudoManager>(); }

void OnlineClassicLudoHelper::Join(OnlineCoreManager& core, OnlineRoomManager& room, const OnlineGameManager& games) {
  // Gives the server's start delay the same length that Open waits, so that the first turn does
  // not arrive while the pieces are still being set up.
  core.ludoStartDelay = [] { return TableOf(MapType::Mench).Get<ClassicLudoManager>().LudoGameInitDuration(); };
  room.tables["ClassicLudoRoom"] = [&core, &games](OnlineRoomManager& room) {
    auto& helper = TableFor<OnlineClassicLudoHelper>(MapType::Mench, core, room, games);
    auto game = std::make_unique<OnlineLudo>(room, helper);
    // The room owns the game, and the helper keeps a plain pointer to it. Clear must therefore
    // reset the pointer before the game is gone.
    helper.game_ = game.get();
    return game;
  };
}

void OnlineClassicLudoHelper::Awake() {
  for (ClassicLudoUIHelper* board : GetObject().AllBelow<ClassicLudoUIHelper>()) {
    board->OnRoll.Add(*this, [this] { Roll(); });
    board->OnNut.Add(*this, [this](int nut) {
      // If the game refuses the move, the pieces stay open for another tap. Once it is accepted
      // they are closed, so that no second piece can be chosen.
      if (!game_ || !game_->Play(MoveNut{nut})) return;
      AudioManager::instance->PlayLudoAudio("NutClick");
      Table().ActiveHelper().DisableLocalPlayerNutInteract();
    });
  }
}

// --- The table ---

void OnlineClassicLudoHelper::Begin(const LudoScreen::Start& start, Turn turn) {
  // A new game begins with automatic rolling on. Someone who joins a game that is going on keeps
  // the stored setting.
  if (!start.isGoingOn) Preferences::SetInt("online_auto_dice", 1);
  SetTable(start.players);
  ClassicLudoManager& table = Table();
  for (const int seat : table.Seats()) table.Seat(seat).basePlayer->turnCounter->SetActive(true);
  ShowNewcomers(start.players);
  // Shows the known counts again now that the players are seated. This cannot warn anew, since the
  // old and the new count are the same here.
  SetNotPlayCounterRemaining(idleTurns_);
  if (const auto& map = games_->Info()) {
    table.SetActiveClassicLudoHelper(map->id, game_->GetGame().settings.isFriendly);
  }
  table.AutoDice().SetSilently(OnlineAutoDice());
  // No seat holds the die yet, so the first ChangeTurn hands it over.
  turn_ = -1;
  showing_ = StartRoutine(Open(start.isGoingOn, std::move(turn)));
}

void OnlineClassicLudoHelper::ShowNewcomers(const std::vector<models::RoomOnlinePlayer>& players) {
  Table().ShowNewcomers(players);
  for (std::size_t seat = 0; seat < players.size(); ++seat) {
    Table().Seat(static_cast<int>(seat)).basePlayer->diceId = players[seat].diceId;
  }
}

Routine OnlineClassicLudoHelper::Open(bool isGoingOn, Turn turn) {
  ClassicLudoUIHelper& board = Table().ActiveHelper();
  board.FillNuts(game_->GetGame());
  LudoCameraManager& camera = *board.cameraManager;
  if (isGoingOn) {
    camera.JoinGame();
    co_return;
  }
  camera.BeginGame();
  // Waits until all pieces are set up; the server waits equally long before the first turn.
  co_await Seconds(Table().LudoGameInitDuration());
}

void OnlineClassicLudoHelper::Clear() {
  // From here on taps and the switch do nothing. The routine is stopped as well, because Offer
  // uses game_ without checking it.
  game_ = nullptr;
  showing_.Stop();
  StopTime();
  ClassicLudoManager& table = Table();
  table.Clear();
  for (const int seat : table.Seats()) table.Seat(seat).basePlayer->turnCounter->SetActive(false);
}

void OnlineClassicLudoHelper::End(const TableResult& result, Turn turn) {
  showing_ = StartRoutine(EndGame(result, std::move(turn)));
}

// --- What happened ---

void OnlineClassicLudoHelper::Show(const Game& game, const Events& events, Turn turn) {
  // Counts at once rather than after the animation, which a later report or Clear may cut short.
  if (CountsDeeds()) CountLudo(events);
  showing_ = StartRoutine(ShowAll(game, events, std::move(turn)));
}

// Takes the game and the events as copies, because the routine runs on after the caller's
// references may have ended.
Routine OnlineClassicLudoHelper::ShowAll(Game game, Events events, Turn turn) {
  ClassicLudoUIHelper& board = Table().ActiveHelper();
  // Without events there is nothing to animate, so the board jumps straight to the given state.
  if (events.empty()) {
    board.FillNuts(game);
    const int seat = game.table.turn;
    // Whether the player has already rolled the die in this turn, and has still to move a piece.
    const bool hasRolled = game.table.dice > 0;
    // After a roll the seat already holds the die. Before one, -1 makes the next ChangeTurn hand
    // it over, even to the same seat.
    turn_ = hasRolled ? seat : -1;
    Table().ShowTurn(seat);
    board.SetActiveDiceData(seat, Table().Seat(seat).basePlayer->diceId);
    if (hasRolled) board.dice->InstantlyRotateDice(game.table.dice);
  } else {
    co_await board.Show(std::move(events));
  }
  // Restarts the player's countdown after a roll, since they have new time for the move.
  if (game.table.phase == Phase::Move) StartTime(game.table.turn);
  Offer();
}

void OnlineClassicLudoHelper::ChangeTurn(int seat, Turn turn) {
  showing_ = StartRoutine(PassDice(seat, std::move(turn)));
}

Routine OnlineClassicLudoHelper::PassDice(int seat, Turn turn) {
  ClassicLudoManager& table = Table();
  table.ShowTurn(seat);
  StartTime(seat);
  // Remembers the new seat and tells whether it had the die before. If turn_ is 2, a turn for seat
  // 2 is a repeat and skips the handover, while seat 3 gets the die passed to it.
  const bool isAgain = std::exchange(turn_, seat) == seat;
  if (seat == 0 && !game_->LegalMoves().empty()) {
    AudioManager::instance->YourTurn();
    table.AskForRoll(isAgain, OnlineAutoDice());
  }
  // The handover is finished before Offer, so the die can be touched or roll by itself only after
  // it has arrived.
  if (!isAgain) co_await table.ActiveHelper().PassDice(seat, table.Seat(seat).basePlayer->diceId);
  Offer();
}

void OnlineClassicLudoHelper::OfferAgain(Turn turn) {
  // Closes the earlier choice first, so that only the moves that are legal now can be tapped.
  Table().ActiveHelper().DisableLocalPlayerNutInteract();
  Offer();
}

void OnlineClassicLudoHelper::SetNotPlayCounterRemaining(const std::vector<int>& turns) {
  // Warns just once, when the player on seat 0 drops to the last turn they may miss: from 2 to 1
  // it warns, from 1 to 1 it does not. The first report has nothing to compare with and stays
  // silent.
  const bool isWarned = !idleTurns_.empty() && idleTurns_.front() > 1 && turns.front() == 1;
  if (isWarned && !room_->IsVisitor()) core_->screens.Warn(lastIdleTurn);
  idleTurns_ = turns;
  // Shows beside each player how many more turns they may miss. Nothing is shown until all players sit at the table.
  if (Table().SeatCount() != static_cast<int>(turns.size())) return;
  for (std::size_t seat = 0; seat < turns.size(); ++seat) {
    Table().Seat(static_cast<int>(seat)).basePlayer->SetLights(turns[seat]);
  }
}

// --- The player's own moves ---

void OnlineClassicLudoHelper::Offer() {
  const std::vector<Move> moves = game_->LegalMoves();
  if (moves.empty()) return;
  // The first move tells the kind of all: either the die is to be rolled, or every entry moves a
  // piece. A mixed list would make std::get throw below.
  if (std::holds_alternative<rules::ludo::Roll>(moves.front())) {
    Table().ActiveHelper().dice->ToggleDiceTouch(true);
    if (OnlineAutoDice()) Roll();
    return;
  }
  std::vector<int> nuts;
  for (const Move& move : moves) nuts.push_back(std::get<MoveNut>(move).nut);
  Table().AskForMove(nuts, game_->GetGame().table.dice);
}

void OnlineClassicLudoHelper::Roll() {
  // Asks the server to roll the die. The server decides the number, so the 1 that is sent has no meaning.
  if (!game_ || !game_->Play(rules::ludo::Roll{1})) return;
  // Reached only if the request was accepted; otherwise the die stays open to touch.
  Table().ActiveHelper().dice->ToggleDiceTouch(false);
}

bool OnlineClassicLudoHelper::OnlineAutoDice() { return Preferences::GetInt("online_auto_dice") == 1; }

void OnlineClassicLudoHelper::OnClickAutoDice(bool isOn) {
  if (!game_) return;
  AudioManager::instance->PlayLudoAudio("AutoDice");
  Preferences::SetInt("online_auto_dice", isOn ? 1 : 0);
  // Covers a die that is already waiting. In other cases the stored setting takes effect at the
  // next Offer.
  if (isOn) Roll();
}

// --- Time ---

void OnlineClassicLudoHelper::StartTime(int seat) {
  // Whole seconds are halved, so a turn time of 15 gives a reserve of 7.
  const int seconds = core_->settings.ludoTurnTime;
  OnlineTableHelper::StartTime(seat, {seconds, seconds / 2});
}

}  // namespace veloria
