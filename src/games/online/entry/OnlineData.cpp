/*
 * Turns the back end's JSON reply into an OnlineData, field by field, with fallbacks passed along
 * for the values it reads; the client's status arrives as a word and is mapped to the enum through
 * a small table.
 */
#include "games/online/entry/OnlineData.h"

#include "base/Json.h"

namespace veloria {

namespace {

// Matching is exact, case included. A name that isn't in the table, such as an empty one, gives
// Normal.
OnlineData::Status StatusNamed(const std::string& name) {
  constexpr std::pair<const char*, OnlineData::Status> names[] = {{"banned", OnlineData::Status::Banned},
                                                                  {"mute_chat", OnlineData::Status::MuteChat},
                                                                  {"disable_chat", OnlineData::Status::DisableChat},
                                                                  {"mute_full", OnlineData::Status::MuteFull}};
  for (const auto& [known, status] : names) {
    if (name == known) return status;
  }
  return OnlineData::Status::Normal;
}

}  // namespace

OnlineData OnlineData::FromJson(std::string_view reply) {
  const Json json = Json::Parse(reply);
  json.Members();  // throws an exception if the server's answer isn't a JSON object
  OnlineData data;
  data.isOnlineActive = json.GetChecked("is_online_active", false);
  data.isSeasonActive = json.GetChecked("is_season_active", false);
  data.seasonMapType = static_cast<models::MapType>(json.GetChecked("season_category_type", 0));
  data.clientStatus = StatusNamed(json.GetChecked("client_status", ""));
  data.clientId = json.GetChecked("client_id", "");
  data.banType = json.GetChecked("ban_type", "");
  data.banReason.fa = json.GetChecked("ban_reason", "");
  data.banReason.en = json.GetChecked("ban_reason_en", "");
  // Without this test, the empty fallback would turn a missing room_id into the statement that no
  // seat is kept.
  if (json.Has("room_id")) data.roomId = json.GetChecked("room_id", "");
  data.isGameOver = json.GetChecked("is_game_over", false);
  data.runningSince = json.GetChecked("running_since", std::int64_t{0});
  if (const Json* const categories = json.Find("categories"); categories && categories->IsRecord()) {
    // ReadList takes a list, so the single record is wrapped in one and the first result is used.
    data.categories = Challenge::ReadList(Json::List{*categories}).front();
  }
  return data;
}

}  // namespace veloria
