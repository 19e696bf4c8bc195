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
// The law of these tables: all that happens in a room (what people say, and that somebody goes, loses his link or is
// back) comes to all its clients in the same order, to the sender of a word as well, when the server confirms it. A
// game is what comes of that order and nothing else, so all have the same one at every moment. Timers and animations
// only decide what this client says. Whatever a client may not say is ignored, and by all alike.
//
// Everything else is as in any other room: this writes the records of a RoomMoment, from which waiting room, seats and
// marks are shown.
//
// How a game joins:
//   1. Derive it from MatchedGame (MatchedGame.h): how it is dealt, which words make it, which move the computer has.
//   2. In the table's helper, which shows this game like that of the game server (as hokm/OnlineGameHelper does):
//      MatchGames::Register([](Online& online, MatchRoom& room) {
//        Join<Helper, TheGame>(online, room, "SevenDevilsRoom", models::MapType::SevenDevils);
//      });
class MatchRoom final : RoomCalls, public OnlineRoomManager {
 public:
  // Both have to outlive it.
  MatchRoom(OnlineCoreManager& core, VelorServer& server);
  ~MatchRoom() override;

  // The entry fee is due: when the game begins, or with the first score.
  std::function<void(const RoomView& room)> takeFee;

  // The player has come into the server's current room, where this map is played in rooms of that class.
  void Enter(const OnlineGameModeInfo& map, const std::string& roomType);
  // Once a frame.
  void Step(float seconds);

  static inline const Words broken{.fa = "ارتباط با مشکل مواجه شد!", .en = "Connection encountered a problem "};
  // Some markets' builds let two people play together against the computer.
  static bool IsForPairs();

  // --- For the game ---
  // Seats are counted as in the room, the same for everybody.
  int SeatCount() const { return static_cast<int>(seats_.People().size()); }
  int OwnSeat() const;
  // The computer plays for anyone who isn't there. Every client does: the first move that comes counts.
  bool IsComputer(int seat) const { return seats_.At(seat).IsComputer(); }
  const OnlineSettings& Settings() const { return core_.settings; }
  // What was agreed on when the room was made.
  const Json& Conditions() const;
  bool IsLinked() const;
  // Says a word of the game. `onEnd` is called when it has happened here too, or never will.
  void Say(const std::string& key, const Json& value, std::function<void()> onEnd);
  // Votes are about one turn.
  void ForgetVotes() { voters_.clear(); }
  // The game is over, for all.
  void Finish();
  // A duel that was won for the clan.
  void CountForClan();
  // The other one of two has gone, which is a win.
  bool IsLeftAlone() const { return isLeftAlone_; }
  MatchGame* game = nullptr;  // sets itself

  // His game moves for him as soon as his time is over, so he is late only if that doesn't come.
  float PatienceWithLate() const override { return 10; }

  // --- What the connection tells ---
  void OnLowConnection(bool isLow);
  // His link was away for too long, or the server has ended.
  void OnDisconnected();

  // --- As any room ---
  bool Handles(const std::string&) const override { return false; }
  bool NeedsRoomService() const override { return !IsInRoom(); }
  void Dispose(bool becomeInactive) override;
  void KickPlayerOut(Leaving leaving) override;

 private:
  const char* Name() const override { return "MatchRoom"; }

  // --- What the player says beside the game ---
  bool SendEmojiReaction(int emoji) override;
  bool SendTextReaction(int text) override;
  // A vote to put him out.
  bool NotifyLowConnectionReport(const std::string& playerId) override;
  bool SayAside(const char* key, int seat, Json::Record more = {});

  // --- What happens ---
  // Runs it, but nothing before the game has begun.
  void Happen(std::function<void()> event);
  void Hear(const Json& message, const std::string& token);
  void OnVote(int seat, const std::string& token);
  void OnAway(const std::string& token, bool isAway);
  void OnGone(const std::string& token);
  void OnRoomData(const std::string& key);

  // --- Before the game ---
  void OnMembers();
  // Those who are there, and the computer players that have been announced.
  void SitDown();
  void FillSeats(float seconds);
  // Somebody may be about to come, so computer players wait from now on. Friends whom these people expect need longer.
  void WaitForPeople();
  void OnCalled();
  // Whether the first two to come play together.
  static bool AreTeamed(const GameRoom& room);
  // Nobody comes or goes any more: everybody takes his seat.
  void Start();

  // Shows the room as it is now.
  void Tell();
  RoomMoment Moment() const;
  void Pay();
  // Asks whether a duel for the clan brings cups today.
  void AskForCups();
  void WatchPing(float seconds);

  VelorServer& server_;
  OnlineGameModeInfo map_;
  std::string roomType_;
  std::string password_;  // for friends whom he invites
  MatchSeats seats_;
  std::size_t computers_ = 0;  // that have been announced
  models::RoomState state_ = models::RoomState::None;
  float wait_ = 0;  // seconds until the next computer player comes, or the game begins
  bool isClosing_ = false;
  bool isLeftAlone_ = false;
  bool owesFee_ = false;
  float slowFor_ = 0;             // seconds
  std::set<std::string> voters_;  // against the player in this turn
  std::deque<std::function<void()>> early_;
  std::shared_ptr<char> stay_;  // in this room; answers of the back end may come after it
};

}  // namespace veloria::matches
