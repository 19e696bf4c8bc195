#pragma once

#include <deque>
#include <functional>
#include <set>

#include "base/Words.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "games/match/MatchSeats.h"
#include "games/online/room/OnlineRoomManager.h"

namespace veloria::matches {

class MatchGame;
class VelorServer;

// A room of the match server. This server only passes on messages between the players; the device of each player runs
// the whole game by itself.
//
// All devices receive the messages of a room in the same order, also those that say that a player has left, lost the
// connection or come back. Even a player's own move takes effect only when the server has confirmed it. The state of
// the game depends on nothing but these messages, so it is the same on all devices. Timers and animations only decide
// what this device sends. If a player sends a move that they aren't allowed to make, all devices ignore it.
//
// The class describes the state of the room in `RoomMoment` records. The screens show them in the same way as for rooms
// of other servers.
//
// To add a game to the match server:
//   1. Derive a class from MatchedGame (MatchedGame.h). It defines how cards are dealt, which messages make a move, and
//      how computer players choose their moves.
//   2. Register the class in the file that shows the game's online table (see hokm/table/OnlineGameHelper):
//      MatchGames::Register([](Online& online, MatchRoom& room) {
//        Join<Helper, TheGame>(online, room, "SevenDevilsRoom", models::MapType::SevenDevils);
//      });
class MatchRoom final : RoomCalls, public OnlineRoomManager {
 public:
  // The room uses the objects `core` and `server` until it is destroyed, so they must exist for as long as the room.
  MatchRoom(OnlineCoreManager& core, VelorServer& server);
  ~MatchRoom() override;

  // Takes the entry fee from the player. Called when the game begins, or when somebody gets the first points.
  std::function<void(const RoomView& room)> takeFee;

  // Called when the player has entered a room on the match server. `map` holds the settings for the game, and
  // `roomType` is the name of the game's kind of room.
  void Enter(const OnlineGameModeInfo& map, const std::string& roomType);
  // Called once a frame. Lets computer players join the waiting room, begins the game when it is time, and removes the
  // player if they are late too often.
  void Step(float seconds);

  static inline const Words broken{.fa = "ارتباط با مشکل مواجه شد!", .en = "Connection encountered a problem "};
  // Whether two people can play as partners against two computer players. The builds for some app stores offer this.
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
  void SendToAll(const std::string& key, const Json& value, std::function<void()> onEnd);
  // Forgets the votes against a player who keeps the others waiting, because votes count only for one turn.
  void ForgetVotes() { voters_.clear(); }
  // Ends the game for all players in the room.
  void Finish();
  // Reports a won duel to the services, which count it for the player's clan.
  void CountForClan();
  // Whether the player has won because the only other player has left.
  bool IsLeftAlone() const { return isLeftAlone_; }
  MatchGame* game = nullptr;  // the game that is played in the room; set by the constructor of the game

  // If a player is late by more than this many seconds, the others can vote to remove them. Normally the device of a
  // late player makes a move for them, so this happens only if that move doesn't arrive.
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
  // Handles an event in the room, such as that a player has left. Before the game such events are ignored; only those
  // of the last moments before it are kept, and handled once it has begun.
  void HandleOrKeep(std::function<void()> event);
  void OnMessage(const Json& message, const std::string& token);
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
  // Whether the two players who joined the room first play as partners.
  static bool AreTeamed(const GameRoom& room);
  // Begins the game. From now on nobody can join, and all players take their final seats.
  void Start();

  // Informs the screens about the present state of the room, so that they show it.
  void ShowState();
  RoomMoment Moment() const;
  void Pay();
  // Asks the server whether the player can still win cups for their clan today.
  void AskForCups();
  void WatchPing(float seconds);

  VelorServer& server_;
  OnlineGameModeInfo map_;
  std::string roomType_;
  std::string password_;  // the room's password, which is sent to friends whom the player invites
  MatchSeats seats_;
  std::size_t computers_ = 0;  // how many computer players have joined the room
  models::RoomState state_ = models::RoomState::None;
  float wait_ = 0;  // how many seconds remain until the next computer player joins, or until the game begins
  bool isClosing_ = false;
  bool isLeftAlone_ = false;
  bool owesFee_ = false;
  // For how many seconds the connection has been slow without interruption; after a while the player is told.
  float slowFor_ = 0;
  std::set<std::string> voters_;  // the players who have voted to remove the player at this device for being late
  std::deque<std::function<void()>> early_;
  // An object that exists as long as the player is in this room. Late answers of the back end check it to see whether
  // the player is still there.
  std::shared_ptr<char> stay_;
};

}  // namespace veloria::matches
