#pragma once

#include <memory>
#include <typeindex>

#include "base/Error.h"
#include "models/room/RecordPlaces.h"
#include "realtime/rooms/Callbacks.h"

namespace veloria {

// The records that the server wrote into a room, a list's entry or a player's properties, as they were at one moment.
// Each record is read when it is first asked for. A copy costs so little that it can go with every event.
class RoomRecords {
 public:
  RoomRecords() = default;
  explicit RoomRecords(RoomProperties properties) : properties_(std::move(properties)) {}

  // Takes over records that were already read from an earlier state of the room, if their texts are still the same, as
  // most are.
  void Reuse(const RoomRecords& before);

  // The record of this type; null when it is missing or can't be read, which is logged.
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
  // The record of this type. Throws Error when it is missing or can't be read.
  template <models::Model Record>
  const Record& Get() const {
    if (const Record* const record = Find<Record>()) return *record;
    throw Error(std::string("cant GetCurrent") + models::RecordPlace<Record>::name);
  }

  // The text of a plain property; null when it is missing.
  const std::string* TextOf(std::string_view key) const;
  // A plain property as a number. Gives the fallback when the property is missing or, which is logged, no number.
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
