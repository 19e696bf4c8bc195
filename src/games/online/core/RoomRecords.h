#pragma once

#include <memory>
#include <typeindex>

#include "base/Error.h"
#include "models/room/RecordPlaces.h"
#include "net/realtime/rooms/Callbacks.h"

namespace veloria {

// The data that the server has stored for a room or a player, as JSON records. They show the state at one moment and
// don't change later. A record is read from its text only when it is needed.
class RoomRecords {
 public:
  RoomRecords() = default;
  explicit RoomRecords(RoomProperties properties) : properties_(std::move(properties)) {}

  // Reuses records that were already parsed for an earlier state of the room, if their texts haven't changed.
  void Reuse(const RoomRecords& before);

  // Returns the room's record of the type `Record`. If the record is missing or can't be read, this is logged, and the
  // result is null.
  template <models::Model Record>
  const Record* Find() const {
    using Place = models::RecordPlace<Record>;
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
  // Returns the room's record of the type `Record`. Throws Error if the record is missing or can't be read.
  template <models::Model Record>
  const Record& Get() const {
    if (const Record* const record = Find<Record>()) return *record;
    throw Error(std::string("cant GetCurrent") + models::RecordPlace<Record>::name);
  }

  // Returns a property of the room that is plain text instead of JSON, or null if it is missing.
  const std::string* TextOf(std::string_view key) const;
  // A room property as a number. Returns the fallback when the property is missing or isn't a number; the latter is
  // logged.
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
