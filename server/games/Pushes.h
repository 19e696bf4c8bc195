#pragma once

#include <deque>

#include "base/Clock.h"
#include "models/room/RecordPlaces.h"
#include "server/rooms/Room.h"
#include "server/rooms/Unpack.h"

namespace veloria::server {

using Seconds = std::chrono::duration<double>;

// Reads a record that the room's creator has sent, packed, when making the room; `record` stays as it is when they have
// sent none.
template <models::Model Record>
void ReadRecord(const Properties& brought, Record& record) {
  const auto packed = brought.find(models::propertyOf<Record>);
  if (packed == brought.end()) return;
  auto read = Unpack<Record>(packed->second);
  if (!read) throw RoomRefusal(RoomRefusal::InternalError, packed->first + " can't be read");
  record = std::move(*read);
}

// Refuses a room with a record that is too long when it is unpacked. It may have come as a few bytes, and anybody can
// make many rooms.
template <models::Model Record>
void RequireShort(const Record& record) {
  if (models::ToString(record).size() > limits::field) {
    throw RoomRefusal(RoomRefusal::InternalError, "The room's record is too long");
  }
}

// When a change in a room is sent to the clients, in relation to the changes before it.
struct Pace {
  Seconds shows{0};         // the time that clients need to show the change
  Seconds after{0};         // the least time since the change before this one
  bool waits = false;       // whether the change is only sent when clients have shown all earlier ones
  bool isAnnounced = true;  // whether clients are told to react to the change at once
};

// The least time between changes that players must see separately: a client reads the newest records once in a frame,
// however many changes have come.
inline constexpr Seconds apart{0.4};

// The changes that a table makes in its room. Each goes out as one event, with all records that it concerns as they are
// then. Changes that have to wait stand in a queue, and later ones behind them.
class Pushes {
 public:
  explicit Pushes(Room& room) : room_(room) {}

  template <models::Model... Records>
  void Add(Pace pace, const Records&... records) {
    Add(pace, Properties{models::Property(records)...});
  }
  void Add(Pace pace, Properties records);
  // Sends records that aren't part of the game at once, ahead of all changes that still wait, since the player who has
  // changed them waits for an answer.
  template <models::Model Record>
  void SendNow(const Record& record) {
    room_.SetProperties(room_.Id(), {models::Property(record)});
  }
  // Runs `action` as soon as clients have shown every change that was added before.
  void Then(std::function<void()> action);

  // Sends those waiting changes of the room's records whose time has come. Called regularly.
  void Tick();
  // Called when somebody moves: they have seen everything except perhaps the end of the last change, so the queue
  // needn't wait for more. Otherwise the table would fall further behind with every card of quick players, and keep
  // them waiting when one of them leaves.
  void CatchUp();
  bool IsWaiting() const { return !waiting_.empty(); }
  // Whether the server's game is further than what the players have been shown of it.
  bool IsGameAhead() const;
  Clock::time_point SentAt() const { return sentAt_; }
  // The time at which a client with a good connection has shown everything that was sent.
  Clock::time_point Shown() const { return shown_; }

 private:
  struct Push {
    Properties records;
    Pace pace;
    std::function<void()> action = nullptr;  // called in place of sending records, if it is set
  };

  Room& room_;
  std::deque<Push> waiting_;
  Clock::time_point sentAt_;
  Clock::time_point shown_;
  Clock::duration last_{};  // how long clients need to show the latest change that takes time
};

}  // namespace veloria::server
