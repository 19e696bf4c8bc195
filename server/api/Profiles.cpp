#include "server/leaderboards/Scores.h"
#include "server/players/Profile.h"

#include "server/api/Features.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

// A form field that holds a JSON record as text; a record without members when it is empty.
Json ReadRecord(const Call& call, std::string_view name) {
  const std::string text = call.Field(name);
  Json record = text.empty() ? Json(Json::Record()) : Json::Parse(text);
  if (!record.IsRecord()) throw Refusal(400, "invalid_input");
  return record;
}

// Keeps the player's whole record and the part of it that others may see; answers with the profile as it is now.
Reply SetProfile(const Call& call) {
  const Json record = ReadRecord(call, "data");
  Json exposed = ReadRecord(call, "exposed_data");
  // The push tokens are the player's own. The services know them without help.
  exposed.Remove("vnn_token");
  exposed.Remove("fcm_token_new");
  // A device that has nothing yet must not wipe what an earlier one saved.
  if (record.Size() > 0) {
    call.core.database.Query("UPDATE players SET record = ? WHERE id = ?", {call.Field("data"), call.player});
    players::SaveProfile(call.core, call.player, record, exposed);
    leaderboards::Update(call.core, call.player, record, exposed);
  }
  return {players::Profile(call.core, call.player, call.player).Write()};
}

Reply GetProfile(const Call& call) {
  const std::string wanted = call.http.Query("client_id");
  return {players::Profile(call.core, wanted.empty() ? call.player : wanted, call.player).Write()};
}

}  // namespace

void AddProfiles(Api& api, Core&) {
  api.Add(
      {{"profile/", Method::Put, Access::Player, SetProfile}, {"profile/", Method::Get, Access::Player, GetProfile}});
}

}  // namespace veloria::server
