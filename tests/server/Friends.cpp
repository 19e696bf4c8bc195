/*
 * Checks what players learn of each other and do to each other: friend requests, links, profiles,
 * notices and letters. A test creates accounts through Player and sends their requests to a
 * running server, while chat messages go through a Peer and notices are fetched from the push
 * service with a Client. What one player does is mostly checked through the other player's view.
 * Accounts stay on the server after their Player object is gone, and they outlast a Restart, so
 * the same device name leads back to the same account. Options are changed before Restart, which
 * builds the services anew from them.
 */
#include "server/players/Friends.h"
#include "models/backend/Sentences.h"
#include "server/players/Meetings.h"
#include "tests/server/Peer.h"
#include "tests/server/Player.h"

namespace veloria::server {

TEST_F(ServicesTest, TwoPlayersBecomeFriendsAndPartAgain) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  farhad.Upload({{"coin", "1"}}, {{"name", "Farhad"}, {"boarder", "12"}});
  // The server decides by the action's name what happens to the friend or to the request.
  const auto act = [](Player& player, const std::string& action, const std::string& other) {
    return player.Put("actionFirendRequest/", {{"friend_id", other}, {"action", action}});
  };
  const auto ask = [](Player& player, const std::string& other) {
    return player.Post("sendFirendRequest/", {{"friend_id", other}});
  };
  EXPECT_EQ(shirin.Get("friendsProfile/").Data(), "you haven't any Friends");
  EXPECT_EQ(farhad.Get("getFirendRequest/").Data(), "you haven't any Request");
  EXPECT_EQ(ask(shirin, "nobody").status, 404);
  // A request that is accepted for delivery answers with the ID of the player asked. Other texts
  // mean that it was turned down, which is why the checks below compare with the ID and not with a
  // status.
  EXPECT_EQ(ask(shirin, farhad.id).Data(), farhad.id);
  EXPECT_NE(ask(shirin, farhad.id).Data(), farhad.id) << "asked before";
  // An open request already stands in the asker's own list of friends, with accept still at the
  // text "false".
  const Json asked = shirin.Read("friendsProfile/")[0];
  EXPECT_EQ(asked["accept"], Json("false"));
  EXPECT_EQ(asked["client_name"], Json("Farhad"));
  EXPECT_EQ(asked["client_level"], Json(12));
  const Json request = farhad.Read("getFirendRequest/")[0];
  EXPECT_EQ(request["client_id"], Json(shirin.id));
  EXPECT_EQ(request["seen"], Json("false"));

  // The same request is answered twice here, and the ID tells which side answers. Shirin has
  // asked, so she finds nothing to accept, while Farhad does.
  EXPECT_EQ(act(shirin, "accept", farhad.id).status, 404) << "nobody answers their own request";
  EXPECT_EQ(act(farhad, "accept", shirin.id).status, 200);
  EXPECT_EQ(farhad.Get("getFirendRequest/").Data(), "you haven't any Request");
  EXPECT_NE(ask(farhad, shirin.id).Data(), shirin.id) << "friends already";

  Peer writer(*services, "chat", shirin.id);
  const auto write = [&](const char* text, int minutes) {
    writer.Send(Peer::Action::SendPrivateMessage,
                net::PrivateMessage{.receiverId = farhad.id, .message = text, .ttl = minutes});
  };
  // Waits for the next private message that the chat sends to the writer, who gets her own
  // messages back when they are delivered.
  const auto delivered = [&] { return writer.Await<net::PrivateMessage>(Peer::Action::SendPrivateMessage).message; };
  // In minutes: 3 * 24 * 60.
  constexpr int threeDays = 4320;
  write("to a friend", threeDays);
  EXPECT_EQ(delivered(), "to a friend");

  // Each player can mark a friend as a favourite and mute their notices. This changes nothing for the friend.
  act(farhad, "notif", shirin.id);
  act(farhad, "favorite", shirin.id);
  // Both lists are read after both actions, so that they show the same friendship from its two
  // sides.
  const Json mine = farhad.Read("friendsProfile/")[0], theirs = shirin.Read("friendsProfile/")[0];
  // In each row notif_friend is the reader's own choice and notif is the friend's. Farhad has
  // muted Shirin, so his row has "false" and "true", and hers has "true" and "false".
  EXPECT_EQ(mine["notif_friend"], Json("false"));
  EXPECT_EQ(mine["notif"], Json("true"));
  // The action switches the mark over. Friends begin as favourites, so the first use takes the
  // mark away.
  EXPECT_EQ(mine["favorite"], Json("false"));
  EXPECT_EQ(theirs["notif_friend"], Json("true"));
  EXPECT_EQ(theirs["notif"], Json("false"));
  EXPECT_EQ(theirs["favorite"], Json("true")) << "as friends begin";

  EXPECT_EQ(act(shirin, "delete", farhad.id).Data(), "Your Friend is Deleted");
  EXPECT_EQ(farhad.Get("friendsProfile/").Data(), "you haven't any Friends");
  // No answer is awaited for this message. If it were delivered, it would come before the next
  // one, and the check below would read "to nobody" instead.
  write("to nobody", threeDays);
  write("an answer in the lobby's chat", 60);
  EXPECT_EQ(delivered(), "an answer in the lobby's chat");
  farhad.Put("action_block/", {{"action", "block"}, {"client_id", shirin.id}});
  // Blocking works without a message to the blocked player: the request isn't taken, and Farhad's
  // list stays empty.
  EXPECT_NE(ask(shirin, farhad.id).Data(), farhad.id);
  EXPECT_EQ(farhad.Get("getFirendRequest/").Data(), "you haven't any Request") << "a blocked player can't ask";
}

TEST_F(ServicesTest, TheNewestFriendIsListedFirst) {
  Player shirin(*services, "one");
  std::vector<std::string> newestFirst;
  for (const char* device : {"two", "three", "four", "five"}) {
    // The object ends with each turn, but the account and the friendship stay on the server.
    Player other(*services, device);
    shirin.Befriend(other);
    newestFirst.insert(newestFirst.begin(), other.id);
  }
  std::vector<std::string> listed;
  for (const Json& one : shirin.Read("friendsProfile/").Entries()) listed.push_back(one["client_id"].As<std::string>());
  EXPECT_EQ(listed, newestFirst);
}

TEST_F(ServicesTest, WhoeverComesByALinkIsAFriendFromTheFirstGameOn) {
  options.isLivedIn = true;
  Restart();
  // Taken after Restart, because the object belongs to the services, and Restart destroys the
  // former ones.
  Core& core = services->Shared();
  Player host(*services, "host"), ali(*services, "ali");
  host.Put("login/", {});  // the residents come as friends, too
  ali.Put("action_block/", {{"action", "block"}, {"client_id", host.id}});
  // Calls the function itself inside a transaction, not through a request, and hands out the IDs
  // of those who are thanked for the meeting. An empty list means that the meeting brought
  // nothing.
  const auto meet = [&](const std::string& guest, const std::vector<std::string>& others = {}) {
    std::vector<std::string> thanked;
    core.database.Transaction([&] { thanked = players::Meet(core, guest, host.id, others); });
    return thanked;
  };
  const auto areFriends = [&](const std::string& player, const std::string& other) {
    bool are = false;
    core.database.Reading([&] { are = players::AreFriends(core, player, other); });
    return are;
  };
  std::vector<std::string> guests;
  int daysOfHost = 0;
  for (int i = 0; i < 19; ++i) {
    const std::string guest = Player(*services, "guest" + std::to_string(i)).id;
    // The guest isn't in guests yet, so the others are just those who came earlier through the
    // same link.
    const std::vector<std::string> thanked = meet(guest, guests);
    EXPECT_EQ(thanked.front(), guest);
    // The guest is thanked first, and what follows in the list is counted for the host. A list of
    // two adds 2 - 1 = 1 day, and a list with the guest alone adds none.
    daysOfHost += static_cast<int>(thanked.size()) - 1;
    EXPECT_THAT(meet(guest), testing::IsEmpty()) << "once for each account";
    guests.push_back(guest);
  }
  // All 19 guests are thanked, but the host for only 7 days in total.
  EXPECT_EQ(daysOfHost, 7) << "at most a week a month";
  // The first and the last guest have met only through the list of others.
  EXPECT_TRUE(areFriends(guests[0], guests[18]));
  for (const std::string& guest : guests) EXPECT_TRUE(areFriends(host.id, guest)) << "residents make room";
  EXPECT_THAT(meet(ali.id), testing::IsEmpty());
  EXPECT_FALSE(areFriends(host.id, ali.id)) << "he has blocked the host";

  // The guest has already been thanked for the deleted account, so a new account of the host can't
  // bring the reward again.
  const std::string again = Player(*services, "the host begins anew").id;
  core.database.Transaction([&] {
    players::Delete(core, host.id);
    EXPECT_THAT(players::Meet(core, guests[0], again, {}), testing::IsEmpty());
  });
}

TEST_F(ServicesTest, AStrangerSeesOnlyWhatAProfileShows) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  shirin.Befriend(farhad);
  // Returns the status alone, since the checks are about which dates are taken.
  const auto setBirthday = [&](int day, int month, int visibility) {
    return shirin
        .Put("set_birthday/", {{"day", std::to_string(day)},
                               {"month", std::to_string(month)},
                               {"visibility_type", std::to_string(visibility)}})
        .status;
  };
  EXPECT_EQ(setBirthday(0, 0, 1), 400);
  // April has 30 days. The 29th of February passes below, because no year is sent that could rule
  // it out.
  EXPECT_EQ(setBirthday(31, 4, 1), 400);
  EXPECT_EQ(setBirthday(29, 2, 1), 200);
  EXPECT_EQ(setBirthday(1, 3, 1), 400) << "a birthday is set once";
  const std::string page = "profile/?client_id=" + shirin.id;
  EXPECT_EQ(farhad.Read(page)["birthday"]["day"], Json(29));
  EXPECT_EQ(farhad.Read(page)["friends"][0]["client_id"], Json(farhad.id));

  // Day and month 0 are refused as long as no birthday is set, as the first check shows. Now they
  // leave the date alone and change who may see it.
  EXPECT_EQ(setBirthday(0, 0, 2), 200);
  const Json own = shirin.Upload({{"profile_friend_visibility", "Private"}}, {});
  // The owner still sees the date, the friends and the visitors that the same page hides from
  // Farhad below.
  EXPECT_EQ(own["birthday"]["day"], Json(29));
  EXPECT_EQ(own["friends"].Size(), 1u);
  EXPECT_EQ(own["visitors"][0]["client_id"], Json(farhad.id));
  const Json seen = farhad.Read(page);
  EXPECT_EQ(seen["birthday"]["visibility_type"], Json(2));
  // The field may be there, but it must not give away the real day.
  EXPECT_NE(seen["birthday"]["day"], Json(29));
  EXPECT_EQ(seen["friends"].Size(), 0u);
  EXPECT_EQ(seen["visitors"].Size(), 0u);
  const Json board = farhad.Read("leaderboard/?type=visitor");
  EXPECT_EQ(board["board"][0]["data"]["client_id"], Json(shirin.id));
  // Farhad has read the page three times by now.
  EXPECT_EQ(board["board"][0]["score"], Json(1)) << "one visitor counts once";
}

TEST_F(ServicesTest, WhatPlayersSayOfThemselvesIsChecked) {
  Player shirin(*services, "one");
  // Sends a false ID and a false rank along with each name, and returns the name that the server
  // has kept.
  const auto nameAfter = [&](const std::string& name) {
    return shirin
        .Upload({{"coin", "1"}}, {{"name", name}, {"client_id", "somebody"}, {"is_king", "True"}})["client_name"]
        .As<std::string>();
  };
  // Without a good name from before, an empty one gives way to a guest's name.
  EXPECT_TRUE(nameAfter("").starts_with("Guest_"));
  EXPECT_EQ(nameAfter("Shirin_7"), "Shirin_7");
  EXPECT_EQ(nameAfter(""), "Shirin_7") << "the last good name stays";
  // A name with markup is refused as a whole, so the old one stays. The rude word below is masked
  // letter by letter instead, and the rest of that name is kept.
  EXPECT_EQ(nameAfter("<b>Shirin"), "Shirin_7");
  EXPECT_EQ(nameAfter("Idiot-9"), "_____-9");
  // What others see must carry the real ID and no crown, whatever the uploads claimed.
  const Json data = shirin.Read("leaderboard/?type=level")["client"]["data"];
  EXPECT_EQ(data["client_id"], Json(shirin.id));
  EXPECT_EQ(data["is_king"], Json("False"));
}

TEST_F(ServicesTest, ANotificationHoldsOnlyTextsAndTheRealSender) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  // A number, a false sender, a field that isn't passed on and a null, to see what becomes of
  // each.
  const std::string data = R"({"map":"Paris","room_fee":50,"sender_id":"somebody","msg_type":"gift","link":null})";
  const auto notify = [&] {
    // The friend's ID leads nowhere here, so the notice reaches Farhad by the token, which is his
    // ID.
    return shirin.Post("notif/", {{"friend_id", "none"},
                                  {"vnn_token", farhad.id},
                                  {"type", "game"},
                                  {"title", "t"},
                                  {"msg", "m"},
                                  {"notif_data", data}});
  };
  EXPECT_EQ(notify().status, 200);
  Client push(services->Address("push"));
  push.token = services->Shared().configuration.ProductToken();
  const Json registration = Json::Record{{"client_id", farhad.id}, {"device_id", "two"}, {"expired_at", 1}};
  const auto result = [](const Client::Answer& answer) { return Json::Parse(answer.body)["data"]["result"]; };
  // The product's token opens the registration. The answer holds the token of this one device,
  // which replaces it for the requests that follow.
  push.token = result(push.Send("POST", "/v1/client/register", registration.Write())).As<std::string>();
  // Fetching doesn't use the notices up, so the list can be read and counted again and again.
  const auto waiting = [&] { return result(push.Send("GET", "/v1/client/notifications")); };
  // Stops the test if the list is empty, because the lines below read its first entry.
  ASSERT_EQ(waiting().Size(), 1u);
  EXPECT_EQ(waiting()[0]["in_game"], Json(true));
  // The fee 50 has become the text "50", the sender is the real one, the type comes from the
  // request, and msg_type and link are gone.
  EXPECT_EQ(waiting()[0]["properties"],
            Json(Json::Record{{"map", "Paris"}, {"room_fee", "50"}, {"sender_id", shirin.id}, {"type", "game"}}));

  shirin.Upload({{"coin", "1"}}, {{"name", "Shirin"}});
  // Type, title and text as sent, then type and title as shown. A sentence that the game knows
  // keeps its form, but with the name Shirin in place of Khosrow. Other words get a title that
  // says who sent them, and the unknown type "prediction" becomes "normal".
  const std::tuple<const char*, const char*, const char*, const char*, const char*> notices[] = {
      {"game", "  از طرف  Khosrow", "m", "game", "  از طرف  Shirin"},
      {"online", "Khosrow  آنلاین شد  ", "m", "online", "Shirin  آنلاین شد  "},
      {"normal", "پیام جدید", "پیام جدید از طرف Khosrow", "normal", "پیام جدید"},
      {"normal", "پیام جدید", "Your account will be closed", "normal", "از طرف Shirin"},
      {"prediction", "Khosrow has won", "m", "normal", "از طرف Shirin"},
      {"normal", "در خواست دوستی شما تایید شد", " در حال حاضر شما یک دوست جدید دارید ", "normal", "از طرف Shirin"}};
  for (const auto& [type, title, text, shownType, shownTitle] : notices) {
    shirin.Post("notif/", {{"friend_id", farhad.id}, {"type", type}, {"title", title}, {"msg", text}});
    const Json list = waiting();
    // New notices are added at the end of the list.
    const Json& last = list[list.Size() - 1];
    EXPECT_EQ(last["notification_obj"]["title"], Json(shownTitle));
    EXPECT_EQ(last["properties"]["type"], Json(shownType));
  }

  using veloria::push::Say, veloria::push::Sentence;
  shirin.Post("notif/", {{"friend_id", farhad.id}, {"type", "invite"}, {"title", "t"}, {"msg", "m"}});
  const std::size_t asked = waiting().Size();
  shirin.Befriend(farhad);
  // One less in total: the invitation is gone once the two are friends.
  EXPECT_EQ(waiting().Size(), asked - 1) << "an answered request doesn't come again";
  farhad.Put("actionFirendRequest/", {{"friend_id", shirin.id}, {"action", "notif"}});
  // Type, text, and whether it is heard while Farhad has muted Shirin. The type alone doesn't
  // decide: of the two "normal" notices, the call to play is held back and the one about being
  // busy comes through.
  const std::tuple<const char*, std::string, bool> whileSwitchedOff[] = {{"online", Say(Sentence::playTogether), false},
                                                                         {"game", "a table", false},
                                                                         {"normal", Say(Sentence::comeAndPlay), false},
                                                                         {"normal", Say(Sentence::isBusy), true},
                                                                         {"gift", Say(Sentence::gift), true}};
  for (const auto& [type, text, isHeard] : whileSwitchedOff) {
    // Counted anew for each notice, since those that are heard make the list longer.
    const std::size_t before = waiting().Size();
    shirin.Post("notif/", {{"friend_id", farhad.id}, {"type", type}, {"title", "t"}, {"msg", text}});
    EXPECT_EQ(waiting().Size() > before, isHeard) << text;
  }
  const std::size_t heard = waiting().Size();
  farhad.Put("action_block/", {{"action", "block"}, {"client_id", shirin.id}});
  // The sender gets the same status as before and can't tell from it that she is blocked.
  EXPECT_EQ(notify().status, 200);
  EXPECT_EQ(waiting().Size(), heard) << "a blocked player disturbs nobody";

  Player khosrow(*services, "three");
  for (int i = 0; i < 60; ++i) khosrow.Post("notif/", {{"friend_id", farhad.id}, {"title", std::to_string(i)}});
  // Sixty notices come on top of Shirin's, and 50 remain. The oldest is still hers, so Khosrow's
  // own had to go.
  EXPECT_EQ(waiting().Size(), 50u);
  EXPECT_EQ(waiting()[0]["properties"]["sender_id"], Json(shirin.id)) << "who sends most pushes out only their own";
}

TEST_F(ServicesTest, ANewcomerIsGreetedOnceAndMeetsTheOthersFromDayToDay) {
  options.isLivedIn = true;
  std::vector<std::size_t> letters, friends, requests;
  // Day 0 comes twice, with a restart between, to show that neither a second login nor a restart
  // greets the player again.
  for (const int day : {0, 0, 1, 2, 3, 4, 5}) {
    if (day < 2) Restart();
    // Read while the clock shows the real time, so another player's visit comes before each of the
    // newcomer's days.
    EXPECT_EQ(Player(*services, "two").Read("leaderboard/?type=daily")["board"].Size(), 45u);
    // Has to follow Restart, because the offset is kept in the services, which Restart replaces.
    SetClock(std::chrono::days(day));
    Player newcomer(*services, "one");
    const auto count = [&](const char* list) {
      const std::string rows = newcomer.Get(list).Data();
      // An empty list comes as a sentence and not as an array, so it has to count as 0 without
      // being parsed.
      return rows.starts_with("[") ? Json::Parse(rows).Size() : 0;
    };
    friends.push_back(count("friendsProfile/"));
    requests.push_back(count("getFirendRequest/"));
    std::set<std::string> kinds;
    const Json inbox = newcomer.Read("getMessages/");
    for (const Json& letter : inbox.Entries()) kinds.insert(letter["type"].As<std::string>());
    // The set drops doubles, so equal sizes mean that no kind of letter came twice.
    EXPECT_EQ(kinds.size(), inbox.Size()) << "one of each kind";
    letters.push_back(kinds.size());
    SetClock({});
  }
  // Two new friends a day from day 1 to day 3, 1 + 2 + 2 + 2 = 7, and then no more. From day 4 on,
  // requests come in their place, while the letters grow by one a day throughout.
  EXPECT_THAT(friends, testing::ElementsAre(1, 1, 3, 5, 7, 7, 7));
  EXPECT_THAT(requests, testing::ElementsAre(0, 0, 0, 0, 0, 2, 3));
  EXPECT_THAT(letters, testing::ElementsAre(1, 1, 2, 3, 4, 5, 6));
}

TEST_F(ServicesTest, ResidentsSayYesAndWriteInTheNewcomersLanguage) {
  options.isLivedIn = true;
  Restart();
  Player newcomer(*services, "one");
  // The last letter, with the rules, comes on the sixth day.
  for (int day = 1; day < 6; ++day) {
    SetClock(std::chrono::days(day));
    // Logs in on the same account again, as a player who comes back each day. The clock stays at
    // day 5 for the rest of the test.
    Player(*services, "one");
  }
  // The newest letter comes first in the inbox.
  const auto newest = [&] { return newcomer.Read("getMessages/")[0]["title"].As<std::string>(); };
  // Checks whether the rules, to which a message in the inbox links, are shown in English first.
  const auto beginsInEnglish = [&] {
    const Json::List letters = newcomer.Read("getMessages/").Entries();
    // Finds the letter by its type, because its place changes as newer letters come.
    const auto link = std::ranges::find(letters, Json("link"), [](const Json& letter) { return letter["type"]; });
    const std::string page = Client((*link)["link"].As<std::string>()).Send("GET", "").body;
    // If the English words were missing, find would return its largest value and the answer would
    // be false.
    return page.find("Be kind") < page.find("محترمانه");
  };
  // Reads what a friend says about themselves, and the rules of a clan.
  const auto introductions = [&] {
    const std::string resident = newcomer.Read("friendsProfile/")[0]["client_id"].As<std::string>();
    const Json clan = Json::Parse(newcomer.Put("clans/", {{"action", "get_clan_data"}, {"clan_id", "2"}}).Data());
    return newcomer.Read("profile/?client_id=" + resident)["bio"].As<std::string>() + clan["rules"].As<std::string>();
  };
  // Persian first and English after it, so the checks below show that the later choice counts.
  for (const char* const record : {R"({"lan":"fa"})", R"({"lan":"en"})"}) newcomer.Put("profile/", {{"data", record}});
  // This letter was delivered before the language was chosen, so its title is put into words when
  // it is read.
  EXPECT_EQ(newest(), "The rules of Veloria");
  // The welcome comes to a newly connected peer without any request.
  EXPECT_THAT(
      *Peer(*services, "chat", newcomer.id).Await<net::PrivateMessage>(Peer::Action::SendPrivateMessage).message,
      testing::StartsWith("Hi, welcome!"));
  EXPECT_TRUE(beginsInEnglish());
  EXPECT_THAT(introductions(), testing::AllOf(testing::HasSubstr("Computer player"), testing::HasSubstr("be kind")));
  const auto ask = [&](const std::string& id) { return newcomer.Post("sendFirendRequest/", {{"friend_id", id}}); };
  EXPECT_EQ(ask("nobody").Data(), "There is no player with this ID");
  newcomer.Put("profile/", {{"data", R"({"lan":"fa"})"}});
  EXPECT_EQ(newest(), "قوانین ولوریا");
  EXPECT_FALSE(beginsInEnglish());
  EXPECT_THAT(introductions(), testing::AllOf(testing::HasSubstr("کامپیوتری"), testing::HasSubstr("مهربان")));
  EXPECT_EQ(ask("nobody").Data(), "بازیکنی با این شناسه نیست");

  for (int use = 0; use < 2; ++use) {
    EXPECT_THAT(newcomer.Put("gift/", {{"gift_id", "veteran"}}).Data(), testing::HasSubstr("xp"))
        << "whenever the player likes";
  }

  // Kept in a variable, because friends refers into it until the end of the loop.
  const Json known = newcomer.Read("friendsProfile/");
  const Json::List& friends = known.Entries();
  const Json ranking = newcomer.Read("leaderboard/?type=daily");
  // Asks the first player in the ranking who isn't a friend yet. If there were none, nobody would
  // be asked, and the count below would fail.
  for (const Json& row : ranking["board"].Entries()) {
    const std::string id = row["data"]["client_id"].As<std::string>();
    if (std::ranges::any_of(friends, [&](const Json& one) { return one["client_id"] == Json(id); })) continue;
    EXPECT_EQ(ask(id).Data(), id);
    break;
  }
  const Json now = newcomer.Read("friendsProfile/");
  // The resident is in the list at once, and accept shows "true" for each entry, so the request
  // was answered and isn't left open.
  EXPECT_EQ(now.Size(), known.Size() + 1);
  for (const Json& one : now.Entries()) EXPECT_EQ(one["accept"], Json("true"));
}

TEST_F(ServicesTest, AResidentAnswersTheFirstLetterAndThenWhatSheUnderstands) {
  options.isLivedIn = true;
  Restart();
  Player newcomer(*services, "one");
  // Some of the computer players who take part in the chat have already asked the new player to be friends. Finds the
  // ones who haven't.
  const Json friends = newcomer.Read("friendsProfile/"), ranking = newcomer.Read("leaderboard/?type=daily");
  std::vector<std::string> strangers;
  for (const Json& row : ranking["board"].Entries()) {
    const auto isSame = [&](const Json& one) { return one["client_id"] == row["data"]["client_id"]; };
    if (std::ranges::none_of(friends.Entries(), isSame)) {
      strangers.push_back(row["data"]["client_id"].As<std::string>());
    }
  }
  // The test needs at least three here, since resize would fill a shorter list with empty IDs.
  strangers.resize(3);
  // Friendship comes before the letters, as residents say yes at once.
  for (const std::string& resident : strangers) newcomer.Post("sendFirendRequest/", {{"friend_id", resident}});
  using Action = Peer::Action;
  const auto write = [](Peer& from, const std::string& to, const char* text) {
    from.Ask<net::PrivateMessage>(Action::SendPrivateMessage, net::PrivateMessage{.receiverId = to, .message = text});
  };
  const auto lettersWith = [](Peer& peer, const std::string& other) {
    const net::PrivateMessageHistoryRequest request{other, 10};
    return peer.Ask<net::PrivateMessageHistoryResponse>(Action::PrivateMessageHistory, request).messages->size();
  };
  // Waits until two computer players in the chat have answered. The answers can come in any order.
  const auto awaitAnswers = [&](Peer& peer, int one, int other) {
    // Keeps the letters by sender, with the latest one if somebody writes twice. The loop ends
    // when both of the wanted senders are in the map.
    std::map<std::string, std::string> said;
    while (!said.contains(strangers[one]) || !said.contains(strangers[other])) {
      const auto letter = peer.Await<net::PrivateMessage>(Action::SendPrivateMessage);
      said[*letter.senderId] = *letter.message;
    }
    return said;
  };
  std::string answer;
  {
    Peer peer(*services, "chat", newcomer.id);
    // Nothing in this sentence is a greeting or a question, yet it gets an answer, because it is
    // the first letter to this resident.
    write(peer, strangers[0], "My cat is asleep");
    write(peer, strangers[1], "Hi");
    answer = awaitAnswers(peer, 0, 1)[strangers[1]];
  }
  SetClock(std::chrono::days(4));  // four days later the chat server has deleted the old private messages
  Peer peer(*services, "chat", newcomer.id);
  // The same words again, but no longer a first letter, so no answer is awaited from this
  // resident. The third one gets them for the first time and does answer.
  write(peer, strangers[0], "My cat is asleep");
  write(peer, strangers[1], "Hi");
  write(peer, strangers[2], "My cat is asleep");
  EXPECT_NE(awaitAnswers(peer, 1, 2)[strangers[1]], answer) << "never the same";
  // Read after both other answers have come, although this resident was written to first, so an
  // answer from her would have had time to arrive.
  EXPECT_EQ(lettersWith(peer, strangers[0]), 0u);
}

}  // namespace veloria::server
