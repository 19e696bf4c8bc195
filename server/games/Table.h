#pragma once

#include <functional>

#include "server/games/Answers.h"
#include "server/games/Call.h"
#include "server/games/Latecomers.h"
#include "server/games/Removals.h"
#include "server/games/ResidentGreetings.h"
#include "server/games/Spectators.h"
#include "server/games/Strength.h"
#include "server/games/waiting/WaitingRoom.h"

namespace veloria::server {

// Finds the first event of a certain type in a list of game events; null when there is none.
template <typename Kind, typename Event>
const Kind* Find(const std::vector<Event>& events) {
  for (const Event& event : events) {
    if (const auto* found = std::get_if<Kind>(&event)) return found;
  }
  return nullptr;
}

// The base class of all tables at which a game is played on the server. It lets people wait for each other and begins
// the game, lets the computer play for those who drop out, and lets others watch. The derived classes add the rules of
// a game.
class Table : public Rules {
 public:
  using Rules::Rules;

  void Read(const Properties& brought) override;
  void OnCreated() override;
  bool CheckEntry(const std::string& player) override;
  bool KeepsPlaceFor(const std::string& player) const override {
    return meta.roomState == models::RoomState::Waiting && !IsRemoved(player) && waitingRoom_.BelongsHere(player) &&
           MaySit(player);
  }
  std::size_t Places() const override {
    const bool takesStrangers = meta.roomState == models::RoomState::Waiting && !waitingRoom_.IsForGuests();
    return takesStrangers ? waitingRoom_.GetSeats().Free() : 0;
  }
  bool IsFullFor(const std::string& player) const override { return Places() == 0 || !MaySit(player); }
  bool HasBegun() const override { return meta.roomState != models::RoomState::Waiting; }
  bool HasSeatsForFriends() const override {
    const bool isPlayed =
        meta.roomState == models::RoomState::Preparing || meta.roomState == models::RoomState::Started;
    // In games for two the server chooses the opponents.
    return isPlayed && SeatCount() > 2 && IsFirstRound() && latecomers_.HaveSeats();
  }
  bool TakesSpectators() const override { return meta.roomState == models::RoomState::Started && meta.haveVisitor; }
  bool IsPlaying(const std::string& player) const override { return SeatOf(player) >= 0; }
  // A table at which everybody has stopped waiting can't be entered any more.
  bool NeedsPlayers() const override { return meta.roomState == models::RoomState::Waiting; }
  void OnJoined(const std::string& player) override;
  void OnInvited(const std::string& host, const std::string& friendId, bool isOpen) override;
  void OnLinkFollowed(const std::string& host, const std::string& player, bool isNew) override;
  bool InviteResident(const std::string& host, const models::RoomOnlinePlayer& resident, bool isFree) override;
  bool HasCompany(const std::string& resident) const override;
  void OnInactive(const std::string& player) override;
  void OnReturned(const std::string& player) override;
  // Whether a player's seat is kept while they are away. After the end of a game it is, since they may still come back
  // for the result.
  bool HoldsSeat(const std::string& player) const override {
    return meta.roomState == models::RoomState::Ended && SeatOf(player) >= 0;
  }
  // How long absent players keep their seat at least. Otherwise the leader of the room could remove opponents as soon
  // as they lose the connection.
  std::chrono::seconds LeastAbsence() const override { return std::chrono::seconds(60); }
  void OnLeft(const std::string& player) override;
  void OnRpc(const std::string& player, const std::string& function, const net::Value::List& arguments) override;
  // Each seat has its own view. Whoever has given up their seat only watches: they could tell their partner its cards.
  int ViewOf(const std::string& player) const override;
  // Whether the server passes on a message from one player to another. It does so only with complaints that somebody
  // plays too slowly, and only while that is true: a game that gets many of them leaves the table.
  bool PassesOn(const std::string& player, const std::string& receiver, std::string_view data) const override;
  std::map<std::string, VoiceRights> Voices() const override;
  void SeatResidents(std::vector<models::RoomOnlinePlayer> people,
                     const std::shared_ptr<const talk::Phrases>& phrases) override;
  int Residents() const override;
  // Whether somebody outside the room still waits for the result of the game: spectators who have guessed the winner,
  // or clans.
  bool OwesResult() const override;
  void OnTick() override;
  void Keep(Keeper& keeper) override;
  void OnResumed() override;

 protected:
  // --- The game ---
  // Corrects the settings that the room's creator has chosen, where the game doesn't allow them. Returns the data of
  // the game that the room has from the beginning.
  virtual Properties Create() = 0;
  // Called when all seats of the table are taken. Adds what clients need before the game starts to `meta`, the record
  // that describes the room.
  virtual void OnPreparing() {}
  // Begins the game. Sends its first state to the clients, together with `meta`, the record that describes the room.
  virtual void OnStarted() = 0;
  virtual bool IsOnTurn(int seat) const = 0;
  // How long the player at this seat may think about a move, after clients have shown all earlier moves.
  virtual Seconds TimeToThink(int seat) const { return turnTime_; }
  // How long a computer player thinks before a move.
  virtual Seconds ComputerThinks() const { return computerThinks_; }
  // Makes a move for a computer player, or for a player whose time is over, and sends it as one change. `author` is the
  // name that is sent with the played cards.
  virtual void MoveFor(int seat, const models::Text& author) = 0;
  // Makes a move that the player has chosen. A move that isn't allowed changes nothing.
  virtual void OnMove(int seat, const RoomCall& call) = 0;

  // The number of sides that can win the game: teams or, in a game without teams, players.
  virtual int SideCount() const { return 2; }
  // What a spectator wins if this guess of the winner is right; nothing while the table accepts no guesses.
  virtual std::optional<int> PrizeFor(const models::RoomPlayerPrediction& guess) const { return std::nullopt; }
  // Adds records that aren't the same for everybody to those that are about to be sent, if they have changed.
  virtual void AddOwnRecords(Properties& records) {}
  virtual std::uint8_t RoundNumber() const = 0;
  // Whether the game has only just begun, so that friends can still take computer players' seats.
  virtual bool IsFirstRound() const { return RoundNumber() <= 1; }
  // Writes a newcomer into the game's records in place of the computer player whose seat they have taken, and returns
  // these records.
  virtual Properties Reseat(const std::string& former, const std::string& newcomer) = 0;
  // The points of both teams or, in a game without teams, of the first two players.
  virtual std::array<int, 2> Points() const = 0;

  // --- Functions for the games ---
  template <models::Model... Records>
  void Push(Pace pace, const Records&... records) {
    Properties changes{models::Property(records)...};
    AddOwnRecords(changes);
    AddSeatsForFriends(changes);
    pushes_.Add(pace, std::move(changes));
  }
  void WhenShown(std::function<void()> action) { pushes_.WhenShown(std::move(action)); }
  void SendAway(const std::string& player, const Words& why) { removals_.SendAway(player, why); }
  // Ends the game: sends its final state, and gives prizes to the spectators whose guess of the winner `isRight`. After
  // a game without a winner `isRight` is null, and spectators get back what their guesses have cost. The state is sent
  // before players have seen the result, since their games pay the reward by it: a player who then closes their game
  // has won all the same.
  template <models::Model Round>
  void End(Pace pace, Round& round, const std::function<bool(const models::RoomPlayerPrediction& guess)>& isRight) {
    if (isRight) prizes_ = spectators_.Prizes(isRight);
    pace.isFinal = true;
    meta.roomState = models::RoomState::Ended;
    endedAt_ = resultSince_ = Clock::now();
    round.visitorsUniqueCounter = spectators_.CountAll();
    ShowResult();
    Push(pace, meta, round);
    Settle();
    greetings_.OnEnded();
  }
  int SeatCount() const { return static_cast<int>(meta.orderedRoomOnlinePlayers.size()); }
  const models::Text& PlayerAt(int seat) const { return meta.orderedRoomOnlinePlayers.at(seat).playerId; }
  // The number of a player's seat; -1 for somebody who doesn't play.
  int SeatOf(const std::string& player) const;
  // Whether the computer makes the moves for this seat: it belongs to a computer player, or its player is away.
  bool IsLeftToComputer(int seat) const;
  // The position of the player at this seat in the order in which the players came into the room.
  int JoinPlaceOf(int seat) const;

  // The view of spectators; a player's view is the number of their seat.
  static constexpr int watching = -2;

  // How strong the computer players are against the people at this table (`StrengthFor`).
  double Strength() const { return strength_; }

  models::RoomMetaData meta;
  int leastFee = 0;  // the lowest entry fee that the table's owner can choose
  int guessFee = 0;  // what a spectator pays to guess the winner, and at least gets back if they are right
  models::RoomPlayersData players;
  Random random = NewRandom();

 private:
  // Corrects the settings that the table's creator has chosen, such as the entry fee, where the server's rules for this
  // map don't allow them.
  void Correct(const MapTerms& terms);
  // Whether the player at this seat plays so slowly that the games of the others may complain. They do so when most of
  // the player's time is over; over a slow connection that may happen earlier.
  bool IsLate(int seat) const;
  // Whether this player may sit down here. At a clan's friendly duel only members of the clan may.
  bool MaySit(const std::string& player) const;
  // Whether the table's creator has sent this player away while the table waited for players.
  bool IsRemoved(const std::string& player) const;
  // Lets a player come back whom the table's creator had sent away, since the creator invites them again.
  void Pardon(const std::string& host, const std::string& friendId);
  // Gives a player who says who they are a seat, or lets them watch.
  void Introduce(const std::string& player, const RoomCall& call);
  // Begins the game for the table's creator, or tells them who is still awaited.
  void BeginFor(const std::string& creator);
  void RemoveWaiting(const std::string& creator, const std::string& player);
  void Predict(const std::string& player, const RoomCall& call);
  // Makes a player's move, if it is one that they could choose.
  void TryMove(int seat, const RoomCall& call);
  // Notes that a player who has come back sees the game again.
  void EndSyncing(const std::string& player);
  void Prepare();
  // Lets friends who have come late take computer players' seats, or tells them that they can only watch.
  void SeatLatecomers();
  // Tells the players' games whether friends can still take a seat, if that has changed.
  void AddSeatsForFriends(Properties& changes);
  // Lists the people who play with a friend here, and may talk to them.
  std::string WhoIsWithFriends() const;
  // Makes friends of those who have come by a link, and lets them talk to each other.
  void WelcomeGuests();
  double MeasureStrength() const;
  void TakeSeats();
  void Play();
  // How long the computer waits before it makes a move for the player at this seat.
  Seconds ComputerWaits(int seat) const;
  // Pays everybody outside the game for its result. Whatever was paid already is not paid again.
  void Settle();
  // Lets everybody see the result, and remembers who has played together, so that they can play on together.
  void ShowResult();
  // The friends of these players who have watched the game to its end, and could take the free seats of the next one.
  std::vector<std::string> FindFriendsWatching(const std::vector<Companions::Player>& people) const;
  // Whether two players play as partners against the two others.
  bool HavePartners() const { return SeatCount() == 4 && SideCount() == 2; }
  // Finds a resident who is the partner of a player for the second time in a row. Empty when there is none.
  std::string FindOldPartner() const;
  // Tells the clans of the two players at this table that a duel between them begins. Returns false until the clans
  // have answered.
  bool BeginClanDuel();
  void EndClanDuel();
  Duellists ClanDuellists() const;
  // Whether this player was away when the game ended and still is, so that they must still be told what the computer
  // has won for them.
  bool HasMissedEnd(const std::string& player) const;
  // Finds a player in the list of people at the table if they have a seat and haven't given it up; null before the
  // seats are taken.
  models::RoomOnlinePlayer* FindSeated(const std::string& player);
  void SetState(models::RoomOnlinePlayer& player, models::OnlinePlayerType type, models::OnlinePlayerState state);

  Pushes pushes_{room_};
  WaitingRoom waitingRoom_{WaitingTable{room_, services_, pushes_, meta, players, random}};
  Spectators spectators_{services_, pushes_, meta, players};
  ResidentGreetings greetings_{room_, players, random};
  Removals removals_{room_};
  Latecomers latecomers_{services_, meta, players};
  bool hadSeatsForFriends_ = false;
  Answers answers_;
  std::future<std::array<bool, 2>> claims_;  // who plays for their clan, while the table waits for that
  int residents_ = 0;
  Seconds turnTime_{0};
  Seconds computerThinks_{0.9};
  Clock::time_point endedAt_;
  Clock::time_point resultSince_;  // when a player who was away at the end of the game last came back to see its result
  std::map<std::string, double> strengths_;  // how strong the opponents of each of those who wait here should be
  Stakes stakes_;
  double strength_ = 1;
  std::optional<std::map<std::string, int>> prizes_;  // for right guesses, once the game has a winner
  bool isClanDuel_ = false;                           // whether the game is a duel that counts for at least one clan
  std::map<std::string, Clock::time_point> syncing_;
  std::map<std::string, Clock::time_point> lost_;  // players with a seat whose connection is lost, and since when
};

}  // namespace veloria::server
