/*
 * Plays through what computer players do at tables, in chats and in clans, against running
 * services whose clock the tests push ahead. Peers send the packets of the game: they create or
 * join a room, and then introduce themselves there. A test either turns on the whole town with
 * isLivedIn and restarts the services, or hands KeepRunning its own tables and people. WaitFor
 * then moves the clock until the list of rooms to watch looks as expected. The tests of playing on
 * add the steps between two games, where a player keeps the old seat until they leave the room.
 */
#include "base/SharedTime.h"
#include "models/backend/Sentences.h"
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "models/room/ZoruZada.h"
#include "server/players/Friends.h"
#include "server/realtime/RealTime.h"
#include "server/rooms/Rooms.h"
#include "tests/server/Peer.h"
#include "tests/server/Player.h"

namespace veloria::server {

// Makes the server's clock run much faster than the real time, but only as fast as the server can work.
struct FastTime {
  FastTime() {
    // The process's number in the name keeps test programs that run side by side from sharing one
    // clock.
    const std::string file = "/tmp/veloria-test-time-" + std::to_string(getpid());
    SharedTime::Join(file);
    // The name is needed just for joining. Removing it at once means that no file stays behind,
    // even if a test crashes.
    unlink(file.c_str());
  }
  ~FastTime() { SharedTime::Leave(); }
};

// The order of the base classes matters: the fast clock is joined before the services' fixture is
// constructed, and left after that fixture is destroyed.
class ResidentTablesTest : private FastTime, public ServicesTest {
 protected:
  // Tells the other players in the room this player's name, as the game does after entering.
  static void Introduce(Peer& player, const net::Text& room) {
    // The player's id serves as the name too. The other fields keep their defaults, among them the
    // avatar, on which the test about faces relies.
    const std::string profile = models::ToString(models::RoomOnlinePlayer{.name = player.id});
    player.Send(
        Peer::Action::RoomRpc,
        net::RpcRequestPacket{.roomId = room, .functionName = "OnPlayerJoinData", .functionParameters = {{profile}}});
  }
  // The tests read a game's progress from this list: a room appears in it once its game goes on,
  // and disappears when the game is over or nobody is left to watch.
  std::vector<net::RoomInfo> Watched() { return RealTime::Of(services->Shared()).RoomsToWatch(); }
  // Moves the clock by up to 6000 steps of 100 milliseconds, which are ten minutes of the server's
  // time, and asks the condition at every tenth step, once a second. A condition may thus have a
  // state and count its calls. If it never holds, the test is marked as failed but goes on with an
  // empty list, so a caller's at(0) then throws.
  std::vector<net::RoomInfo> WaitFor(const std::function<bool(const std::vector<net::RoomInfo>&)>& isThere) {
    const SharedTime::Guest everybodyFollows;
    for (int step = 0; step < 6000; ++step) {
      SharedTime::MoveOn(std::chrono::milliseconds(100));
      if (step % 10 != 0) continue;
      if (std::vector<net::RoomInfo> rooms = Watched(); isThere(rooms)) return rooms;
    }
    ADD_FAILURE() << "nothing came of it for ten minutes";
    return {};
  }
};

TEST_F(ResidentTablesTest, EachGameCanBeWatchedWherePeopleLive) {
  // The option takes effect with the services that Restart starts, so it has to be set first.
  options.isLivedIn = true;
  Restart();
  std::set<std::string> games, people;
  // The seven tables must be open at the same moment, as the sets below are filled from a single
  // look at the list.
  for (const net::RoomInfo& room : WaitFor([](const auto& rooms) { return rooms.size() == 7; })) {
    games.insert(room.properties->at("category_type"));
    const auto record = models::Deserialize<models::RoomPlayersData>(room.properties->at("room_players_data"));
    for (const models::RoomOnlinePlayer& player : record->onlinePlayers) people.insert(player.playerId);
  }
  // The set sorts its entries as text, which puts "12" before "3".
  EXPECT_THAT(games, testing::ElementsAre("1", "12", "3", "4", "5", "6", "7"));
  // Somebody who sat at two tables would be in the set once, and the number would fall below 32.
  EXPECT_EQ(people.size(), 32u) << "everybody sits at one table";
}

TEST_F(ResidentTablesTest, ResidentsAnswerInTheChatsOfLevelsButInNoMadeUpOnes) {
  options.isLivedIn = true;
  Restart();
  const Player newcomer(*services, "one");
  Peer chat(*services, "chat", newcomer.id);
  const std::vector<std::string> channels = {"garden", "level_tier1"};
  for (const std::string& channel : channels) {
    chat.Ask<net::ChannelMessage>(Peer::Action::PublishMessage,
                                  net::ChannelMessage{.channelName = channel, .message = "سلام", .ttl = 60});
  }
  // Serves as a timer: the condition ignores the rooms and becomes true at its 31st call, about 30
  // seconds later. That is enough for an answer, which comes within some 20 seconds.
  WaitFor([seconds = 0](const auto&) mutable { return ++seconds > 30; });
  std::map<std::string, int> lines;
  const auto said =
      chat.Ask<net::SubscribeResponse>(Peer::Action::SubscribeTextChannel, net::ChatSubscribeRequest{channels, 10});
  // The history holds the newcomer's own line as well. Two lines in the level's chat are thus the
  // greeting and one answer, and a single line in "garden" means that nobody answered.
  for (const net::ChannelMessage& message : *said.messagesFromHistory) ++lines[*message.channelName];
  EXPECT_EQ(lines["level_tier1"], 2);
  EXPECT_EQ(lines["garden"], 1);
}

TEST_F(ResidentTablesTest, EachReadsTheNameOfTheTalkRoomInTheirLanguage) {
  options.isLivedIn = true;
  Restart();
  WaitFor([](const auto& rooms) { return rooms.size() == 7; });
  for (const auto& [language, name] : {std::pair("fa", "کافهٔ ولوریا"), {"en", "Veloria café"}}) {
    // The language is also the device's name here, so each reader has an account of their own.
    Player reader(*services, language);
    // The rooms' thread may not read a whole record as long as this.
    reader.Upload({{"lan", language}, {"achievements", std::string(100'000, 'x')}}, {});
    Peer link(*services, "realtime", reader.id);
    const net::FindRoomsRequestPacket search{.roomType = "ZoruZadaRoom"};
    const auto found = link.Ask<net::FindRoomsResponsePacket>(Peer::Action::FindRooms, search);
    // Both readers find the same single room. Its name is not fixed in the room's record, but
    // depends on who searches.
    ASSERT_EQ(found.roomInfos->size(), 1u);
    const std::string& setup = found.roomInfos->at(0).properties->at("room_static_data");
    EXPECT_EQ(models::Deserialize<models::zoruzada::RoomStaticData>(setup)->roomName, name);
  }
}

TEST_F(ResidentTablesTest, APlaceIsLivedInWhateverItsRulesAndCataloguesSay) {
  // Each entry names a file, a text in it and the replacement. Where a list is replaced, the new
  // one is put in front and the old one gets the key "former", so that the file remains valid JSON
  // without repeating a key.
  constexpr std::tuple<const char*, const char*, const char*> changes[] = {
      {"clans.json", "\"longest_name\": 20", "\"longest_name\": 2"},
      {"clans.json", "\"longest_bio\": 120", "\"longest_bio\": 2"},
      {"clans.json", "\"longest_rules\": 600", "\"longest_rules\": 2"},
      {"clans.json", "\"levels\": [",
       "\"levels\": [{\"level\": 1, \"ticketForNextLevel\": 5, \"max_member\": 3, \"borderIndex\": 0},"
       " {\"level\": 2, \"ticketForNextLevel\": 5, \"max_member\": 3, \"borderIndex\": 0}], \"former\": ["},
      {"application.json", "highest_raise\": 2000", "highest_raise\": 5"},
      {"game_data/souvenir_config.json", "\"steps\": [", "\"steps\": [], \"former\": ["},
      {"game_data/online_maps_data_v2/7-uno.json", "\"BurjAlArab\"", "\"Elsewhere\""}};
  // The files are changed before the restart, so that the town is set up under the new rules.
  for (const auto& [file, text, replacement] : changes) ChangeFile(OwnData() / file, text, replacement);
  options.isLivedIn = true;
  Restart();
  Player newcomer(*services, "one");
  EXPECT_EQ(newcomer.Read("friendsProfile/").Size(), 1u);
  EXPECT_EQ(newcomer.Read("leaderboard/?type=daily")["board"].Size(), 45u);
  const Json clans = Json::Parse(newcomer.Put("clans/", {{"action", "get_clans_list"}}).Data())["clans_data"];
  ASSERT_EQ(clans.Size(), 4u);
  for (const Json& clan : clans.Entries()) {
    // The shortened catalogue has two levels, so the clans may not have a level beyond 2.
    EXPECT_EQ(clan["level"], Json(2)) << "the highest";
    EXPECT_NE(clan["bio"], Json(""));
    // The clans have at least five members, although both levels in the changed file allow three.
    EXPECT_GE(clan["member_count"].As<int>(), 5);
  }
  // Six tables instead of seven: the changed Uno file no longer has the map of one of them. The
  // others must open all the same.
  WaitFor([](const auto& rooms) { return rooms.size() == 6; });
}

TEST_F(ResidentTablesTest, WhoHasLeftTheFileOrHasANewNameInItIsSeenSoAtTheTables) {
  options.isLivedIn = true;
  Restart();
  const std::filesystem::path file = OwnData() / "residents.json";
  Json town = Json::Parse(ReadText(file)), people = Json::List();
  // Keeps the first eight people and gives them new names. Whoever came after them has left the
  // file.
  for (int i = 0; i < 8; ++i) {
    Json person = town["people"][i];
    person.Set("name", "Neighbour_" + std::to_string(i));
    people.Add(std::move(person));
  }
  town.Set("people", std::move(people));
  town.Set("requests", 1);
  for (const char* list : {"clans", "news", "chat"}) town.Set(list, Json::List());
  // The stream is a temporary object, so the file is written and closed at the end of this
  // statement, before the restart reads it.
  std::ofstream(file) << town.Write();
  std::ofstream(OwnData() / "cities.json") << R"({"cities": []})";
  // The services have already run once with the full town. From here on, neither the old names nor
  // the people who left may show up.
  Restart();
  std::set<std::string> names;
  for (const net::RoomInfo& room : WaitFor([](const auto& rooms) { return rooms.size() >= 2; })) {
    const auto record = models::Deserialize<models::RoomPlayersData>(room.properties->at("room_players_data"));
    for (const models::RoomOnlinePlayer& player : record->onlinePlayers) names.insert(player.name);
  }
  // At the table for three, a nameless computer player is the fourth.
  EXPECT_EQ(std::erase_if(names, [](const std::string& name) { return name.starts_with("Guest"); }), 1u);
  // Eight people fill one table of four and three seats of another. The guest has to be taken out
  // of the set first, or there would be eight names.
  EXPECT_EQ(names.size(), 7u) << "one of the eight rests";
  EXPECT_THAT(names, testing::Each(testing::StartsWith("Neighbour_")));
}

TEST_F(ResidentTablesTest, WhereOneGameEndsTheNextBegins) {
  const models::RoomMetaData meta{.haveVisitor = true, .visitorPlayersCount = 2, .playersCount = 4, .roomCondition = 1};
  // Six people for four seats, so two are free while the others play.
  std::vector<models::RoomOnlinePlayer> people(6);
  for (std::size_t i = 0; i < people.size(); ++i) people[i].playerId = std::to_string(i);
  RealTime::Of(services->Shared())
      .KeepRunning({{.type = "FourPlayerStandardRoom",
                     .option = {.properties = {{{"game_mode", "Own"}, {"room_meta_data", models::Serialize(meta)}}}},
                     .seats = 4}},
                   people);
  // The id is copied, because the list it comes from is gone after this statement.
  const std::string first = *WaitFor([](const auto& rooms) { return !rooms.empty(); }).at(0).id;
  Peer watcher(*services, "realtime", "Shirin");
  watcher.Send(Peer::Action::JoinRoom, net::JoinRoomRequestPacket{.roomId = first});
  watcher.Await<net::JoinRoomResponsePacket>(Peer::Action::JoinRoom);
  // A new game has a room of its own, so a different id shows that the next one has begun. WaitFor
  // itself reports the failure if the old room stays. The watcher in the old room must not hold
  // the next game up.
  WaitFor([&](const auto& rooms) { return !rooms.empty() && rooms[0].id != first; });
}

TEST_F(ResidentTablesTest, WhoeverIsCalledToAnotherTableIsLeftOutWhenTheNextGameBegins) {
  models::RoomMetaData meta{.haveVisitor = true, .haveAi = true, .playersCount = 4, .roomCondition = 1};
  // Reads meta at each call, not once. The residents' table is therefore made with roomCondition
  // 1, and Shirin's, after the change below, with 7.
  const auto option = [&] {
    return net::RoomOption{.properties = {{{"game_mode", "Own"}, {"room_meta_data", models::Serialize(meta)}}}};
  };
  std::vector<models::RoomOnlinePlayer> people(6);
  for (std::size_t i = 0; i < people.size(); ++i) people[i].playerId = std::to_string(i);
  RealTime& realTime = RealTime::Of(services->Shared());
  realTime.KeepRunning({{.type = "FourPlayerStandardRoom", .option = option(), .seats = 4}}, people);
  const net::Text first = WaitFor([](const auto& rooms) { return !rooms.empty(); }).at(0).id;

  meta.roomCondition = 7;
  Peer shirin(*services, "realtime", "Shirin");
  const net::Text table =
      shirin
          .Ask<net::CreateRoomResponsePacket>(Peer::Action::CreateRoom,
                                              net::CreateRoomRequestPacket{"FourPlayerStandardRoom", option()})
          .id;
  Introduce(shirin, table);
  Peer farhad(*services, "realtime", "Farhad");
  // Farhad has to sit at the table as well, so that it lives on when Shirin leaves, and his
  // invitation still leads somewhere.
  farhad.Ask<net::JoinRoomResponsePacket>(Peer::Action::JoinRoom, net::JoinRoomRequestPacket{.roomId = table});
  Introduce(farhad, table);
  // Some computer players have names and accept invitations like people. Shirin and Farhad invite the same one to their
  // tables, but Shirin leaves her table before that player has come.
  realTime.NoteInvitation("Shirin", "0", true);
  realTime.NoteInvitation("Farhad", "0", true);
  // Shirin's invitation came first, but she is no longer there. Farhad's has to count instead, for
  // the same table.
  shirin.Ask<net::LeaveRoomResponsePacket>(Peer::Action::LeaveRoom, net::LeaveRoomRequestPacket{table});
  const auto sitsAt = [](const net::RoomInfo& room, const char* resident) {
    const auto record = models::Deserialize<models::RoomPlayersData>(room.properties->at("room_players_data"));
    return std::ranges::count(record->onlinePlayers, resident, &models::RoomOnlinePlayer::playerId) > 0;
  };
  // Until the invited computer player has decided where to go, both tables keep a seat for this player.
  for (const net::RoomInfo& room : WaitFor([](const auto& rooms) { return rooms.size() == 2; })) {
    EXPECT_TRUE(sitsAt(room, "0"));
  }
  // Waits until the first room is gone and two are open again: the table of Farhad and the
  // successor of the residents' game.
  const std::vector<net::RoomInfo> later = WaitFor([&](const auto& rooms) {
    return rooms.size() == 2 && std::ranges::count(rooms, first, &net::RoomInfo::id) == 0;
  });
  // Resident "0" must sit at Farhad's table and be missing from the new game, so each room is
  // checked in the direction that fits it.
  for (const net::RoomInfo& room : later) EXPECT_EQ(sitsAt(room, "0"), room.id == table);
}

TEST_F(ResidentTablesTest, WhoeverSitsDownUncalledPlaysWithPeopleAtOneTableOnly) {
  const models::RoomMetaData meta{.haveVisitor = true, .haveAi = true, .playersCount = 4, .roomCondition = 7};
  const net::RoomOption option{.properties = {{{"game_mode", "Own"}, {"room_meta_data", models::Serialize(meta)}}}};
  std::vector<models::RoomOnlinePlayer> people(5);
  for (std::size_t i = 0; i < people.size(); ++i) people[i].playerId = std::to_string(i);
  RealTime& realTime = RealTime::Of(services->Shared());
  // No tables of their own are kept running, so these five are there just to fill seats beside
  // people.
  realTime.KeepRunning({}, people);
  Peer shirin(*services, "realtime", "Shirin"), farhad(*services, "realtime", "Farhad");
  const auto sitDown = [&](Peer& player) {
    const net::CreateRoomRequestPacket request{"FourPlayerStandardRoom", option};
    Introduce(player, player.Ask<net::CreateRoomResponsePacket>(Peer::Action::CreateRoom, request).id);
  };
  sitDown(shirin);
  // Shirin's game must have begun before Farhad sits down. Then resident "0" already plays with
  // her when Farhad's invitation arrives.
  WaitFor([](const auto& rooms) { return rooms.size() == 1; });
  sitDown(farhad);
  realTime.NoteInvitation("Farhad", "0", true);  // plays with Shirin
  // A list and not a set, so that somebody at both tables would appear twice and fail the
  // comparison. Two tables of four have six seats beside Shirin and Farhad, but there are five
  // residents. The computer player in the sixth seat is none of them, and is passed over.
  std::vector<std::string> residents;
  for (const net::RoomInfo& room : WaitFor([](const auto& rooms) { return rooms.size() == 2; })) {
    const auto record = models::Deserialize<models::RoomPlayersData>(room.properties->at("room_players_data"));
    for (const models::RoomOnlinePlayer& player : record->onlinePlayers) {
      if (IsResident(player)) residents.push_back(player.playerId);
    }
  }
  EXPECT_THAT(residents, testing::UnorderedElementsAre("0", "1", "2", "3", "4"));
}

TEST_F(ResidentTablesTest, NobodySitsDownOppositeTheirOwnFace) {
  const models::RoomMetaData meta{.haveVisitor = true, .haveAi = true, .playersCount = 4, .roomCondition = 7};
  const net::RoomOption option{.properties = {{{"game_mode", "Own"}, {"room_meta_data", models::Serialize(meta)}}}};
  std::vector<models::RoomOnlinePlayer> people(5);
  for (std::size_t i = 0; i < people.size(); ++i) {
    people[i].playerId = std::to_string(i);
    // The five have the avatars 0 to 4, so just resident "0" looks like Shirin. Four others remain
    // for the three free seats.
    people[i].avatar = static_cast<int>(i);
  }
  RealTime::Of(services->Shared()).KeepRunning({}, people);
  Peer shirin(*services, "realtime", "Shirin");  // who wears avatar 0
  const net::CreateRoomRequestPacket request{"FourPlayerStandardRoom", option};
  Introduce(shirin, shirin.Ask<net::CreateRoomResponsePacket>(Peer::Action::CreateRoom, request).id);
  const std::vector<net::RoomInfo> rooms = WaitFor([](const auto& open) { return open.size() == 1; });
  const auto record = models::Deserialize<models::RoomPlayersData>(rooms[0].properties->at("room_players_data"));
  EXPECT_EQ(record->onlinePlayers.size(), 4u);
  // The one player with avatar 0 is Shirin herself.
  EXPECT_EQ(std::ranges::count(record->onlinePlayers, 0, &models::RoomOnlinePlayer::avatar), 1);
}

TEST_F(ResidentTablesTest, WhoeverCannotBeCalledOverSaysThatSheIsInAGameOnlyIfSheIs) {
  const models::RoomMetaData meta{.haveVisitor = true, .haveAi = true, .playersCount = 4, .roomCondition = 7};
  const Player host(*services, "host");
  std::vector<models::RoomOnlinePlayer> people;
  // Each resident is also a registered player here, and the fifth, "rests", finds no seat at the
  // table for four.
  for (const char* const device : {"a", "b", "c", "d", "rests"}) {
    people.push_back({.playerId = Player(*services, device).id});
  }
  RealTime& realTime = RealTime::Of(services->Shared());
  realTime.KeepRunning(
      {{.type = "FourPlayerStandardRoom",
        .option = {.properties = {{{"game_mode", "Own"}, {"room_meta_data", models::Serialize(meta)}}}},
        .seats = 4}},
      people);
  // The game has to be going on before the invitations, or the first resident would not be busy
  // yet.
  WaitFor([](const auto& rooms) { return !rooms.empty(); });
  // A computer player declines an invitation if the table of the player who sends it has no free seat.
  for (const std::size_t one : {0, 4}) realTime.NoteInvitation(host.id, people[one].playerId, true);
  std::vector<std::string> answers;
  // The rooms don't matter here; WaitFor just moves the clock until both answers are stored. Each
  // look reads all of them again, so the list is emptied first.
  WaitFor([&](const auto&) {
    answers.clear();
    services->Shared().database.Reading([&] {
      for (const Json& row : services->Shared().database.Query("SELECT body FROM notifications ORDER BY id", {})) {
        answers.push_back(row["body"].As<std::string>());
      }
    });
    return answers.size() == 2;
  });
  using veloria::push::Say, veloria::push::Sentence;
  // WaitFor lets the test go on after a failure, so this protects the two accesses below. The
  // answers are in the order of the invitations: first the resident who plays, then the one who
  // rests.
  ASSERT_EQ(answers.size(), 2u);
  EXPECT_THAT(answers[0], testing::HasSubstr(Say(Sentence::isBusy)));
  EXPECT_THAT(answers[1], testing::HasSubstr(Say(Sentence::notNow)));
}

TEST_F(ResidentTablesTest, FriendsWhoPlayOnLookForATableWithSeatsForAllOfThem) {
  struct Case {
    const char* map;
    const char* type;
    int seats;
    std::size_t others;  // how many others wait at another table
    bool findsTable;
  };
  ChangeFile(OwnData() / "game_data/online_maps_data_v2/9-clan-wars.json", R"("winCondition": 7, "private")",
             R"("winCondition": 1, "private")");
  // Three others at a table for four leave one seat: enough for a stranger, too few for Shirin
  // with Farhad. One other in a duel leaves one seat too, but there she may be led to it alone.
  for (const Case& one : {Case{"Own", "FourPlayerStandardRoom", 4, 3, false},
                          Case{"PrivateDuel", "DuelRoom", 2, 1, true}}) {  // a clan's duel never has seats for two
    Restart();
    const models::RoomMetaData meta{.haveVisitor = true, .haveAi = true, .playersCount = one.seats, .roomCondition = 1};
    const net::TextMap game = {{{"game_mode", one.map}}};
    net::RoomOption option{.properties = game};
    option.properties->emplace("room_meta_data", models::Serialize(meta));
    std::vector<std::unique_ptr<Peer>> people;
    // The places in this list are used below: 0 is Shirin, 1 is Farhad, 2 to 4 are the others, and
    // 5 is the stranger.
    for (const char* const name : {"Shirin", "Farhad", "a", "b", "c", "stranger"}) {
      people.push_back(std::make_unique<Peer>(*services, "realtime", name));
    }
    Core& core = services->Shared();
    core.database.Transaction([&] {
      // Both cases may meet the same database, so rows that are already there are left alone.
      // Every player known by now joins the clan.
      core.database.Query("INSERT OR IGNORE INTO clans (id, name, flag) VALUES (1, 'Simorgh', 1)");
      core.database.Query("INSERT OR IGNORE INTO clan_members (player, clan, joined) SELECT id, 1, 0 FROM players");
    });
    // The first player opens a table and the next ones join it, count players in all. Just Shirin,
    // at place 0, invites somebody, and does so before Farhad joins. That marks the two as friends
    // who play together.
    const auto open = [&](std::size_t first, std::size_t count) {
      const net::CreateRoomRequestPacket request{one.type, option};
      const net::Text id = people[first]->Ask<net::CreateRoomResponsePacket>(Peer::Action::CreateRoom, request).id;
      Introduce(*people[first], id);
      if (first == 0) RealTime::Of(services->Shared()).NoteInvitation("Shirin", "Farhad", true);
      for (std::size_t i = first + 1; i < first + count; ++i) {
        people[i]->Ask<net::JoinRoomResponsePacket>(Peer::Action::JoinRoom, net::JoinRoomRequestPacket{.roomId = id});
        Introduce(*people[i], id);
      }
    };
    open(0, 2);
    // The first wait sees the game begin, the second sees it end.
    WaitFor([](const auto& rooms) { return rooms.size() == 1; });
    WaitFor([](const auto& rooms) { return rooms.empty(); });
    // Shirin's seat outlives the game, and she has to leave it before she looks for the next
    // table. Farhad stays at the old one.
    const net::Text played = RealTime::Of(services->Shared()).SeatOf("Shirin")->room;
    people[0]->Ask<net::LeaveRoomResponsePacket>(Peer::Action::LeaveRoom, net::LeaveRoomRequestPacket{played});
    open(2, one.others);
    // Searches by the map alone and reports whether the server offers a table. Nobody sits down,
    // so the stranger's search takes no seat away from Shirin's.
    const auto findsTable = [&](std::size_t player) {
      const net::FindRoomsRequestPacket search{one.type, true, game};
      return !people[player]->Ask<net::FindRoomsResponsePacket>(Peer::Action::FindRooms, search).roomInfos->empty();
    };
    EXPECT_TRUE(findsTable(5));
    EXPECT_EQ(findsTable(0), one.findsTable) << "Farhad would find no seat there";
  }
}

// Players who play one game after the other on the same map. Each of them does what their game does when they tap
// "Play again".
class PlayingOnTest : public ResidentTablesTest {
 protected:
  // Leaves the room of the last game. A player who sits nowhere has an empty room and nothing to
  // leave, so a test may also call this before the first game.
  void CloseResult(Peer& player) {
    const std::optional<SeatInRoom> last = realTime().SeatOf(player.id);
    if (!last->room.empty()) {
      player.Ask<net::LeaveRoomResponsePacket>(Peer::Action::LeaveRoom, net::LeaveRoomRequestPacket{last->room});
    }
  }
  std::vector<net::RoomInfo> Find(Peer& player) {
    const net::FindRoomsRequestPacket search{"FourPlayerStandardRoom", true, game};
    return *player.Ask<net::FindRoomsResponsePacket>(Peer::Action::FindRooms, search).roomInfos;
  }
  void Search(Peer& player) {
    const std::vector<net::RoomInfo> found = Find(player);
    // Takes the last of the tables offered, and opens one if there is none.
    found.empty() ? Open(player) : Join(player, found.back().id);
  }
  void Open(Peer& player) {
    net::RoomOption option{.properties = game};
    const models::RoomMetaData meta{.haveVisitor = true, .haveAi = true, .playersCount = 4, .roomCondition = 1};
    // The settings go into the option's own copy of the map's properties, so that searches go on
    // using the name of the map alone.
    option.properties->emplace("room_meta_data", models::Serialize(meta));
    const net::CreateRoomRequestPacket request{"FourPlayerStandardRoom", option};
    Introduce(player, player.Ask<net::CreateRoomResponsePacket>(Peer::Action::CreateRoom, request).id);
  }
  void Join(Peer& player, const net::Text& id) {
    player.Ask<net::JoinRoomResponsePacket>(Peer::Action::JoinRoom, net::JoinRoomRequestPacket{.roomId = id});
    Introduce(player, id);
  }
  void Pass(double seconds) {
    const SharedTime::Guest everybodyFollows;
    // Ten steps of 100 milliseconds make a second, so Pass(8) takes 80 steps.
    for (int step = 0; step < seconds * 10; ++step) SharedTime::MoveOn(std::chrono::milliseconds(100));
  }
  // Lets the player's game begin, and returns its table.
  models::RoomMetaData Begin(const Peer& player) {
    // The player has to sit at a table already, as the wait below looks for this very room.
    const std::string id = realTime().SeatOf(player.id)->room;
    models::RoomMetaData table;
    WaitFor([&](const auto& rooms) {
      const auto room = std::ranges::find(rooms, id, &net::RoomInfo::id);
      if (room != rooms.end()) {
        // Keeps the table as it was when its game was first seen in the list. The players are in
        // the order of their seats.
        table = *models::Deserialize<models::RoomMetaData>(room->properties->at("room_meta_data"));
      }
      return room != rooms.end();
    });
    return table;
  }
  void End(const Peer& player) {
    // Returns with the player still seated, looking at the result. CloseResult needs that seat to
    // know which room to leave.
    WaitFor([&](const auto&) { return realTime().SeatOf(player.id)->isGameOver; });
  }
  // Asks the services each time instead of keeping a reference, which would not follow a restart.
  RealTime& realTime() { return RealTime::Of(services->Shared()); }

  const net::TextMap game = {{{"game_mode", "Own"}}};
};

TEST_F(PlayingOnTest, FriendsMeetAgainHoweverLateTheyComeAndWhoeverCallsWhom) {
  std::vector<std::unique_ptr<Peer>> friends;
  for (const char* const name : {"a", "b", "c", "d"}) {
    friends.push_back(std::make_unique<Peer>(*services, "realtime", name));
  }
  Search(*friends[0]);
  // The invitations form a chain, from a to b, b to c and c to d, while all of them join the table
  // of a. So a and d have never invited each other, but must still meet again.
  for (std::size_t i = 1; i < friends.size(); ++i) {
    realTime().NoteInvitation(friends[i - 1]->id, friends[i]->id,
                              true);  // each knows only the one who has invited them
    Join(*friends[i], realTime().SeatOf(friends[0]->id)->room);
  }
  enum class Answer { None, No };
  struct Case {
    std::array<int, 4> closes;  // the seconds after the game at which each friend taps "Play again"
    int host = -1, guest = -1;  // who invites whom, as soon as they sit at the next table
    Answer answer = Answer::None;
  };
  // The evenings follow each other with the same four friends, and each starts when the game
  // before it ends. In the third, a closes the result at once, opens a table two seconds later and
  // invites d. Then c comes after 7 seconds, b after 24 and d after 41.
  for (const Case& evening : {Case{{0, 10, 20, 39}}, Case{{39, 38, 37, 0}}, Case{{0, 22, 5, 39}, 0, 3},
                              Case{{22, 0, 12, 5}, 1, 2, Answer::No}}) {
    End(*friends[0]);
    // The latest tap comes after 39 seconds, and the search two seconds later, so 42 covers
    // everybody.
    for (int second = 0; second <= 42; ++second) {
      for (std::size_t i = 0; i < friends.size(); ++i) {
        if (second == evening.closes[i]) CloseResult(*friends[i]);
        if (second != evening.closes[i] + 2) continue;
        Search(*friends[i]);
        if (static_cast<int>(i) != evening.host) continue;
        realTime().NoteInvitation(friends[i]->id, friends[evening.guest]->id, true);
        // The same call with false takes the invitation back at once. The friend who was invited
        // still has to find the table by searching.
        if (evening.answer == Answer::No) realTime().NoteInvitation(friends[i]->id, friends[evening.guest]->id, false);
      }
      Pass(1);
    }
    std::set<std::string> people;
    // Four friends at one table also mean that no computer player took a seat during the wait,
    // which lasts 39 seconds in the first evening.
    for (const auto& player : Begin(*friends[0]).orderedRoomOnlinePlayers) people.insert(player.playerId);
    EXPECT_THAT(people, testing::ElementsAre("a", "b", "c", "d")) << testing::PrintToString(evening.closes);
  }
}

TEST_F(PlayingOnTest, AFriendIsCalledToTheNextGameUnlessTheyDontWantIt) {
  Player shirin(*services, "one"), farhad(*services, "two");
  Core& core = services->Shared();
  core.database.Transaction([&] {
    players::AskFriend(core, shirin.id, farhad.id);
    players::AnswerFriend(core, farhad.id, shirin.id, true);
  });
  Peer host(*services, "realtime", shirin.id), guest(*services, "realtime", farhad.id);
  // Each deed has the number of calls that farhad should get after it. The order counts, because a
  // deed changes what the next one starts from.
  const std::tuple<const char*, std::function<void()>, int> deeds[] = {
      {"looks at the result", [] {}, 1},
      {"has muted her",
       [&] {
         core.database.Transaction([&] { players::Toggle(core, farhad.id, shirin.id, players::FriendSwitch::Notify); });
       },
       0},
      {"has blocked her",
       [&] {
         // Toggles the switch a second time, which undoes the muting of the deed before. Otherwise
         // the missing call would prove nothing about blocking.
         core.database.Transaction([&] { players::Toggle(core, farhad.id, shirin.id, players::FriendSwitch::Notify); });
         farhad.Put("action_block/", {{"action", "block"}, {"client_id", shirin.id}});
       },
       0}};
  for (const auto& [what, act, calls] : deeds) {
    Search(host);
    // Farhad still sits at the table of the round before. In the first round he has no seat yet,
    // and nothing happens.
    CloseResult(guest);
    Join(guest, realTime().SeatOf(shirin.id)->room);
    End(host);
    act();
    // Removes the notifications of the friendship and of earlier rounds, so that just a call to
    // the next game can be counted.
    core.database.Transaction([&] { core.database.Query("DELETE FROM notifications", {}); });
    CloseResult(host);
    Search(host);
    // Farhad keeps looking at the result while shirin waits at her new table, and the call has to
    // go out within these eight seconds.
    Pass(8);
    core.database.Reading([&] {
      const Json::List sent = core.database.Query("SELECT properties FROM notifications WHERE player = ?", {farhad.id});
      EXPECT_EQ(sent.size(), static_cast<std::size_t>(calls)) << "he " << what;
      if (calls > 0) EXPECT_THAT(sent[0]["properties"].As<std::string>(), testing::HasSubstr(shirin.id));
    });
    // Finishes the second game too, so that shirin starts the next round without a seat.
    End(host);
    CloseResult(host);
  }
}

TEST_F(PlayingOnTest, WhoeverBlocksAFriendIsNoLongerLedToTheirTable) {
  Player shirin(*services, "one"), farhad(*services, "two");
  Core& core = services->Shared();
  core.database.Transaction([&] {
    players::AskFriend(core, shirin.id, farhad.id);
    players::AnswerFriend(core, farhad.id, shirin.id, true);
  });
  Peer host(*services, "realtime", shirin.id), guest(*services, "realtime", farhad.id);
  Peer stranger(*services, "realtime", "stranger");
  // Two tables are open on the same map, so a search shows whether the guest is led to one of them
  // or may choose.
  for (Peer* const player : {&host, &stranger}) Open(*player);
  realTime().NoteInvitation(shirin.id, farhad.id, true);
  EXPECT_EQ(Find(guest).size(), 1u) << "she has invited him";
  farhad.Put("action_block/", {{"action", "block"}, {"client_id", shirin.id}});
  // Without the tie to her, he gets both tables like anybody else.
  EXPECT_EQ(Find(guest).size(), 2u);
}

TEST_F(PlayingOnTest, ThePartnerStaysAndSaysSoOnce) {
  std::vector<models::RoomOnlinePlayer> people(10);
  for (std::size_t i = 0; i < people.size(); ++i) people[i].playerId = std::to_string(i);
  const models::RoomMetaData meta{.haveVisitor = true, .visitorPlayersCount = 2, .playersCount = 4, .roomCondition = 1};
  // Four of the ten play on another map, so that six remain for the seats beside Shirin.
  realTime().KeepRunning(
      {{.type = "FourPlayerStandardRoom",
        .option = {.properties = {{{"game_mode", "Other"}, {"room_meta_data", models::Serialize(meta)}}}},
        .seats = 4}},
      people);
  Peer shirin(*services, "realtime", "Shirin");
  std::string partner;
  std::set<std::string> company;
  for (const char* const moment : {"first", "second", "third", "fourth", "from the menu"}) {
    const bool isFirst = moment == std::string("first"), isFromMenu = moment == std::string("from the menu");
    if (!isFirst) CloseResult(shirin);
    // Two seconds pass if she plays on from the result. After 20 seconds she counts as coming from
    // the menu, and should meet nobody from the last game.
    Pass(isFromMenu ? 20 : 2);
    Search(shirin);
    const auto seats = Begin(shirin).orderedRoomOnlinePlayers;
    std::set<std::string> present;
    for (const auto& player : seats) {
      if (player.playerId != "Shirin") present.insert(player.playerId);
    }
    // Partners sit opposite each other, two seats apart: if Shirin has seat 0, her partner has
    // seat 2, and the other way round.
    const std::string across = seats[seats[0].playerId == "Shirin" ? 2 : 0].playerId;
    std::set<std::string> again;
    std::ranges::set_intersection(present, company, std::inserter(again, again.end()));
    if (isFromMenu) {
      EXPECT_THAT(again, testing::IsEmpty());
    } else if (!isFirst) {
      EXPECT_EQ(across, partner) << moment;
      // Three residents played with her. If the partner and one opponent are there again, that
      // makes two.
      EXPECT_GE(again.size(), 2u) << moment << ": at most one opponent leaves";
    }
    End(shirin);
    shirin.queue.Drain();
    std::string says;
    // Empties the list of what she has received, so that each game is judged by its own messages.
    for (const net::Envelope& envelope : std::exchange(shirin.received, {})) {
      if (envelope.action != Peer::Action::RoomRpc) continue;
      const auto call = net::Decode<net::RpcResponsePacket>(*envelope.payload);
      // The last parameter is compared with the partner's id below. Joining the ids in one text
      // makes a second speaker, or a second line of the same one, fail the comparison.
      if (call->functionName == "OnTextReaction") says += std::get<std::string>(call->functionParameters->back().kind);
    }
    // Here partner is still the one from the game before, so it has to be updated after this
    // check.
    EXPECT_EQ(says, moment == std::string("second") ? partner : "") << moment;
    partner = across;
    company = present;
  }
}

TEST_F(PlayingOnTest, AResidentWhoWasCalledAwayFromAnotherGameStays) {
  std::vector<models::RoomOnlinePlayer> people(10);
  for (std::size_t i = 0; i < people.size(); ++i) people[i].playerId = std::to_string(i);
  const models::RoomMetaData meta{.haveVisitor = true, .visitorPlayersCount = 2, .playersCount = 4, .roomCondition = 7};
  realTime().KeepRunning(
      {{.type = "FourPlayerStandardRoom",
        .option = {.properties = {{{"game_mode", "Other"}, {"room_meta_data", models::Serialize(meta)}}}},
        .seats = 4}},
      people);
  WaitFor([](const auto& rooms) { return rooms.size() == 1; });
  Peer shirin(*services, "realtime", "Shirin");
  for (int game = 0; game < 3; ++game) {
    Search(shirin);
    // The invitation is sent once, in the first game, after Shirin has opened her table and before
    // the game begins. In the next two, resident "0" has to come along uncalled.
    if (game == 0) realTime().NoteInvitation("Shirin", "0", true);
    const auto seats = Begin(shirin).orderedRoomOnlinePlayers;
    EXPECT_EQ(std::ranges::count(seats, "0", &models::RoomOnlinePlayer::playerId), 1) << "game " << game;
    End(shirin);
    CloseResult(shirin);
    Pass(2);
  }
}

TEST_F(ResidentTablesTest, AWatcherWhoClosedTheWindowIsSoonForgotten) {
  options.isLivedIn = true;
  Restart();
  const net::Text room = WaitFor([](const auto& rooms) { return !rooms.empty(); }).at(0).id;
  auto watcher = std::make_unique<Peer>(*services, "realtime", "Shirin");
  watcher->Ask<net::JoinRoomResponsePacket>(Peer::Action::JoinRoom, net::JoinRoomRequestPacket{.roomId = room});
  Introduce(*watcher, room);
  watcher->Ask<net::CounterResponsePacket>(Peer::Action::Counter, net::CounterRequestPacket{});
  RealTime& realTime = RealTime::Of(services->Shared());
  EXPECT_FALSE(realTime.AreRoomsEmpty());
  // Destroying the peer ends the connection without a request to leave the room, as when a window
  // is closed.
  watcher.reset();
  const Clock::time_point left = Clock::now();
  WaitFor([&](const auto&) { return realTime.AreRoomsEmpty(); });
  // WaitFor would allow ten minutes, so the shorter limit has to be checked here.
  EXPECT_LT(Clock::now() - left, std::chrono::minutes(2)) << "the services would run on for nobody";
}

TEST_F(ResidentTablesTest, ATableWhoseLastPlayerIsAwayIsNotOfferedToSpectators) {
  const models::RoomMetaData meta{.haveVisitor = true, .playersCount = 2, .haveFirstPlayAi = true};
  auto shirin = std::make_unique<Peer>(*services, "realtime", "Shirin");
  const net::RoomOption option{.properties = {{{"game_mode", "Own"}, {"room_meta_data", models::Serialize(meta)}}}};
  Introduce(*shirin, shirin
                         ->Ask<net::CreateRoomResponsePacket>(Peer::Action::CreateRoom,
                                                              net::CreateRoomRequestPacket{"DuelRoom", option})
                         .id);
  WaitFor([](const auto& rooms) { return rooms.size() == 1; });
  // The connection ends without a request to leave, so the server cannot tell whether she returns.
  shirin.reset();
  WaitFor([](const auto& rooms) { return rooms.empty(); });
  // The room is gone from the spectators' list, but her seat still names it.
  EXPECT_NE(RealTime::Of(services->Shared()).SeatOf("Shirin")->room, "") << "she may come back";
}

}  // namespace veloria::server
