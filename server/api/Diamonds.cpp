/*
 * Keeps a running total of diamonds for each player and offers the request that adds to it.
 * AddDiamonds creates the table that CreateDiamonds writes to.
 */
#include "server/api/Features.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

// Adds diamonds, a currency, to the player's account on the web site, which is found by their phone number.
Reply CreateDiamonds(const Call& call) {
  constexpr int most = 100000;
  const std::string resource = call.Field("resource_name");
  const int value = call.fields["value"].As<int>();
  if (value < 0 || value > most) throw Refusal(400, "invalid_input");
  if (players::Row(call.core, call.player)["number"].IsNull()) throw Refusal(400, "phone_number_missing");
  // One statement both creates and raises the total, so no separate read is needed. A first
  // request for 30 stores 30, and a later one for 20 makes it 50, which RETURNING hands back. A
  // value of 0 is allowed and leaves an existing total as it is.
  const Json held = call.core.database.First(
      "INSERT INTO diamonds (player, total) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET total = total + ?2"
      " RETURNING total",
      {call.player, value});
  return {Json(Json::Record{{"resource", resource}, {"value", value}, {"total_diamonds", held["total"]}}).Write()};
}

}  // namespace

void AddDiamonds(Api& api, Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS diamonds (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " total INTEGER NOT NULL)");
  api.Add({{"action_create_diamond/", Method::Post, Access::Player, CreateDiamonds}});
}

}  // namespace veloria::server
