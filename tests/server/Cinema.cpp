/*
 * Tests the requests of the cinema: its news and films with views, likes and comments, and the
 * list of running tables that may be watched. Do turns a Request into one call, Refused reduces
 * the answer to a reason, and Read parses it without looking at the status. Newest relies on
 * comments coming newest first, so the id taken from it belongs to whoever wrote last. Requests
 * are about one news item unless they set another; -1 asks for the whole feed.
 */
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "server/players/Privileges.h"
#include "server/realtime/RealTime.h"
#include "server/rooms/Rooms.h"
#include "tests/server/Player.h"

namespace veloria::server {

class CinemaTest : public ServicesTest {
 protected:
  // The tests often fill this by position, as action, comment, text and page, so the order of the
  // fields matters. A comment of -1 stands for none.
  struct Request {
    std::string action;
    int comment = -1;
    std::string text = {};
    int page = 0;
    int item = news;
  };
  static Client::Answer Do(Player& player, const Request& request) {
    return player.Put("velor_cinema_action/", {{"action", request.action},
                                               {"content_id", std::to_string(request.item)},
                                               {"comment_id", std::to_string(request.comment)},
                                               {"comment_text", request.text},
                                               {"comment_page", std::to_string(request.page)}});
  }
  // Sends a request that the server may refuse. Returns the status and the reason of the refusal, or an empty text if
  // the request succeeds.
  static std::string Refused(Player& player, const Request& request) {
    const Client::Answer answer = Do(player, request);
    return answer.status == 200 ? "" : std::to_string(answer.status) + " " + answer.Data();
  }
  static Json Read(Player& player, const Request& request) { return Json::Parse(Do(player, request).Data()); }
  static Json Newest(Player& player) { return Read(player, {"get_news"})["comments"][0]["comment_data"]; }
  static int IdOfNewest(Player& player) { return Newest(player)["id"].As<int>(); }

  static constexpr int news = 5;
};

TEST_F(CinemaTest, ViewsAndLikesAreCounted) {
  Player shirin(*services, "one"), farhad(*services, "two");
  const auto counters = [&] {
    const Json item = Read(shirin, {"get_news"})["content"];
    return std::pair(item["seen_count"].As<int>(), item["like_count"].As<int>());
  };
  const auto [seen, likes] = counters();
  // Seeing twice counts twice, liking twice counts once. Fetching the item in `counters` must not
  // count as a view, or the sums wouldn't hold.
  for (const char* action : {"seen", "seen", "like", "like"}) EXPECT_EQ(Refused(shirin, {action}), "");
  EXPECT_EQ(Refused(farhad, {"like"}), "");
  EXPECT_EQ(counters(), std::pair(seen + 2, likes + 2)) << "everybody likes a thing once";
  Do(shirin, {"dislike"});
  // The second dislike has nothing left to take back, so the count falls by one only, and Farhad's
  // like remains.
  Do(shirin, {"dislike"});
  EXPECT_EQ(counters(), std::pair(seen + 2, likes + 1));

  const Json feed = Read(shirin, {.action = "get", .item = -1});
  EXPECT_NE(feed["preview"]["contents"].Size(), 0u);
  for (const Json& item : feed["contents"][0]["contents"].Entries()) {
    if (item["id"] == Json(news)) EXPECT_EQ(item["like_count"], Json(likes + 1));
  }
}

TEST_F(CinemaTest, FilmsSpeakTheLanguageOfTheirReader) {
  for (const std::string language : {"fa", "en"}) {
    Player reader(*services, language);
    reader.Upload({{"lan", language}}, {});
    const Json feed = Read(reader, {.action = "get", .item = -1});
    Json::List rows = feed["contents"].Entries();
    rows.push_back(feed["preview"]);
    int films = 0;
    for (const Json& row : rows) {
      for (const Json& item : row["contents"].Entries()) {
        if (item["content_type"] != Json(2)) continue;
        ++films;
        const std::string address = item["content_url"].As<std::string>();
        const std::size_t file = address.find("/films/" + language + "/");
        // Stops here if the path isn't found, because substr would throw with npos.
        ASSERT_NE(file, address.npos) << address;
        // The address from `/films/` on, put behind `server`, gives the path of the file, so the
        // test must run in the directory that holds `server`.
        EXPECT_TRUE(std::filesystem::exists("server" + address.substr(file))) << address;
      }
    }
    // Without this, a feed with no films at all would pass.
    EXPECT_GT(films, 0);
  }
}

TEST_F(CinemaTest, PeopleTalkBelowTheNews) {
  Player shirin(*services, "one"), farhad(*services, "two");
  farhad.Upload({{"coin", "1"}}, {{"name", "Farhad"}, {"avatar", "12"}, {"VERIFICATION_TYPE", "2"}});
  // Eleven comments and Farhad's answer make 12. With ten on a page, the first holds the answer
  // and the numbers 10 to 2, the second holds 1 and 0, and the third is empty.
  for (int i = 0; i < 11; ++i) Do(shirin, {.action = "new_comment", .text = "number " + std::to_string(i)});
  const int question = IdOfNewest(shirin);
  Do(farhad, {"new_comment", question, "an answer"});

  const Json first = Read(shirin, {"get_news"})["comments"][0];
  EXPECT_EQ(first["player_data"]["name"], Json("Farhad"));
  EXPECT_EQ(first["player_data"]["VERIFICATION_TYPE"], Json(0)) << "a badge isn't the device's to give";
  EXPECT_EQ(first["comment_data"]["reply"]["comment_data"]["message"], Json("number 10"));
  const Json last = Read(shirin, {"get_comments", 0, "", 1})["comments"];
  ASSERT_EQ(last.Size(), 2u);
  EXPECT_EQ(last[1]["comment_data"]["message"], Json("number 0"));
  EXPECT_EQ(Read(shirin, {"get_comments", 0, "", 2})["comments"].Size(), 0u);

  // When a player edits their comment, the likes and dislikes that it got for its old text are removed.
  const int answer = IdOfNewest(farhad);
  const auto votes = [&] {
    const Json comment = Newest(shirin);
    return std::pair(comment["like_count"].As<int>(), comment["dislike_count"].As<int>());
  };
  Do(farhad, {"comment_like", answer});
  Do(shirin, {"comment_like", answer});
  // Her dislike replaces her like, so the like that is left is Farhad's own.
  Do(shirin, {"comment_dislike", answer});
  EXPECT_EQ(votes(), std::pair(1, 1));
  Do(farhad, {"edit_comment", answer, "a better answer"});
  // Shirin takes back her like, but it was already removed when the comment was edited. So the numbers of likes and
  // dislikes stay as they are.
  Do(shirin, {"comment_undo_like", answer});
  // Farhad's like is gone by now, while Shirin's dislike still counts.
  EXPECT_EQ(votes(), std::pair(0, 1));
  EXPECT_EQ(Newest(shirin)["message"], Json("a better answer"));
  EXPECT_FALSE(Newest(shirin)["edited_time"].IsNull());

  Do(shirin, {"delete_comment", question});
  // The answer outlives the question; only its quote goes away.
  EXPECT_FALSE(Newest(shirin).Has("reply"));
}

TEST_F(CinemaTest, WhatMayNotBeWrittenChangesNothing) {
  // The account must exist before it can be appointed, so a first sign-in makes it. The same
  // device then enters the same account below.
  Appoint(Player(*services, "moderator").id);
  Player shirin(*services, "one"), farhad(*services, "two"), moderator(*services, "moderator");
  Do(shirin, {.action = "new_comment", .text = "hello"});
  const int hers = IdOfNewest(shirin);
  // Farhad sends all of these, so `hers` is a comment that isn't his to change. The refusals are
  // compared by their beginning, which lets `403` match whatever reason follows.
  const std::pair<Request, const char*> cases[] = {
      {{.action = "new_comment", .text = " \n"}, "400 invalid_input"},
      {{.action = "new_comment", .text = std::string(86, 'a')}, "400 invalid_input"},
      {{.action = "new_comment", .text = "you idiot"}, "400 is_profanity"},
      {{"new_comment", 999, "an answer to nobody"}, "404 not_found"},
      {{.action = "new_comment", .text = "hello", .item = 999}, "404 not_found"},
      {{"edit_comment", hers, "mine now"}, "403"},
      {{"delete_comment", hers}, "403"},
      {{"comment_like", 999}, "404 not_found"},
      {{.action = "get_comments", .page = -1}, "400 invalid_input"},
      {{"explode"}, "400 invalid_input"}};
  for (const auto& [request, refusal] : cases) {
    EXPECT_THAT(Refused(farhad, request), testing::StartsWith(refusal)) << request.action << " " << request.text;
  }
  EXPECT_EQ(Newest(shirin)["message"], Json("hello"));

  Core& core = services->Shared();
  core.database.Transaction([&] { players::GrantBadge(core, farhad.id, 7); });
  // The badge raises the limit: 86 letters were too many for Farhad above, and now 250 are
  // accepted.
  EXPECT_EQ(Refused(farhad, {.action = "new_comment", .text = std::string(250, 'a')}), "");
  moderator.Put("ban_account/", {{"reason", "mute_chat"}, {"duration", "3"}, {"client_id", farhad.id}});
  EXPECT_THAT(Refused(farhad, {.action = "new_comment", .text = "hello"}), testing::StartsWith("403"));
  // What was refused to Farhad is allowed to a moderator, though the comment is Shirin's.
  EXPECT_EQ(Refused(moderator, {"delete_comment", hers}), "");
}

TEST_F(CinemaTest, ShowsTablesThatTakeSpectators) {
  Player watcher(*services, "watcher");
  Client anybody = Api();
  anybody.token = services->Shared().configuration.ProductToken();
  const auto ask = [&] { return anybody.Send("GET", "get_visitor_game_mode/?mode=Hokm7").Data(); };
  EXPECT_EQ(ask(), "not_found");
  std::vector<RunningTable> tables;
  for (const bool takesSpectators : {false, true}) {
    const models::RoomMetaData meta{.roomName = takesSpectators ? "open" : "closed", .haveVisitor = takesSpectators};
    const net::RoomOption option{
        .properties = {{{"game_mode", "Hokm7"}, {"category_type", "1"}, {"room_meta_data", models::Serialize(meta)}}}};
    tables.push_back({.type = "DuelRoom", .option = option, .seats = 2});
  }
  // Four people are enough for two tables of two seats, and the ids keep them apart.
  std::vector<models::RoomOnlinePlayer> people(4);
  for (std::size_t i = 0; i < people.size(); ++i) people[i].playerId = std::to_string(i);
  // The tables needn't be open when this returns, so the loop below asks again after 100
  // milliseconds until one is there.
  RealTime::Of(services->Shared()).KeepRunning(tables, people);
  while (ask() == "not_found") std::this_thread::sleep_for(std::chrono::milliseconds(100));
  const Json rooms = Json::Parse(ask());
  // Both tables were given to the server, but only the one with `haveVisitor` is listed.
  ASSERT_EQ(rooms.Size(), 1u);
  const Json& properties = rooms[0]["10"];
  EXPECT_EQ(properties["game_mode"], Json("Hokm7"));
  const auto meta = models::Deserialize<models::RoomMetaData>(properties["room_meta_data"].As<std::string>());
  EXPECT_EQ(meta->roomName, "open");
  EXPECT_EQ(Read(watcher, {.action = "get", .item = -1})["new_visitors_game_modes"].Write(),
            R"({"1":[{"0":"Hokm7","1":2}]})");
}

}  // namespace veloria::server
