#pragma once

#include <memory>
#include <typeindex>

#include "base/Error.h"
#include "models/json/Packing.h"
#include "models/room/Ludo.h"
#include "models/room/Notices.h"
#include "models/room/RoomMetaData.h"
#include "models/room/RoomRoundData.h"
#include "models/room/Spectators.h"
#include "models/room/ZoruZada.h"
#include "realtime/rooms/Callbacks.h"

namespace veloria {

// The property in which a kind of record lies, and the name by which the log knows its reader.
template <typename Record>
struct RecordPlace;
#define VELORIA_RECORD_PLACE(Record, key_, name_) \
  template <>                                     \
  struct RecordPlace<Record> {                    \
    static constexpr const char* key = key_;      \
    static constexpr const char* name = name_;    \
  };
VELORIA_RECORD_PLACE(models::RoomMetaData, "room_meta_data", "RoomMetaData")
VELORIA_RECORD_PLACE(models::RoomRoundData, "room_round_data", "RoomRoundData")
VELORIA_RECORD_PLACE(models::RoomPlayersData, "room_players_data", "RoomPlayers")
VELORIA_RECORD_PLACE(models::RoomLockHand, "room_lock_hand_data", "RoomLockPlayerHand")
VELORIA_RECORD_PLACE(models::RoomPlayerPredictionData, "room_players_prediction_data", "RoomPlayersPrediction")
VELORIA_RECORD_PLACE(models::RoomPlayerDonationData, "room_players_donation_data", "RoomPlayersDonation")
VELORIA_RECORD_PLACE(models::zoruzada::RoomStaticData, "room_static_data", "RoomStaticData")
VELORIA_RECORD_PLACE(models::zoruzada::RoomDynamicData, "room_dynamic_data", "RoomDynamicData")
VELORIA_RECORD_PLACE(models::ludo::RoomDynamicData, "room_dynamic_data", "LudoRoomDynamicData")
VELORIA_RECORD_PLACE(models::PlayerMessageData, "player_message_data", "PlayerMessageData")
#undef VELORIA_RECORD_PLACE

// What the server wrote into a room, a list's entry or a player's properties, as it was at one moment. Each record is
// read when it is first asked for. It can be copied cheaply enough to go with every event.
class RoomRecords {
 public:
  RoomRecords() = default;
  explicit RoomRecords(RoomProperties properties) : properties_(std::move(properties)) {}

  // Takes over what was read of the same texts before: most records stay as they were from one update to the next.
  void Reuse(const RoomRecords& before);

  // Null when the record is missing or can't be read, which is logged.
  template <models::Model Record>
  const Record* Find() const {
    using Place = RecordPlace<Record>;
    auto& read = read_[typeid(Record)];
    if (!read.record) {
      const std::string* const text = TextOf(Place::key);
      if (!text) {
        LogMissing(Place::name);
        return nullptr;
      }
      auto record = models::Deserialize<Record>(*text);
      if (!record) return nullptr;
      read = {Place::key, std::make_shared<const Record>(*std::move(record))};
    }
    return static_cast<const Record*>(read.record.get());
  }
  // The same, but throws Error.
  template <models::Model Record>
  const Record& Get() const {
    if (const Record* const record = Find<Record>()) return *record;
    throw Error(std::string("cant GetCurrent") + RecordPlace<Record>::name);
  }

  // A plain property; null when it is missing.
  const std::string* TextOf(std::string_view key) const;
  // A plain property as a number; the fallback when it is missing or no number, of which the latter is logged.
  int NumberOf(std::string_view key, int fallback) const;

  bool IsEmpty() const { return properties_.empty(); }

 private:
  struct Read {
    const char* key = nullptr;
    std::shared_ptr<const void> record;
  };
  static void LogMissing(const char* name);

  RoomProperties properties_;
  mutable std::map<std::type_index, Read> read_;
};

}  // namespace veloria
