/*
 * Does the work of RoomRecords that doesn't depend on a record's type: finding texts, reading
 * numbers and taking over parsed records, which both states then share.
 */
#include "games/online/core/RoomRecords.h"

#include "base/Numbers.h"
#include "games/online/core/DebugUtil.h"

namespace veloria {

void RoomRecords::Reuse(const RoomRecords& before) {
  for (const auto& [type, read] : before.read_) {
    // Find leaves an entry with a null key when it fails, and TextOf can't take a null key.
    if (!read.record) continue;
    const std::string* const now = TextOf(read.key);
    const std::string* const then = before.TextOf(read.key);
    if (now && then && *now == *then) read_.try_emplace(type, read);
  }
}

const std::string* RoomRecords::TextOf(std::string_view key) const {
  const auto found = properties_.find(std::string(key));
  return found == properties_.end() ? nullptr : &found->second;
}

int RoomRecords::NumberOf(std::string_view key, int fallback) const {
  const std::string* const text = TextOf(key);
  if (!text) return fallback;
  // If parsing throws, nothing is assigned and the fallback survives.
  DebugUtil::Guard("RoomRecords", std::string(key), [&] { fallback = ParseNumber<int>(*text); });
  return fallback;
}

void RoomRecords::LogMissing(const char* name) {
  DebugUtil::LogError("RoomRecords", std::string("GetCurrent") + name, "the room has no such record");
}

}  // namespace veloria
