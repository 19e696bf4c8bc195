#pragma once

#include <memory>
#include <typeindex>

#include "base/Error.h"
#include "models/room/RecordPlaces.h"
#include "realtime/rooms/Callbacks.h"

namespace veloria {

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
  // The same, but throws Error.
  template <models::Model Record>
  const Record& Get() const {
    if (const Record* const record = Find<Record>()) return *record;
    throw Error(std::string("cant GetCurrent") + models::RecordPlace<Record>::name);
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
