#pragma once

#include <deque>
#include <set>

#include "base/Words.h"
#include "maps/OnlineGameModeInfo.h"
#include "matches/MatchSeats.h"
#include "online/room/OnlineRoomManager.h"

namespace veloria::matches {

class MatchGame;
class VelorServer;

// A room of the match server. That server only passes on what is said there: every client plays the game for itself.
//
// The law of these tables: everything that happens in a room comes to all its clients in the same order. That includes
// what players say and that a player leaves, loses their link or is back; the sender of a word gets it, too, when the
// server confirms it. The game follows from that order and from nothing else, so all clients have the same game at
// every moment. Timers and animations only decide what this client says. Words that a client may not say are ignored by
// all alike.
//
// Everything else is as in other rooms: this class writes the records of a RoomMoment, from which waiting room, seats
// and marks are shown.
//
// How a game joins:
//   1. Derive it from MatchedGame (MatchedGame.h): how it is dealt, which words make it, which move the computer has.
//   2. In the table's helper, which shows this game like that of the game server (as hokm/OnlineGameHelper does):
//      MatchGames::Register([](Online& online, MatchRoom& room) {
//        Join<Helper, TheGame>(online, room, "SevenDevilsRoom", models::MapType::SevenDevils);
//      });
class MatchRoom final : RoomCalls, public OnlineRoomManager {
 public:
  // Both arguments of the constructor have to outlive the room.
  MatchRoom(OnlineCoreManager& core, VelorServer& server);
  ~MatchRoom() override;

  // Called when the player must pay the entry fee: when the game begins, or with the first score.
  std::function<void(const RoomView& room)> takeFee;

  // Called when the player has come into the server's current room, where this map is played in rooms of that class.
  void Enter(const OnlineGameModeInfo& map, const std::string& roomType);
  // Called once a frame.
  void Step(float seconds);

  static inline const Words broken{.fa = "ارتباط با مشکل مواجه شد!", .en = "Connection encountered a problem "};
  // Whether two people may play as partners against computer players, as in the builds for some app stores.
  static bool IsForPairs();

  // --- For the game ---
  // The number of seats in the room. Seats have the same numbers for all players.
  int SeatCount() const { return static_cast<int>(seats_.People().size()); }
  int OwnSeat() const;
  // Whether the computer plays for this seat, because no person sits there. Every client sends a move for the seat, and
  // the first move that arrives counts.
  bool IsComputer(int seat) const { return seats_.At(seat).IsComputer(); }
  const OnlineSettings& Settings() const { return core_.settings; }
  // The game's settings, which were fixed when the room was created.
  const Json& Conditions() const;
  bool IsLinked() const;
  // Sends a message of the game to all clients. `onEnd` is called when the message has come back and taken effect, or
  // when it is certain that it never will.
  void Say(const std::string& key, const Json& value, std::function<void()> onEnd);
  // Forgets the votes against a player who keeps the others waiting, because votes count only for one turn.
  void ForgetVotes() { voters_.clear(); }
  // Ends the game for all players in the room.
  void Finish();
  // Reports a won duel to the services, which count it for the player's clan.
  void CountForClan();
  // Whether the player has won because the only other player has left.
  bool IsLeftAlone() const { return isLeftAlone_; }
  MatchGame* game = nullptr;  // set by the constructor of the game

  // How many seconds late a player may be before others can vote against them. Their own client moves for them as soon
  // as their time is over, so they are only late if that move doesn't come.
  float PatienceWithLate() const override { return 10; }

  // --- What the connection tells ---
  void OnLowConnection(bool isLow);
  // Called when the player's connection was lost for too long, or the server has ended.
  void OnDisconnected();

  // --- The same as in any room ---
  bool Handles(const std::string&) const override { return false; }
  bool NeedsRoomService() const override { return !IsInRoom(); }
  void Dispose(bool becomeInactive) override;
  void KickPlayerOut(Leaving leaving) override;

 private:
  const char* Name() const override { return "MatchRoom"; }

  // --- What the player says beside the game ---
  bool SendEmojiReaction(int emoji) override;
  bool SendTextReaction(int text) override;
  // Votes for removing this player from the room.
  bool NotifyLowConnectionReport(const std::string& playerId) override;
  bool SayAside(const char* key, int seat, Json::Record more = {});

  // --- What happens ---
  // Runs an event of the game, but only if the game has begun.
  void Happen(std::function<void()> event);
  void Hear(const Json& message, const std::string& token);
  void OnVote(int seat, const std::string& token);
  void OnAway(const std::string& token, bool isAway);
  void OnGone(const std::string& token);
  void OnRoomData(const std::string& key);

  // --- Before the game ---
  void OnMembers();
  // Gives seats to the people in the room, and to the computer players that have joined.
  void SitDown();
  void FillSeats(float seconds);
  // Delays the next computer player, because more people may be about to join. The delay is longer if the people in the
  // room have invited friends.
  void WaitForPeople();
  void OnCalled();
  // Whether the first two players in the room are partners.
  static bool AreTeamed(const GameRoom& room);
  // Begins the game. From now on nobody can join, and all players take their final seats.
  void Start();

  // Brings the screens up to date with the present state of the room.
  void Tell();
  RoomMoment Moment() const;
  void Pay();
  // Asks the services whether a duel for the clan brings cups today.
  void AskForCups();
  void WatchPing(float seconds);

  VelorServer& server_;
  OnlineGameModeInfo map_;
  std::string roomType_;
  std::string password_;  // the room's password, which is sent to invited friends
  MatchSeats seats_;
  std::size_t computers_ = 0;  // how many computer players have joined
  models::RoomState state_ = models::RoomState::None;
  float wait_ = 0;  // the seconds until the next computer player joins, or the game begins
  bool isClosing_ = false;
  bool isLeftAlone_ = false;
  bool owesFee_ = false;
  float slowFor_ = 0;             // for how many seconds the connection has been slow
  std::set<std::string> voters_;  // the players who have voted against the player on turn
  std::deque<std::function<void()>> early_;
  // An object that exists as long as the player is in this room. Late answers of the back end check it to see whether
  // the player is still there.
  std::shared_ptr<char> stay_;
};

}  // namespace veloria::matches
