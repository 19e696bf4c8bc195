#include "models/backend/Replies.h"
#include "server/api/Features.h"
#include "server/clans/Seasons.h"
#include "server/players/Players.h"
#include "server/realtime/Guesses.h"
#include "server/realtime/RealTime.h"
#include "server/rooms/Rooms.h"

namespace veloria::server {

namespace {

// Answers with everything that the game must know before its player can play online, such as bans and the games on
// offer.
Reply OnlineDataOf(const Call& call, const std::optional<SeatInRoom>& seat) {
  const configuration::Configuration& configuration = call.core.configuration;
  const SeasonTime season = clans::SettleDue(call.core);
  Json data = Json::Record{{"is_online_active", configuration.Setting("online_active").As<int>() != 0},
                           {"is_season_active", season.stage == SeasonTime::Stage::Play},
                           {"season_category_type", static_cast<int>(season.game)},
                           {"client_id", call.player},
                           // Tells the game since when the server has been running. All rooms end when the server
                           // stops, so this explains to a game why its room is gone.
                           {"running_since", call.core.runningSince.For(call.player)}};
  if (auto ban = players::BanOf(call.core, call.player)) {
    ban = players::Explain(call.core, *ban);
    data.Set("client_status", ban->type == "online_ban" ? "banned" : ban->type);
    data.Set("ban_type", ban->type);
    data.Set("ban_reason", ban->reason.fa);
    data.Set("ban_reason_en", ban->reason.en);
  }
  // Names the room in which the player still has a seat, so that they can return to a game that has gone on without
  // them.
  if (seat) {
    data.Set("room_id", seat->room);
    data.Set("is_game_over", seat->isGameOver);
  }
  // Adds the categories into which the lobby sorts online games, and tells which of them can be played now.
  data.Set("categories", configuration.GameData("online_maps_categories"));
  return {data.Write()};
}

Rest GetOnlineData(const Call& call) {
  RealTime::Of(call.core).EnterLobby(call.player);
  return [&call, seat = RealTime::Of(call.core).SeatOf(call.player)] { return OnlineDataOf(call, seat); };
}

Reply GetCounters(const Call& call) {
  return {ToString(call.core.connected ? RealTime::Of(call.core).Count() : models::CounterResponse())};
}

}  // namespace

void AddOnline(Api& api, Core& core) {
  guesses::Prepare(core);
  api.Add({{"get_online_data/", Method::Get, Access::Player, GetOnlineData},
           {"get_counters/", Method::Get, Access::Public, GetCounters}});
}

}  // namespace veloria::server
