/*
 * Answers games with the play and purchase numbers of songs, and adds to them when a game reports
 * that a song was played or bought. A report is accepted only for a song that some step in
 * "music_data" names. AddMusic calls PrepareSongs before it registers the two paths.
 */
#include "server/api/Features.h"
#include "server/configuration/Steps.h"
#include "server/players/Songs.h"

namespace veloria::server {

namespace {

bool IsSong(const Core& core, std::int64_t song) {
  for (const Json& step : core.configuration.GameData("music_data")["steps"].Entries()) {
    if (configuration::Condition(step, "item_id", std::int64_t{-1}) == song) return true;
  }
  return false;
}

Reply GetStatistics(const Call& call) {
  Json songs = Json::List();
  for (const Json& row : call.core.database.Query("SELECT * FROM music_statistics ORDER BY music_id")) songs.Add(row);
  return {Json(Json::Record{{"music_statistics", std::move(songs)}}).Write()};
}

// Counts that a song was played or bought.
Reply SetStatistics(const Call& call) {
  const std::string action = call.Field("action");
  const std::int64_t song = call.Number("music_id");
  const bool isListen = action == "listen";
  if (!(isListen || action == "purchase") || !IsSong(call.core, song)) throw Refusal(400, "invalid_input");
  // Exactly one of the two flags is set: "listen" passes true and false, "purchase" false and
  // true.
  players::CountSong(call.core, song, isListen, !isListen);
  return {"ok"};
}

}  // namespace

void AddMusic(Api& api, Core& core) {
  players::PrepareSongs(core);
  api.Add({{"get_music_statistics/", Method::Get, Access::Player, GetStatistics},
           {"set_music_statistics/", Method::Post, Access::Player, SetStatistics}});
}

}  // namespace veloria::server
