/*
 * Checks tables of the server's configuration, such as the shops, offers, leaderboards, clans and
 * cinema, and throws an Error at the first fault. The functions return nothing and change nothing
 * but the set of ids that CheckShop fills. They mostly test the form of a table first, with
 * helpers such as Expect and ExpectList, and then the rules that tie its values together; the
 * order matters, since the later tests read values whose kind the earlier ones have settled. Where
 * a table holds packs, offers or boards, errors from inside one are caught and thrown again with
 * its name in front.
 */
#include "server/configuration/Checks.h"

#include <algorithm>
#include <set>

#include "base/Folded.h"
#include "models/backend/OfferThings.h"
#include "models/clans/ClanRules.h"
#include "models/json/DateTime.h"
#include "net/packets/Enums.h"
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
  // Covers the whole table, including keys that neither list names. Numbers are written as texts
  // here too, which is why they are tested with IsAmount below and not as integers.
  for (const auto& [key, value] : table.Members()) {
    if (!value.IsText()) throw Error("\"" + key + "\" must be a text");
  }
  // These keys must be there but may be empty. The tests further down are stricter for some of
  // them: "STATUS" must be one of three words, and the two values of it that need a message or an
  // address demand that text.
  for (const char* key : texts) Expect(table, {key, Kind::PerhapsEmptyText});
  for (const char* key : numbers) {
    if (!IsAmount(table[key].As<std::string>())) throw Error(std::string("\"") + key + "\" must be a whole number");
  }
  static constexpr std::string_view states[] = {"OPEN", "CLOSED", "LINK"};
  if (std::ranges::find(states, table["STATUS"].As<std::string>()) == std::end(states)) {
    throw Error("\"STATUS\" must be \"OPEN\", \"CLOSED\" or \"LINK\"");
  }
  // If the start-up settings close the game, they must contain a message for the players; if they send the players to
  // another address, they must contain that address.
  if (table["STATUS"] == Json("CLOSED")) Expect(table, {"FIRST_MSG", Kind::Text});
  if (table["STATUS"] == Json("LINK")) Expect(table, {"ANDROID_LINK_URL", Kind::Text});
  // "BASE_URL_V2" must end with "/", since the game appends the names of its requests to it.
  if (!table["BASE_URL_V2"].As<std::string>().ends_with('/')) throw Error("\"BASE_URL_V2\" must end with \"/\"");
  // The loop over `numbers` has already made sure that this text is a whole number. The upper
  // limit comes from the last protocol that is accepted, Kcp, so it moves with the enum; 0 is
  // refused although it is a whole number.
  const int protocol = table["VN_PROTOCOL"].As<int>();
  constexpr int last = static_cast<int>(net::ConnectionProtocol::Kcp);
  if (protocol < 1 || protocol > last) throw Error("\"VN_PROTOCOL\" must be from 1 to " + std::to_string(last));
}

void CheckApplication(const Json& application) {
  ExpectAll(application, {{"product_id", Kind::Text}, {"active", Kind::Flag}, {"force", Kind::Flag}});
  const Json& data = application["data"];
  ExpectAll(data, {{"active_version", Kind::List},
                   {"optional_change", Kind::Flag},
                   {"force_video", Kind::Integer},
                   {"online_active", Kind::Integer},
                   {"public_chat_after", Kind::Integer},
                   {"table_donations", Kind::List},
                   {"admin_telegram_url", Kind::PerhapsEmptyText}});
  // The amounts must be real integers, not texts, and are read with 64 bits, so that the test for
  // more than 0 looks at the whole value.
  for (const Json& amount : data["table_donations"].Entries()) {
    const bool isRight = amount.IsInteger() && amount.As<std::int64_t>() > 0;
    if (!isRight) throw Error("\"table_donations\" must be a list of whole numbers, each more than 0");
  }
  for (const char* key : {"max_total_coin", "max_total_ticket", "max_donate_ticket", "referral_coin_reward",
                          "visitor_predict_factor", "avatar_auction_base_bid", "avatar_auction_highest_raise"}) {
    ExpectNumber(data, key);
  }
  ExpectSoundNumbers(data);
  // ExpectNumber comes first, so that the value can be read as a number; the second test then
  // refuses a turn of 0 seconds.
  for (const char* key : {"turn_time", "ludo_turn_time"}) {
    ExpectNumber(data, key);
    if (data[key].As<int>() < 1) throw Error(std::string("\"") + key + "\" must be at least 1 second");
  }
  // These settings must be numbers: instead of a value that can't be read, the game would silently use a default of its
  // own.
  for (const char* key :
       {"max_ticket", "max_total_donate_ticket", "adslimitcount", "onlie_users_update_time", "online_ai_active",
        "online_tournament_ai_active", "visitor_count", "referral_level", "chat_send_delay", "chat_send_counter",
        "online_cooldown", "lb_vip", "rule_ver", "cinema_status", "daily_reward_enabled", "golden_spin"}) {
    // These settings may be left out; they are tested only if they are there.
    if (data.Has(key)) Expect(data, {key, Kind::Integer});
  }
}

// Checks the packs of one shop. `ids` belongs to the caller and grows with each pack, so if the
// same set is passed for several shops, an id may appear only once in all of them. A shop marked
// "once" must name its packs, but is spared the limits on discounts and on the value of the
// contents.
void CheckShop(const Json& shop, std::set<std::string>& ids) {
  constexpr std::int64_t leastPriceOfATicket = 100;
  constexpr std::int64_t mostCoinsForATicket = 85;
  const bool isForOnce = shop.GetChecked("once", false);
  Expect(shop, {"steps", Kind::List});
  const Json::List& packs = shop["steps"].Entries();
  for (std::size_t i = 0; i < packs.size(); ++i) {
    const Json& pack = packs[i];
    // Errors name the pack by its id, or by its position counted from 1 if it has none, since the
    // id itself may be what is missing.
    const std::string name = "pack " + (pack.Has("id") ? pack["id"].Write() : std::to_string(i + 1));
    try {
      ExpectAll(pack, {{"id", Kind::Text}, {"price", Kind::Integer}});
      ExpectCurrency(pack, "currency");
      if (pack.Has("discount")) ExpectAmount("discount", pack["discount"]);
      ExpectRewards(pack, "rewards", Place::Pack);
      // Packs that can be bought only once, and those with a box of avatars or a booster, must have a name.
      const Json& rewards = pack["rewards"];
      const bool isNamed = isForOnce || rewards.Has("avatar_range") || rewards.Has("tournament_booster");
      if (isNamed) Expect(pack, {"name", Kind::Text});
      // SoldBy tells from the id which item the pack sells. An empty answer means that the id sets
      // no such item, and then the order of the rewards is free.
      const std::string sold = SoldBy(pack["id"].As<std::string>());
      const bool isFirst = sold.empty() || rewards.Members().front().first == sold;
      if (!isFirst) throw Error("\"" + sold + "\" must come first among the \"rewards\": it is what this pack sells");
    } catch (const Error& error) {
      throw Error(name + ": " + error.what());
    }
    ExpectNew(pack, "id", ids);
    const auto demand = [&](bool isTrue, const char* fault) {
      if (!isTrue) throw Error(name + " " + fault);
    };
    // Held in 64 bits because of the product below: as a 32-bit number, a price above about 25
    // million would overflow when multiplied by 85.
    const std::int64_t price = pack["price"].As<int>();
    demand(price > 0, "has no price");
    // Packs that can be bought only once need a price above 0 and nothing more, so they may be far
    // better value than the limits below allow.
    if (isForOnce) continue;
    demand(pack.GetOr("discount", 0) < 100, "has a \"discount\" of 100 per cent or more");
    const std::int64_t coins = pack["rewards"].GetChecked("coin", 0);
    const std::int64_t tickets =
        std::int64_t{pack["rewards"].GetChecked("ticket", 0)} + pack["rewards"].GetChecked("ticket_donate", 0);
    if (pack["currency"] == Json("coin")) {
      // A pack sold for coins must ask at least 100 coins for each ticket, on top of the coins
      // that it gives back. At a price of 1000, 500 coins and 5 tickets just pass (500 + 500),
      // while a sixth ticket makes 1100 and is refused. Both kinds of ticket count alike.
      demand(coins + tickets * leastPriceOfATicket <= price, "sells its tickets too cheaply");
    } else {
      // Here the price is counted in tickets, and those that the pack gives back are taken off
      // first. A price of 10 with 2 tickets inside allows (10 - 2) * 85 = 680 coins. A pack that
      // returns more tickets than it costs makes the limit negative and is refused even without
      // coins. The rates leave a gap: at full price, a ticket costs at least 100 coins but brings
      // at most 85.
      demand(coins <= (price - tickets) * mostCoinsForATicket, "brings too many coins");
    }
  }
}

// Reads the ids without testing that they are there, as CheckShop does, so it should run on a shop
// that has passed CheckShop.
void CheckIds(const Json& shop) {
  for (const Json& pack : shop["steps"].Entries()) {
    const bool isShown = IsShown(pack["id"].As<std::string>());
    if (!isShown) throw Error("pack " + pack["id"].Write() + ": the game has no place for a pack of this id");
  }
}

void CheckWelcomeOffer(const Json& shop) {
  for (const Json& pack : shop["steps"].Entries()) {
    const Json& rewards = pack["rewards"];
    // Each reward must be one of `welcomeThings`, and "avatar" is refused beside "double_avatar".
    // That clash is found at the entry "avatar", wherever it stands in the record, so the error
    // always names "avatar".
    for (const auto& [name, amount] : rewards.Members()) {
      const bool isFit = std::ranges::any_of(models::welcomeThings, [&](auto type) { return NameOf(type) == name; }) &&
                         (name != "avatar" || !rewards.Has("double_avatar"));
      if (!isFit) throw Error("pack " + pack["id"].Write() + " can't hold \"" + name + "\"");
    }
  }
}

namespace {

// Checks one offer. `place` is its position in the list, counted from 0, and decides what the
// offer may hold, whether its texts must be in both languages and whether it may have a second
// item to choose.
void CheckOffer(const Json& offer, int place) {
  ExpectDay(offer);
  ExpectCurrency(offer, "currency");
  ExpectNumber(offer, "price");
  if (offer["discount"].As<int>() <= 0) throw Error("\"discount\" is the price that is asked, and must be more than 0");
  // An offer's name and description must be written in Persian and English. Only the first offer in the list may have
  // them in Persian alone.
  for (const char* words : {"name", "description"}) {
    // A text counts as bilingual if it has a "_" anywhere; the two halves aren't looked at.
    const bool isInBoth = offer[words].As<std::string>().find('_') != std::string::npos;
    if (place > 0 && !isInBoth) {
      throw Error(std::string("\"") + words + "\" must be in English and Persian, joined by _");
    }
  }
  std::set<std::string> names;
  for (const Json& thing : offer["data"].Entries()) {
    const std::string name = thing["item"].As<std::string>();
    const Json& count = thing["item_count"];
    // An item's count is either one number or a list of them. An empty list falls to the side of
    // Kind::Integer and is refused there, so it can't pass as an item without any choices.
    Expect(thing, {"item_count", count.IsList() && count.Size() > 0 ? Kind::List : Kind::Integer});
    if (!models::FitsOffer(name, place)) throw Error("this place can't hold \"" + name + "\"");
    if (!names.insert(name).second) throw Error("\"" + name + "\" is there twice");
    // A second avatar or card back in an offer is called "avatar2" or "back_card_2"; this line removes the ending, so
    // that the kind of item remains.
    const std::string kind = name.substr(0, name.find_last_not_of("_2") + 1);
    // The removal above takes "_2" as a set of characters, not as an ending: it strips every "_"
    // and "2" at the end, which turns both "avatar2" and "back_card_2" into their kind. A new item
    // whose real name ends in one of these characters would be cut too. Every number in a list
    // must then be a fitting amount for that kind.
    for (const Json& one : count.IsList() ? count.Entries() : Json::List{count}) ExpectAmount(kind, one);
  }
  if (names.empty()) throw Error("\"data\" is empty");
  // An offer can't have both a sticker pack and an avatar, since its page shows stickers in the place of avatars.
  if (names.contains("sticker_pack") && names.contains("avatar")) {
    throw Error("\"avatar\" can't stand beside \"sticker_pack\"");
  }
  // A second item needs the first beside it, and can't stand in the first offer at all. This runs
  // after the loop, when `names` is complete, so the order of the items in "data" makes no
  // difference.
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
              {"count", Kind::Integer},
              {"data", Kind::List}});
  const Json::List& offers = file["items"].Entries();
  if (!offers.empty() && offers.size() != 5) {
    throw Error("\"items\" must have one offer of each of the five kinds, or none");
  }
  // The position is passed on because it stands for the kind of offer: swapping two offers in the
  // file changes the rules that each must meet.
  for (int place = 0; place < static_cast<int>(offers.size()); ++place) {
    const Json& offer = offers[static_cast<std::size_t>(place)];
    try {
      CheckOffer(offer, place);
    } catch (const Error& error) {
      throw Error("offer " + offer["id"].Write() + ": " + error.what());
    }
  }
}

namespace {

void CheckTournament(const Json& board) {
  ExpectAmounts(board, "diamonds", "diamond");
  ExpectList(board, "special", {{"type", Kind::Text}});
  for (const Json& prize : board["special"].Entries()) {
    if (prize["type"] == Json("none")) continue;  // "none" means that this rank in the tournament has no special prize
    // A prize keeps its kind and its value in two members, while ExpectRewards wants a record of
    // rewards. The prize is therefore rebuilt: type "coin" with value 500 becomes {"special":
    // {"coin": 500}}.
    const Json gift = Json::Record{{prize["type"].As<std::string>(), prize["value"]}};
    ExpectRewards(Json::Record{{"special", gift}}, "special", Place::Gift);
  }
  if (board.Has("notes")) Expect(board, {"notes", Kind::List});
  for (const Json& note : board.Has("notes") ? board["notes"].Entries() : Json::List()) {
    // An empty note is allowed, so that a rank can go without one while the notes after it keep
    // their places.
    const bool isNote = note == Json("") || (note.IsText() && note.As<std::string>().find('_') != std::string::npos);
    if (!isNote) throw Error("\"notes\" has " + note.Write() + ", which isn't in Persian and English, joined by _");
  }
  Expect(board, {"meta_data", Kind::Record});
  const Json& settings = board["meta_data"];
  for (const char* number : {"active", "reward_ingame_donate_percent", "reward_lose_game_percent"}) {
    // A setting that is missing passes. One that is there must be 0 or more; the fallback of -1
    // makes a value that can't be read as a number fail the same test as a negative one.
    const bool isSound = !settings.Has(number) || settings.GetOr(number, -1.0) >= 0;
    if (!isSound) throw Error("\"" + std::string(number) + "\" must be a number, not " + settings[number].Write());
  }
}

// The tournament shares the tests of coins and tickets with the other boards, but leaves before
// the rule that a place has only one of them, so its places may give both.
void CheckBoard(const Json& board, bool isTournament) {
  ExpectAmounts(board, "coins", "coin");
  ExpectAmounts(board, "tickets", "ticket");
  if (isTournament) return CheckTournament(board);
  const Json &coins = board["coins"], &tickets = board["tickets"];
  // Stops at the end of the shorter list, since beyond it a place can have only one of the two.
  // Coins of 500, 0 with tickets of 0, 3 pass; coins of 500 with tickets of 2 in the first place
  // are refused.
  for (std::size_t i = 0; i < std::min(coins.Size(), tickets.Size()); ++i) {
    const bool hasBoth = coins[i].As<int>() > 0 && tickets[i].As<int>() > 0;
    if (hasBoth) throw Error("place " + std::to_string(i + 1) + " has coins and tickets, but the ranking shows one");
  }
}

}  // namespace

void CheckLeaderboards(const Json& boards) {
  constexpr const char* names[] = {"daily", "weekly", "monthly", "tournament"};
  for (const char* name : names) Expect(boards, {name, Kind::Record});
  // The loop above demands the four boards, and this one refuses any other name, so a misspelt
  // board is noticed even if the right one is there too.
  for (const auto& [name, board] : boards.Members()) {
    if (std::ranges::find(names, name) == std::end(names)) throw Error("there is no board \"" + name + "\"");
    try {
      CheckBoard(board, name == std::string("tournament"));
    } catch (const Error& error) {
      throw Error("\"" + name + "\": " + error.what());
    }
  }
}

void CheckRefusedWords(const Json& file) {
  Expect(file, {"words", Kind::List});
  for (const Json& word : file["words"].Entries()) {
    // A word is judged after folding, so a text of nothing but blanks is refused like an empty
    // one.
    const bool isBlank = !word.IsText() || Folded(word.As<std::string>()).empty();
    if (isBlank) throw Error("\"words\" has " + word.Write() + ", which is no word");
  }
}

void CheckGifts(const Json& file) {
  ExpectList(file, "codes", {{"code", Kind::Text}, {"reward", Kind::Gift}});
  std::vector<std::string> codes;
  for (const Json& gift : file["codes"].Entries()) {
    const std::string code = gift["code"].As<std::string>();
    // Codes are compared in their folded form but kept as written: "Nut 10" and "nut10" count as
    // the same code. Each code is compared with all those before it, so the error appears at the
    // second of the pair.
    const bool isNew = std::ranges::none_of(codes, [&](auto& other) { return Folded(code) == Folded(other); });
    if (!isNew) throw Error("\"code\" \"" + code + "\" is there twice: capital letters and blanks make no difference");
    codes.push_back(code);
    if (gift.Has("level")) ExpectNumber(gift, "level");
  }
}

void CheckClans(const Json& file) {
  ExpectSoundNumbers(file);
  ExpectList(file, "levels",
             {{"level", Kind::Integer},
              {"ticketForNextLevel", Kind::Integer},
              {"max_member", Kind::Integer},
              {"borderIndex", Kind::Integer}});
  int highest = 0;
  for (const Json& level : file["levels"].Entries()) {
    // `highest` is raised for every row and must equal the row's level. Levels 1, 2, 4 fail at the
    // third row, where 3 is due; a repeated level or a wrong order fails in the same way. If it is
    // still 0 afterwards, there was no row.
    if (level["level"].As<int>() != ++highest) throw Error("\"levels\" must count from 1, without a gap");
  }
  if (highest == 0) throw Error("\"levels\" is empty");
  ExpectList(file, "rewards", {{"coin", Kind::Integer}, {"gem", Kind::Integer}, {"cup", Kind::Integer}});
  const Json::List& rewards = file["rewards"].Entries();
  if (rewards.size() < 3) throw Error("\"rewards\" must have at least those of the first three places");
  for (const Json& reward : rewards) {
    ExpectAmount("coin", reward["coin"]);
    ExpectAmount("gem", reward["gem"]);
    // A cup of -1 is the one value that is let through without being tested as an amount of
    // "chamber_cup".
    if (reward["cup"] != Json(-1)) ExpectAmount("chamber_cup", reward["cup"]);
  }
  Expect(file, {"season", Kind::Record});
  const Json& season = file["season"];
  for (const char* days : {"play_days", "share_days", "wait_days"}) {
    Expect(season, {days, Kind::Integer});
    ExpectAmount(days, season[days]);
  }
  // The rules that Read returns aren't used here. It runs last, when the levels, rewards and
  // season are known to have the right form.
  ClanRules::Read(file);
}

void CheckReferral(const Json& ladder) {
  ExpectList(ladder, "steps",
             {{"description_fa", Kind::Text},
              {"description_en", Kind::Text},
              {"item_id", Kind::Text},
              {"item_count", Kind::Text},
              {"reward", Kind::Gift}});
  for (const Json& step : ladder["steps"].Entries()) {
    const std::string item = step["item_id"].As<std::string>();
    const std::string count = step["item_count"].As<std::string>();
    // Compares the text that players see with what the step really gives. For "item_id" "coin" and
    // "item_count" "500", the reward must hold "coin" with "500"; a reward without that item reads
    // as an empty text and doesn't match. Further rewards in the step aren't compared.
    if (step["reward"].GetChecked(item, "") != count) {
      throw Error("\"reward\" isn't the \"" + item + "\" " + count + " that players see");
    }
  }
}

void CheckCinema(const Json& feed) {
  // Shared by the preview and all rows, so an item can't use the same number in two rows, nor in
  // the preview and a row.
  std::set<std::string> ids;
  const auto checkRow = [&](const Json& row) {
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
    // Each item of the cinema needs a number of its own, under which its views, likes and comments are stored.
    for (const Json& item : row["contents"].Entries()) {
      ExpectNew(item, "id", ids);
      const auto demand = [&](bool isRight, const std::string& key, const char* what) {
        if (isRight) return;
        throw Error("item " + item["id"].Write() + ": \"" + key + "\" must be " + what + ", not " + item[key].Write());
      };
      const bool isTime = models::DateTime::Parse(item["create_time"].As<std::string>()).has_value();
      demand(isTime, "create_time", "a day and time such as \"2026-12-21T18:30:00+03:30\"");
      // The members of a cinema item that must be real numbers: the game doesn't accept texts for them.
      for (const char* key : {"id", "content_type"}) demand(item[key].IsInteger(), key, "a number");
      // Read only after the loop above has shown that it is a real integer.
      const int type = item["content_type"].As<int>();
      demand(type >= 1 && type <= 4, "content_type", "from 1 to 4");
      for (const char* key : {"preview_url", "content_url"}) {
        const std::string url = item[key].As<std::string>();
        // Only "content_url" is meant to be empty, as "preview_url" is listed as Kind::Text above.
        // The test of the beginning accepts "https" too.
        demand(url.empty() || url.starts_with("http"), key, "an address, with http");
      }
    }
  };
  Expect(feed, {"preview", Kind::Record});
  // The preview has the same form as a row of "contents", so both go through the same function. As
  // it is checked first, a number that it shares with a row is reported at the row's item.
  checkRow(feed["preview"]);
  Expect(feed, {"contents", Kind::List});
  for (const Json& row : feed["contents"].Entries()) checkRow(row);
}

}  // namespace veloria::configuration
