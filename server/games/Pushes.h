#pragma once

#include <deque>
#include <functional>

#include "base/Clock.h"
#include "models/room/RecordPlaces.h"
#include "server/rooms/Room.h"
#include "server/rooms/Unpack.h"

namespace veloria::server {

using Seconds = std::chrono::duration<double>;

// Reads settings that the creator of a room has sent in compressed form. `record` stays as it is when they have sent
// none.
template <models::Model Record>
void ReadRecord(const Properties& brought, Record& record) {
  const auto packed = brought.find(models::propertyOf<Record>);
  if (packed == brought.end()) return;
  auto read = Unpack<Record>(packed->second);
  if (!read) throw RoomRefusal(RoomRefusal::InternalError, packed->first + " can't be read");
  record = std::move(*read);
}

// Refuses to create a room if the settings that its creator has sent are too long once they are unpacked. Compressed
// they may be only a few bytes long, and anybody can create many rooms.
template <models::Model Record>
void RequireShort(const Record& record) {
  if (models::ToString(record).size() > limits::field) {
    throw RoomRefusal(RoomRefusal::InternalError, "The room's record is too long");
  }
}

// The timing of a change in a room: when it is sent to the players' games, and how long they need to show it.
struct Pace {
  Seconds shows{0};  // how long the players' games need to show this change in the room (`games/rules/Pauses.h`)
  Seconds after{0};  // the least time between the previous change in the room and this one
  // The last part of `shows`, in which computer players already think about their next move. People's time begins after
  // it.
  Seconds foreseen{0};
  // Whether this change in the room is held back until the players' games have shown all earlier ones.
  bool waits = false;
  bool isAnnounced = true;  // whether the players' games are told to react to this change in the room at once
  // Whether this change in the room is only sent once it would outlive the services. That is so for the end of a game,
  // since players are paid for it.
  bool isFinal = false;

  void Keep(Keeper& keeper);
};

// The least time between two changes in a room that players must see one after the other: if both came within one
// frame, a player's game would only show the second one.
inline constexpr Seconds apart{0.4};

// Computer players think for this long while the others still watch. So bidding and other quick play stay lively.
inline constexpr Seconds thinksMeanwhile{0.5};

// The queue of changes in a game's room that are sent to the players' games. Each change is sent as one message with
// all records that it concerns. A change that has to wait also holds back all later ones.
class Pushes {
 public:
  explicit Pushes(Room& room) : room_(room) {}

  template <models::Model... Records>
  void Add(Pace pace, const Records&... records) {
    Add(pace, Properties{models::Property(records)...});
  }
  void Add(Pace pace, Properties records);
  // Adds the newest state of a table that waits for players. When many changes wait already, it replaces the last one
  // that has the same record: otherwise players who come and go all the time would keep the queue full, and the game
  // from beginning.
  template <models::Model Record>
  void AddNewest(const Record& record) {
    AddNewest(Properties::value_type(models::Property(record)));
  }
  void AddNewest(Properties::value_type record);
  // Sends a record at once, ahead of all waiting changes. This is for data beside the game itself, such as gifts to the
  // players: whoever has changed them expects an answer.
  template <models::Model Record>
  void SendNow(const Record& record) {
    room_.SetProperties(room_.Id(), {models::Property(record)});
  }
  // Runs `action` as soon as clients have shown every change that was added before.
  void WhenShown(std::function<void()> action);

  // Sends those changes in the room whose waiting time is over. Called regularly.
  void Tick();
  // Called when a player makes a move: they have seen all earlier changes, except perhaps the end of the last one, so
  // waiting changes can be sent sooner. Otherwise quick players would have to wait longer with every card.
  void CatchUp();
  // Called when the table goes on after the services have died, so that the player on turn has all their time.
  void Resume() { shown_ = std::max(shown_, Clock::now()); }
  bool IsWaiting() const { return !waiting_.empty(); }
  // Whether the game on the server is further than what the players have been shown of it.
  bool IsGameAhead() const;
  Clock::time_point SentAt() const { return sentAt_; }
  // The time at which a player's game, over a good connection, has shown everything that was sent.
  Clock::time_point Shown() const { return shown_; }
  // How long before that time computer players have begun to think.
  Seconds Foreseen() const { return foreseen_; }
  void Keep(Keeper& keeper);

 private:
  struct Push {
    Properties records;
    Pace pace;
    // If set, this entry of the queue runs a function instead of sending a change in the room to the players.
    std::function<void()> action = nullptr;
    void Keep(Keeper& keeper);
  };

  // Keeps the room with the change that comes next, and tells whether that is safe, or has taken too long.
  bool IsKept();

  Room& room_;
  std::deque<Push> waiting_;
  std::future<void> kept_;  // valid while the next change waits for that
  Clock::time_point isKeptSince_;
  Clock::time_point sentAt_;
  Clock::time_point shown_;
  // How long the players' games need to show the latest change in the room, not counting changes that take no time.
  Clock::duration last_{};
  Seconds foreseen_{0};
};

}  // namespace veloria::server
