/*
 * Keeps one game result as text in a preference; a newer result replaces the older one.
 */
#include "player/UnseenResult.h"

#include "engine/platform/Preferences.h"
#include "models/json/Packing.h"

namespace veloria {

namespace {

constexpr const char* key = "unseen_result";

}  // namespace

void UnseenResult::Keep(const models::GameResultData& result) {
  Preferences::SetString(key, models::Serialize(result));
}

bool UnseenResult::Exists() { return Preferences::Has(key); }

std::optional<models::GameResultData> UnseenResult::Get() {
  return Exists() ? models::Deserialize<models::GameResultData>(Preferences::GetString(key)) : std::nullopt;
}

void UnseenResult::Forget() {
  // Without a stored result there is nothing to delete, so the write to storage is skipped.
  if (!Exists()) return;
  Preferences::Delete(key);
  Preferences::Save();
}

}  // namespace veloria
