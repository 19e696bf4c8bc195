#include "server/api/Music.h"

#include "server/api/Features.h"
#include "server/configuration/Steps.h"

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
  CountSong(call.core, song, isListen, !isListen);
  return {"ok"};
}

}  // namespace

void CountSong(Core& core, std::int64_t song, int heard, int bought) {
  core.database.Query(
      "INSERT INTO music_statistics VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET"
      " listen_count = listen_count + excluded.listen_count, purchase_count = purchase_count + excluded.purchase_count",
      {song, heard, bought});
}

void AddMusic(Api& api, Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS music_statistics (music_id INTEGER PRIMARY KEY, listen_count INTEGER NOT NULL,"
      " purchase_count INTEGER NOT NULL)");
  api.Add({{"get_music_statistics/", Method::Get, Access::Player, GetStatistics},
           {"set_music_statistics/", Method::Post, Access::Player, SetStatistics}});
}

}  // namespace veloria::server
