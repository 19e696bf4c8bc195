/*
 * Turns a town's JSON description into tables that can be opened, and a list of player ids into
 * people who can be seated at them. What describes a single table, such as its name, rounds or
 * fee, comes from the JSON; what belongs to the map comes from the catalogue of online maps, with
 * a default given here for each value. Each builder first fills a recipe and then generates one
 * room property from it, next to the plain text properties. An unknown map or room class ends the
 * building of that table with an Error.
 */
#include "server/residents/Tables.h"

#include "base/Log.h"
#include "models/room/RecordPlaces.h"
#include "models/room/RoomCreation.h"
#include "server/configuration/Steps.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/players/Privileges.h"
#include "server/realtime/RealTime.h"
#include "server/rooms/Rules.h"
#include "server/talk/Phrases.h"

namespace veloria::server::residents {

using configuration::Condition;

namespace {

// Finds a map in the catalogue of online maps. Throws Error when the catalogue doesn't have it.
const Json& StepOf(const Core& core, const std::string& map) {
  // The result refers to the catalogue's entry instead of copying it. Both callers read it only
  // while they build a table and keep no reference to it.
  const Json* const step = configuration::FindStep(core.configuration.GameData("online_maps_data_v2"), map);
  if (!step) throw Error("residents.json: there is no map " + map);
  return *step;
}

// Builds a table for a game from one entry of the town's "tables". The room class is checked
// before the map, so an entry with both wrong reports the class.
RunningTable GameTable(const Core& core, const Json& table) {
  // Used twice below, in the recipe and in the room's size, which have to agree.
  constexpr std::uint8_t visitors = 50;
  // How many seconds a spectator who is away keeps their place at a table of residents. The time is short, since the
  // server can't shut down before all such places are free.
  constexpr int longestAbsence = 60;
  const std::string map = table["map"].As<std::string>();
  const std::string type = table["class"].As<std::string>();
  if (!RoomClasses().contains(type)) throw Error("residents.json: there are no rooms of the class " + type);
  const Json& step = StepOf(core, map);
  const int game = Condition(step, "category_type", 0);
  models::OnlineGameModeData recipe{
      .roomType = Condition(step, "custom", false) ? models::RoomType::Custom : models::RoomType::Normal,
      .roomName = table.GetOr("name", std::string()),
      .gameMode = map,
      .condition = table["rounds"].As<int>(),
      .fee = table["fee"].As<int>(),
      .visitorPlayers = visitors,
      .playersCount = Condition(step, "players_count", std::uint8_t{4}),
      .categoryType = static_cast<models::MapType>(game),
      .categorySubType = static_cast<models::MapType>(game)};
  recipe.haveVisitor = true;
  // Has to follow the recipe's initialization, since it copies the number of rounds: with 5
  // rounds, the last round for a prediction is 5 too.
  recipe.lastPredictRound = recipe.condition;
  // The prize for a spectator who guesses a game's winner. The number is too high on purpose: the server lowers it to
  // the highest prize that its configuration allows at this table.
  recipe.predictionFactor = recipe.predictionAmount = 1000;
  recipe.minCap = Condition(step, "min_cap", 0.0f);
  recipe.maxCap = Condition(step, "max_cap", 0.0f);
  recipe.ludoGameType = static_cast<models::LudoGameType>(Condition(step, "ludo_game_type", 0));
  recipe.notPlayCounter = 3;
  recipe.haveVisitorVoice = Condition(step, "visitor_voice", false);
  const std::string number = std::to_string(game);
  // The room's size covers players, spectators and one more: a map for 4 players gives 4 + 50 + 1
  // = 55. The sum has to fit into 8 bits, so a map can have at most 204 players here. `seats`
  // counts the players alone.
  return {
      .type = type,
      .option = {.maxPlayer = static_cast<std::uint8_t>(recipe.playersCount + visitors + 1),
                 .playersTtl = longestAbsence,
                 .properties = net::TextMap::value_type{{"game_mode", map},
                                                        {"category_type", number},
                                                        {"category_sub_type", number},
                                                        {"have_visitor", "True"},
                                                        {"voice_addr", RealTime::Of(core).VoiceAddress()},
                                                        models::Property(models::GenerateRoomMetaData(recipe, {}))}},
      .seats = recipe.playersCount};
}

// Builds the talk room from the town's "talk" entry. Unlike a game table, it adds no places for
// spectators and sets no time for absent players.
RunningTable TalkRoom(const Core& core, const Json& town) {
  const Json& room = town["talk"];
  const std::string map = room["map"].As<std::string>();
  const Json& step = StepOf(core, map);
  models::OnlineGameModeData recipe{.roomType = models::RoomType::Vip,
                                    .roomName = room["name"].As<std::string>(),
                                    .gameMode = map,
                                    .playersCount = Condition(step, "players_count", std::uint8_t{20})};
  // The defaults fit together: 6 speakers and 14 listeners make the 20 players assumed above.
  // Change them together.
  recipe.speakersCount = Condition(step, "speakers_count", 6);
  recipe.listenerCount = Condition(step, "listener_count", 14);
  recipe.lifeTimeInMinutes = Condition(step, "life_time", 45);
  recipe.roomBio = room["bio"].As<std::string>();
  const std::string number = std::to_string(Condition(step, "category_type", 0));
  // `seats` comes from the JSON and the room's size from the map, so they can differ: with 8
  // people and the default size, 8 seats stand against 20 places.
  RunningTable talk{
      .type = "ZoruZadaRoom",
      .option = {.maxPlayer = recipe.playersCount,
                 .properties = net::TextMap::value_type{{"game_mode", map},
                                                        {"category_type", number},
                                                        {"category_sub_type", number},
                                                        {"voice_addr", RealTime::Of(core).VoiceAddress()},
                                                        {"name_en", room["name_en"].As<std::string>()},
                                                        {"bio_en", room["bio_en"].As<std::string>()},
                                                        models::Property(models::GenerateRoomStaticData(recipe))}},
      .seats = room["people"].As<std::size_t>()};
  // The phrases need the whole town, not just its "talk" entry. They are shared and constant, so
  // copies of the table use the same object. GameTable sets none.
  talk.phrases = std::make_shared<const talk::Phrases>(room["chat"], town);
  return talk;
}

}  // namespace

// Lists the game tables in the order of the JSON, then the talk room.
std::vector<RunningTable> Tables(const Core& core, const Json& town) {
  std::vector<RunningTable> running;
  // Each table has a guard of its own, and `push_back` runs only once `make` has returned, so a
  // builder that throws adds nothing to the list.
  const auto add = [&](auto make) { log::Guard("A table of the residents", [&] { running.push_back(make()); }); };
  for (const Json& table : town["tables"].Entries()) add([&] { return GameTable(core, table); });
  add([&] { return TalkRoom(core, town); });
  return running;
}

// Keeps the order of `ids`, and an id given twice yields two entries. There is no guard here: if
// one profile throws, the caller gets no list at all.
std::vector<models::RoomOnlinePlayer> Players(Core& core, const std::vector<std::string>& ids) {
  std::vector<models::RoomOnlinePlayer> people;
  for (const std::string& id : ids) {
    Json exposed = players::PublicProfileOf(core, id);
    // Has to come before `Seat`, which builds the player from `exposed` as it is at that moment.
    players::ShowPrivileges(core, id, exposed);
    people.push_back(players::Seat(exposed));
  }
  return people;
}

}  // namespace veloria::server::residents
