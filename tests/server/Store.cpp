/*
 * Checks the database behind the services: that an old folder is brought up to date, that deleting
 * stays quick, that threads which must be fast can't be held up, and that a folder which doesn't
 * fit is refused with a clear message. Tests that prepare a folder first stop the services with
 * services.reset, then change its files, directly or with Run, and then call Restart. The others
 * ask the running database through services->Shared().
 */
#include <sqlite3.h>

#include <map>

#include "server/realtime/MakeRoomServices.h"
#include "server/rooms/Rooms.h"
#include "tests/server/Fixture.h"
#include "tests/server/Player.h"

namespace veloria::server {

// Tests of the server's database. They can change it while the server is stopped.
class StoreTest : public ServicesTest {
 protected:
  // Opens a connection of its own, which creates the file if it is missing. SQLite leaves reason
  // null unless a statement fails; its message must be given back with sqlite3_free, which also
  // takes null. A failure is only noted, so the connection is closed in either case.
  void Run(const std::string& statements) {
    sqlite3* store = nullptr;
    char* reason = nullptr;
    sqlite3_open((options.data / "services.db").c_str(), &store);
    sqlite3_exec(store, statements.c_str(), nullptr, nullptr, &reason);
    EXPECT_EQ(reason, nullptr) << reason;
    sqlite3_free(reason);
    sqlite3_close(store);
  }
  // Lists every column of every table in the database, one in each line.
  std::string Tables() {
    std::string lines;
    // Sorting by cid, the position of a column, makes the text differ also when the same columns
    // stand in another order.
    for (const Json& column : services->Shared().database.Query(
             "SELECT tables.name AS place, columns.* FROM sqlite_master AS tables,"
             " pragma_table_info(tables.name) AS columns WHERE tables.type = 'table' ORDER BY place, cid")) {
      lines += column.Write() + "\n";
    }
    return lines;
  }
};

TEST_F(StoreTest, AnOldFolderKeepsItsDataAndGetsTodaysTables) {
  options.isLivedIn = true;
  Restart();
  const std::string today = Tables();
  // Taken while the services still run: the row written by hand below must hold the same
  // fingerprint that signing in will look for.
  const std::string device = services->Shared().secrets.Fingerprint("device");
  services.reset();
  // The write-ahead log and its index go together with the database. Left behind, they would
  // belong to a file that no longer exists.
  for (const char* const file : {"services.db", "services.db-wal", "services.db-shm"}) {
    std::filesystem::remove(options.data / file);
  }
  // Fills the oldest tables with rows that the checks below look for again. The UPDATE has no
  // condition and stands before the row of rostam, so it changes only shirin. The second letter
  // has an English text and the first has none; item 6 has a like but no views.
  Run(ReadText("tests/server/first_tables.sql") +
      "INSERT INTO players (id, device, invite_code, registered_at, record) VALUES ('shirin', '" + device +
      R"(', 'code', 0, '{"lan":"en"}');
      INSERT INTO inbox (player, type, title, msg, link, gift, icon) VALUES
        ('shirin', 'normal', 'older', 'than the English', '', '', ''), ('shirin', 'normal', 'salam', 'khoobi', '', '', '');
      INSERT INTO inbox_in_english VALUES (2, 'hello', 'how are you');
      INSERT INTO privileges VALUES ('shirin', 'vip', 1, 9999999999);
      INSERT INTO scores (board, period, player, score) VALUES
        ('daily', 10, 'shirin', 5), ('daily', 12, 'shirin', 5), ('daily', 13, 'shirin', 5), ('monthly', 1, 'shirin', 5);
      INSERT INTO auctions VALUES (1, 0, 600, 5, 1);
      INSERT INTO cinema_views VALUES (5, 7);
      INSERT INTO cinema_likes VALUES (5, 'shirin'), (6, 'shirin');
      CREATE TABLE device_bans (device TEXT PRIMARY KEY);
      UPDATE players SET ban_type = 'ban', ban_reason = '', banned_until = 9999999999,
        ban_reason_en = 'This device is restricted: its former account broke the rules';
      INSERT INTO players (id, invite_code, registered_at, ban_type, banned_until) VALUES
        ('rostam', 'other', 0, 'ban', 9999999999);
      INSERT INTO clans (name, flag) VALUES ('Simorgh', 1);
      INSERT INTO clan_members (player, clan, is_creator, joined) VALUES ('rostam', 1, 1, 0), ('shirin', 1, 0, 1);
      INSERT INTO files VALUES ('voice', 'voice-messages', 5, 'shirin', '{}', 0, 9999999999, 'salam');)");

  Restart();
  EXPECT_EQ(Tables(), today)
      << "a table that changes needs a step in server/store/Steps.cpp, and new columns stand last";
  Client client = Api();
  // Signing in succeeds although shirin was banned in the old tables, so the ban for a former
  // account on the device hasn't been carried over.
  EXPECT_EQ(client.SignIn("device"), "shirin");
  EXPECT_NE(Json::Parse(client.Send("PUT", "login/").Data())["vip"], Json("0"));
  const Json inbox = Json::Parse(client.Send("GET", "getMessages/").Data());
  // Letters are compared by title, whatever their order, and others may lie in the inbox too. The
  // one with an English text now shows that text, and the older one has kept its own.
  std::map<std::string, std::string> letters;
  for (const Json& letter : inbox.Entries()) {
    letters[letter["title"].As<std::string>()] = letter["msg"].As<std::string>();
  }
  EXPECT_THAT(letters, testing::IsSupersetOf({std::pair<const std::string, std::string>("hello", "how are you"),
                                              {"older", "than the English"}}));
  // Of the daily scores, that of day 10 no longer waits to be collected, while those of days 12
  // and 13 do.
  const Json open = services->Shared().database.First(
      "SELECT group_concat(period) AS periods FROM scores WHERE player = 'shirin' AND board = 'daily' AND NOT collected");
  EXPECT_EQ(open["periods"], Json("12,13")) << "of older days others' scores were gone";
  const Json auction = services->Shared().database.First("SELECT settled_at FROM auctions WHERE id = 1");
  EXPECT_EQ(auction["settled_at"], Json(600)) << "its winner has their letter";
  // Written as item, views and likes. Item 5 keeps its 7 views and gets its one like; item 6 had
  // no row of views, so it needs a new one with 0 views to hold its like.
  const Json seen = services->Shared().database.First(
      "SELECT group_concat(item || ':' || count || ':' || likes) AS items FROM cinema_views WHERE likes > 0");
  EXPECT_EQ(seen["items"], Json("5:7:1,6:0:1"));
  const Json leader =
      services->Shared().database.First("SELECT player FROM clan_members WHERE clan = 1 AND is_creator");
  EXPECT_EQ(leader["player"], Json("shirin")) << "whoever led the clan is banned for good";
  // The contents that stood in a row of the files table now lie in a file of their own, in a
  // folder named after the player.
  EXPECT_EQ(ReadText(options.data / "files" / "shirin" / "voice"), "salam");
}

// Every column that refers to another table needs an index. Without it, deleting a player's account would search
// through whole tables, and all other requests would have to wait.
TEST_F(StoreTest, AnIndexFindsAllThatGoesWithAnotherRow) {
  // Lists the referring columns that no index serves. An index counts only if it isn't partial and
  // the column stands first in it (seqno 0), because SQLite can't look a value up by a later
  // column alone. A column that is an INTEGER primary key needs none, as it is the row's own key.
  const Json::List slow = services->Shared().database.Query(
      "SELECT tables.name || '.' || keys.[from] AS place FROM sqlite_master AS tables,"
      " pragma_foreign_key_list(tables.name) AS keys WHERE tables.type = 'table' AND NOT EXISTS"
      " (SELECT 1 FROM pragma_index_list(tables.name) AS list, pragma_index_info(list.name) AS first"
      "  WHERE NOT list.partial AND first.seqno = 0 AND first.name = keys.[from])"
      " AND NOT EXISTS (SELECT 1 FROM pragma_table_info(tables.name) WHERE name = keys.[from] AND type = 'INTEGER'"
      " AND pk = 1)");
  EXPECT_TRUE(slow.empty()) << Json(slow).Write();
}

TEST_F(StoreTest, WhatWouldLetAllTablesWaitIsFoundAtOnce) {
  Core& core = services->Shared();
  Database& database = core.database;
  // Asking for a seat is refused while this thread is inside a transaction or a reading, even if
  // nobody would have to wait this time. So the mistake shows in a test and not only under load.
  const auto ask = [&] { EXPECT_THROW(RealTime::Of(core).SeatOf("shirin"), std::logic_error); };
  database.Transaction(ask);
  database.Reading(ask);
  // The restriction is put on a thread that ends with this block, so the test's own thread may go
  // on using the database freely.
  std::thread([&] {
    Database::KeepThreadFast();
    // What a fast thread may not do: open a transaction, change rows, query outside of Reading, or
    // read a long text. The hex of 20,000 zero bytes has 40,000 characters.
    const std::pair<const char*, std::function<void()>> mistakes[] = {
        {"a transaction", [&] { database.Transaction([] {}); }},
        {"a change", [&] { database.Reading([&] { database.Query("DELETE FROM players"); }); }},
        {"a query alone", [&] { database.Query("SELECT 1"); }},
        {"a long text", [&] { database.Reading([&] { database.Query("SELECT hex(zeroblob(20000))"); }); }}};
    for (const auto& [what, make] : mistakes) {
      EXPECT_THROW(make(), std::logic_error) << what;
      // After each mistake an ordinary reading must still work, so the exception may not leave a
      // reading or a statement open.
      database.Reading([&] { EXPECT_EQ(database.First("SELECT 1 AS one")["one"], Json(1)); });
    }
  }).join();
}

TEST_F(StoreTest, NobodysSavedWordsKeepTheTablesInThePast) {
  Core& core = services->Shared();
  const RoomServices rooms = MakeRoomServices(core, {});
  Player shirin(*services, "shirin"), farhad(*services, "farhad");
  // The saved language is 40,000 characters long, too much for a fast thread to read. The room's
  // question must then answer no instead of throwing, while the same record read directly does
  // throw.
  shirin.Upload({{"lan", std::string(40'000, 'x')}}, {});
  std::thread([&] {
    Database::KeepThreadFast();
    EXPECT_FALSE(rooms.readsEnglish(shirin.id));
    core.database.Reading([&] {
      const auto read = [&] { core.database.Query("SELECT record FROM players WHERE id = ?", {shirin.id}); };
      EXPECT_THROW(read(), std::logic_error);
    });
    // Becoming friends changes the database, so it runs on another thread, which is joined first.
    // The fast thread sees the new friendship only if the failed reading before hasn't kept it on
    // an old snapshot.
    std::thread([&] { shirin.Befriend(farhad); }).join();
    EXPECT_TRUE(rooms.areFriends(shirin.id, farhad.id));
  }).join();
}

TEST_F(StoreTest, ANewerOrDamagedFolderIsRefusedInWords) {
  services.reset();
  // SQLite keeps user_version for the application. The services refuse a number above the one they
  // know.
  Run("PRAGMA user_version = 1000");
  EXPECT_THAT([this] { Restart(); }, testing::ThrowsMessage<Error>(testing::HasSubstr("newer version")));
  const std::string file = options.data / "services.db";
  for (const int place : {100, 0}) {  // damages the first page of the database file, and then the file's header
    // Opening for both reading and writing keeps the rest of the file, and the first damage is
    // still there in the second round. The temporary stream closes at the end of the statement, so
    // the bytes are written before Restart.
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(place) << std::string(50, 'x');
    EXPECT_THAT([this] { Restart(); }, testing::ThrowsMessage<Error>(testing::HasSubstr(file + " is damaged")));
  }
}

TEST_F(StoreTest, AnotherKeyMakesNobodyAStranger) {
  services.reset();
  const std::string file = options.data / "secret.key";
  const std::string key = ReadText(file);
  // Changes only the first character, so the key keeps its length but is certainly another one.
  // With the old key back, the same folder must open again: the refusal may not have changed it.
  std::ofstream(file) << (key[0] == '0' ? '1' : '0') << key.substr(1);
  EXPECT_THAT([this] { Restart(); }, testing::ThrowsMessage<Error>(testing::HasSubstr(file + " is not the one")));
  std::ofstream(file) << key;
  Restart();
}

}  // namespace veloria::server
