#include "server/api/Features.h"

namespace veloria::server {

namespace {

// Sells a copy of an item of which there are only so many for all players together. From then on the game offers one
// copy less, even after a restart of the server.
Reply SellCopy(const Call& call) {
  const std::string record = call.Field("key");
  const std::string item = call.Field("item");
  if (record != "border_info" || !call.core.configuration.HasStep(record, item)) throw Refusal(404, "not_found");
  const bool isFirst = !call.core.database
                            .Query(
                                "INSERT OR IGNORE INTO taken_copies (record, item, player) VALUES (?, ?, ?)"
                                " RETURNING player",
                                {record, item, call.player})
                            .empty();
  if (isFirst) call.core.configuration.CountSoldCopy(record, item);
  return {"ok"};
}

}  // namespace

void AddCopies(Api& api, Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS taken_copies (record TEXT NOT NULL, item TEXT NOT NULL, player TEXT NOT NULL,"
      " PRIMARY KEY (record, item, player))");
  for (const Json& taken : core.database.Query("SELECT record, item FROM taken_copies")) {
    core.configuration.CountSoldCopy(taken["record"].As<std::string>(), taken["item"].As<std::string>());
  }
  api.Add({{"gameData_counter/", Method::Put, Access::Player, SellCopy}});
}

}  // namespace veloria::server
