/*
 * Answers the requests about players' cities: showing, founding, changing and liking them,
 * commenting on them, and suggesting random ones. The handlers read the request, check ownership
 * where it matters and leave the storage to the `players` functions. Comments go through
 * PageOfComments and ActOnComment with `cityComments` as their subject.
 */
#include "server/players/Cities.h"

#include "server/api/Comments.h"
#include "server/api/Features.h"
#include "server/players/Friends.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

// Answers with a player's first city, or with another one if the request names it.
Reply GetCity(const Call& call) {
  const std::string owner = call.http.Query("client_id");
  const std::string asked = call.http.Query("city_id");
  players::RequirePlayer(call.core, owner);
  // Both branches give a record with an `id`, so the next line needn't know which one ran. Without
  // a named city, the lowest id wins; a player who has no city leaves `id` null.
  const Json id = asked.empty()
                      ? call.core.database.First("SELECT id FROM cities WHERE owner = ? ORDER BY id LIMIT 1", {owner})
                      : Json::Record{{"id", Json(asked).As<std::int64_t>()}};
  const Json city = id.IsNull() ? Json() : players::CityRow(call.core, id["id"].As<std::int64_t>());
  // A named city must belong to the player in `client_id`. A player without a city isn't refused:
  // `city` stays null and goes to ShowCity like that.
  if (!city.IsNull() && city["owner"] != Json(owner)) throw Refusal(404, "not_found");
  // Owners who look at their own city don't count as visitors.
  if (!city.IsNull() && owner != call.player) players::VisitCity(call.core, city, call.player);
  return {players::ShowCity(call.core, owner, city, call.player).Write()};
}

Reply CreateCity(const Call& call) {
  const std::int64_t id =
      players::FoundCity(call.core, call.player, call.Field("name"), call.fields["background_id"].As<int>());
  return {Json(Json::Record{{"id", id}}).Write()};
}

Reply UpdateCity(const Call& call) {
  const Json city = players::CityRow(call.core, call.Number("city_id"));
  // The owner comes from the stored row, not from the request, so naming somebody else's city ends
  // here before anything changes.
  if (city["owner"] != Json(call.player)) throw Refusal(403, "forbidden");
  players::ChangeCity(
      call.core, city,
      {.name = call.Field("name"), .settings = call.records["meta_data"], .map = call.records["map_data"]});
  return {"ok"};
}

Reply ReactToCity(const Call& call) {
  constexpr int liked = 1, notLiked = 2;
  // The result picks the code in the answer: true gives 1, false gives 2.
  const bool isLiked = players::LikeCity(call.core, players::CityRow(call.core, call.Number("city_id")), call.player);
  return {Json(Json::Record{{"reaction_type", isLiked ? liked : notLiked}}).Write()};
}

Reply CommentOnCity(const Call& call) {
  const Json city = players::CityRow(call.core, call.Number("map_id"));
  const std::string action = call.Field("action");
  if (action == "get_comments") {
    return {Json(Json::Record{{"comments", PageOfComments(call, players::cityComments, city["id"])}}).Write()};
  }
  const bool isHost = city["owner"] == Json(call.player);
  // Closed comments and blocks hold back just these two actions. Reading has already returned
  // above, and votes and deletions go on to ActOnComment.
  const bool writes = action == "new_comment" || action == "edit_comment";
  const bool isClosed = !Json::Parse(city["settings"].As<std::string>())["comments_enabled"].As<bool>();
  if (writes && isClosed && !isHost && !players::IsModerator(call.core, call.player)) {
    throw Refusal(403, "comments_disabled");
  }
  // Moderators get past closed comments but not past this check: if the city's owner has blocked
  // them, they can't write here either.
  if (writes && players::HasBlocked(call.core, city["owner"].As<std::string>(), call.player)) {
    throw Refusal(403, "blocked");
  }
  // `isHost` lets the city's owner delete comments that others wrote there.
  ActOnComment(call, players::cityComments, city["id"], isHost);
  return {"ok"};
}

// Answers with a few random cities of other players, leaving out empty ones.
Reply GetRandomCities(const Call& call) {
  Json cities = Json::List();
  // If a map has no `tiles`, json_array_length gives NULL, the comparison isn't true, and the city
  // is left out like one with an empty list.
  for (const Json& row :
       call.core.database.Query("SELECT owner AS owner_id, id AS city_id FROM cities WHERE owner != ?"
                                " AND json_array_length(map, '$.tiles') > 0 ORDER BY random() LIMIT 10",
                                {call.player})) {
    cities.Add(row);
  }
  return {Json(Json::Record{{"cities", std::move(cities)}}).Write()};
}

}  // namespace

void AddCities(Api& api, Core& core) {
  players::PrepareCities(core);
  // The names at the end of the update entry are the two fields that UpdateCity takes from
  // `call.records` instead of reading them as plain fields.
  api.Add({{"get_souvenir_city/", Method::Get, Access::Player, GetCity},
           {"create_souvenir_city/", Method::Post, Access::Player, CreateCity},
           {"update_souvenir_city/", Method::Put, Access::Player, UpdateCity, {"meta_data", "map_data"}},
           {"reaction_souvenir_city/", Method::Post, Access::Player, ReactToCity},
           {"comment_souvenir_city/", Method::Post, Access::Player, CommentOnCity},
           {"random_souvenir_city/", Method::Get, Access::Player, GetRandomCities}});
}

}  // namespace veloria::server
