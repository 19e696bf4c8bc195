#pragma once

#include <deque>

#include "base/Clock.h"
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "models/room/RoomRoundData.h"
#include "models/room/Spectators.h"
#include "server/rooms/Room.h"

namespace veloria::models::ludo {
struct RoomDynamicData;
}

namespace veloria::server {

using Seconds = std::chrono::duration<double>;

// The property of a room that holds a record.
template <models::Model Record>
constexpr const char* propertyOf = nullptr;
template <>
inline constexpr const char* propertyOf<models::RoomMetaData> = "room_meta_data";
template <>
inline constexpr const char* propertyOf<models::RoomRoundData> = "room_round_data";
template <>
inline constexpr const char* propertyOf<models::RoomPlayersData> = "room_players_data";
template <>
inline constexpr const char* propertyOf<models::RoomPlayerPredictionData> = "room_players_prediction_data";
template <>
inline constexpr const char* propertyOf<models::RoomPlayerDonationData> = "room_players_donation_data";

// How a change follows on those before it.
struct Pace {
  Seconds shows{0};         // what clients need to show it
  Seconds after{0};         // the least time since the change before
  bool waits = false;       // until clients have shown all that came before
  bool isAnnounced = true;  // whether clients look at it at once
};

// What players must see apart: a client reads the newest records once in a frame, however many changes have come.
inline constexpr Seconds apart{0.4};

// The changes that a table makes in its room. Each goes out as one event with all records that it concerns, as they are
// now; those that have to wait stand in a queue, and what comes later behind them.
class Pushes {
 public:
  explicit Pushes(Room& room) : room_(room) {}

  template <models::Model... Records>
  void Add(Pace pace, const Records&... records) {
    waiting_.push_back({{{propertyOf<Records>, models::Serialize(records)}...}, pace});
    Tick();
  }

  // Sends what is due.
  void Tick();
  bool IsWaiting() const { return !waiting_.empty(); }
  Clock::time_point SentAt() const { return sentAt_; }
  // When a client that keeps up has shown all that was sent.
  Clock::time_point Shown() const { return shown_; }

 private:
  struct Push {
    Properties records;
    Pace pace;
  };

  Room& room_;
  std::deque<Push> waiting_;
  Clock::time_point sentAt_;
  Clock::time_point shown_;
};

}  // namespace veloria::server
