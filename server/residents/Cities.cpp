#include "server/residents/Cities.h"

#include <map>

#include "server/players/Cities.h"
#include "server/players/Songs.h"
#include "server/players/Souvenirs.h"
#include "server/residents/Talk.h"
#include "server/residents/Try.h"

namespace veloria::server::residents {

namespace {

using People = std::vector<std::string>;

// Describes a souvenir on a city's lawn, in the form in which cities are stored.
Json Tile(const Json& one) {
  return Json::Record{
      {"geo", Json::Record{{"x", one[1]}, {"y", one[2]}, {"flip_x", false}, {"scale_multiplier", one[3]}}},
      {"souvenir_id", one[0]}};
}

// Builds the city of a resident as the configuration file describes it. Other residents give its owner the souvenirs
// that are missing.
void Furnish(Core& core, const Json& source, const Json& city, const People& ids) {
  const std::string owner = city["owner"].As<std::string>();
  std::size_t neighbour = source["owner"].As<std::size_t>();
  std::map<int, int> standing;
  Json tiles = Json::List();
  for (const Json& one : source["souvenirs"].Entries()) {
    const std::string& giver = ids[++neighbour % ids.size()];
    const int item = one[0].As<int>();
    if (!players::IsSouvenir(core, item)) continue;
    tiles.Add(Tile(one));
    if (++standing[item] <= players::CountSouvenirs(core, owner, item)) continue;
    players::GiveSouvenir(core, owner, {.item = item, .giver = giver == owner ? "" : giver});
  }
  const Json &name = source["name"], &song = source["song"], map = Json::Record{{"tiles", std::move(tiles)}};
  const bool isNamed = city["name"] == name;
  const bool isPlaying = Json::Parse(city["settings"].As<std::string>())["music_id"] == song;
  if (isNamed && isPlaying && Json::Parse(city["map"].As<std::string>()) == map) return;
  players::ChangeCity(
      core, city,
      {.name = isNamed ? "" : name.As<std::string>(), .settings = Json::Record{{"music_id", song}}, .map = map});
}

Json Build(Core& core, const Json& source, const std::string& owner, const People& ids) {
  const std::int64_t id = players::FoundCity(core, owner, source["name"].As<std::string>(), 0);
  Furnish(core, source, players::CityRow(core, id), ids);
  // Dates a resident's new city back, so that it looks as if it had stood there for a while.
  constexpr std::int64_t day = 24 * 3600;
  const std::int64_t place = source["owner"].As<std::int64_t>();
  core.database.Query("UPDATE cities SET created_at = created_at - ?, edited_at = edited_at - ? WHERE id = ?",
                      {day * (20 + place * 3), day * (place % 6), id});
  return players::CityRow(core, id);
}

// Lets all residents visit a city; most of them like it.
void Visit(Core& core, const Json& source, const Json& city, const People& ids) {
  const std::size_t taste = 2 + source["song"].As<std::size_t>();
  for (std::size_t i = 0; i < ids.size(); ++i) {
    if (city["owner"] == Json(ids[i])) continue;
    players::VisitCity(core, city, ids[i]);
    if (i % taste != 0) players::LikeCity(core, city, ids[i]);
  }
  players::CountSong(core, source["song"].As<std::int64_t>(), static_cast<int>(ids.size()), 1);
  Discuss(core, players::cityComments, city["id"], ids, source["comments"]);
}

}  // namespace

void BuildCities(Core& core, const People& ids) {
  for (const Json& source : core.configuration.File("cities.json")["cities"].Entries()) {
    const std::string& owner = ids.at(source["owner"].As<std::size_t>());
    Try(core, "city " + source["name"].Write(), [&] {
      const Json known = players::CityIds(core, owner);
      if (known.Size() == 0) return Visit(core, source, Build(core, source, owner, ids), ids);
      Furnish(core, source, players::CityRow(core, known[0].As<std::int64_t>()), ids);
    });
  }
}

}  // namespace veloria::server::residents
