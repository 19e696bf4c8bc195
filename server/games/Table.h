#pragma once

#include "server/games/Call.h"
#include "server/games/Exits.h"
#include "server/games/Spectators.h"
#include "server/games/WaitingRoom.h"

namespace veloria::server {

// The first event of one type in a list of a game's events; null when there is none.
template <typename Kind, typename Event>
const Kind* Find(const std::vector<Event>& events) {
  for (const Event& event : events) {
    if (const auto* found = std::get_if<Kind>(&event)) return found;
  }
  return nullptr;
}

// The life of a room in which a game is played. People wait for each other, then the game begins; they drop out and
// come back, while the computer plays for them; others watch. The derived classes know which game is played: they keep
// the game, take the players' moves, and write down what follows.
class Table : public Rules {
 public:
  using Rules::Rules;

  void Read(const Properties& brought) override;
  void OnCreated() override;
  bool Invites(const std::string& player) override;
  bool KeepsPlaceFor(const std::string& player) const override {
    return meta.roomState == models::RoomState::Waiting && waitingRoom_.IsAwaited(player) && !IsRemoved(player) &&
           waitingRoom_.HasPlaceFor(player);
  }
  bool HasPlace() const override { return meta.roomState == models::RoomState::Waiting && waitingRoom_.HasPlace(); }
  bool IsFull() const override { return !HasPlace(); }
  bool TakesSpectators() const override { return meta.roomState == models::RoomState::Started && meta.haveVisitor; }
  void OnJoined(const std::string& player) override;
  void OnInvited(const std::string& host, const std::string& friendId, bool isAwaited) override;
  bool CallOver(const std::string& host, const models::RoomOnlinePlayer& resident) override;
  bool HasCalled(const std::string& resident) const override;
  void OnInactive(const std::string& player) override;
  void OnReturned(const std::string& player) override;
  // Whether a player's seat is kept while they are away. Players who are away when the game ends may still come for its
  // result.
  bool HoldsSeat(const std::string& player) const override {
    return meta.roomState == models::RoomState::Ended && SeatOf(player) >= 0;
  }
  // How long an absent player keeps their seat at least. Without this limit the room's master could get rid of rivals
  // as soon as their connection is lost.
  std::chrono::seconds LeastAbsence() const override { return std::chrono::seconds(60); }
  void OnLeft(const std::string& player) override;
  void OnRpc(const std::string& player, const std::string& function, const net::Value::List& arguments) override;
  // Whether a player's message may go to another one. Only complaints that somebody plays too slowly are passed on, and
  // only while that is true: a game that gets them often enough leaves the table.
  bool PassesOn(const std::string& player, const std::string& receiver, std::string_view data) const override;
  std::map<std::string, VoiceRights> Voices() const override;
  void Settle(std::vector<models::RoomOnlinePlayer> people,
              const std::shared_ptr<const residents::Phrases>& phrases) override;
  int Residents() const override;
  // Whether somebody outside the room still waits for the result of the game: spectators who have guessed the winner,
  // or clans.
  bool OwesResult() const override;
  void OnTick() override;

 protected:
  // --- The game ---
  // Changes the settings that the room's creator has asked for to what the game allows. Returns the game's own records,
  // which every room has from the beginning.
  virtual Properties Create() = 0;
  // Called when all seats of the table are taken: adds to `meta` what clients need before the game starts.
  virtual void OnPreparing() {}
  // Begins the game, and sends `meta` with its first state.
  virtual void OnStarted() = 0;
  virtual bool IsOnTurn(int seat) const = 0;
  // How long the player at this seat may think, once clients have shown all moves before.
  virtual Seconds TimeToThink(int seat) const { return turnTime_; }
  // How long a computer player thinks before a move.
  virtual Seconds ComputerThinks() const { return computerThinks_; }
  // Makes the move of a computer player, or of a player who is too late, and sends it as one change. `author` is the
  // name with which its cards are marked.
  virtual void MoveFor(int seat, const models::Text& author) = 0;
  // Makes a move that the player has chosen. A move that isn't allowed changes nothing.
  virtual void OnMove(int seat, const RoomCall& call) = 0;

  // How many teams, or players without a team, can win the game.
  virtual int SideCount() const { return 2; }
  // The prize that a spectator would get for this guess, if it is right; nothing while the game takes no guesses.
  virtual std::optional<int> PrizeFor(const models::RoomPlayerPrediction& guess) const { return std::nullopt; }
  virtual std::uint8_t RoundNumber() const = 0;
  // The points of the first two teams or players.
  virtual std::array<int, 2> Points() const = 0;

  // --- Functions for the games ---
  template <models::Model... Records>
  void Push(Pace pace, const Records&... records) {
    pushes_.Add(pace, records...);
  }
  void WhenShown(std::function<void()> action) { pushes_.Then(std::move(action)); }
  void SendAway(const std::string& player, const Words& why) { exits_.SendAway(player, why); }
  // Sends the last push of a game, with its final state. Players are paid by it, so it comes before they have seen the
  // result: a player who then closes their game has won all the same. Spectators whose guess `isRight` get their
  // prizes.
  template <models::Model Round>
  void End(Pace pace, Round& round, const std::function<bool(const models::RoomPlayerPrediction& guess)>& isRight) {
    meta.roomState = models::RoomState::Ended;
    endedAt_ = resultSince_ = Clock::now();
    round.visitorsUniqueCounter = spectators_.CountAll();
    Push(pace, meta, round);
    if (!spectators_.predictions.roomPlayerPredictions.empty()) {
      house_.settleGuesses(room_.Id(), spectators_.Prizes(isRight));
    }
    EndClanDuel();
    ShowResult();
  }
  int SeatCount() const { return static_cast<int>(meta.orderedRoomOnlinePlayers.size()); }
  const models::Text& PlayerAt(int seat) const { return meta.orderedRoomOnlinePlayers.at(seat).playerId; }
  // The number of a player's seat; -1 for somebody who doesn't play.
  int SeatOf(const std::string& player) const;
  // Whether the computer makes the moves for this seat: it belongs to a computer player, or its player is away.
  bool IsLeftToComputer(int seat) const;
  // The number of a seat's player in the order in which all players came into the room.
  int JoinPlaceOf(int seat) const;

  models::RoomMetaData meta;
  int leastFee = 0;  // the lowest entry fee that the table's owner can choose
  int guessFee = 0;  // what a spectator pays to guess the winner, and at least gets back if they are right
  models::RoomPlayersData players;
  Random random = NewRandom();

 private:
  // Changes the settings that the table's creator has chosen to what its map allows.
  void Keep(const Promise& promise);
  // Whether the player on this seat plays too slowly. The others are told so when most of the player's time is over;
  // over a slow connection that may happen earlier.
  bool IsLate(int seat) const;
  // Whether the table's creator has sent this player away while the table waited for players.
  bool IsRemoved(const std::string& player) const;
  // Lets a player come back whom the table's creator has sent away by mistake, and now invites again.
  void Pardon(const std::string& host, const std::string& friendId);
  void Introduce(const std::string& player, models::RoomOnlinePlayer profile);
  void RemoveWaiting(const std::string& creator, const std::string& player);
  void Predict(const std::string& player, const RoomCall& call);
  void Prepare();
  void TakeSeats();
  void Play();
  // How long the computer waits before it makes a move for the player at this seat.
  Seconds ComputerWaits(int seat) const;
  // Shows the result, and remembers which players have invited each other to this table, so that they can play on
  // together.
  void ShowResult();
  // Tells the clans of the two players that their duel begins or has ended.
  void BeginClanDuel();
  void EndClanDuel();
  Duellists ClanDuellists() const;
  // Whether this player was away when the game ended, and still is: they have yet to be told what the computer has won
  // for them.
  bool HasMissedEnd(const std::string& player) const;
  // Finds the list entry of a player who has a seat and hasn't given it up; null before the seats are taken.
  models::RoomOnlinePlayer* FindSeated(const std::string& player);
  void SetState(models::RoomOnlinePlayer& player, models::OnlinePlayerType type, models::OnlinePlayerState state);

  Pushes pushes_{room_};
  WaitingRoom waitingRoom_{house_, pushes_, meta, players, random};
  Spectators spectators_{house_, pushes_, meta, players};
  Exits exits_{room_};
  int residents_ = 0;
  Seconds turnTime_{0};
  Seconds computerThinks_{0.9};
  Clock::time_point endedAt_;
  Clock::time_point resultSince_;  // when a player who had missed the end of the game last came back for its result
  bool isClanDuel_ = false;        // whether the game is a duel that counts for at least one clan
  std::map<std::string, Clock::time_point> syncing_;
  std::map<std::string, Clock::time_point> lost_;  // players with a seat whose connection is lost, and since when
};

}  // namespace veloria::server
