#pragma once

#include <optional>

#include "engine/World.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/OfflineStart.h"
#include "games/table/OfflineTable.h"
#include "player/PresentGame.h"

namespace veloria {

// Applies a move to a game. The rules of some games also need random numbers for it, which are given to them here.
template <typename Game, typename Move>
auto ApplyMove(Game& game, int seat, const Move& move) {
  if constexpr (requires { game.Apply(seat, move); }) {
    return game.Apply(seat, move);
  } else {
    return game.Apply(seat, move, World::Get().random);
  }
}

// Runs one offline game, whatever its rules: makes its moves one after the other, saves every new state and shows the
// events that led to it. All of this is one routine, so that stopping this routine stops the whole game.
//
// `Game` is a game of src/rules: a value with `table.phase`, `table.turn`, IsLegal and Apply, and a computer player's
// AiMove beside it. The class of each table adds how a hand begins, what counts for challenges, how the game is saved,
// and its view.
template <typename Game, typename Move, typename Shown>
class GameTable : public OfflineTable {
 public:
  const Game& GetGame() const { return game_; }

  // Continues the game when the table is shown again: an advert may have hidden the table, which stops the game.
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
  // Begins a new hand or round when the game needs one; games without hands or rounds don't override this.
  virtual Routine Deal() { co_return; }
  // Waits for a moment, as if the computer player were thinking.
  virtual Routine Think(int seat) { co_await Seconds(Chance().Range(0.5f, 1.0f)); }
  // Shows the player which moves are allowed, until they have chosen one.
  virtual Routine LetPlayerChoose() { co_await UntilChosen(); }
  // Called just before a move of the player or of the computer is made.
  virtual void Prepare(int seat, const Move& move) {}
  // Counts and pays what the events bring before they are shown, so that nobody loses or gains by ending the program
  // meanwhile.
  virtual void Count(const Events& events) = 0;
  // Tells challenges and achievements what the player has done. Moves that are only repeated from a saved game don't
  // count.
  virtual void CountDeeds(const Events& events) {}
  // Writes the running game into the record that is saved on the device.
  virtual models::OfflineRoomRoundData Record() const = 0;
  // Continues the game after something else, such as an advert, has covered the table.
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
      if (!isWell) co_return;  // the error has been logged; continuing the game would only fail again
    }
    co_await OfflineStart::instance->ShowResult();
  }

  // Repeats a move of a saved game without taking time for it. A move that isn't allowed any more is skipped.
  Routine Repeat(int seat, Move move) {
    if (game_.IsLegal(seat, move)) co_await Happen(ApplyMove(game_, seat, move));
  }

  void Save() const {
    OfflineRoomManager::Keep(game_.table.phase == Phase::Over ? std::nullopt : std::optional(Record()));
  }
  // Saves the new state of the game, then shows the events that have led to it.
  Routine Happen(Events events) {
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
      // The player may already have chosen a move while cards were still flying.
      if (!chosen_) co_await LetPlayerChoose();
      move = *std::exchange(chosen_, {});
    }
    Prepare(seat, move);
    co_await Happen(ApplyMove(game_, seat, move));
  }

  std::optional<Move> chosen_;  // the move that the player has chosen for their turn
  RoutineHandle playing_;
  bool isUnderWay_ = false;  // whether a game is being played, also while the table is hidden
};

}  // namespace veloria
