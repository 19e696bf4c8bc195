#include "server/configuration/Checks.h"

#include <set>

#include "base/Error.h"

namespace veloria::configuration {

namespace {

enum class Kind { Integer, Text, Flag };

struct Setting {
  const char* key;
  Kind kind;
};

// What every step of a record must bring along. Records that are not listed are free in their settings.
const std::map<std::string, std::vector<Setting>> requiredConditions = {
    {"offline_maps_categories",
     {{"active", Kind::Flag},
      {"enable", Kind::Flag},
      {"category_type", Kind::Integer},
      {"name_en", Kind::Text},
      {"name_fa", Kind::Text}}},
    {"offline_maps_data",
     {{"active", Kind::Flag},
      {"enable", Kind::Flag},
      {"category_type", Kind::Integer},
      {"players_count", Kind::Integer},
      {"lvlUnlock", Kind::Integer},
      {"winCondition", Kind::Integer},
      {"name_en", Kind::Text},
      {"name_fa", Kind::Text}}},
    {"online_maps_categories",
     {{"active", Kind::Flag}, {"enable", Kind::Flag}, {"category_type", Kind::Integer}, {"name_fa", Kind::Text}}},
    {"online_maps_data_v2",
     {{"active", Kind::Flag},
      {"enable", Kind::Flag},
      {"type", Kind::Integer},
      {"category_type", Kind::Integer},
      {"players_count", Kind::Integer},
      {"winCondition", Kind::Integer},
      {"name_fa", Kind::Text}}},
};

// Records whose steps cost something: the game reads `price` as a whole number.
bool NeedsPrice(const std::string& name) { return name == "offline_maps_data" || name == "online_maps_data_v2"; }

void CheckValue(const Json* value, const char* key, Kind kind) {
  if (!value) throw Error(std::string("\"") + key + "\" is missing");
  const bool good = kind == Kind::Text      ? value->IsText() && value->As<std::string>() != ""
                    : kind == Kind::Integer ? value->IsInteger()
                                            : value->IsBool();
  const char* expected = kind == Kind::Text ? "a text" : kind == Kind::Integer ? "a whole number" : "true or false";
  if (!good) throw Error(std::string("\"") + key + "\" must be " + expected);
}

void CheckItems(const Json& step, const char* list) {
  if (const Json* items = step.Find(list); items && !items->IsRecord()) {
    throw Error(std::string("\"") + list + "\" must be a record of settings");
  }
}

void CheckStep(const std::string& record, const Json& step) {
  CheckValue(step.Find("name"), "name", Kind::Text);
  CheckItems(step, "rewards");
  CheckItems(step, "win_conditions");
  if (NeedsPrice(record)) CheckValue(step.Find("price"), "price", Kind::Integer);
  const auto required = requiredConditions.find(record);
  if (required == requiredConditions.end()) return;
  const Json* conditions = step.Find("win_conditions");
  for (const auto& [key, kind] : required->second) CheckValue(conditions ? conditions->Find(key) : nullptr, key, kind);
}

}  // namespace

void CheckRecord(const std::string& name, const Json& record) {
  const Json* steps = record.Find("steps");
  if (!steps || !steps->IsList()) throw Error("a record needs a list \"steps\"");
  for (std::size_t i = 0; i < steps->Size(); ++i) {
    const Json& step = (*steps)[i];
    try {
      CheckStep(name, step);
    } catch (const Error& error) {
      const bool named = step.IsRecord() && step.Has("name");
      throw Error("step " + std::to_string(i + 1) + (named ? " (" + step["name"].Write() + ")" : "") + ": " +
                  error.what());
    }
  }
}

void CheckStartup(const Json& table) {
  static constexpr const char* texts[] = {"BASE_URL_V2",
                                          "FIRST_MSG",
                                          "FIRST_MSG_EN",
                                          "STATUS",
                                          "ANDROID_LINK_URL",
                                          "IOS_LINK_URL",
                                          "VNN_URL",
                                          "VNFS_URL",
                                          "CHAT_SERVER_ADDRESS",
                                          "VOICE_SERVER_ADDRESSES",
                                          "VN_URL",
                                          "VN_HOKM_URL",
                                          "VN_FOURSTONES_URL",
                                          "VN_SEVEN_UNO_URL",
                                          "VN_DUEL_URL",
                                          "VN_EVENT_URL",
                                          "VN_DARO_URL",
                                          "VN_MAFIA_URL",
                                          "VN_BINGO_URL",
                                          "VN_LUDO_URL",
                                          "VN_DOMINO_URL",
                                          "VN_SHELEM_URL",
                                          "REALTIME_SERVER_ADDRESS",
                                          "HOKM_SERVER_ADDRESS",
                                          "FOURSTONES_SERVER_ADDRESS",
                                          "SEVEN_UNO_SERVER_ADDRESS",
                                          "DUEL_SERVER_ADDRESS",
                                          "EVENT_SERVER_ADDRESS",
                                          "DARO_SERVER_ADDRESS",
                                          "MAFIA_SERVER_ADDRESS",
                                          "BINGO_SERVER_ADDRESS",
                                          "LUDO_SERVER_ADDRESS",
                                          "DOMINO_SERVER_ADDRESS",
                                          "SHELEM_SERVER_ADDRESS",
                                          "NATIVE_HTTP_ANDROID",
                                          "NATIVE_HTTP_IOS",
                                          "RETRY_REQUESTS_ENABLED"};
  static constexpr const char* numbers[] = {"VN_PROTOCOL",
                                            "RETRY_REQUESTS_MAX_ATTEMPTS",
                                            "RETRY_REQUESTS_FIRST_JITTER_MIN_MS",
                                            "RETRY_REQUESTS_FIRST_JITTER_MAX_MS",
                                            "RETRY_REQUESTS_NEXT_JITTER_MIN_MS",
                                            "RETRY_REQUESTS_NEXT_JITTER_MAX_MS"};
  for (const auto& [key, value] : table.Members()) {
    if (!value.IsText()) throw Error("\"" + key + "\" must be a text");
  }
  for (const char* key : texts) {
    if (!table.Has(key)) throw Error(std::string("\"") + key + "\" is missing");
  }
  for (const char* key : numbers) {
    const std::string number = table[key].As<std::string>();
    if (number.empty() || number.size() > 9 || number.find_first_not_of("0123456789") != number.npos) {
      throw Error(std::string("\"") + key + "\" must be a whole number");
    }
  }
}

void CheckApplication(const Json& application) {
  for (const char* key : {"product_id", "version"}) CheckValue(application.Find(key), key, Kind::Text);
  for (const char* key : {"active", "force"}) CheckValue(application.Find(key), key, Kind::Flag);
  const Json& data = application["data"];
  if (data["active_version"].Size() == 0) throw Error("\"active_version\" must list the versions that may play");
  CheckValue(data.Find("optional_change"), "optional_change", Kind::Flag);
  CheckValue(data.Find("force_video"), "force_video", Kind::Integer);
}

void CheckShops(const Json& shops) {
  constexpr std::int64_t leastPriceOfATicket = 100;
  constexpr std::int64_t mostCoinsForATicket = 85;
  std::set<std::string> ids;
  for (const Json& shop : shops.Entries()) {
    const bool isForOnce = shop.Get("once", false);
    for (const Json& pack : shop["steps"].Entries()) {
      const std::string id = pack["id"].As<std::string>();
      const auto demand = [&](bool isTrue, const char* fault) {
        if (!isTrue) throw Error("pack \"" + id + "\" " + fault);
      };
      demand(ids.insert(id).second, "is there twice");
      const std::int64_t price = pack["price"].As<int>();
      const std::string currency = pack["currency"].As<std::string>();
      demand(price > 0, "has no price");
      demand(currency == "coin" || currency == "ticket", "must cost \"coin\" or \"ticket\"");
      std::int64_t coins = 0;
      std::int64_t tickets = 0;
      for (const Json& reward : pack["rewards"].Entries()) {
        const std::string item = reward["item"].As<std::string>();
        if (item == "coin") coins += reward["item_count"].As<int>();
        if (item == "ticket" || item == "ticket_donate") tickets += reward["item_count"].As<int>();
      }
      if (isForOnce) continue;
      if (currency == "coin") demand(coins + tickets * leastPriceOfATicket <= price, "sells its tickets too cheaply");
      if (currency == "ticket") demand(coins <= (price - tickets) * mostCoinsForATicket, "brings too many coins");
    }
  }
}

}  // namespace veloria::configuration
