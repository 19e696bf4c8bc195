#include "server/configuration/Checks.h"

#include <algorithm>
#include <set>

#include "models/backend/OfferThings.h"
#include "net/packets/Enums.h"
#include "server/configuration/Expected.h"
#include "server/configuration/Things.h"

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
  // What the game needs to close, or to lead elsewhere.
  if (table["STATUS"] == Json("CLOSED")) Expect(table, {"FIRST_MSG", Kind::Text});
  if (table["STATUS"] == Json("LINK")) Expect(table, {"ANDROID_LINK_URL", Kind::Text});
  // The game puts the names of its questions right behind it.
  if (!table["BASE_URL_V2"].As<std::string>().ends_with('/')) throw Error("\"BASE_URL_V2\" must end with \"/\"");
  const int protocol = table["VN_PROTOCOL"].As<int>();
  constexpr int last = static_cast<int>(net::ConnectionProtocol::Kcp);
  if (protocol < 1 || protocol > last) throw Error("\"VN_PROTOCOL\" must be from 1 to " + std::to_string(last));
}

void CheckApplication(const Json& application) {
  ExpectAll(application,
            {{"product_id", Kind::Text}, {"version", Kind::Text}, {"active", Kind::Flag}, {"force", Kind::Flag}});
  const Json& data = application["data"];
  if (data["active_version"].Size() == 0) throw Error("\"active_version\" must list the versions that may play");
  ExpectAll(data, {{"optional_change", Kind::Flag},
                   {"force_video", Kind::Integer},
                   {"online_active", Kind::Integer},
                   {"table_donations", Kind::List},
                   {"admin_telegram_url", Kind::Text}});
  for (const Json& amount : data["table_donations"].Entries()) {
    if (!amount.IsInteger()) throw Error("\"table_donations\" must be a list of whole numbers");
  }
  for (const char* key : {"max_total_coin", "max_total_ticket", "max_donate_ticket", "referral_coin_reward",
                          "visitor_predict_factor", "avatar_auction_base_bid", "avatar_auction_highest_raise"}) {
    ExpectNumber(data, key);
  }
  // The game has its own values for these, which would silently stand in for what can't be read.
  for (const char* key : {"max_ticket", "max_total_donate_ticket"}) {
    if (data.Has(key)) ExpectNumber(data, key);
  }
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
        ExpectThing(item, reward["item_count"]);
        if (item == "coin") coins += reward["item_count"].As<int>();
        if (item == "ticket" || item == "ticket_donate") tickets += reward["item_count"].As<int>();
      }
      if (isForOnce) continue;
      if (currency == "coin") demand(coins + tickets * leastPriceOfATicket <= price, "sells its tickets too cheaply");
      if (currency == "ticket") demand(coins <= (price - tickets) * mostCoinsForATicket, "brings too many coins");
    }
  }
}

namespace {

void CheckOffer(const Json& offer, int place) {
  if (offer["discount"].As<int>() <= 0) throw Error("\"discount\" is the price that is asked, and must be more than 0");
  // Those of the first place have Persian words only.
  for (const char* words : {"name", "description"}) {
    const bool isInBoth = offer[words].As<std::string>().find('_') != std::string::npos;
    if (place > 0 && !isInBoth)
      throw Error(std::string("\"") + words + "\" must be in English and Persian, joined by _");
  }
  std::set<std::string> names;
  for (const Json& thing : offer["data"].Entries()) {
    const std::string name = thing["item"].As<std::string>();
    const Json& count = thing["item_count"];
    Expect(thing, {"item_count", count.IsList() && count.Size() > 0 ? Kind::List : Kind::Integer});
    if (!models::FitsOffer(name, place)) throw Error("this place can't hold \"" + name + "\"");
    if (!names.insert(name).second) throw Error("\"" + name + "\" is there twice");
    // The second one of a kind: avatar2, back_card_2.
    const std::string kind = name.substr(0, name.find_last_not_of("_2") + 1);
    for (const Json& one : count.IsList() ? count.Entries() : Json::List{count}) ExpectThing(kind, one);
  }
  if (names.empty()) throw Error("\"data\" is empty");
  // Stickers take the place of avatars.
  if (names.contains("sticker_pack") && names.contains("avatar"))
    throw Error("\"avatar\" can't stand beside \"sticker_pack\"");
  for (const auto& [second, first] : {std::pair("avatar2", "avatar"), std::pair("back_card_2", "back_card")}) {
    const bool isChoice = place > 0 && names.contains(first);
    if (names.contains(second) && !isChoice) throw Error(std::string("\"") + second + "\" can't be chosen");
  }
}

}  // namespace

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
  const Json::List& offers = file["items"].Entries();
  if (!offers.empty() && offers.size() != 5)
    throw Error("\"items\" must have one offer of each of the five kinds, or none");
  for (int place = 0; place < static_cast<int>(offers.size()); ++place) {
    const Json& offer = offers[static_cast<std::size_t>(place)];
    try {
      CheckOffer(offer, place);
    } catch (const Error& error) {
      throw Error("offer " + offer["id"].Write() + ": " + error.what());
    }
  }
}

void CheckLeaderboards(const Json& boards) {
  constexpr const char* names[] = {"daily", "weekly", "monthly", "tournament"};
  for (const char* name : names) Expect(boards, {name, Kind::Record});
  for (const auto& [name, board] : boards.Members()) {
    if (std::ranges::find(names, name) == std::end(names)) throw Error("there is no board \"" + name + "\"");
    ExpectAll(board, {{"coins", Kind::List}, {"tickets", Kind::List}});
    if (const Json* const special = board.Find("special")) {
      for (const Json& prize : special->Entries()) ExpectThing(prize["type"].As<std::string>(), prize["value"]);
    }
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
