/*
 * Turns the JSON descriptions of the residents' tables and talk rooms into options for real-time
 * rooms, and lists the residents as online players. Tables and TalkRoom look up the map in the
 * catalogue through MapConditions, fill a recipe from it and from the description, and serialize
 * that recipe into one of the room's properties. Rooms are only described here, not opened.
 * Players works apart from this, from the database.
 */
#include "server/api/ResidentTables.h"

#include "models/json/Packing.h"
#include "models/room/RoomCreation.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/players/Privileges.h"
#include "server/realtime/RealTime.h"

namespace veloria::server::residents {

namespace {

// What the catalogue says of a map.
class MapConditions {
 public:
  // Goes through all steps without stopping, so if two have the same name, the last one counts. A
  // map that isn't found, or whose conditions are null, ends in an error, so Get can rely on
  // having conditions.
  MapConditions(const Core& core, const std::string& map) {
    for (const Json& step : core.configuration.GameData("online_maps_data_v2")["steps"].Entries()) {
      if (step["name"] == Json(map)) conditions_ = step["win_conditions"];
    }
    if (conditions_.IsNull()) throw Error("residents.json: there is no map " + map);
  }
  // The type of the fallback decides how the value is read: 0.0f gives a float, 0 an int. Small
  // types such as std::uint8_t have to be named. If an item occurs twice, the first one counts.
  template <typename Number>
  Number Get(const char* name, Number fallback) const {
    for (const Json& condition : conditions_.Entries()) {
      if (condition["item"] == Json(name)) return condition["item_count"].As<Number>();
    }
    return fallback;
  }

 private:
  Json conditions_;
};

}  // namespace

// One unknown map makes the whole call fail, not just its own table.
std::vector<RunningTable> Tables(const Core& core, const Json& tables) {
  constexpr std::uint8_t visitors = 50;
  std::vector<RunningTable> running;
  for (const Json& table : tables.Entries()) {
    const std::string map = table["map"].As<std::string>();
    const MapConditions conditions(core, map);
    // The same number serves as category and subcategory, both in the recipe and, as text, in the
    // room's properties, so the two places can't disagree.
    const int game = conditions.Get("category_type", 0);
    models::OnlineGameModeData recipe{.roomType = models::RoomType::Custom,
                                      .roomName = table["name"].As<std::string>(),
                                      .gameMode = map,
                                      .condition = table["rounds"].As<int>(),
                                      .fee = table["fee"].As<int>(),
                                      .haveVisitor = true,
                                      .visitorPlayers = visitors,
                                      .playersCount = conditions.Get<std::uint8_t>("players_count", 4),
                                      .categoryType = static_cast<models::MapType>(game),
                                      .categorySubType = static_cast<models::MapType>(game)};
    recipe.lastPredictRound = recipe.condition;
    recipe.predictionFactor = recipe.predictionAmount = 1000;  // the table knows what the map really promises
    recipe.minCap = conditions.Get("min_cap", 0.0f);
    recipe.maxCap = conditions.Get("max_cap", 0.0f);
    recipe.ludoGameType = static_cast<models::LudoGameType>(conditions.Get("ludo_game_type", 0));
    recipe.notPlayCounter = 3;
    const std::string number = std::to_string(game);
    // `maxPlayer` has room for the visitors too, while `seats` counts only those who play: a map
    // for 4 gives 4 + 50 + 1 = 55 places and 4 seats. The sum is an int and is cast back to one
    // byte, so a map may have at most 204 players.
    running.push_back(
        {.type = table["class"].As<std::string>(),
         .option = {.maxPlayer = static_cast<std::uint8_t>(recipe.playersCount + visitors + 1),
                    .properties =
                        net::TextMap::value_type{
                            {"game_mode", map},
                            {"category_type", number},
                            {"category_sub_type", number},
                            {"have_visitor", "True"},
                            {"room_meta_data", models::Serialize(models::GenerateRoomMetaData(recipe, {}))}}},
         .seats = recipe.playersCount});
  }
  return running;
}

// Needs `core.realTime` to be set already, since the room's properties include the voice address.
// Unlike at a game table, no places are added for visitors: `maxPlayer` is just the map's number
// of players.
RunningTable TalkRoom(const Core& core, const Json& room) {
  const std::string map = room["map"].As<std::string>();
  const MapConditions conditions(core, map);
  models::OnlineGameModeData recipe{.roomType = models::RoomType::Vip,
                                    .roomName = room["name"].As<std::string>(),
                                    .gameMode = map,
                                    .playersCount = conditions.Get<std::uint8_t>("players_count", 20)};
  // The fallbacks fit together, 6 speakers and 14 listeners making the 20 players above. Each is
  // read on its own, so a map that sets one of them doesn't shift the others.
  recipe.speakersCount = conditions.Get("speakers_count", 6);
  recipe.listenerCount = conditions.Get("listener_count", 14);
  recipe.lifeTimeInMinutes = conditions.Get("life_time", 45);
  recipe.roomBio = room["bio"].As<std::string>();
  const std::string number = std::to_string(conditions.Get("category_type", 0));
  // `seats` comes from the description's "people" and not from the map, so it can differ from
  // `maxPlayer`.
  RunningTable talk{.type = "ZoruZadaRoom",
                    .option = {.maxPlayer = recipe.playersCount,
                               .properties =
                                   net::TextMap::value_type{
                                       {"game_mode", map},
                                       {"category_type", number},
                                       {"category_sub_type", number},
                                       {"voice_addr", core.realTime->VoiceAddress()},
                                       {"room_static_data", models::Serialize(models::GenerateRoomStaticData(recipe))}}},
                    .seats = room["people"].As<std::size_t>()};
  for (const Json& line : room["chat"].Entries()) talk.talk.push_back(line.As<std::string>());
  return talk;
}

// Lists the residents by their `place`, reading each one's row anew, so changes to their records
// show at the next call.
std::vector<models::RoomOnlinePlayer> Players(Core& core) {
  std::vector<models::RoomOnlinePlayer> people;
  for (const Json& row : core.database.Query("SELECT player FROM residents ORDER BY place")) {
    const std::string id = row["player"].As<std::string>();
    Json exposed = players::Exposure(core, players::Row(core, id));
    // Must come before the values are read below, since it works on the same `exposed` that they
    // are taken from.
    players::ShowPrivileges(core, id, exposed);
    const int legend = players::Number(exposed, "legendary_boarder", -1);
    models::RoomOnlinePlayer person;
    person.playerId = id;
    person.name = players::Text(exposed, "name");
    person.level = players::Number(exposed, "boarder", 1);
    // A legendary border is sent as a negative number from -2 downwards: 0 becomes -2 and 3
    // becomes -5. Without one, `legend` is -1 and the border is the level.
    person.border = legend >= 0 ? -legend - 2 : person.level;
    person.avatar = players::Number(exposed, "avatar", 43);
    person.verificationType = static_cast<models::VerificationType>(players::Number(exposed, "VERIFICATION_TYPE", 0));
    people.push_back(std::move(person));
  }
  return people;
}

}  // namespace veloria::server::residents
