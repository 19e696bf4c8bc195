#include "server/residents/Cities.h"

#include "server/api/Music.h"
#include "server/configuration/Records.h"
#include "server/players/Cities.h"
#include "server/players/Souvenirs.h"
#include "server/residents/Talk.h"

namespace veloria::server::residents {

namespace {

using People = std::vector<std::string>;

// The souvenirs as they stand on the lawn.
Json Tiles(const Json& souvenirs) {
  Json tiles = Json::List();
  for (const Json& one : souvenirs.Entries()) {
    tiles.Add(Json::Record{
        {"souvenir_id", one[0]},
        {"geo", Json::Record{{"x", one[1]}, {"y", one[2]}, {"flip_x", false}, {"scale_multiplier", one[3]}}}});
  }
  return Json::Record{{"tiles", std::move(tiles)}};
}

void Build(Core& core, const Json& source, const std::string& owner, const People& ids) {
  std::size_t neighbour = source["owner"].As<std::size_t>();
  for (const Json& one : source["souvenirs"].Entries()) {
    const std::string& giver = ids[++neighbour % ids.size()];
    players::GiveSouvenir(core, owner, {.item = one[0].As<int>(), .giver = giver == owner ? "" : giver});
  }
  const std::int64_t id = players::FoundCity(core, owner, source["name"].As<std::string>(), 0);
  players::ChangeCity(core, players::CityRow(core, id),
                      {.settings = Json::Record{{"music_id", source["song"]}}, .map = Tiles(source["souvenirs"])});
  // It has stood there for a while.
  constexpr std::int64_t day = 24 * 3600;
  const std::int64_t place = source["owner"].As<std::int64_t>();
  core.database.Query("UPDATE cities SET created_at = created_at - ?, edited_at = edited_at - ? WHERE id = ?",
                      {day * (20 + place * 3), day * (place % 6), id});
}

// Everybody has a look, and most like what they see.
void Visit(Core& core, const Json& source, const Json& city, const People& ids) {
  const std::size_t taste = 2 + source["song"].As<std::size_t>();
  for (std::size_t i = 0; i < ids.size(); ++i) {
    if (city["owner"] == Json(ids[i])) continue;
    players::VisitCity(core, city, ids[i]);
    if (i % taste != 0) players::LikeCity(core, city, ids[i]);
  }
  CountSong(core, source["song"].As<std::int64_t>(), static_cast<int>(ids.size()), 1);
  Discuss(core, cityComments, city["id"], ids, source["comments"]);
}

}  // namespace

const Json& Cities() {
  static const Json cities = configuration::ReadFile(configuration::Folder() / "cities.json");
  return cities;
}

void BuildCities(Core& core, const People& ids) {
  for (const Json& source : Cities()["cities"].Entries()) {
    const std::string& owner = ids.at(source["owner"].As<std::size_t>());
    if (players::CityIds(core, owner).Size() > 0) continue;
    Build(core, source, owner, ids);
    Visit(core, source, players::CityRow(core, players::CityIds(core, owner)[0].As<std::int64_t>()), ids);
  }
}

}  // namespace veloria::server::residents
