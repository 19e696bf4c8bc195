/*
 * Checks that one invitation link goes on leading to the table where its host sits, and that it
 * ends some time after the host has left. Make opens a table and seats its creator, and Way sums
 * up what the link gives as a table's id followed by its fee, so that each step compares one short
 * text. A seat counts for the link only after NoteSeat has put it into the shared index.
 */
#include "server/rooms/Links.h"

#include "base/Json.h"
#include "tests/server/TableFixture.h"

namespace veloria::server {

namespace {

class LinksTest : public TableTest {
 protected:
  // Lets a player make a table that costs this fee, and sit down there.
  Room& Make(const std::string& id, const std::string& creator, int fee, const std::string& password = "") {
    const models::RoomMetaData meta{.roomFee = fee, .playersCount = 4, .roomPassword = password};
    const net::RoomOption option{.maxPlayer = 9,
                                 .properties = {{{"room_meta_data", models::Serialize(meta)}, {"game_mode", id}}}};
    Room& table = rooms.Add(std::make_unique<Room>(nobody, services, id, "FourPlayerStandardRoom", option));
    table.Open(creator);
    rooms.NoteSeat(creator, table);
    return table;
  }
  // Tells to which table the host's link leads, and for which fee.
  std::string Way() const {
    const std::optional<RoomLink> link = links.Find(code);
    if (!link) return "ended";
    return link->room.empty() ? "nowhere" : link->room + Json::Parse(link->invitation)["room_fee"].As<std::string>();
  }

  struct Nobody : Audience {
    void Send(const std::string&, Action, const net::Bytes&, net::SendType) override {}
    void OnRequest(const std::string&, const net::Envelope&) override {}
  } nobody;
  RoomIndex rooms;
  // Members are built in the order of their declaration, so rooms has to stand before links.
  Links links{rooms};
  std::string code;
};

TEST_F(LinksTest, ALinkLeadsToWhateverTableItsHostSitsAt) {
  services.termsOf = [](auto&, int) { return MapTerms{.mostFee = 1000}; };
  Make("Hokm", "host", 10);
  code = links.Make("host", R"({"room_fee":"10"})");
  EXPECT_EQ(Way(), "Hokm10");
  rooms.Find("Hokm")->Leave("host", false);
  EXPECT_EQ(Way(), "nowhere") << "the host chooses the next game";
  // A password on the host's own table doesn't stop the link, unlike the stranger's password
  // below.
  Make("Ludo", "host", 200, "rose");
  EXPECT_EQ(Way(), "Ludo200");
  EXPECT_EQ(links.Make("host", R"({"room_fee":"200"})"), code);

  Room& locked = Make("Secret", "stranger", 0, "rose");
  const auto sitDown = [&](Room& table, const char* password) {
    // The host must already sit somewhere, because Of is used without a check.
    rooms.Of("host")->Leave("host", false);
    table.Join("host", password);
    rooms.NoteSeat("host", table);
  };
  sitDown(locked, "rose");
  EXPECT_EQ(Way(), "nowhere") << "the stranger has locked it";
  sitDown(Make("Open", "other", 0), "");
  EXPECT_EQ(Way(), "Open0");

  rooms.Of("host")->Leave("host", false);
  const auto pass = [this](std::chrono::minutes time) {
    SharedTime::MoveOn(time);
    links.Tick();
  };
  pass(std::chrono::minutes(1));
  // After 1 + 58 = 59 minutes without a table the link still exists, and 3 minutes later it is
  // gone.
  pass(std::chrono::minutes(58));
  EXPECT_EQ(Way(), "nowhere");
  pass(std::chrono::minutes(3));
  EXPECT_EQ(Way(), "ended");
}

}  // namespace

}  // namespace veloria::server
