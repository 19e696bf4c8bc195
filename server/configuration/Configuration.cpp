#include "server/configuration/Configuration.h"

#include <mutex>
#include <optional>
#include <set>

#include "base/DateTime.h"
#include "base/Error.h"
#include "base/Folded.h"
#include "base/ProgramFolder.h"
#include "base/Unicode.h"
#include "base/Version.h"
#include "server/configuration/Checks.h"
#include "server/configuration/Expected.h"
#include "server/configuration/Records.h"
#include "server/configuration/Sent.h"
#include "server/configuration/Texts.h"
#include "server/configuration/Things.h"

namespace veloria::configuration {

namespace {

// Guards the settings of the app configuration, which may change while other threads read them.
std::mutex settings;

constexpr std::int64_t day = 24 * 3600;
constexpr std::int64_t firstMonday = 4 * day;

std::int64_t WeekOf(std::int64_t time) { return (time - firstMonday) / (7 * day); }
std::int64_t MondayOf(std::int64_t week) { return firstMonday + week * 7 * day; }

// Whether a day of the year, such as "12/21", lies in this week.
bool HasDay(std::int64_t week, const std::string& date) {
  for (int passed = 0; passed < 7; ++passed) {
    if (DateText(MondayOf(week) + passed * day).starts_with(date)) return true;
  }
  return false;
}

// Returns which event of a list takes place in this week, if any. The events take turns, but one with a `day` only
// takes place in the week of that day.
std::optional<std::size_t> OnTurn(const Json& list, std::int64_t week) {
  std::vector<std::size_t> others;
  for (std::size_t i = 0; i < list.Size(); ++i) {
    const Json* const date = list[i].Find("day");
    if (!date) others.push_back(i);
    if (date && HasDay(week, date->As<std::string>())) return i;
  }
  if (others.empty()) return std::nullopt;
  return others[static_cast<std::size_t>(week) % others.size()];
}

// Adds to a weekly event the dates on which it begins and ends, and an id of its own for this week.
Json Dated(Json event, std::int64_t week, int days) {
  event.Set("uid", event["uid"].As<std::string>() + "_" + std::to_string(week));
  event.Set("start_date", MondayOf(week));
  event.Set("end_date", MondayOf(week) + days * day);
  return event;
}

// The items that an offer contains in a given week. They may take turns, so that players who have bought the offer find
// another item when it comes back.
Json ThingsOf(const Json& offer, std::int64_t week) {
  Json things = Json::List();
  for (Json thing : offer["data"].Entries()) {
    const Json& turns = thing["item_count"];
    if (turns.IsList()) thing.Set("item_count", Json(turns[static_cast<std::size_t>(week) % turns.Size()]));
    things.Add(std::move(thing));
  }
  return things;
}

// Lists all offers for the game, even those that can't be bought at present: the game chooses an offer's layout by its
// position in the list.
Json Offers(const Json& all, std::int64_t now) {
  const std::int64_t week = WeekOf(now);
  const std::optional<std::size_t> live = OnTurn(all, week);
  Json offers = Json::List();
  for (std::size_t i = 0; i < all.Size(); ++i) {
    Json offer = Dated(all[i], week, 7);
    offer.Set("offer", i == live);
    offer.Set("data", ThingsOf(all[i], week));
    offers.Add(std::move(offer));
  }
  return offers;
}

// Corrects how many copies of each limited item are still for sale: subtracts those that were already sold.
Json Without(Json record, const std::map<std::string, int>& taken) {
  Json steps = Json::List();
  for (Json step : record["steps"].Entries()) {
    const auto found = taken.find(step["name"].As<std::string>());
    Json conditions = Json::List();
    for (Json condition : step["win_conditions"].Entries()) {
      if (found != taken.end() && condition["item"] == Json("item_count")) {
        condition.Set("item_count", std::to_string(std::max(condition["item_count"].As<int>() - found->second, 0)));
      }
      conditions.Add(std::move(condition));
    }
    step.Set("win_conditions", std::move(conditions));
    steps.Add(std::move(step));
  }
  record.Set("steps", std::move(steps));
  return record;
}

// Checks the piggy bank, in which players collect tickets that they can then buy. One file says how many tickets each
// of its steps holds, and another one how many are sold; both numbers must be the same.
void CheckJar(const std::filesystem::path& folder) {
  const std::filesystem::path steps = folder / "game_data/piggy_bank.json", prices = folder / "shops/piggy_bank.json";
  if (!std::filesystem::exists(steps) || !std::filesystem::exists(prices)) return;
  const Json packs = ReadFile(prices)["steps"];
  ReadAs(steps, [&](const Json& jar) {
    ExpectSteps(jar, [&](const Json& step, int) {
      for (const Json& pack : packs.Entries()) {
        const int sold = pack["rewards"].GetChecked("ticket", 0),
                  held = step["win_conditions"]["target_ticket"].As<int>();
        if (pack["id"] != step["name"] || sold == held) continue;
        throw Error("\"target_ticket\" is " + std::to_string(held) + ", but shops/piggy_bank.json has a price for " +
                    std::to_string(sold));
      }
    });
    return jar;
  });
}

// These functions check the content of a configuration file, and prepare it for sending.
Json ToApplication(Json application) {
  application.Set("data", WithNumericSwitches(application["data"]));
  CheckApplication(application);
  // The file lists the earlier versions that may still play. The newest one stands last.
  Json::List versions = application["data"]["active_version"].Entries();
  std::erase(versions, Json(gameVersion));
  versions.push_back(gameVersion);
  application.FindOrAdd("data").Set("active_version", std::move(versions));
  application.Set("version", gameVersion);
  return application;
}

// Reads the app configuration, with what the owner of a house for strangers has set in a folder of their own.
Json ReadApplication(const std::filesystem::path& file, const std::filesystem::path& ofOwner) {
  Json application = ReadFile(file);
  Json& data = application.FindOrAdd("data");
  const std::filesystem::path own = ofOwner / "settings.json";
  if (ofOwner.empty()) {
    data.Set("public_chat_after", 0);  // at home all are friends, who write to each other at once
  } else if (std::filesystem::exists(own)) {
    return ReadAs(own, [&](const Json& settings) {
      for (const auto& [name, value] : settings.Members()) data.Set(name, value);
      return ToApplication(application);
    });
  }
  return ReadAs(file, [&](const Json&) { return ToApplication(application); });
}

Json ToOffers(const Json& written) {
  const Json offers = JoinTexts(written);
  CheckOffers(offers);
  return offers["items"];
}

Json ToLeaderboards(Json boards) {
  Json& tournament = boards.FindOrAdd("tournament");
  tournament.Set("meta_data", WithNumericSwitches(tournament["meta_data"]));
  CheckLeaderboards(boards);
  return boards;
}

// A text prepared for the search for forbidden words: only its letters, and the position of each in the original text.
struct SeenText {
  explicit SeenText(const std::u32string& text) {
    for (std::size_t i = 0; i < text.size(); ++i) {
      const char32_t letter = Folded(text[i]);
      if (letter == 0) continue;
      letters += letter;
      places.push_back(i);
    }
  }
  std::u32string letters;
  std::vector<std::size_t> places;
};

}  // namespace

std::string DateText(std::int64_t time) { return DateTime(time * 1000).FormatUtc(storedDatePattern); }

std::string MomentText(std::int64_t time) { return DateTime(time * 1000).FormatUtc("yyyy-MM-ddTHH:mm:ss+00:00"); }

std::filesystem::path Folder() { return RootFolder() / "server/data"; }

Configuration::Configuration(const std::filesystem::path& folder, bool hasPeople, const std::filesystem::path& ofOwner)
    : startup_(ReadChecked(folder / "startup.json", CheckStartup)),
      application_(ReadApplication(folder / "application.json", ofOwner)),
      offers_(ReadAs(folder / "offers.json", ToOffers)),
      leaderboards_(ReadAs(folder / "leaderboards.json", ToLeaderboards)),
      productToken_(ReadAs(folder / "product.json", [](const Json& file) { return file["token"].As<std::string>(); })) {
  static constexpr std::pair<const char*, void (*)(const Json&)> others[] = {{"gifts.json", CheckGifts},
                                                                             {"referral.json", CheckReferral},
                                                                             {"clans.json", CheckClans},
                                                                             {"cinema.json", CheckCinema}};
  for (const auto& [file, check] : others) files_[file] = ReadChecked(folder / file, check);
  clans_ = ClanRules::Read(File("clans.json"));
  files_["residents.json"] = Json::Record{{"people", Json::List()}, {"clans", Json::List()}};
  if (hasPeople) {
    files_["residents.json"] = ReadChecked(folder / "residents.json", CheckResidents);
    files_["cities.json"] = ReadAs(folder / "cities.json", [&](const Json& cities) {
      CheckCities(cities, File("residents.json")["people"].Size());
      return cities;
    });
  }
  const Json refused = ReadChecked(folder / "refused_words.json", CheckRefusedWords);
  for (const Json& word : refused["words"].Entries()) {
    refusedWords_.push_back(SeenText(ToUtf32(word.As<std::string>())).letters);
  }
  for (const char* name : {"game_rules", "clan_rules", "daro_rize_rules"}) {
    rules_[name] = ReadText(folder / "rules" / (std::string(name) + ".txt"));
  }
  application_.FindOrAdd("data").Set("shopping_center", Json::Record{{"shops", ReadShops(folder / "shops")}});
  ReadGameData(folder);
  ReadChallenges(folder);
}

void Configuration::ReadGameData(const std::filesystem::path& folder) {
  Json records = Json::List();
  for (Json record : ReadRecords(folder / "game_data").Entries()) {
    if (record["name"] == Json("souvenir_config")) {
      for (const Json& pack : PackSources()) AddPackSouvenirs(record, pack);
    }
    records.Add(std::move(record));
  }
  application_.Set("game_data", std::move(records));
  CheckJar(folder);
  for (const char* name : {"chat_tiers", "music_data", "online_maps_categories", "online_maps_data_v2",
                           "souvenir_city_config", "souvenir_config"}) {
    // Throws Error if the game data lack a record that the server itself needs to answer requests, such as the list of
    // online tables.
    GameData(name);
  }
  const Json* const packs = FindGameData("asset_bundles");
  uniqueAvatars_ = configuration::UniqueAvatars(packs ? (*packs)["steps"].Entries() : Json::List());
}

void Configuration::ReadChallenges(const std::filesystem::path& folder) {
  std::set<std::string> maps;
  const auto addMaps = [&](const char* lobby) {
    const Json* const record = FindGameData(lobby);
    for (const Json& step : record ? (*record)["steps"].Entries() : Json::List()) {
      maps.insert(step["name"].As<std::string>());
    }
  };
  addMaps("online_maps_data_v2");
  matchMaps_ = ReadRecords(folder / "match_server", [&](auto& name, auto& record) {
    CheckRecord(name, record);
    // No two kinds of online tables ("maps") may have the same name, since the game shows all of them side by side.
    ExpectSteps(record, [&](auto& step, int) { ExpectNew(step, "name", maps); });
  });
  // Adds the names of offline tables only after this check, since they may be the same as those of online tables.
  addMaps("offline_maps_data");
  application_.Set("game_event_challenge_data",
                   ReadRecords(folder / "challenges", [&](auto&, auto& record) { CheckChallenge(record, maps); }));
}

void Configuration::AddMatchServer(int port) {
  const std::lock_guard lock(settings);
  application_.FindOrAdd("data").Set("velornet_port", port);
  Json records = Json::List();
  for (Json record : application_["game_data"].Entries()) {
    for (const Json& more : matchMaps_.Entries()) {
      if (more["name"] != record["name"]) continue;
      for (const Json& step : more["steps"].Entries()) record.FindOrAdd("steps").Add(step);
    }
    records.Add(std::move(record));
  }
  application_.Set("game_data", std::move(records));
}

Json Configuration::Application(std::int64_t now) const {
  Json sent;
  for (const char* key : {"product_id", "version", "active", "force"}) sent.Set(key, application_[key]);
  {
    const std::lock_guard lock(settings);
    Json data = application_["data"];
    data.Set("shop", Json::Record{{"items", Offers(offers_, now)}});
    sent.Set("data", data.Write());
  }
  sent.Set("changes", application_.GetChecked("changes", ""));
  sent.Set("server_time", DateText(now));
  sent.Set("midnight_diff", application_.GetChecked("midnight_diff", 0.0));
  sent.Set("game_data", GameDataText());
  sent.Set("game_event_challenge_data", Challenges(now).Write());
  return sent;
}

std::string Configuration::Censored(const std::string& text) const {
  std::u32string shown = ToUtf32(text);
  const SeenText read(shown);
  bool isPolite = true;
  for (const std::u32string& rude : refusedWords_) {
    for (std::size_t at = read.letters.find(rude); at != rude.npos; at = read.letters.find(rude, at + rude.size())) {
      const std::size_t last = read.places[at + rude.size() - 1];
      std::fill(shown.begin() + read.places[at], shown.begin() + last + 1, U'_');
      isPolite = false;
    }
  }
  return isPolite ? text : ToUtf8(shown);
}

const Json& Configuration::GameData(std::string_view name) const {
  if (const Json* const record = FindGameData(name)) return *record;
  throw Error("There is no game data " + std::string(name));
}

const Json* Configuration::FindGameData(std::string_view name) const {
  for (const Json& record : application_["game_data"].Entries()) {
    if (record["name"] == Json(name)) return &record;
  }
  return nullptr;
}

bool Configuration::HasStep(std::string_view record, std::string_view step) const {
  const Json* found = FindGameData(record);
  if (!found) return false;
  const auto& steps = (*found)["steps"].Entries();
  return std::ranges::any_of(steps, [&](const Json& entry) { return entry["name"] == Json(step); });
}

void Configuration::CountSoldCopy(const std::string& record, const std::string& step) {
  const std::lock_guard lock(settings);
  ++taken_[record][step];
  ++changes_;
}

std::string Configuration::GameDataText() const {
  const std::lock_guard lock(settings);
  std::string text;
  for (const Json& record : application_["game_data"].Entries()) {
    const auto taken = taken_.find(record["name"].As<std::string>());
    text += (text.empty() ? "[" : ",") + (taken == taken_.end() ? record : Without(record, taken->second)).Write();
  }
  return text + "]";
}

Json Configuration::Challenges(std::int64_t now) const {
  const Json& all = application_["game_event_challenge_data"];
  const std::int64_t week = WeekOf(now);
  const std::optional<std::size_t> live = OnTurn(all, week);
  // A weekly challenge lasts six days, from Monday until Sunday begins; its winners are shown on Sunday.
  return live ? Json::List{Dated(all[*live], week, 6)} : Json::List();
}

void Configuration::Appoint(const std::string& player) {
  const std::lock_guard lock(settings);
  application_.FindOrAdd("data").FindOrAdd("chat_admins").Add(player);
  ++changes_;
}

Json Configuration::Setting(std::string_view key) const {
  const std::lock_guard lock(settings);
  const Json* setting = application_["data"].Find(key);
  return setting ? *setting : Json();
}

void Configuration::Set(const std::string& key, Json value) {
  const std::lock_guard lock(settings);
  Json& setting = application_.FindOrAdd("data").FindOrAdd(key);
  if (setting == value) return;
  setting = std::move(value);
  ++changes_;
}

}  // namespace veloria::configuration
