#include "server/configuration/Checks.h"

#include <algorithm>
#include <set>

#include "server/configuration/Expected.h"

namespace veloria::configuration {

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
  for (const char* key : texts) Expect(table, {key, Kind::PerhapsEmptyText});
  for (const char* key : numbers) {
    const std::string number = table[key].As<std::string>();
    if (number.empty() || number.size() > 9 || number.find_first_not_of("0123456789") != number.npos) {
      throw Error(std::string("\"") + key + "\" must be a whole number");
    }
  }
}

void CheckApplication(const Json& application) {
  ExpectAll(application,
            {{"product_id", Kind::Text}, {"version", Kind::Text}, {"active", Kind::Flag}, {"force", Kind::Flag}});
  const Json& data = application["data"];
  if (data["active_version"].Size() == 0) throw Error("\"active_version\" must list the versions that may play");
  ExpectAll(data, {{"optional_change", Kind::Flag}, {"force_video", Kind::Integer}});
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
        if (!isTrue) throw Error("shops/" + shop["name"].As<std::string>() + ".json: pack \"" + id + "\" " + fault);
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
        demand(IsReward(item), "brings something that is no reward");
        if (item == "coin") coins += reward["item_count"].As<int>();
        if (item == "ticket" || item == "ticket_donate") tickets += reward["item_count"].As<int>();
      }
      if (isForOnce) continue;
      if (currency == "coin") demand(coins + tickets * leastPriceOfATicket <= price, "sells its tickets too cheaply");
      if (currency == "ticket") demand(coins <= (price - tickets) * mostCoinsForATicket, "brings too many coins");
    }
  }
}

void CheckOffers(const Json& file) {
  ExpectList(file, "items",
             {{"id", Kind::Text},
              {"uid", Kind::Text},
              {"name", Kind::Text},
              {"description", Kind::Text},
              {"price", Kind::Integer},
              {"discount", Kind::Integer},
              {"currency", Kind::Text},
              {"count", Kind::Integer},
              {"data", Kind::List}});
  for (const Json& offer : file["items"].Entries()) {
    for (const Json& thing : offer["data"].Entries()) {
      std::string name = thing["item"].As<std::string>();
      // The second one of a kind: avatar2, back_card_2.
      name.erase(name.find_last_not_of("_2") + 1);
      if (!IsReward(name)) throw Error("offer " + offer["id"].Write() + " has " + thing["item"].Write());
      Expect(thing, {"item_count", thing["item_count"].Size() > 0 ? Kind::List : Kind::Integer});
    }
  }
}

void CheckLeaderboards(const Json& boards) {
  constexpr const char* names[] = {"daily", "weekly", "monthly", "tournament"};
  for (const char* name : names) Expect(boards, {name, Kind::Record});
  for (const auto& [name, board] : boards.Members()) {
    if (std::ranges::find(names, name) == std::end(names)) throw Error("there is no board \"" + name + "\"");
    ExpectAll(board, {{"coins", Kind::List}, {"tickets", Kind::List}});
  }
}

void CheckRefusedWords(const Json& file) { Expect(file, {"words", Kind::List}); }

void CheckGifts(const Json& file) { ExpectList(file, "codes", {{"code", Kind::Text}, {"reward", Kind::Rewards}}); }

void CheckReferral(const Json& ladder) {
  ExpectList(ladder, "steps",
             {{"description_fa", Kind::Text},
              {"description_en", Kind::Text},
              {"item_id", Kind::Text},
              {"item_count", Kind::Text},
              {"reward", Kind::Rewards}});
}

void CheckCinema(const Json& feed) {
  const auto checkRow = [](const Json& row) {
    ExpectAll(row, {{"title_fa", Kind::PerhapsEmptyText}, {"title_en", Kind::PerhapsEmptyText}});
    ExpectList(row, "contents",
               {{"id", Kind::Integer},
                {"cinema_id", Kind::Text},
                {"title_fa", Kind::Text},
                {"title_en", Kind::Text},
                {"description_fa", Kind::PerhapsEmptyText},
                {"description_en", Kind::PerhapsEmptyText},
                {"preview_url", Kind::Text},
                {"content_url", Kind::PerhapsEmptyText},
                {"content_type", Kind::Integer},
                {"create_time", Kind::Text}});
  };
  Expect(feed, {"preview", Kind::Record});
  checkRow(feed["preview"]);
  Expect(feed, {"contents", Kind::List});
  for (const Json& row : feed["contents"].Entries()) checkRow(row);
}

void CheckCities(const Json& file) {
  ExpectList(file, "cities",
             {{"owner", Kind::Integer},
              {"name", Kind::Text},
              {"song", Kind::Integer},
              {"souvenirs", Kind::List},
              {"comments", Kind::List}});
  for (const Json& city : file["cities"].Entries()) {
    ExpectList(city, "comments", {{"by", Kind::Integer}, {"text", Kind::Text}});
  }
}

void CheckResidents(const Json& town) {
  ExpectAll(
      town,
      {{"friends", Kind::Integer}, {"requests", Kind::Integer}, {"souvenirs", Kind::List}, {"talk", Kind::Record}});
  ExpectList(town, "people",
             {{"name", Kind::Text},
              {"level", Kind::Integer},
              {"avatar", Kind::Integer},
              {"bio", Kind::PerhapsEmptyText},
              {"border", Kind::Integer},
              {"vip", Kind::Integer},
              {"tickets", Kind::Integer},
              {"verification", Kind::Integer},
              {"achievements", Kind::List},
              {"cups", Kind::List},
              {"scores", Kind::Record},
              {"wins", Kind::Record}});
  ExpectList(town, "clans",
             {{"name", Kind::Text},
              {"flag", Kind::Integer},
              {"level", Kind::Integer},
              {"score", Kind::Integer},
              {"min_level", Kind::Integer},
              {"admins", Kind::Integer},
              {"members", Kind::List},
              {"cups", Kind::List},
              {"bio", Kind::Text},
              {"rules", Kind::Text},
              {"chat", Kind::List}});
  ExpectList(town, "tables",
             {{"class", Kind::Text}, {"map", Kind::Text}, {"rounds", Kind::Integer}, {"fee", Kind::Integer}});
  ExpectAll(town["talk"], {{"name", Kind::Text},
                           {"map", Kind::Text},
                           {"people", Kind::Integer},
                           {"bio", Kind::Text},
                           {"chat", Kind::List}});
  ExpectList(town, "news", {{"item", Kind::Integer}, {"comments", Kind::List}});
  for (const Json& news : town["news"].Entries()) {
    ExpectList(news, "comments", {{"by", Kind::Integer}, {"text", Kind::Text}});
  }
  ExpectList(town, "chat", {{"by", Kind::Integer}, {"text", Kind::Text}});
  for (const char* words : {"greetings", "answers"}) ExpectList(town, words, {{"fa", Kind::Text}, {"en", Kind::Text}});
  ExpectList(town, "letters", {{"type", Kind::Text}, {"title", Kind::Record}, {"text", Kind::Record}});
  ExpectList(town, "codes", {{"code", Kind::Text}, {"reward", Kind::Rewards}});
  for (const Json& letter : town["letters"].Entries()) {
    if (letter.Has("reward")) Expect(letter, {"reward", Kind::Rewards});
  }
}

}  // namespace veloria::configuration
