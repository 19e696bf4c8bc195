/*
 * Tests the clans from founding to prize: leadership, settings, donations, magic stones, seasons,
 * duels, the clan's chat channel and gift cards. Clansmen send requests through Do and read the
 * results back through Clan and Letters. What requests can't bring about in a test is done more
 * directly: Set writes to the database, InStore calls the server's functions in a transaction, and
 * Pass moves the clock. Moving the clock alone settles nothing; a later request or a call of
 * SettleDue does the work that has become due. So a test must let a season begin before it sets
 * scores, since a new season starts them at 0.
 */
#include "server/clans/Clans.h"

#include "base/PersianDate.h"
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "server/clans/Seasons.h"
#include "server/clans/Wars.h"
#include "server/configuration/Limits.h"
#include "server/configuration/Records.h"
#include "tests/server/Peer.h"
#include "tests/server/Player.h"

namespace veloria::server {

using namespace std::chrono_literals;
using testing::ElementsAre;

class ClanTest : public ServicesTest {
 protected:
  // A player of level 25, who can found, join and manage clans.
  struct Clansman : Player {
    // Level 25 lies above the min_level of 20 that a new clan has, so a clansman can also join
    // without further preparation.
    Clansman(Services& services, const std::string& name) : Player(services, name) {
      Upload({{"level", "25"}}, {{"name", name}, {"boarder", "25"}});
    }
    // Adds the player's own clan unless the fields name one already. A test can thus send a wrong
    // clan on purpose, as the donation to "another" does. The own clan is the one that the last
    // call of Clan has seen, and empty before that.
    Answer Do(const std::string& action, Json::Record fields = {}) {
      fields.insert(fields.begin(), {"action", action});
      const bool isForOther = std::ranges::count(fields, "clan_id", &Json::Record::value_type::first) > 0;
      if (!isForOther) fields.push_back({"clan_id", clan});
      return Put("clans/", fields);
    }
    // Also refreshes the remembered clan id, which later calls of Do send along. Some callers need
    // only this effect and drop the result. A player without a clan gets null, and the id becomes
    // empty again.
    Json Clan() {
      const Json own = Json::Parse(Do("get_clans_list").Data())["my_clan_data"];
      clan = own.IsNull() ? "" : own["clan_id"].As<std::string>();
      return own;
    }
    // Doesn't remember the new clan's id; that takes a call of Clan.
    Answer Found(const std::string& name) { return Do("create", {{"clan_name", name}, {"flag_index", "3"}}); }
    // The messages of one type in the player's inbox, beginning with the newest.
    Json::List Letters(const std::string& type) {
      Json::List letters;
      for (const Json& letter : Read("getMessages/").Entries()) {
        if (letter["type"] == Json(type)) letters.push_back(letter);
      }
      return letters;
    }
    std::string clan;  // the id of the clan to which this player belongs
  };

  // Goes the whole way of an applicant: asking, being accepted, and learning the new clan's id.
  // The field clan_name carries the id of the clan and not its name. The tests do this before a
  // season begins, because the doors are closed while it runs.
  static void Admit(Clansman& creator, Clansman& applicant) {
    const std::string clan = creator.Clan()["clan_id"].As<std::string>();
    EXPECT_EQ(applicant.Do("send_invite", {{"clan_name", clan}}).Data(), "send");
    EXPECT_EQ(creator.Do("sub_member", {{"requested_client_id", applicant.id}}).Data(), "clan joined");
    applicant.Clan();
  }
  // Sets the server's clock to so many days after its first start.
  void Pass(double days) { SetClock(std::chrono::seconds(static_cast<std::int64_t>(days * 24 * 3600) + 60)); }
  // Bypasses the rules that requests must obey, and doesn't return the rows. Nothing but the
  // database itself checks the statement.
  void Set(const char* statement) { services->Shared().database.Query(statement); }
  template <typename Work>
  auto InStore(const Work& work) {
    // The result is created empty and assigned inside the transaction, so the work must return a
    // value that can be made this way. Work without a result returns 0.
    decltype(work(services->Shared())) result{};
    services->Shared().database.Transaction([&] { result = work(services->Shared()); });
    return result;
  }

  // These two are made with the services as they are when the test begins. Tests that restart the
  // server create their own players afterwards.
  Clansman shirin{*services, "Shirin"};
  Clansman farhad{*services, "Farhad"};
};

TEST_F(ClanTest, AClanIsFoundedAskedAndLedOn) {
  EXPECT_EQ(shirin.Found("Simorgh").Data(), "clan created");
  EXPECT_EQ(shirin.Found("Another").Data(), "you create a clan before");
  // Spaces at the ends, capital letters and the invisible character U+200C don't make a name new:
  // this still counts as "Simorgh".
  EXPECT_EQ(farhad.Found(" SIM\u200CORGH ").Data(), "duplicate name");
  // The insult is written with the Arabic forms of two letters instead of the Persian ones, and
  // must be recognized all the same.
  EXPECT_EQ(farhad.Found("كثافت‌هاي تهران").Data(), "is_profanity");
  EXPECT_EQ(farhad.Found("\u3164\u200C").status, 400) << "nobody could see it";
  EXPECT_EQ(farhad.Found(std::string(21, 'a')).status, 400);
  const Json clan = shirin.Clan();
  EXPECT_EQ(clan["min_level"], Json(20));
  EXPECT_EQ(clan["stones"].Size(), 6u);
  // Entry 0 isn't a stone but stands for the clan's next level. It is the goal of a new clan, so
  // donations go there until a leader chooses otherwise.
  EXPECT_EQ(clan["stones"][0]["chosen"], Json(1));
  EXPECT_EQ(clan["donate_max"], Json(100));

  // A clan can only accept players who have asked to join it, and only its leaders can accept them.
  EXPECT_EQ(shirin.Do("sub_member", {{"requested_client_id", farhad.id}}).status, 409);
  const std::string id = clan["clan_id"].As<std::string>();
  // Farhad asks twice, but the leader must find only one letter about it.
  farhad.Do("send_invite", {{"clan_name", id}});
  farhad.Do("send_invite", {{"clan_name", id}});
  EXPECT_EQ(Json::Parse(farhad.Do("get_clans_list").Data())["asked_clan"], clan["name"]);
  ASSERT_EQ(shirin.Letters("member_accept").size(), 1u);
  EXPECT_EQ(shirin.Letters("member_accept")[0]["link"], Json(farhad.id));
  Clansman khosrow(*services, "Khosrow");
  EXPECT_EQ(khosrow.Do("sub_member", {{"requested_client_id", farhad.id}}).status, 403);
  EXPECT_EQ(shirin.Do("sub_member", {{"requested_client_id", farhad.id}}).Data(), "clan joined");
  EXPECT_EQ(farhad.Letters("msg").size(), 1u) << "who asked is told";
  EXPECT_EQ(shirin.Do("sub_member", {{"requested_client_id", farhad.id}}).Data(), "you have a clan");
  Admit(shirin, khosrow);

  // The three ranks differ here: a plain member can remove nobody, an admin can appoint a dueller,
  // and not even an admin can remove the creator.
  EXPECT_EQ(farhad.Do("remove_member", {{"requested_client_id", khosrow.id}}).status, 403);
  EXPECT_EQ(shirin.Do("admin", {{"requested_client_id", khosrow.id}}).Data(), "admin");
  EXPECT_EQ(khosrow.Do("dueller", {{"requested_client_id", farhad.id}}).Data(), "dueller");
  EXPECT_EQ(khosrow.Do("remove_member", {{"requested_client_id", shirin.id}}).status, 403);
  // Farhad has been a member for longer, but Khosrow is an admin. The rank decides first who leads
  // on.
  EXPECT_EQ(shirin.Do("remove_member", {{"requested_client_id", shirin.id}}).Data(), "leave clan");
  EXPECT_TRUE(shirin.Clan().IsNull());
  EXPECT_EQ(farhad.Clan()["creator_id"], Json(khosrow.id)) << "an admin leads on";
  // Deletes the row directly and not by a request. The clan must get a new leader even so, which
  // means that the succession can't depend on the request for deleting an account.
  InStore([&](Core& core) { return core.database.Query("DELETE FROM players WHERE id = ?", {khosrow.id}); });
  EXPECT_EQ(farhad.Clan()["creator_id"], Json(farhad.id)) << "also when an account is deleted";
  farhad.Do("remove_member", {{"requested_client_id", farhad.id}});
  EXPECT_EQ(shirin.Do("get_clan_data", {{"clan_id", id}}).status, 404) << "an empty clan ends";
}

TEST_F(ClanTest, ALeaderWhoIsBannedForGoodLeavesTheClanToSomebodyElse) {
  // The account must exist before it can be appointed. The first Player only registers it and
  // gives its id; the second one signs in to the same account by the same name.
  Appoint(Player(*services, "moderator").id);
  Player moderator(*services, "moderator");
  Clansman leader(*services, "Shirin"), admin(*services, "Farhad"), heir(*services, "Khosrow");
  leader.Found("Simorgh");
  Admit(leader, admin);
  Admit(leader, heir);
  leader.Do("admin", {{"requested_client_id", admin.id}});
  // Returns who leads the clan after the ban, as the heir sees it. The heir is never banned in
  // this test and can therefore always ask.
  const auto ban = [&](const Player& player, int days) {
    moderator.Put("ban_account/", {{"reason", "ban"}, {"duration", std::to_string(days)}, {"client_id", player.id}});
    return heir.Clan()["creator_id"];
  };
  // The order of the bans builds up the last case. Banning the admin for 36500 days changes
  // nothing yet, and 30 days for the leader count as an absence. Only when both are gone for good
  // does the lead pass over the admin to a plain member.
  EXPECT_EQ(ban(admin, 36500), Json(leader.id));
  EXPECT_EQ(ban(leader, 30), Json(leader.id)) << "she comes back";
  EXPECT_EQ(ban(leader, 36500), Json(heir.id)) << "the admin is banned, too";
  Clansman applicant(*services, "Mina");
  Admit(heir, applicant);

  // A player who was removed from the clan gets a message about it. It lies in the inbox above the message that has
  // welcomed them to the clan.
  heir.Do("remove_member", {{"requested_client_id", applicant.id}});
  EXPECT_THAT(applicant.Letters("msg")[0]["msg"].As<std::string>(),
              testing::HasSubstr("دیگر عضو اکیپ «Simorgh» نیستید"));
  // The server's first clan has the id 1. The request puts a letter into the heir's inbox, which
  // must vanish together with the applicant's account.
  applicant.Do("send_invite", {{"clan_name", "1"}});
  EXPECT_FALSE(heir.Letters("member_accept").empty());
  applicant.Send("DELETE", "delete_account/");
  EXPECT_TRUE(heir.Letters("member_accept").empty()) << "nobody is left who could be let in";
}

TEST_F(ClanTest, OfThousandsTheFirstAreListedAndOnesOwn) {
  // Makes 2000 clans with one statement. The score equals the number, so "Clan 2000" must come
  // first.
  Set("WITH RECURSIVE number (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM number WHERE n < 2000)"
      " INSERT INTO clans (name, flag, score) SELECT 'Clan ' || n, 1, n FROM number");
  const auto list = [&] { return Json::Parse(shirin.Do("get_clans_list").Data())["clans_data"]; };
  EXPECT_EQ(list().Size(), 500u);
  EXPECT_EQ(list()[0]["name"], Json("Clan 2000"));
  // A new clan has no cups and is far from the first 500. It is added behind them for its own
  // member, at index 500.
  shirin.Found("Simorgh");
  EXPECT_EQ(list().Size(), 501u);
  EXPECT_EQ(list()[500]["name"], Json("Simorgh"));
}

TEST_F(ClanTest, EnglishReadersSeeClansAlsoWhereNoComputerPlayersLive) {
  shirin.Found("Simorgh");
  // Replaces the whole record of every player, so that it holds nothing but the language.
  Set(R"(UPDATE players SET record = '{"lan":"en"}')");
  EXPECT_EQ(Json::Parse(farhad.Do("get_clans_list").Data())["clans_data"][0]["name"], Json("Simorgh"));
}

TEST_F(ClanTest, SettingsAreForThoseWhoMayChangeThem) {
  shirin.Found("Simorgh");
  Admit(shirin, farhad);
  // Being an admin isn't enough to change settings: the creator has to permit it first, and only
  // the creator may set the permissions.
  shirin.Do("admin", {{"requested_client_id", farhad.id}});
  EXPECT_EQ(farhad.Do("change_bio", {{"bio", "hello"}}).status, 403);
  EXPECT_EQ(farhad.Do("set_permission", {{"permission", "{}"}}).status, 403);
  // Two rights are given and two are withheld. Accordingly, Farhad can change the bio and the
  // level below, but gets 403 when he tries to close the clan.
  const char* permission = R"({"canOpenClose":0,"canChangeMinLevel":1,"canEditBio":1,"canAdminsAcceptRequests":0})";
  EXPECT_EQ(shirin.Do("set_permission", {{"permission", permission}}).Data(), "permission update");
  EXPECT_EQ(shirin.Clan()["permissions"], Json(permission));
  EXPECT_EQ(farhad.Do("change_bio", {{"bio", "hello"}}).Data(), "bio update");
  EXPECT_EQ(farhad.Do("change_min_level", {{"min_level", "50"}}).Data(), "level update");
  EXPECT_EQ(farhad.Do("change_min_level", {{"min_level", "many"}}).status, 400);
  EXPECT_EQ(farhad.Do("change_clan_state").status, 403);
  // The request names no state, it just switches. The clan was open, so it is closed now and
  // refuses Khosrow with 409.
  EXPECT_EQ(shirin.Do("change_clan_state").Data(), "state update");
  EXPECT_EQ(shirin.Do("change_bio", {{"bio", "you idiot"}}).Data(), "is_profanity");
  // Several rules travel in one text with "@$$@" between them. The insult must be found although
  // it directly follows this separator.
  EXPECT_EQ(shirin.Do("change_rules", {{"rules", "no@$$@idiots"}}).Data(), "is_profanity");
  EXPECT_EQ(shirin.Do("change_rules", {{"rules", "one@$$@two"}}).Data(), "rules update");
  const Json clan = farhad.Clan();
  EXPECT_EQ(clan["bio"], Json("hello"));
  EXPECT_EQ(clan["rules"], Json("one@$$@two"));
  EXPECT_EQ(clan["is_sub_active"], Json(false));
  Clansman khosrow(*services, "Khosrow");
  EXPECT_EQ(khosrow.Do("send_invite", {{"clan_name", clan["clan_id"]}}).status, 409);
  EXPECT_EQ(shirin.Do("dance").status, 400);
}

TEST_F(ClanTest, GiftsFillTheChosenGoalAndPayWhatItBuys) {
  shirin.Found("Simorgh");
  Admit(shirin, farhad);
  EXPECT_EQ(farhad.Do("donate", {{"donate", "0"}}).status, 400);
  EXPECT_EQ(farhad.Do("donate", {{"donate", "500"}, {"clan_id", "another"}}).status, 409)
      << "ordered when the player was in another clan";
  // The first goal is 100 tickets. The 80 leave it open, so level_up is refused; with the 70 there
  // are 150, and 50 remain after the rise.
  EXPECT_EQ(farhad.Do("donate", {{"donate", "80"}}).Data(), "clan donated");
  EXPECT_EQ(farhad.Do("level_up").status, 409) << "the goal is open";
  EXPECT_EQ(shirin.Do("donate", {{"donate", "70"}}).Data(), "clan donated");
  // These are prices and sizes as a player's game might claim them. They must not influence the
  // result, which shows below in the 50 tickets left over.
  const Json::Record others = {{"donate_max", "1"}, {"border_index", "0"}, {"max_member", "500"}};
  EXPECT_EQ(farhad.Do("level_up", others).Data(), "level_up")
      << "by the services' rules, whatever the player's game says";
  Json clan = shirin.Clan();
  EXPECT_EQ(clan["level"], Json(2));
  EXPECT_EQ(clan["donate"], Json(50)) << "what exceeded the goal stays for the next";

  // A clan can collect tickets for a magic stone, which its leader chooses. Stone number 2 costs this clan 200 tickets.
  EXPECT_EQ(farhad.Do("stone_update", {{"stone_index", "2"}}).status, 403);
  EXPECT_EQ(shirin.Do("stone_update", {{"stone_index", "1"}}).status, 409) << "for higher clans";
  EXPECT_EQ(shirin.Do("stone_update", {{"stone_index", "9"}}).status, 400);
  EXPECT_EQ(shirin.Do("stone_update", {{"stone_index", "2"}}).Data(), "clan stone update");
  // A plain donation is meant for the level. While a stone is the goal it is refused, and the
  // tickets aren't put to another use.
  EXPECT_EQ(farhad.Do("donate", {{"donate", "10"}}).status, 409) << "the goal is another one";
  EXPECT_EQ(shirin.Do("stone_use", {{"stone_index", "2"}}).status, 409);
  EXPECT_EQ(farhad.Do("stone_donate", {{"stone_index", "2"}, {"stone_donate", "200"}}).Data(), "clan stone donated");
  // Farhad was refused the same action while the goal was open. Once the goal is full, a plain
  // member may choose the next one too, but using the stone remains closed to him.
  EXPECT_EQ(farhad.Do("stone_update", {{"stone_index", "0"}}).Data(), "clan stone update") << "the goal was full";
  EXPECT_EQ(farhad.Do("stone_use", {{"stone_index", "2"}}).status, 403);
  // The answer is the time at which the stone's effect ends, in seconds. It lasts a day; the
  // tolerance of 5 seconds covers the time that passes between the two readings of the clock.
  const std::int64_t end = std::stoll(shirin.Do("stone_use", {{"stone_index", "2"}}).Data());
  EXPECT_NEAR(static_cast<double>(end - services->Shared().Now()), 24 * 3600, 5);
  EXPECT_EQ(shirin.Do("stone_use", {{"stone_index", "5"}}).status, 409) << "needs the four others";
  // The end lies far in the future, so stones 1 to 4 count as active. That is the condition for
  // stone 5.
  Set("UPDATE clan_stones SET end_date = 9000000000 WHERE kind BETWEEN 1 AND 4");
  EXPECT_EQ(shirin.Do("stone_use", {{"stone_index", "5"}}).status, 200);

  // At the highest level there is no next goal, which the server expresses as a donate_max of 0.
  Set("UPDATE clans SET level = 100, donate = 0");
  EXPECT_EQ(farhad.Do("donate", {{"donate", "500"}}).status, 400) << "there is no higher level";
  EXPECT_EQ(shirin.Clan()["donate_max"], Json(0));
}

TEST_F(ClanTest, AStoneStaysPaidWhenTheClanRises) {
  shirin.Found("Simorgh");
  const auto stone = [&] {
    const Json one = shirin.Clan()["stones"][2];
    return std::pair(one["donate"].As<int>(), one["max_donate"].As<int>());
  };
  // When the level rises, a stone's price rises, and what was paid grows in proportion. The 100
  // become 200 at the new price of 200. In the second round 151 of 200 become 227 of 300, because
  // 226.5 is rounded up. Otherwise a clan would lose part of its payment by rising.
  for (const auto& [give, afterwards] : {std::pair{"UPDATE clan_stones SET donate = 100 WHERE kind = 2", 200},
                                         {"UPDATE clan_stones SET donate = 151 WHERE kind = 2", 227}}) {
    Set(give);
    EXPECT_EQ(shirin.Do("donate", {{"donate", "100"}}).status, 200);
    // Both rounds give 150 tickets to the level, not to the stone. The stone's amount can
    // therefore only change through level_up.
    EXPECT_EQ(shirin.Do("donate", {{"donate", "50"}}).status, 200);
    EXPECT_EQ(shirin.Do("level_up").status, 200);
    EXPECT_EQ(stone().first, afterwards);
  }
  EXPECT_EQ(stone().second, 300);
}

TEST_F(ClanTest, MembersHearWhoCallsThemInTheClansChatButNotWithoutEnd) {
  shirin.Found("Simorgh");
  Admit(shirin, farhad);
  Clansman sara{*services, "Sara"};
  Admit(shirin, sara);
  // Sara blocks Shirin before the first call, so that none can reach her.
  InStore([&](Core& core) {
    return core.database.Query("INSERT INTO blocks (player, blocked, created_at) VALUES (?, ?, 0)",
                               {sara.id, shirin.id});
  });
  // Shirin must be connected to the realtime server and have a room there, since the calls below
  // invite to this room.
  Peer host(*services, "realtime", shirin.id);
  const net::RoomOption option{
      .maxPlayer = 4,
      .properties = {{{"game_mode", "Paris"}, {"room_meta_data", models::Serialize(models::RoomMetaData())}}}};
  const std::string room = *host.Ask<net::CreateRoomResponsePacket>(Peer::Action::CreateRoom,
                                                                    net::CreateRoomRequestPacket{"DefaultRoom", option})
                                .id;
  // Makes three calls more than the limit. The server answers the surplus ones with 200 as well;
  // that they aren't delivered shows only in the stored notifications.
  for (int i = 0; i < limits::awaited.most + 3; ++i) {
    EXPECT_EQ(shirin.Post("notify_game/", {{"room_id", room}, {"channels", R"(["1-chat"])"}, {"password", ""}}).status,
              200);
  }
  const auto callsFor = [&](const Clansman& member) {
    return InStore([&](Core& core) {
      return core.database
          .First(
              "SELECT count(*) AS calls FROM notifications WHERE player = ?"
              " AND json_extract(properties, '$.type') = 'clan_call'",
              {member.id})["calls"]
          .As<int>();
    });
  };
  EXPECT_EQ(callsFor(farhad), limits::awaited.most);
  EXPECT_EQ(callsFor(sara), 0) << "she has blocked the caller";
}

TEST_F(ClanTest, GiftsOfFiftyMembersAtTheSameTimeAddUp) {
  constexpr int givers = 50;
  shirin.Found("Simorgh");
  std::vector<std::unique_ptr<Clansman>> members;
  for (int i = 0; i < givers; ++i) {
    members.push_back(std::make_unique<Clansman>(*services, "Member" + std::to_string(i)));
    // Enters the members directly, without 50 applications and acceptances. The only clan has the
    // id 1. As Clan isn't called for them, the id is set by hand below.
    InStore([&](Core& core) {
      return core.database.Query("INSERT INTO clan_members (player, clan, joined) VALUES (?, 1, ?)",
                                 {members.back()->id, i});
    });
    members.back()->clan = "1";
  }
  std::vector<std::jthread> giving;
  for (auto& member : members) {
    giving.emplace_back([&member] {
      // Each member gives 1 + 2 + 3 = 6 tickets, which makes 300 together. If two donations read
      // the same old sum and then wrote theirs, the total would be smaller.
      for (int i = 1; i <= 3; ++i) EXPECT_EQ(member->Do("donate", {{"donate", std::to_string(i)}}).status, 200);
    });
  }
  // Destroying a jthread waits for its end. The sums may be read only after this line.
  giving.clear();
  const Json clan = shirin.Clan();
  EXPECT_EQ(clan["donate"], Json(givers * 6));
  int given = 0;
  // The donations are kept twice, for the clan and for each member. Both sums must agree, so
  // neither may lose a donation.
  for (const Json& member : clan["members_data"].Entries()) given += member["donate"].As<int>();
  EXPECT_EQ(given, givers * 6);
}

TEST_F(ClanTest, ASeasonClosesDoorsRanksAndPaysOnce) {
  Clansman khosrow(*services, "Khosrow");
  shirin.Found("Simorgh");
  farhad.Found("Anar");
  Admit(shirin, khosrow);
  Client anybody = Api();
  // The season's dates can be asked for with the product's token alone, without a player's
  // account.
  anybody.token = configuration::Configuration().ProductToken();
  const Json season = Json::Parse(anybody.Send("GET", "clan_seasons/").Data());
  EXPECT_GT(season["start_date"].As<std::int64_t>(), services->Shared().Now());
  Pass(1);
  EXPECT_EQ(Json::Parse(shirin.Do("session_status").Data())["IsActive"], Json(true));
  EXPECT_EQ(shirin.Read("get_online_data/")["season_category_type"], Json(2));
  // While the season runs, nobody can leave a clan or found one, so the members who play for a
  // prize stay the same.
  EXPECT_EQ(khosrow.Do("remove_member", {{"requested_client_id", khosrow.id}}).Data(), "remove close");
  Clansman mina(*services, "Mina");
  EXPECT_EQ(mina.Found("Late").Data(), "create close");
  // Anar wins with 50 and Simorgh comes second with 20. The scores are written after the season
  // has begun, since its beginning would reset them.
  Set("UPDATE clans SET score = CASE name WHEN 'Anar' THEN 50 ELSE 20 END");

  Pass(15);
  const Json clans = Json::Parse(shirin.Do("get_clans_list").Data());
  EXPECT_EQ(clans["clans_data"][0]["name"], Json("Anar"));
  EXPECT_EQ(clans["my_clan_data"]["expose_data"], Json(R"({"ChamberCups":[5]})"));
  ASSERT_EQ(farhad.Letters("msg").size(), 1u) << "the player hears that there is something to share";
  // The season's end is in seconds and DateTime takes milliseconds, hence the factor 1000. The
  // letter names the last day for sharing, three days after the end, in the Persian calendar.
  const DateTime lastDay((InStore([](Core& core) { return clans::SettleDue(core); }).end + 3 * 24 * 3600) * 1000);
  EXPECT_THAT(farhad.Letters("msg")[0]["msg"].As<std::string>(), testing::HasSubstr(PersianDate::Of(lastDay).Text()));
  const std::string id = clans["my_clan_data"]["clan_id"].As<std::string>();
  // Shirin's share always has the 1600 tickets; only the coins vary. The prize has 240000 coins,
  // and the shares must add up to exactly this: 240001 is refused, and so is 30000. A negative
  // share is refused as well.
  const auto share = [&](Clansman& who, int first, int second) {
    const Json shares =
        Json::List{Json::Record{{"client_id", shirin.id}, {"gift", Json::Record{{"coin", first}, {"ticket", 1600}}}},
                   Json::Record{{"client_id", khosrow.id}, {"gift", Json::Record{{"coin", second}, {"ticket", 0}}}}};
    return who.Post("clan_seasons_reward/", {{"clan_id", id}, {"clan_rewards_data", shares.Write()}});
  };
  EXPECT_EQ(share(khosrow, 0, 10).status, 403);
  EXPECT_EQ(share(shirin, 240000, 1).status, 400) << "more than the second clan has won";
  EXPECT_EQ(share(shirin, -1, 10).status, 400);
  EXPECT_EQ(share(shirin, 10000, 20000).status, 400) << "an old share, of another season's prize";
  EXPECT_TRUE(khosrow.Letters("gift").empty());
  EXPECT_EQ(share(shirin, 40000, 200000).Data(), "gift ok");
  // The same shares again must fail, or the prize would be paid twice.
  EXPECT_EQ(share(shirin, 40000, 200000).status, 409);
  ASSERT_EQ(khosrow.Letters("gift").size(), 1u);
  const Json gift = Json::Parse(khosrow.Put("gift/", {{"gift_id", khosrow.Letters("gift")[0]["gift"]}}).Data());
  EXPECT_EQ(gift["data"]["coin"], Json(200000));

  // Farhad's clan has won a prize, but he, its leader, doesn't share it out in time. So the server gives each member
  // the part that their duels have earned.
  for (const char* room : {"'a'", "'b'"}) {
    Set(("INSERT INTO clan_duels (room, player, clan, season, day, map_cups, cups) SELECT " + std::string(room) +
         ", player, clan, 0, 0, 10, 10 FROM clan_members WHERE clan = 2")
            .c_str());
  }
  Pass(19);
  EXPECT_EQ(farhad.Do("get_clans_list").status, 200);
  ASSERT_EQ(farhad.Letters("gift").size(), 1u);
  const Json prize = Json::Parse(farhad.Put("gift/", {{"gift_id", farhad.Letters("gift")[0]["gift"]}}).Data())["data"];
  // Farhad has two duels, in rooms 'a' and 'b'. At 2,000 coins and 12 tickets for every duel this
  // gives 4000 coins and 24 tickets, as the published rules promise.
  EXPECT_EQ(prize["coin"], Json(4000));
  EXPECT_EQ(prize["ticket"], Json(24));
  EXPECT_THAT(services->Shared().configuration.Rules("clan_rules"),
              testing::HasSubstr("2,000 coins and 12 tickets for every duel"));
  // Khosrow's clan has shared its prize already, so the automatic distribution must not add a
  // second gift.
  EXPECT_EQ(khosrow.Letters("gift").size(), 1u);
  EXPECT_EQ(shirin.Read("get_online_data/")["season_category_type"], Json(6)) << "another game comes next";
  Pass(22);
  EXPECT_EQ(farhad.Clan()["score"], Json(0));
}

TEST_F(ClanTest, ASeasonKeepsTheLengthAndTheGameWithWhichItHasBegun) {
  using Stage = SeasonTime::Stage;
  // Does what is due at the current time and returns the season that results. Without this call
  // the calendar wouldn't follow the clock.
  const auto now = [&] { return InStore([](Core& core) { return clans::SettleDue(core); }); };
  Pass(1);
  // The season must have begun by now, because the next statement changes its stored row.
  EXPECT_EQ(now().stage, Stage::Play);
  // This season has begun with 20 days of Ludo. It must keep these rules to its end, although the configuration now
  // says 14 days of duels.
  Set("UPDATE clan_calendar SET play_days = 20, game = 300");
  // The entries are day, number of the season and stage. Day 20 still belongs to play only because
  // of the stored 20 days; with 14 it would be over. The next season has the configured length
  // again and is in its sharing stage on day 44.
  const std::tuple<int, std::int64_t, Stage> expected[] = {
      {2, 0, Stage::Play},  {20, 0, Stage::Play},  {22, 0, Stage::Share}, {26, 0, Stage::Wait},
      {29, 1, Stage::Play}, {44, 1, Stage::Share}, {50, 2, Stage::Play}};
  for (const auto& [day, number, stage] : expected) {
    Pass(day);
    const SeasonTime season = now();
    EXPECT_TRUE(season.number == number && season.stage == stage) << "on day " << day;
    // From day 26 on, during the wait, the game of the coming season is reported although the
    // number is still 0. Day 50 is checked for number and stage only, as the game is compared with
    // itself.
    const auto game = day < 26 ? models::MapType::MenchClassic : day < 50 ? models::MapType::FourBarg : season.game;
    EXPECT_EQ(season.game, game) << "on day " << day;
    if (day == 26) EXPECT_EQ(season.end - season.start, 14 * 24 * 3600) << "the next one is told as it will be";
  }
}

TEST_F(ClanTest, EveryPlaceOfASeasonMayHaveACup) {
  ChangeFile(OwnData() / "clans.json", "\"gem\": 300, \"cup\": -1", "\"gem\": 300, \"cup\": 3");
  Restart();
  const auto comeTo = [&](int day) {
    Pass(day);
    InStore([](Core& core) { return clans::SettleDue(core); });
  };
  comeTo(1);
  // The clans are inserted while the season runs, in the order of their scores. The one with the
  // id 4 has the fewest cups and so comes fourth, the place to which the changed entry gives cup
  // 3.
  Set("INSERT INTO clans (name, flag, score) VALUES ('a', 1, 9), ('b', 1, 8), ('c', 1, 7), ('d', 1, 6)");
  comeTo(15);
  EXPECT_EQ(InStore([](Core& core) { return clans::Row(core, "4"); })["cups"], Json("[3]"));
}

TEST_F(ClanTest, ASeasonPaysThoseWhoPlayed) {
  Clansman khosrow(*services, "Khosrow");
  Clansman mina(*services, "Mina");
  Clansman bijan(*services, "Bijan");
  shirin.Found("Simorgh");
  Admit(shirin, khosrow);
  farhad.Found("Anar");
  Admit(farhad, mina);
  bijan.Found("Idle");
  Set("UPDATE clans SET level = 7");
  Pass(1);
  // Makes the server believe that it runs no matches itself. Only then does it accept duels that
  // players report.
  services->Shared().hasMatchPlace = [](const std::string&) { return false; };
  // A duel must be announced with "war" before its win can be reported.
  const auto win = [](Clansman& winner, const Clansman& loser, const char* clan) {
    winner.Do("war");
    EXPECT_EQ(winner.Do("win", {{"loser_id", loser.id}, {"loser_clan_id", clan}, {"score", "10"}}).status, 200);
  };
  win(shirin, bijan, "3");
  win(farhad, bijan, "3");

  // Only one member has won duels for this clan. This member leaves it, and founds another one.
  Pass(15);
  // The season is over and the doors are open again. Mina now leads Anar, whose only winner has
  // gone.
  EXPECT_EQ(farhad.Do("remove_member", {{"requested_client_id", farhad.id}}).Data(), "leave clan");
  EXPECT_EQ(farhad.Found("Late").Data(), "clan created");
  EXPECT_EQ(shirin.Clan()["season_reward_received"], Json(false));
  // Bijan's clan has won nothing and Farhad's new one didn't play. Both count as settled, have no
  // cups, and must refuse an attempt to share.
  for (Clansman* founder : {&bijan, &farhad}) {
    const Json clan = founder->Clan();
    EXPECT_EQ(clan["season_reward_received"], Json(true)) << "there is none to share";
    EXPECT_EQ(clan["expose_data"], Json(R"({"ChamberCups":[]})"));
    const Json::Record shares = {{"clan_id", clan["clan_id"]}, {"clan_rewards_data", "[]"}};
    EXPECT_EQ(founder->Post("clan_seasons_reward/", shares).status, 409);
  }
  const Json clans = Json::Parse(shirin.Do("get_clans_list").Data())["clans_data"];
  // Clans 1 and 2 have one win each, 3 and 4 none. Clans with equal scores keep the order in which
  // they were founded.
  for (const std::size_t place : {0, 1, 2, 3}) EXPECT_EQ(clans[place]["clan_id"], Json(std::to_string(place + 1)));
  const auto leave = [](Clansman& who) { return who.Do("remove_member", {{"requested_client_id", who.id}}).Data(); };
  // If Mina left, the clan would end along with its unshared prize. Bijan may go, because his clan
  // has none.
  EXPECT_EQ(leave(mina), "remove close") << "the last one of a clan that has won";
  EXPECT_EQ(mina.Letters("msg")[0]["msg"], shirin.Letters("msg")[0]["msg"]) << "who leads now hears of the prize, too";
  EXPECT_EQ(leave(bijan), "leave clan");
  EXPECT_TRUE(bijan.Letters("msg").empty());

  Pass(19);
  EXPECT_EQ(shirin.Do("get_clans_list").status, 200);
  const auto gifts = [](Clansman& player) { return player.Letters("gift").size(); };
  EXPECT_EQ(gifts(shirin), 1u);
  EXPECT_EQ(gifts(khosrow), 0u) << "who has won no duel has no share";
  // Mina's clan had a prize, but she has won no duel, and Farhad, who won it, belongs to another
  // clan. So nobody gets a part of it.
  EXPECT_EQ(gifts(mina) + gifts(farhad) + gifts(bijan), 0u);
}

TEST_F(ClanTest, WhoeverFollowsADeletedLeaderHearsHowLittleTimeIsLeftToShare) {
  Clansman khosrow(*services, "Khosrow");
  shirin.Found("Simorgh");
  Admit(shirin, khosrow);
  const std::size_t before = khosrow.Letters("msg").size();
  Pass(1);
  // This request lets the season begin. Without it, the beginning would come later and wipe out
  // the scores set on the next line.
  shirin.Do("get_clans_list");
  Set("UPDATE clans SET score = 20");
  // Shortly before day 19 the time for sharing is almost over. Nobody has sent a request since the
  // season ended, so the deletion itself must settle the season and inform the new leader, with
  // one letter that tells him to act right now.
  Pass(18.9);
  EXPECT_EQ(shirin.Send("DELETE", "delete_account/").status, 200);
  ASSERT_EQ(khosrow.Letters("msg").size(), before + 1);
  EXPECT_THAT(khosrow.Letters("msg")[0]["msg"].As<std::string>(), testing::HasSubstr("همین حالا"));
}

TEST_F(ClanTest, ResidentsTellWhoAsksDuringASeasonWhenItEnds) {
  options.isLivedIn = true;
  Restart();
  Pass(1);
  Clansman mina(*services, "Mina");
  const auto letters = [&] {
    std::vector<std::string> titles;
    for (const Json& letter : mina.Letters("msg")) titles.push_back(letter["title"].As<std::string>());
    return titles;
  };
  // The residents' letters follow the player's language. With English set, the titles can be
  // compared as English texts.
  mina.Upload({{"lan", "en"}}, {{"boarder", "25"}});
  const std::size_t before = letters().size();
  // The second application is accepted like the first, but Mina must get only one letter in reply.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(mina.Do("send_invite", {{"clan_name", "3"}}).Data(), "send");
  Pass(2);
  ASSERT_EQ(letters().size(), before + 1);
  EXPECT_EQ(letters().front(), "You will soon be a member");
  const std::string day =
      DateTime(InStore([](Core& core) { return clans::SettleDue(core); }).end * 1000).Format("yyyy/MM/dd");
  EXPECT_THAT(mina.Letters("msg")[0]["msg"].As<std::string>(), testing::HasSubstr(day));
  // The season has ended by this day. The residents keep their word without a new application, and
  // the welcome lies on top of the inbox.
  Pass(15);
  EXPECT_EQ(letters().front(), "Welcome to the clan!");
  EXPECT_EQ(mina.Clan()["clan_id"], Json("3"));
}

TEST_F(ClanTest, ResidentsLetInWhomTheyHavePromisedItAlsoWhenTheNextSeasonRuns) {
  options.isLivedIn = true;
  Restart();
  Pass(1);
  const auto ask = [](Clansman& who, const char* clan) { return who.Do("send_invite", {{"clan_name", clan}}).Data(); };
  {
    // Mina asks two clans, then this object goes out of use. Later she signs in again by the same
    // name and so has the same account with its open applications.
    Clansman mina(*services, "Mina");
    for (const char* clan : {"3", "4"}) EXPECT_EQ(ask(mina, clan), "send");
  }
  // No request comes between the first day and this one. The acceptance that was due after the
  // first season has to be made up for while the next one already runs.
  Pass(45);
  Clansman mina(*services, "Mina"), bijan(*services, "Bijan");
  EXPECT_EQ(Json::Parse(bijan.Do("session_status").Data())["IsActive"], Json(true));
  EXPECT_EQ(mina.Clan()["clan_id"], Json("4")) << "her latest wish";
  EXPECT_EQ(mina.Letters("msg")[0]["title"], Json("به اکیپ خوش آمدید!"));
  // A player who asks to join a clan during a season is only accepted when the season is over.
  EXPECT_EQ(ask(bijan, "3"), "send");
  EXPECT_EQ(bijan.Clan(), Json());
}

TEST_F(ClanTest, ADuelCountsOnceAndForBothClans) {
  shirin.Found("Simorgh");
  farhad.Found("Anar");
  Set("UPDATE clans SET level = 7");
  Pass(1);
  // Calls the server's function directly, as if a match had started. The two results tell for each
  // player whether the duel counts for their clan.
  const auto begin = [&](const std::string& room, const std::string& map) {
    return InStore([&](Core& core) {
      return clans::BeginDuel(core, room, map, {{{shirin.id, "Shirin"}, {farhad.id, "Farhad"}}});
    });
  };
  const auto end = [&](const std::string& room, int first, int second) {
    InStore([&](Core& core) {
      clans::EndDuel(core, room, {{{shirin.id, "Shirin", first}, {farhad.id, "Farhad", second}}});
      return 0;
    });
  };
  EXPECT_THAT(begin("other", "FourStonesDuel"), ElementsAre(false, false)) << "another season's game";
  EXPECT_THAT(begin("other", "GlobalDuelV2"), ElementsAre(false, false));
  // Each clan can only fight some duels a day. If the server is stopped in the middle of a duel, that duel doesn't
  // count.
  EXPECT_THAT(begin("cut", "HokmDuel"), ElementsAre(true, true));
  EXPECT_EQ(shirin.Clan()["war_limit"], Json(6));
  InStore([](Core& core) { return clans::GiveBackCutDuels(core), 0; });
  EXPECT_EQ(shirin.Clan()["war_limit"], Json(7));
  // The duel was given back and no longer exists for the clans, so its late end must not bring any
  // cups.
  end("cut", 7, 0);
  EXPECT_EQ(shirin.Clan()["score"], Json(0));
  EXPECT_THAT(begin("one", "HokmDuel"), ElementsAre(true, true));
  end("one", 7, 0);
  // The end of the same room is reported twice. The score must be 10 and not 20, and only one duel
  // of the day is used up.
  end("one", 7, 0);
  EXPECT_EQ(shirin.Clan()["score"], Json(10));
  EXPECT_EQ(shirin.Clan()["war_limit"], Json(6));
  EXPECT_EQ(farhad.Clan()["score"], Json(0)) << "never below 0";

  // Shirin's and Farhad's clans have magic stones: one doubles the cups that its clan wins, and the other one keeps its
  // clan from losing any.
  Set("UPDATE clan_stones SET end_date = 9000000000 WHERE kind = 3 AND clan = 2 OR kind = 4 AND clan = 1");
  // Farhad's clan has stone 3 and Shirin's has stone 4. His win brings twice 10 cups, so 20, and
  // her loss leaves her 10 untouched.
  begin("two", "HokmDuel");
  end("two", 3, 7);
  EXPECT_EQ(shirin.Clan()["score"], Json(10));
  EXPECT_EQ(farhad.Clan()["score"], Json(20));
  const auto report = [&](Clansman& who, const char* action) {
    return Json::Parse(who.Do(action, {{"requested_client_id", who.id}, {"clan_id", who.Clan()["clan_id"]}}).Data());
  };
  for (const char* action : {"daily_report", "season_report"}) {
    EXPECT_EQ(report(shirin, action)["results"], Json(Json::List{"", "Mercy"}));
    EXPECT_EQ(report(farhad, action)["results"], Json(Json::List{"Booster", "Mercy"}));
    EXPECT_EQ(report(farhad, action)["win_count"], Json(1));
    EXPECT_EQ(report(farhad, action)["final_score"], Json(20));
  }
  EXPECT_EQ(farhad.Do("daily_report", {{"requested_client_id", shirin.id}, {"clan_id", "1"}}).status, 403);

  // Duels that an external match server has run are reported by the players themselves. Each player can report a few a
  // day, and more on the next day.
  EXPECT_EQ(shirin.Do("war").status, 409);
  services->Shared().hasMatchPlace = [](const std::string&) { return false; };
  // The clan has 7 duels a day. Duels "one" and "two" are used and "cut" was given back, which
  // leaves 5. After these the limit is reached for Shirin's clan, while Farhad's can still fight,
  // as the next start shows.
  for (int i = 0; i < 5; ++i) EXPECT_EQ(shirin.Do("war").Data(), "war");
  EXPECT_EQ(shirin.Do("check_limit").Data(), "limit");
  EXPECT_THAT(begin("three", "HokmDuel"), ElementsAre(false, true));
  // The reported score of 100 has no influence: a win brings 10 cups whatever the game claims. So
  // five wins raise the 10 to 60.
  const Json::Record win = {{"loser_id", farhad.id}, {"loser_clan_id", "2"}, {"score", "100"}};
  for (int i = 0; i < 5; ++i) EXPECT_EQ(shirin.Do("win", win).Data(), "data update");
  EXPECT_EQ(shirin.Do("win", win).status, 409) << "each duel is won once";
  EXPECT_EQ(shirin.Clan()["score"], Json(60));
  Pass(2);
  EXPECT_EQ(shirin.Do("check_limit").Data(), "ok");
  EXPECT_EQ(shirin.Do("war").Data(), "war");
  // Play is over, and the report belongs to a running season, so the server says that there is
  // none.
  Pass(16);
  EXPECT_EQ(shirin.Do("season_report", {{"requested_client_id", shirin.id}, {"clan_id", "1"}}).Data(),
            "no season found");

  // Players report only duels that they have won. A lost duel must not reduce the number of duels in the next season.
  Pass(22);
  EXPECT_EQ(shirin.Do("war").Data(), "war");
  EXPECT_EQ(shirin.Do("win", win).Data(), "data update");
  // The 60 cups of the last season are gone, and the one new win counts from 0.
  EXPECT_EQ(shirin.Clan()["score"], Json(10));
}

TEST_F(ClanTest, WhoDesertsADuelWinsNothingForTheirClan) {
  shirin.Found("Simorgh");
  farhad.Found("Anar");
  Set("UPDATE clans SET level = 7");
  Pass(1);
  // Lets the season begin before the loop sets the scores, which the beginning would otherwise
  // reset.
  shirin.Do("session_status");
  struct Case {
    const char* why;
    Duellist shirin, farhad;
    int cups, others;  // how many cups Shirin's and Farhad's clans have after the duel; each had 50 before
  };
  // A duel moves 10 cups. If the player who has left is ahead on points, neither clan gains or
  // loses. In a draw, the one who stayed wins 10 and the other loses nothing.
  const Case cases[] = {{"who stays loses as ever", {.points = 3}, {.points = 7}, 40, 60},
                        {"but not to a deserter's computer", {.points = 3}, {.points = 7, .hasLeft = true}, 50, 50},
                        {"and wins against it", {.points = 7}, {.points = 3, .hasLeft = true}, 60, 40},
                        {"a draw is worth something to who stays", {}, {.hasLeft = true}, 60, 50}};
  for (const Case& duel : cases) {
    Set("UPDATE clans SET score = 50");
    Set("UPDATE clan_members SET score = 50");
    Duellists players = {duel.shirin, duel.farhad};
    players[0].id = shirin.id;
    players[1].id = farhad.id;
    InStore([&](Core& core) {
      // The case's description also serves as the name of the room. It differs from case to case,
      // which is needed because a room counts only once.
      clans::BeginDuel(core, duel.why, "HokmDuel", players);
      clans::EndDuel(core, duel.why, players);
      return 0;
    });
    EXPECT_EQ(shirin.Clan()["score"], Json(duel.cups)) << duel.why;
    EXPECT_EQ(farhad.Clan()["score"], Json(duel.others)) << duel.why;
  }
  const Json report =
      Json::Parse(farhad.Do("season_report", {{"requested_client_id", farhad.id}, {"clan_id", "2"}}).Data());
  // The first case is Farhad's win; the second and third are his losses, the second one in spite
  // of his 7 points. The draw appears in neither number.
  EXPECT_EQ(report["win_count"], Json(1));
  EXPECT_EQ(report["lose_count"], Json(2)) << "also the one that the computer won";
  // No request came during the days for sharing. The season is settled only now, so a letter about
  // the prize would come too late and must not be sent.
  Pass(20);
  EXPECT_EQ(shirin.Clan()["score"], Json(60));
  EXPECT_TRUE(shirin.Letters("msg").empty()) << "the days in which she could have shared a prize are over";
}

TEST_F(ClanTest, AChannelBelongsToItsClan) {
  using Action = Peer::Action;
  shirin.Found("Simorgh");
  Admit(shirin, farhad);
  Clansman khosrow(*services, "Khosrow");
  const auto enter = [&](const Clansman& who) { return std::make_unique<Peer>(*services, "chat", who.id); };
  // Returns how many of the wanted channels were granted. A refusal is an empty list and not an
  // error, so a stranger gets 0. The channel's name begins with the id of its clan.
  const auto listen = [](Peer& peer) {
    return peer.Ask<net::SubscribeResponse>(Action::SubscribeTextChannel, net::ChatSubscribeRequest{{{"1-chat"}}, 10})
        .channelNamesSubscribed->size();
  };
  const auto leader = enter(shirin), member = enter(farhad), stranger = enter(khosrow);
  EXPECT_EQ(listen(*leader) + listen(*member), 2u);
  EXPECT_EQ(listen(*stranger), 0u);
  // The stranger's message goes out before the member's. If the server let it through, the leader
  // could receive "spy" where the test awaits "salam".
  stranger->Send(Action::PublishMessage, net::ChannelMessage{.channelName = "1-chat", .message = "spy", .ttl = 5});
  const auto said = member->Ask<net::ChannelMessage>(
      Action::PublishMessage, net::ChannelMessage{.channelName = "1-chat", .message = "salam", .ttl = 5});
  EXPECT_EQ(leader->Await<net::ChannelMessage>(Action::PublishMessage).message, "salam");
  // The leader may remove what another member has written. The removal needs the id that the
  // server gave to the message.
  leader->Ask<net::RemoveChannelMessageResponse>(Action::RemoveChannelMessage,
                                                 net::RemoveChannelMessageRequest{"1-chat", said.messageId});
  // Leaving happens by an ordinary request, but the open chat connection must learn of it: the
  // server ends the subscription unasked, and a new one is refused.
  farhad.Do("remove_member", {{"requested_client_id", farhad.id}});
  EXPECT_EQ(member->Await<net::UnsubscribeResponse>(Action::UnSubscribeTextChannel).channelNames->front(), "1-chat");
  EXPECT_EQ(listen(*member), 0u);
}

TEST_F(ClanTest, AGiftCardReachesTheOthersAndProfilesNameTheClan) {
  const Json::Record card = {{"custom_gifts", R"({"coin": 5, "ticket": 3, "vip": 0})"}, {"is_clan_gift", "True"}};
  shirin.Found("Simorgh");
  EXPECT_EQ(shirin.Post("giftCard/", card).status, 409) << "nobody would get it";
  Admit(shirin, farhad);
  EXPECT_EQ(shirin.Post("giftCard/", card).Data(), "clan gift send success");
  // The gift goes to the other members and not to the one who used the card. That is also why the
  // card was refused while Shirin was alone in her clan.
  EXPECT_TRUE(shirin.Letters("gift").empty());
  ASSERT_EQ(farhad.Letters("gift").size(), 1u);
  EXPECT_EQ(farhad.Put("gift/", {{"gift_id", farhad.Letters("gift")[0]["gift"]}}).status, 200);
  EXPECT_EQ(shirin.Read("profile/?client_id=" + farhad.id)["clan"]["name"], Json("Simorgh"));
  Clansman khosrow(*services, "Khosrow");
  EXPECT_EQ(khosrow.Post("giftCard/", card).status, 403);
}

}  // namespace veloria::server
