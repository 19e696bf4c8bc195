#pragma once

#include <optional>

#include "engine/World.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/OfflineStart.h"
#include "games/table/OfflineTable.h"
#include "player/PresentGame.h"

namespace veloria {

// Makes a player's move in a game. In some games chance plays a part in the moves, so this function also passes random
// numbers to them.
template <typename Game, typename Move>
auto ApplyMove(Game& game, int seat, const Move& move) {
  if constexpr (requires { game.Apply(seat, move); }) {
    return game.Apply(seat, move);
  } else {
    return game.Apply(seat, move, World::Get().random);
  }
}

// The common base class for the tables of all offline games. It lets the players move one after the other, saves the
// game after each move, and shows what has happened. All of this is a single routine, so that stopping this routine
// stops the whole game.
//
// `Game` is the class from src/games/rules that knows the rules of the game. Each derived class adds how cards are
// dealt, how the game is saved, what counts for challenges, and how the table looks.
template <typename Game, typename Move, typename Shown>
class GameTable : public OfflineTable {
 public:
  const Game& GetGame() const { return game_; }

  // Called when the table becomes visible. If an advert has hidden it during a game, the game was stopped and is
  // continued now.
  void OnEnable() override {
    if (!isUnderWay_ || PresentGame::IsOnline()) return;
    const auto room = OfflineRoomManager::GetRoomMetaData();
    if (room && game_.table.phase != Phase::Over) return ComeBack(*room);
    Play(PlayOn());
  }

  // Whether it is the player's turn and they haven't chosen a move yet.
  bool IsMyTurn() const { return playing_.IsRunning() && !chosen_ && WantsMove() && game_.table.turn == 0; }
  bool Choose(const Move& move) {
    if (!IsMyTurn() || !game_.IsLegal(0, move)) return false;
    chosen_ = move;
    return true;
  }

 protected:
  using Events = decltype(ApplyMove(std::declval<Game&>(), 0, std::declval<const Move&>()));
  using Event = typename Events::value_type;
  using Phase = decltype(std::declval<Game>().table.phase);

  // --- What a game adds ---
  // Deals the cards for a new hand or round. Games without hands or rounds don't need this function.
  virtual Routine Deal() { co_return; }
  // Waits for a moment, as if the computer player were thinking.
  virtual Routine Think(int seat) { co_await Seconds(Chance().Range(0.5f, 1.0f)); }
  // Shows the player which moves are allowed, until they have chosen one.
  virtual Routine LetPlayerChoose() { co_await UntilChosen(); }
  // Called just before a move of the player or of the computer is made, which may still be changed.
  virtual void Prepare(int seat, Move& move) {}
  // Counts what a move has brought: a finished hand, or the prize at the end of the game. This happens before the move
  // is shown, so that ending the program during the animation changes nothing.
  virtual void Count(const Events& events) = 0;
  // Counts the player's moves for challenges and achievements. Not called for moves that are only repeated to restore a
  // saved game.
  virtual void CountDeeds(const Events& events) {}
  // Writes the running game into the record that is saved on the device.
  virtual models::OfflineRoomRoundData Record() const = 0;
  // Called when an advert or something else has hidden the table and the game has to be continued.
  virtual void ComeBack(const models::OfflineRoomMetaData& meta) { ResumeGame(meta, Record()); }
  virtual Routine Show(Events events) = 0;

  // --- The game's course ---

  Shown& Table() const { return GetObject().template Get<Shown>(); }
  static Random& Chance() { return World::Get().random; }
  bool WantsMove() const { return game_.table.phase != Phase::Over && !WantsDeal(); }
  bool WantsDeal() const {
    if constexpr (requires { Phase::Deal; }) return game_.table.phase == Phase::Deal;
    return false;
  }

  // Plays the game from its present state to its end.
  Routine PlayOn() {
    while (game_.table.phase != Phase::Over) {
      const bool isWell = co_await (WantsDeal() ? Deal() : MoveSeat(game_.table.turn));
      // If an error has stopped the game, the routine ends here. The error is already in the log, and trying again
      // would only bring the same one.
      if (!isWell) co_return;
    }
    co_await OfflineStart::instance->ShowResult();
  }

  // Repeats a move of a saved game without animations. If the rules no longer allow the move, it is left out.
  Routine Repeat(int seat, Move move) {
    if (game_.IsLegal(seat, move)) co_await SaveAndShow(ApplyMove(game_, seat, move));
  }

  void Save() const {
    OfflineRoomManager::Keep(game_.table.phase == Phase::Over ? std::nullopt : std::optional(Record()));
  }
  // Saves the new state of the game, then shows the events that have led to it.
  Routine SaveAndShow(Events events) {
    Count(events);
    if (!View().isSyncing) {
      CountDeeds(events);
      Save();
    }
    co_await Show(std::move(events));
  }

  auto UntilChosen() {
    return Until([this] { return chosen_.has_value(); });
  }

  // Stops the routine that is playing the game now, and runs this one instead.
  void Play(Routine course) {
    Stop();
    isUnderWay_ = true;
    playing_ = StartRoutine(std::move(course));
  }
  void Stop() {
    playing_.Stop();
    isUnderWay_ = false;
    chosen_.reset();
  }

  Game game_;

 private:
  Routine MoveSeat(int seat) {
    View().ShowTurn(seat);
    Move move;
    if (seat != 0) {
      co_await Think(seat);
      move = AiMove(game_, seat, Chance());
    } else {
      // The player may choose a card before it is their turn, while other cards are still moving. In this case they
      // aren't asked to choose one.
      if (!chosen_) co_await LetPlayerChoose();
      move = *std::exchange(chosen_, {});
    }
    Prepare(seat, move);
    co_await SaveAndShow(ApplyMove(game_, seat, move));
  }

  std::optional<Move> chosen_;  // the move that the player at this device has chosen for their turn
  RoutineHandle playing_;
  bool isUnderWay_ = false;  // whether a game is being played at this table, even if the table is hidden at the moment
};

}  // namespace veloria
