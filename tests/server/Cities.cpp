/*
 * Exercises the souvenir cities through the requests that a game sends: building, furnishing,
 * visiting, liking and commenting, and also the song counters. The fixture's helpers turn an
 * answer into a short text or into JSON, and the tests compare these with what the server should
 * say next. The state lies in the server, so the order of requests matters: a city must be built
 * before its id can be read, and souvenirs must be given before a map may show them. The tests
 * about residents look into the database as well, and restart the server to see what a start
 * changes there.
 */
#include "tests/server/Player.h"

namespace veloria::server {

class CitiesTest : public ServicesTest {
 protected:
  // Describes the server's answer as a short text: its status and the reason of a refusal, or nothing for a success.
  static std::string Outcome(const Client::Answer& answer) {
    // A success gives the empty text, so a failed comparison with "" shows the refusal itself,
    // such as "403 blocked". Tests that only care about the status compare the beginning.
    return answer.status == 200 ? "" : std::to_string(answer.status) + " " + answer.Data();
  }
  static std::string Build(Player& player) {
    return player.Post("create_souvenir_city/", {{"name", "Some_City"}, {"background_id", "0"}}).Data();
  }
  // Visiting isn't just reading: a visit by somebody else raises the owner's view count and enters
  // the visitor in the city's list. The owner's own visits don't count, so IdOf can use one
  // without disturbing the numbers.
  static Json Visit(Player& visitor, const Player& owner) {
    return visitor.Read("get_souvenir_city/?client_id=" + owner.id);
  }
  static std::string IdOf(Player& owner) { return Visit(owner, owner)["city"]["id"].As<std::string>(); }
  static std::string Update(Player& player, const std::string& city, const char* what, const std::string& value) {
    return Outcome(player.Put("update_souvenir_city/", {{"city_id", city}, {what, value}}));
  }
  // Makes the map of a player's city, in which so many copies of one souvenir stand in a row.
  static std::string Row(int souvenir, int count) {
    Json tiles = Json::List();
    for (int x = 0; x < count; ++x) {
      // The row begins at x = -5, so that Row(2, 2) puts souvenir 2 at -5 and -4. No two tiles
      // share a place.
      tiles.Add(
          Json::Record{{"geo", Json::Record{{"x", x - 5}, {"y", 0}, {"flip_x", false}, {"scale_multiplier", 1.0}}},
                       {"souvenir_id", souvenir}});
    }
    return Json(Json::Record{{"tiles", tiles}}).Write();
  }
  static void Give(Player& player, int souvenir, int count) {
    for (int i = 0; i < count; ++i) {
      // One request gives one copy, hence the loop. The path is spelled this way in the request
      // and must stay so.
      player.Post("apply_souvenor/",
                  {{"client_id", "GiftUI"}, {"item_id", std::to_string(souvenir)}, {"anonymous", "0"}});
    }
  }
  static std::string Comment(Player& player, const std::string& city, const char* action, const std::string& text,
                             const std::string& comment = "-1") {
    return Outcome(player.Post("comment_souvenir_city/", {{"action", action},
                                                          {"map_id", city},
                                                          {"comment_id", comment},
                                                          {"comment_text", text},
                                                          {"comment_page", "0"}}));
  }
};

TEST_F(CitiesTest, WhereNoMoreAreSoldEverybodyHasOneCity) {
  // Renames the key, so that the server finds no cost for further cities. The player is created
  // after the restart, and so meets the server that has read the changed file.
  ChangeFile(OwnData() / "game_data/souvenir_city_config.json", "unlock_cost", "former");
  Restart();
  Player shirin(*services, "one");
  EXPECT_NE(Build(shirin), "no_slot");
  EXPECT_EQ(Build(shirin), "no_slot");
}

TEST_F(CitiesTest, ACityKeepsWhatItsOwnerBuilds) {
  Player shirin(*services, "one"), farhad(*services, "two");
  EXPECT_TRUE(Visit(farhad, shirin)["city"].IsNull());
  for (int slot = 0; slot < 4; ++slot) Build(shirin);
  EXPECT_EQ(Build(shirin), "no_slot");
  EXPECT_EQ(Visit(shirin, shirin)["city_ids"].Size(), 4u);

  // The refusals below rest on these amounts: with three copies of souvenir 2, a map with two is
  // accepted and one with four isn't. Souvenir 7 is never given, so even a single one is refused.
  Give(shirin, 2, 3);
  Give(shirin, 5, 1);
  const std::string city = IdOf(shirin);
  EXPECT_EQ(Update(shirin, city, "map_data", Row(2, 2)), "");
  EXPECT_EQ(Update(shirin, city, "name", "Rose-Garden"), "");
  EXPECT_EQ(Update(shirin, city, "meta_data", R"({"music_id":3})"), "");
  const std::pair<const char*, std::string> refused[] = {
      {"map_data", Row(2, 4)},   {"map_data", Row(7, 1)},
      {"map_data", Row(2, 101)}, {"map_data", R"({"tiles":[{}]})"},
      {"map_data", "no map"},    {"name", "you_idiot"},
      {"name", "<b>bold</b>"},   {"meta_data", R"({"music_id":"a"})"}};
  for (const auto& [what, value] : refused) {
    EXPECT_THAT(Update(shirin, city, what, value), testing::StartsWith("400")) << value;
  }
  // The name itself would be acceptable. The status is 403 instead of 400 because the city belongs
  // to somebody else.
  EXPECT_THAT(Update(farhad, city, "name", "Mine"), testing::StartsWith("403"));

  const Json seen = Visit(farhad, shirin);
  EXPECT_EQ(seen["city"]["name"], Json("Rose-Garden"));
  EXPECT_EQ(Json::Parse(seen["city"]["map_data"].As<std::string>()), Json::Parse(Row(2, 2)));
  // Only music_id was sent. The server has merged it with the background from the building of the
  // city and with its own default for comments, instead of replacing the settings.
  EXPECT_EQ(seen["city"]["meta_data"], Json(R"({"background_id":0,"music_id":3,"comments_enabled":true})"));
  // Three copies of souvenir 2 less the two on the map leave one, and souvenir 5 isn't on the map
  // at all. That makes two entries, and the one given last comes first.
  ASSERT_EQ(seen["souvenirs"].Size(), 2u) << "what isn't on the lawn";
  EXPECT_EQ(seen["souvenirs"][0]["item_id"], Json(5));
  shirin.Upload({{"profile_souvenir_visibility", "Private"}}, {{"name", "Shirin"}});
  EXPECT_EQ(Visit(farhad, shirin)["souvenirs"].Size(), 0u);
  EXPECT_EQ(Visit(shirin, shirin)["souvenirs"].Size(), 2u);

  const Json toSee = farhad.Read("random_souvenir_city/")["cities"];
  ASSERT_EQ(toSee.Size(), 1u) << "the other cities are empty";
  EXPECT_EQ(toSee[0]["city_id"].As<std::string>(), city);
  EXPECT_EQ(shirin.Read("random_souvenir_city/")["cities"].Size(), 0u);
  EXPECT_EQ(farhad.Get("get_souvenir_city/?client_id=" + farhad.id + "&city_id=" + city).status, 404);
}

TEST_F(CitiesTest, VisitsAndLikesCountForTheOwner) {
  Player shirin(*services, "one"), farhad(*services, "two");
  EXPECT_TRUE(shirin.Read("profile/")["souvenir_city_data"].IsNull()) << "nobody is led to a city that isn't there";
  Build(shirin);
  const std::string city = IdOf(shirin);
  // The same request gives a like and takes it back: the first answer has reaction_type 1, the
  // second one 2.
  const auto like = [&](Player& player) { return player.Post("reaction_souvenir_city/", {{"city_id", city}}).Data(); };
  const auto score = [&] {
    const Json board = shirin.Read("profile/")["souvenir_city_data"];
    return std::pair(board["total_likes_count"].As<int>(), board["total_views_count"].As<int>());
  };
  farhad.Upload({{"coin", "1"}}, {{"name", "Farhad"}, {"legendary_boarder", "2"}});
  EXPECT_TRUE(Visit(farhad, shirin)["client_like"].IsNull());
  EXPECT_EQ(like(farhad), R"({"reaction_type":1})");
  EXPECT_EQ(like(shirin), "own_city");
  const Json seen = Visit(farhad, shirin);
  EXPECT_EQ(seen["client_like"]["client_id"], Json(farhad.id));
  EXPECT_EQ(seen["city"]["recent_visitors"].Size(), 1u);
  EXPECT_EQ(seen["city"]["recent_visitors"][0]["client_name"], Json("Farhad"));
  EXPECT_EQ(seen["city"]["recent_visitors"][0]["border"], Json("2"));
  // The two views are Farhad's two visits. Shirin's visit through IdOf and her refused like add
  // nothing, and the list of visitors names Farhad once although he came twice.
  EXPECT_EQ(score(), std::pair(1, 2));
  EXPECT_EQ(like(farhad), R"({"reaction_type":2})");
  EXPECT_EQ(score(), std::pair(0, 2));
}

TEST_F(CitiesTest, TheOwnerKeepsOrderAmongTheComments) {
  Player shirin(*services, "one"), farhad(*services, "two");
  Build(shirin);
  const std::string city = IdOf(shirin);
  // Comments are numbered in the order of writing: this one is 1 and Shirin's is 2. Farhad may not
  // delete hers, but she may delete his, because the city is hers.
  EXPECT_EQ(Comment(farhad, city, "new_comment", "a fine town"), "");
  EXPECT_EQ(Comment(shirin, city, "new_comment", "thank you", "1"), "");
  EXPECT_THAT(Comment(farhad, city, "delete_comment", "", "2"), testing::StartsWith("403"));
  EXPECT_EQ(Comment(shirin, city, "delete_comment", "", "1"), "");
  const auto block = [&](const char* action) {
    shirin.Put("action_block/", {{"action", action}, {"client_id", farhad.id}});
  };
  block("block");
  EXPECT_EQ(Comment(farhad, city, "new_comment", "still here"), "403 blocked");
  // The block must be lifted first, or the next refusal would say "blocked" and not show that
  // comments are switched off.
  block("unblock");
  Update(shirin, city, "meta_data", R"({"comments_enabled":false})");
  EXPECT_EQ(Comment(farhad, city, "new_comment", "hello"), "403 comments_disabled");
  EXPECT_EQ(Comment(shirin, city, "new_comment", "closed for today"), "");
  const Json page = Json::Parse(farhad
                                    .Post("comment_souvenir_city/", {{"action", "get_comments"},
                                                                     {"map_id", city},
                                                                     {"comment_id", "-1"},
                                                                     {"comment_text", ""},
                                                                     {"comment_page", "0"}})
                                    .Data())["comments"];
  // Of the three accepted comments the first was deleted. The newest comes first, so "thank you"
  // stands second, and it has outlived the comment to which it was attached.
  ASSERT_EQ(page.Size(), 2u);
  EXPECT_EQ(page[1]["comment_data"]["message"], Json("thank you"));
  EXPECT_EQ(page[1]["comment_data"]["map_id"].As<std::string>(), city);
}

TEST_F(CitiesTest, ResidentsHaveCitiesAlsoWhereTheyMovedInBefore) {
  options.isLivedIn = true;
  Restart();
  const auto toSee = [&] { return Player(*services, "one").Read("random_souvenir_city/")["cities"].Size(); };
  EXPECT_EQ(toSee(), 10u);
  services->Shared().database.Query("DELETE FROM cities");
  Restart();
  EXPECT_EQ(toSee(), 10u);
}

TEST_F(CitiesTest, ResidentsCitiesFollowTheirFileAndKeepWhatVisitorsLeft) {
  options.isLivedIn = true;
  Restart();
  const auto query = [&](const char* words) { return Json(services->Shared().database.Query(words)).Write(); };
  // Leaves edited_at out, because the test changes it on purpose. The counts of likes and comments
  // are there to show whether a rewritten city has lost what visitors left.
  const auto cities = [&] {
    return query(
        "SELECT id, name, settings, map, views, (SELECT count(*) FROM city_likes WHERE city = id) AS likes,"
        " (SELECT count(*) FROM comments WHERE subject = 'city' AND item = cities.id) AS comments FROM cities");
  };
  const std::string built = cities();
  // The 7 is a mark: a start that wrote a city again would replace it with a real time.
  query("UPDATE cities SET edited_at = 7");
  Restart();
  EXPECT_EQ(query("SELECT max(edited_at) AS last FROM cities"), R"([{"last":7}])") << "the file is as it was";
  // Changes the server's database to the form in which an older version has written it. The restart must bring the
  // cities into today's form.
  query("UPDATE souvenirs SET item = 3");
  query(R"(UPDATE cities SET name = 'Once', settings = '{"music_id":2}', map = '{"tiles":[]}')");
  Restart();
  EXPECT_EQ(cities(), built);
}

TEST_F(CitiesTest, SongsAreCounted) {
  Player shirin(*services, "one");
  const auto count = [&](const char* action, const char* song) {
    return shirin.Post("set_music_statistics/", {{"action", action}, {"music_id", song}}).status;
  };
  for (const char* action : {"listen", "listen", "purchase"}) EXPECT_EQ(count(action, "2"), 200);
  EXPECT_EQ(count("listen", "99"), 400);
  EXPECT_EQ(count("steal", "2"), 400);
  EXPECT_EQ(shirin.Get("get_music_statistics/").Data(),
            R"({"music_statistics":[{"music_id":2,"listen_count":2,"purchase_count":1}]})");
}

}  // namespace veloria::server
