/*
 * Tests whose birthdays a player is shown and which birthday messages arrive, through the requests
 * that a player's device sends. GoTo moves the server's clock, Born stores a day and month without
 * a year, and Celebrated signs in afresh and returns the ids in the order of the reply. So the
 * tests first store birthdays, then move the clock, and then read the list.
 */
#include "server/players/Birthdays.h"

#include "tests/server/Player.h"

namespace veloria::server {

class BirthdayTest : public ServicesTest {
 protected:
  // Sets the server's clock to this date and time in Tehran.
  void GoTo(int year, unsigned month, unsigned day, std::chrono::minutes time = std::chrono::hours(12)) {
    using namespace std::chrono;
    const sys_days date = std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(day);
    // SetClock takes the distance from the real time, not a date. Tehran is 3:30 ahead of UTC, so
    // noon there is 08:30 UTC, and 00:01 is 20:31 UTC on the day before.
    SetClock(duration_cast<seconds>(date - system_clock::now()) + time - minutes(3 * 60 + 30));
  }
  static void Born(Player& player, const char* day, const char* month, const char* visibility = "1") {
    EXPECT_EQ(player.Put("set_birthday/", {{"day", day}, {"month", month}, {"visibility_type", visibility}}).status,
              200);
  }
  std::vector<std::string> Celebrated(const std::string& device) {
    // Signs the player in again. The test has moved the clock by years, and login tokens aren't valid for so long.
    Player player(*services, device);
    std::vector<std::string> ids;
    const Json reply = player.Read("get_birthdays/");
    for (const Json& person : reply["birthdays"].Entries()) {
      ids.push_back(person["client_id"].As<std::string>());
    }
    return ids;
  }
};

TEST_F(BirthdayTest, TellsWhoseDayItIs) {
  Player asker(*services, "asker"), leap(*services, "leap"), february(*services, "february"), shy(*services, "shy");
  Born(asker, "28", "2");
  Born(leap, "29", "2");
  Born(february, "28", "2");
  // Visibility 2 keeps shy out of the lists below, though the day matches. The asker's own
  // birthday is missing from them as well.
  Born(shy, "28", "2", "2");
  using testing::ElementsAre, testing::UnorderedElementsAre;
  GoTo(2027, 2, 28);
  EXPECT_THAT(Celebrated("asker"), UnorderedElementsAre(leap.id, february.id)) << "there is no 29th in this year";
  GoTo(2028, 2, 28);
  EXPECT_THAT(Celebrated("asker"), ElementsAre(february.id));
  GoTo(2028, 2, 29);
  EXPECT_THAT(Celebrated("asker"), ElementsAre(leap.id));
}

TEST_F(BirthdayTest, NoCrowdHidesAFriend) {
  Player asker(*services, "asker");
  Core& core = services->Shared();
  core.database.Transaction([&] {
    // The exclamation mark sorts before digits and letters, so these 101 players come first
    // wherever rows are ordered by id.
    for (int i = 0; i < 101; ++i) {
      core.database.Query("INSERT INTO players (id, invite_code, registered_at) VALUES ('!' || ?1, ?1, 0)", {i});
    }
    core.database.Query("INSERT INTO birthdays SELECT id, 28, 2, 1 FROM players");
  });
  Player last(*services, "last");
  Born(last, "28", "2");
  // The bulk insert gave the asker a birthday too; moving it to the 27th keeps it off the day that
  // is looked at.
  core.database.Transaction([&] { core.database.Query("UPDATE birthdays SET day = 27 WHERE player = ?", {asker.id}); });
  last.Befriend(asker);
  GoTo(2027, 2, 28);
  EXPECT_EQ(Celebrated("asker").at(0), last.id);
}

TEST_F(BirthdayTest, TheNextOnesBeginAtMidnight) {
  using namespace std::chrono_literals;
  options.isLivedIn = true;
  Restart();
  Player first(*services, "first"), second(*services, "second");
  Born(first, "10", "8");
  Born(second, "11", "8");
  const auto at = [&](unsigned day, std::chrono::minutes time) {
    GoTo(2027, 8, day, time);
    return Celebrated("asker");
  };
  const std::vector<std::string> today = at(10, 1min);
  EXPECT_EQ(today.size(), 4u) << "three residents, too";
  EXPECT_THAT(today, testing::Contains(first.id));
  // The UTC date changes at 3:30 in Tehran. The list must be the same on both sides of that moment
  // and up to midnight.
  for (const std::chrono::minutes time : {3h + 29min, 3h + 31min, 23h + 59min}) EXPECT_EQ(at(10, time), today);
  const std::vector<std::string> tomorrow = at(11, 1min);
  EXPECT_EQ(tomorrow.size(), 4u);
  EXPECT_THAT(tomorrow, testing::Contains(second.id));
  for (const std::string& id : today) EXPECT_THAT(tomorrow, testing::Not(testing::Contains(id)));
}

TEST_F(BirthdayTest, AMessageArrivesUnlessItIsEmptyOrRude) {
  Player sender(*services, "sender"), receiver(*services, "receiver");
  const auto send = [&](const std::string& to, const std::string& text) {
    const auto answer = sender.Post("send_birthday_message/", {{"client_id", to}, {"message", text}});
    return answer.status == 200 ? "" : answer.Data();
  };
  EXPECT_EQ(send(receiver.id, " \n"), "invalid_input");
  EXPECT_EQ(send(receiver.id, std::string(301, 'a')), "invalid_input");
  EXPECT_EQ(send(sender.id, "happy birthday"), "invalid_input");
  EXPECT_EQ(send(receiver.id, "you idiot"), "is_profanity");
  // None of the refused texts may have left a message behind.
  EXPECT_EQ(receiver.Read("getMessages/").Size(), 0u);
  EXPECT_EQ(send(receiver.id, "happy birthday"), "");
  EXPECT_EQ(receiver.Read("getMessages/")[0]["msg"], Json("happy birthday"));
}

}  // namespace veloria::server
