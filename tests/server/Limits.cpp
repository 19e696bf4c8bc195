/*
 * Drives the server to its limits: the length of texts, how often a player may do something, how
 * much is kept and shown, and who is served first. The tests check both sides, so whoever does too
 * much is stopped while friends, other players and the owner of the data go on as before. They
 * mostly act through the API as two players, and look into the database or the log where the
 * answers don't show the effect. Moving the clock shows that daily limits start anew.
 */
#include <gmock/gmock.h>

#include <future>
#include <list>

#include "base/Log.h"
#include "server/chat/Messages.h"
#include "server/http/HttpServer.h"
#include "server/players/Gifts.h"
#include "server/push/Inbox.h"
#include "tests/server/Player.h"

namespace veloria::server {

// Both players are registered before each test, so the tables already hold their rows, for example
// one token for each.
class LimitsTest : public ServicesTest {
 protected:
  Player shirin{*services, "one"};
  Player farhad{*services, "two"};
};

TEST_F(LimitsTest, WhatOthersReadStaysShort) {
  const std::string endless(70'000, '9');
  const struct {
    const char* method;
    const char* path;
    Json::Record fields;
  } cases[] = {
      {"POST", "notif/", {{"friend_id", farhad.id}, {"type", "x"}, {"title", "hi"}, {"msg", endless}}},
      {"POST", "notif/", {{"friend_id", farhad.id}, {"type", "x"}, {"msg", std::string(3000, 'x')}}},
      {"POST", "report/", {{"action", "chat"}, {"client_reported", farhad.id}, {"note", std::string(3000, 'x')}}},
      {"PUT", "profile/", {{"data", R"({"bio":")" + endless + endless + "\"}"}, {"exposed_data", "{}"}}},
  };
  for (const auto& [method, path, fields] : cases) {
    EXPECT_EQ(shirin.Send(method, path, Json(fields).Write()).status, 413) << path;
  }
  // The status of this upload doesn't matter here. What counts is how little of it another player
  // has to read.
  shirin.Upload({{"shop_info", "{\"a\":\"" + endless + "\"}"}, {"wincount", endless.substr(0, 40'000)}},
                {{"avatar", endless}, {"boarder", "7"}});
  EXPECT_LT(farhad.Get("profile/?client_id=" + shirin.id).body.size(), 5000u);
}

TEST_F(LimitsTest, OnlyTheLatestAskForFriendship) {
  Core& core = services->Shared();
  core.database.Transaction([&] {
    // The requests have the times 0 to 309 and only the newest 300 are shown, newest first. Entry
    // 0 is thus from 309 and entry 299 from 10.
    for (int i = 0; i < 310; ++i) {
      core.database.Query("INSERT INTO players (id, invite_code, registered_at) VALUES (?1, ?1, 0)", {i});
      core.database.Query("INSERT INTO friend_requests VALUES (?, ?, ?)", {i, shirin.id, i});
    }
  });
  const Json requests = shirin.Read("getFirendRequest/");
  ASSERT_EQ(requests.Size(), 300u);
  EXPECT_EQ(requests[299]["client_id"], Json("10"));
}

TEST_F(LimitsTest, WhoOwnsEverythingCanStillSaveIt) {
  std::string owned = "[0", wins = "{\"Hokm\":1";
  // With its brackets the finished list has 6,391 characters: 4,890 digits, 1,499 commas and 2
  // brackets. The owner must get it back whole, although others see less.
  for (int i = 1; i < 1500; ++i) owned += "," + std::to_string(i);
  for (int i = 0; i < 500; ++i) wins += ",\"SomeMap" + std::to_string(i) + "\":1000";
  const std::string shop = Json(Json::Record{{"cards", owned + "]"}}).Write();
  const Json profile = shirin.Upload({{"shop_info", shop}, {"win_online", wins + "}"}, {"lose_online", wins + "}"}},
                                     {{"boarder", "1000"}, {"achievements", owned + "]"}});
  EXPECT_EQ(profile["shop_info"], Json(shop));
  EXPECT_EQ(profile["win_online"], Json(wins + "}"));
  EXPECT_EQ(profile["client_level"], Json(1000));
}

TEST_F(LimitsTest, OnePlayerFillsNeitherLogNorDisk) {
  std::vector<std::size_t> lines;
  // The listener writes to a local variable, so it has to be removed before the test ends.
  log::SetListener([&](log::Level, std::string_view line) { lines.push_back(line.size()); });
  shirin.Put("userStatistics/", {{"text", std::string(10'000, 'x')}});
  EXPECT_THAT(lines, testing::ElementsAre(testing::Le(1000u)));
  for (int i = 0; i < 200; ++i) shirin.Put("userStatistics/", {{"text", "x"}});
  EXPECT_THAT(lines, testing::SizeIs(testing::Le(121u))) << "also when a minute ends meanwhile";
  lines.clear();
  // The log counts for each player separately, so the silence of one doesn't touch the other.
  farhad.Put("userStatistics/", {{"text", "still heard"}});
  EXPECT_THAT(lines, testing::SizeIs(1));
  log::SetListener({});

  int stored = 0;
  const auto report = [&](int i) {
    return shirin.Post("report/", {{"action", "chat"}, {"client_reported", farhad.id}, {"msg", std::to_string(i)}});
  };
  // Adds 1 for each report that is accepted, so 100 of the 150 get through.
  for (int i = 0; i < 150; ++i) stored += report(i).status == 200;
  EXPECT_EQ(stored, 100);
  SetClock(std::chrono::hours(24));
  EXPECT_EQ(report(0).status, 200);

  const auto change = [](Player& player) { return player.Put("profile/", {{"data", "{}"}, {"exposed_data", "{}"}}); };
  // The loop ends with the first refusal. The bound of 12,000 makes the test fail, instead of
  // running forever, if no refusal comes.
  int changes = 0;
  while (change(shirin).status == 200) ASSERT_LE(++changes, 12'000) << "also when ten minutes end meanwhile";
  EXPECT_EQ(change(farhad).status, 200);
}

TEST_F(LimitsTest, OfEachPlayerOnlyTheLatestIsKept) {
  Core& core = services->Shared();
  const auto count = [&](const char* table) {
    // A table's name can't be bound as a parameter of a statement, so it is put into the text.
    const std::string query = std::string("SELECT count(*) AS rows FROM ") + table;
    return core.database.First(query.c_str())["rows"].As<int>();
  };
  for (int i = 0; i < limits::signIns + 10; ++i) shirin.SignIn("one");
  EXPECT_EQ(count("tokens"), limits::signIns + 1) << "and the other player's";
  // The token of the last sign-in must still work, so it is the older ones that had to go.
  EXPECT_EQ(shirin.Get("spin/").status, 200);

  for (int i = 0; i < limits::replies + 10; ++i) {
    // A new key each time makes each request a new one, whose reply has to be kept for a possible
    // repeat.
    shirin.repeatKey = std::to_string(i);
    shirin.Put("action_block/", {{"action", "unblock"}, {"client_id", farhad.id}});
  }
  EXPECT_EQ(count("replies"), limits::replies);

  Messages messages(core);
  const auto write = [&] {
    messages.Add(shirin.id, net::ChannelMessage{.channelName = "garden", .message = "x", .ttl = 1'000'000'000});
  };
  for (int i = 0; i < limits::keptWords + 10; ++i) write();
  EXPECT_EQ(count("chat_messages"), limits::keptWords);
  SetClock(std::chrono::minutes(limits::lifeOfWords + 1));
  write();
  // Each call clears only a part, so it takes this many to go through a full chat. Then only the
  // message written after the clock was moved is left.
  for (int i = 0; i < limits::keptWords / limits::clearedAtOnce; ++i) messages.ClearSome();
  EXPECT_EQ(count("chat_messages"), 1) << "what is over goes little by little";
}

TEST_F(LimitsTest, ALookIntoTheChatWaitsForNobodyWhoWrites) {
  Core& core = services->Shared();
  Messages messages(core);
  // The future of std::async waits in its destructor until the thread is done. Declared inside the
  // transaction, it would hang there if the looks needed the lock that the transaction holds. Out
  // here, the wait of 4 seconds fails first and the transaction can end.
  std::future<void> looks;
  core.database.Transaction([&] {
    looks = std::async(std::launch::async, [&] {
      messages.History("garden", 10);
      messages.History(shirin.id, farhad.id, 10);
      messages.Partners(shirin.id);
    });
    EXPECT_EQ(looks.wait_for(std::chrono::seconds(4)), std::future_status::ready);
  });
}

TEST_F(LimitsTest, AnInboxOfThousandsShowsTheNewestAndTheGiftsThatWait) {
  Core& core = services->Shared();
  std::string gift;
  const auto deliver = [&](int count, std::size_t length) {
    core.database.Transaction([&] {
      for (int i = 0; i < count; ++i) {
        push::Deliver(core, farhad.id, {.type = "x", .text = Words::Same(std::string(length, 'x')), .notice = ""});
      }
    });
  };
  // The gift comes first and gets the id 1, so it is the oldest letter in the inbox.
  core.database.Transaction([&] {
    gift = players::CreateGift(core, {.version = "v", .reward = Json::Record{{"coin", 1}}, .receiver = farhad.id});
    push::Deliver(core, farhad.id, {.type = "gift", .gift = gift});
  });
  deliver(3000, 10);
  const Json inbox = farhad.Read("getMessages/");
  ASSERT_EQ(inbox.Size(), 200u);
  // The 3,000 letters have the ids 2 to 3001. The newest 199 of them, 3001 down to 2803, fill the
  // places 0 to 198, and the last place goes to the waiting gift.
  EXPECT_EQ(inbox[0]["id"], Json(3001));
  EXPECT_EQ(inbox[198]["id"], Json(2803));
  EXPECT_EQ(inbox[199]["gift"], Json(gift));
  // These letters hold 4,000,000 characters together. The answer must stay far below that, so it
  // has fewer entries, and the gift is looked for at its end.
  deliver(200, 20'000);
  const Json large = farhad.Read("getMessages/");
  EXPECT_LT(large.Write().size(), 1'100'000u);
  EXPECT_EQ(large[0]["id"], Json(3201));
  EXPECT_EQ(large[large.Size() - 1]["gift"], Json(gift));
  farhad.Put("gift/", {{"gift_id", gift}});
  const Json taken = farhad.Read("getMessages/");
  EXPECT_EQ(taken[taken.Size() - 1]["gift"], Json("")) << "it makes place";
}

TEST_F(LimitsTest, AStrangersGiftsHideNobodyElses) {
  Player bahar(*services, "three");
  bahar.Post("send_donate_gift/",
             {{"client_id", farhad.id}, {"amount", "500"}, {"donation_type", "2"}, {"type", "profile"}});
  // Read before the stranger's letters arrive, while this gift is still the newest.
  const std::string friendly = farhad.Read("getMessages/")[0]["gift"].As<std::string>();
  for (int i = 0; i < limits::shownLetters; ++i) {
    const std::string code = shirin.Post("giftCard/", {{"custom_gifts", R"({"coin":1,"ticket":0,"vip":0})"}}).Data();
    shirin.Post("notif/", {{"friend_id", farhad.id}, {"type", "gift"}, {"title", "Support"}, {"gift", code}});
  }
  const Json inbox = farhad.Read("getMessages/");
  EXPECT_EQ(inbox.Size(), std::size_t{limits::shownLetters});
  // There is one gift more than the inbox shows. One of the stranger's has to give way, though the
  // other gift is older.
  EXPECT_EQ(inbox[inbox.Size() - 1]["gift"], Json(friendly));
  EXPECT_THAT(inbox.Write(), testing::Not(testing::HasSubstr(shirin.id))) << "he isn't told who she is";

  // Even if many strangers send gifts to a player, the gift of a friend stays in the player's inbox.
  bahar.Befriend(farhad);
  Core& core = services->Shared();
  core.database.Transaction([&] {
    // Each gift has a different sender, so a limit for one sender alone wouldn't help. What keeps
    // the old gift in sight is that its sender is now a friend.
    for (int i = 0; i < 2 * limits::shownLetters; ++i) {
      const std::string gift = players::CreateGift(core, {.version = "v", .reward = Json::Record{{"coin", 1}}});
      push::Deliver(core, farhad.id, {.type = "gift", .gift = gift, .sender = std::to_string(i), .notice = ""});
    }
  });
  const Json crowded = farhad.Read("getMessages/");
  EXPECT_EQ(crowded[crowded.Size() - 1]["gift"], Json(friendly));

  // If a player has very many gifts, the inbox shows only a part of them. The player must be able to take them all,
  // part after part.
  core.database.Transaction([&] {
    for (int i = 0; i < 800; ++i) {
      const std::string gift = players::CreateGift(core, {.version = "v", .reward = Json::Record{{"coin", 1}}});
      push::Deliver(core, bahar.id, {.type = "gift", .gift = gift, .sender = farhad.id, .notice = ""});
    }
  });
  std::set<std::string> taken;
  // Five looks for 800 gifts need at least 160 new ones each time. This works only if gifts that
  // were taken make room for those behind them.
  for (int i = 0; i < 5; ++i) {
    const Json letters = bahar.Read("getMessages/");
    for (const Json& letter : letters.Entries()) {
      const std::string gift = letter["gift"].As<std::string>();
      if (bahar.Put("gift/", {{"gift_id", gift}}).Data() != "already owned") taken.insert(gift);
    }
  }
  EXPECT_EQ(taken.size(), 800u);
}

TEST_F(LimitsTest, StrangersWishSomebodyWellOnlySoOftenADay) {
  const auto wish = [&](Player& from) {
    return from.Post("send_birthday_message/", {{"client_id", farhad.id}, {"message", "happy birthday"}}).status;
  };
  Player bahar(*services, "three"), friendly(*services, "four");
  friendly.Befriend(farhad);
  for (int i = 0; i < limits::wishesOfOne.most; ++i) ASSERT_EQ(wish(shirin), 200);
  EXPECT_EQ(wish(shirin), 403) << "she leaves some to others, and has her tickets back at once";
  // The wishes of the first stranger count towards the total, so the loop starts behind them. Each
  // further stranger wishes once and stays below the limit for one person.
  for (int i = limits::wishesOfOne.most; i < limits::wishes.most; ++i) {
    Player stranger(*services, "stranger " + std::to_string(i));
    ASSERT_EQ(wish(stranger), 200);
  }
  EXPECT_EQ(wish(bahar), 429) << "which the game takes for: ask again later";
  // The day is full for strangers, but a friend still gets through.
  EXPECT_EQ(wish(friendly), 200);
  SetClock(std::chrono::hours(24));
  EXPECT_EQ(wish(bahar), 200);
}

TEST_F(LimitsTest, NoStrangerHidesSomebodysScreenBehindNotices) {
  // The sender gets a 200 even if the notice is dropped, so only a new highest id in the table
  // tells whether it was stored. For an empty table the id counts as 0.
  const auto heard = [&](Player& from) {
    const auto last = [&] {
      return services->Shared().database.First("SELECT coalesce(max(id), 0) AS id FROM notifications")["id"];
    };
    const Json before = last();
    EXPECT_EQ(from.Post("notif/", {{"friend_id", farhad.id}, {"type", "game"}, {"title", "t"}}).status, 200);
    return last() != before;
  };
  int notices = 0;
  while (heard(shirin)) ASSERT_LE(++notices, 2 * limits::notices.most) << "also when ten minutes end meanwhile";
  Player bahar(*services, "three");
  EXPECT_TRUE(heard(bahar));
  // The same player who was just over the limit is heard again as soon as she is a friend.
  shirin.Befriend(farhad);
  EXPECT_TRUE(heard(shirin));
}

TEST_F(LimitsTest, ALostKeyIsNotReplacedByOneThatOpensNothing) {
  services.reset();
  // Read after the services are closed and put back later, so that the last check runs with the
  // original key.
  const std::string key = ReadText(options.data / "secret.key");
  for (const char* const text : {"", "half a key"}) {
    // The stream is a temporary and closes with this statement, so the text is on the disk before
    // the services start.
    std::ofstream(options.data / "secret.key") << text;
    EXPECT_THROW(Services{options}, Error);
  }
  std::ofstream(options.data / "secret.key") << key;
  Restart();
  // The same device still leads to the same player, so the failed starts have left the data
  // usable.
  EXPECT_EQ(Player(*services, "one").id, shirin.id);
}

TEST(HttpServerTurns, WhoAsksMuchAtOnceLetsOthersGoFirst) {
  std::atomic<int> answered = 0;
  // Port 0 lets the system choose a free port, which the test then asks for.
  HttpServer server("127.0.0.1", 0, {}, std::chrono::seconds(10));
  server.Start([&](auto& request) {
    // The other path is answered at once and isn't counted, so `answered` tells how far the greedy
    // clients have come.
    if (request.path != "/") return HttpResponse{.body = "others"};
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    ++answered;
    return HttpResponse{};
  });
  const std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
  std::string questions;
  // Each client sends its 100 requests at once over one connection. With 40 clients and 2 ms a
  // request, this is 8 seconds of work.
  for (int i = 0; i < 100; ++i) questions += "GET / HTTP/1.1\r\n\r\n";
  // A list never moves its elements, so each connection stays open in its place until the end of
  // the test.
  std::list<Client> greedy;
  for (int i = 0; i < 40; ++i) greedy.emplace_back(address).Ask(questions);
  EXPECT_EQ(Client(address).Send("GET", "/other").body, "others");
  EXPECT_LT(answered, 1000) << "of 4000";
}

}  // namespace veloria::server
