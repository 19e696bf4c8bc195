#include "server/api/Features.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

bool IsRecord(const std::string& text) {
  try {
    return Json::Parse(text).IsRecord();
  } catch (const Error&) {
    return false;
  }
}

// Keeps the player's whole record and the part of it that others may see.
Reply SetProfile(const Call& call) {
  const std::string record = call.Field("data");
  const std::string profile = call.Field("exposed_data");
  for (const std::string& text : {record, profile}) {
    if (!text.empty() && !IsRecord(text)) throw Refusal(400, "invalid_input");
  }
  // A device that has nothing yet must not wipe what an earlier one saved.
  call.core.database.Query(
      "UPDATE players SET record = coalesce(nullif(?1, ''), record), profile = coalesce(nullif(?2, ''), profile)"
      " WHERE id = ?3",
      {record, profile, call.player});
  return {"ok"};
}

}  // namespace

void AddProfiles(Api& api, Core& core) { api.Add({{"profile/", Method::Put, Access::Player, SetProfile}}); }

}  // namespace veloria::server
