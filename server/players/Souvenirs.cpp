#include "server/players/Souvenirs.h"

#include "server/configuration/Steps.h"
#include "server/core/Refusal.h"
#include "server/players/Exposed.h"

namespace veloria::server::players {

namespace {

constexpr std::int64_t pageLength = 12;

using configuration::Condition;

// Finds a souvenir in the game's catalogue of souvenirs; null when it isn't there.
const Json* FindStep(const Core& core, int item) {
  return configuration::FindStep(core.configuration.GameData("souvenir_config"), std::to_string(item));
}

// Reads from the catalogue how many copies of a souvenir there can be in all.
int Edition(const Core& core, int item) {
  const Json* step = FindStep(core, item);
  return step ? Condition(*step, "max_cap", 0) : 0;
}

// The copies of each souvenir are numbered. Returns the highest number that a copy has; lower numbers whose copies have
// disappeared with their owner's account aren't used again.
int LastNumber(Core& core, int item) {
  return core.database.First("SELECT coalesce(max(num), 0) AS num FROM souvenirs WHERE item = ?", {item})["num"]
      .As<int>();
}

// Describes who has given a souvenir, in the form that profiles have; empty if the giver wants to stay anonymous.
Json Giver(Core& core, const Json& row) {
  if (row["giver"].IsNull() || row["anonymous"] == Json(1)) return {};
  const Json exposed = PublicProfileOf(core, Json::Record{{"id", row["giver"]}, {"exposed", row["exposed"]}});
  return Json::Record{{"client_id", row["giver"]},
                      {"client_name", Text(exposed, "name")},
                      {"avatar", Number(exposed, "avatar", 43)},
                      {"client_level", Number(exposed, "boarder", 1)},
                      {"border", std::to_string(Number(exposed, "legendary_boarder", -1))},
                      {"verification", Number(exposed, "VERIFICATION_TYPE", 0)}};
}

Json Describe(Core& core, const std::string& owner, const Json& row) {
  Json giver = Giver(core, row);
  const int number = row["num"].As<int>();
  return Json::Record{{"id", row["id"]},
                      {"item_id", row["item"]},
                      {"has_buyer", !giver.IsNull()},
                      {"purchased_by", std::move(giver)},
                      {"owner", owner},
                      {"anonymous", row["anonymous"] == Json(1)},
                      {"num", number},
                      {"total", std::max(number, Edition(core, row["item"].As<int>()))},
                      {"price", 0},
                      {"price_type", 0},
                      {"created_at", configuration::DateText(row["created_at"].As<std::int64_t>())}};
}

// Whether the owner hides their souvenirs from this viewer.
bool IsHidden(Core& core, const std::string& owner, const std::string& viewer) {
  const Json stored = core.database.First("SELECT profile FROM players WHERE id = ?", {owner});
  const std::string profile = stored.IsNull() ? "" : stored["profile"].As<std::string>();
  return owner != viewer && !profile.empty() && Json::Parse(profile).GetChecked("profile_souvenir_visibility", 0) == 2;
}

// Lists an owner's souvenirs, the newest first, with the public profiles of the players who gave them.
Json::List Copies(Core& core, const std::string& owner, std::int64_t count, std::int64_t from) {
  return core.database.Query(
      "SELECT souvenirs.id, item, num, giver, anonymous, created_at, exposed FROM souvenirs"
      " LEFT JOIN players ON players.id = giver WHERE owner = ? ORDER BY souvenirs.id DESC LIMIT ? OFFSET ?",
      {owner, count, from});
}

}  // namespace

void PrepareSouvenirs(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS souvenirs (id INTEGER PRIMARY KEY AUTOINCREMENT,"
      " owner TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, item INTEGER NOT NULL, num INTEGER NOT NULL,"
      " giver TEXT REFERENCES players (id) ON DELETE SET NULL, anonymous INTEGER NOT NULL, created_at INTEGER NOT "
      "NULL)");
  core.database.Query("CREATE INDEX IF NOT EXISTS souvenirs_of_owner ON souvenirs (owner)");
  core.database.Query("CREATE INDEX IF NOT EXISTS souvenirs_of_giver ON souvenirs (giver)");
  core.database.Query("CREATE INDEX IF NOT EXISTS souvenirs_by_item ON souvenirs (item, num)");
}

Json SouvenirCatalogue(Core& core) {
  Json catalogue = core.configuration.GameData("souvenir_config");
  Json steps = Json::List();
  for (Json step : catalogue["steps"].Entries()) {
    const int left =
        Condition(step, "max_cap", 0) - LastNumber(core, std::atoi(step["name"].As<std::string>().c_str()));
    Json facts = Json::List();
    for (Json fact : step["win_conditions"].Entries()) {
      if (fact["item"] == Json("remaining_cap")) fact.Set("item_count", std::to_string(std::max(left, 0)));
      facts.Add(std::move(fact));
    }
    step.Set("win_conditions", std::move(facts));
    steps.Add(std::move(step));
  }
  catalogue.Set("steps", std::move(steps));
  return catalogue;
}

SouvenirOffer OfferOf(Core& core, int item) {
  const Json* step = FindStep(core, item);
  if (!step || Condition(*step, "enable", 0) != 1) throw Refusal(404, "unknown_souvenir");
  return {.price = std::atoi((*step)["price"].As<std::string>().c_str()),
          .priceType = Condition(*step, "price_type", 0),
          .left = Condition(*step, "max_cap", 0) - LastNumber(core, item)};
}

bool IsSouvenir(const Core& core, int item) { return Edition(core, item) > 0; }

void GiveSouvenir(Core& core, const std::string& owner, const Souvenir& souvenir) {
  if (!IsSouvenir(core, souvenir.item)) throw Refusal(404, "unknown_souvenir");
  core.database.Query(
      "INSERT INTO souvenirs (owner, item, num, giver, anonymous, created_at)"
      " VALUES (?1, ?2, 1 + (SELECT coalesce(max(num), 0) FROM souvenirs WHERE item = ?2), ?3, ?4, ?5)",
      {owner, souvenir.item, souvenir.giver.empty() ? Json() : Json(souvenir.giver),
       static_cast<int>(souvenir.isAnonymous), core.Now()});
}

int CountSouvenirs(Core& core, const std::string& owner, int item) {
  // The + before `item` keeps the database from using the index of souvenir kinds: there may be thousands of copies of
  // one kind, but few souvenirs of one owner.
  return core.database
      .First("SELECT count(*) AS count FROM souvenirs WHERE owner = ? AND +item = ?", {owner, item})["count"]
      .As<int>();
}

Json Souvenirs(Core& core, const std::string& owner, const std::string& viewer, int page) {
  Json list = Json::List();
  if (IsHidden(core, owner, viewer)) return Json::Record{{"souvenirs", list}, {"total_count", 0}};
  for (const Json& row : Copies(core, owner, pageLength, std::max(page, 0) * pageLength)) {
    list.Add(Describe(core, owner, row));
  }
  const Json count = core.database.First(
      "SELECT count(*) AS count, count(DISTINCT item) AS kinds FROM souvenirs WHERE owner = ?", {owner});
  return Json::Record{{"souvenirs", std::move(list)}, {"total_count", count["count"]}, {"kinds", count["kinds"]}};
}

Json SouvenirsBut(Core& core, const std::string& owner, const std::string& viewer, std::map<int, int> without) {
  Json list = Json::List();
  if (IsHidden(core, owner, viewer)) return list;
  constexpr int all = -1;
  Json::List copies = Copies(core, owner, all, 0);
  const auto taken = std::remove_if(copies.rbegin(), copies.rend(),
                                    [&](const Json& row) { return without[row["item"].As<int>()]-- > 0; });
  for (auto row = taken.base(); row != copies.end(); ++row) list.Add(Describe(core, owner, *row));
  return list;
}

}  // namespace veloria::server::players
