/*
 * Checks the clan's records and its sums: reading loosely written data, boosters, the end of a
 * season and the sharing of a prize. The season, the device's clock and the player's own clan are
 * state shared by the whole program, so a test has to set what it needs and put back what would
 * disturb others.
 */
#include <gmock/gmock.h>

#include "engine/World.h"
#include "player/clans/ClanPurse.h"
#include "player/clans/ClanSeason.h"
#include "services/settings/Configuration.h"

namespace veloria {

TEST(Clan, ReadsWhatDevicesWroteAndWhatIsMissing) {
  // Mixes the forms that a reader has to accept: ids as numbers or text, truth values as text, and
  // JSON wrapped in text. Unusable values fall back to defaults, such as avatar 43 for "new".
  const Json record = Json::Parse(
      R"({"clan_id": 7, "name": "Simorgh", "bio": "\"\"", "rules": "one@$$@two@$$@three", "permissions": "nonsense",
          "expose_data": "", "members_expose_data": [{"avatar": 12, "boarder": "31", "is_king": "TRUE"},
          {"avatar": "new", "boarder": null, "legendary_boarder": "x"}],
          "members_data": [{"client_id": "5", "is_creator": true}, {"client_id": "6"}]})");
  const Clan clan = Clan::Read(record);
  EXPECT_EQ(clan.clanId, "7");
  EXPECT_EQ(clan.bio, "");
  EXPECT_EQ(clan.rules, "one\ntwo\nthree");
  EXPECT_EQ(WithoutLines(clan.rules), "one@$$@two@$$@three");
  EXPECT_EQ(clan.Permissions().canEditBio, 0);
  EXPECT_TRUE(clan.chamberCups.empty());
  EXPECT_TRUE(clan.IsCreator("5") && !clan.IsCreator("6") && !clan.IsAdmin("9"));
  EXPECT_EQ(clan.membersExposeData[0].Border(), -1);
  const ClanMember& broken = clan.membersExposeData[1];
  EXPECT_TRUE(broken.avatar == 43 && broken.borderLevel == 1 && broken.Border() == 1);
  EXPECT_EQ(Clan::Read(Json::Parse(R"({"expose_data": "{\"ChamberCups\": [4, 6]}"})")).chamberCups,
            (std::vector<int>{4, 6}));
  EXPECT_TRUE(ClansData::Read(R"({"my_clan_data": null, "clans_data": []})").myClanData.clanId.empty());
}

TEST(Clan, ABoosterDoublesWhatFitsTheGoal) {
  EXPECT_EQ(ClanPurse::Credited(100, 300, 600, true), 200);
  // Doubled, 200 would be 400; as that doesn't fit, it counts once and isn't cut to some amount
  // between.
  EXPECT_EQ(ClanPurse::Credited(200, 300, 600, true), 200);
  EXPECT_EQ(ClanPurse::Credited(100, 300, 600, false), 100);
}

TEST(Clan, ASeasonEndsInItsTimeWhateverTheDeviceSays) {
  constexpr int hour = 3600;
  constexpr std::int64_t now = 1'800'000'000;
  World world;
  Configuration::SetServerTime(DateTime::FromUnixSeconds(now));
  ClanSeason::startDate = now - hour;
  ClanSeason::endDate = now + 7 * hour;
  // A day is more than the seven hours that are left and more than the hour gone by, so either
  // offset would put the season in the wrong state if it counted.
  for (const int turned : {-24 * hour, 24 * hour}) {
    DateTime::SetOffset(turned);
    EXPECT_EQ(ClanSeason::Status(), SeasonStatus::active);
    EXPECT_EQ(ClanSeason::RemainedSeconds(), 7 * hour);
  }
  DateTime::SetOffset(0);
  world.Step(8 * hour);  // lets eight hours pass in a single frame, as when the computer has slept for a night
  EXPECT_EQ(ClanSeason::Status(), SeasonStatus::reward);
  // The season has been over for an hour, but the remaining time stops at zero.
  EXPECT_EQ(ClanSeason::RemainedSeconds(), 0);
  ClanSeason::startDate = ClanSeason::endDate = 0;
}

TEST(Clan, WhoeverStartsAfterAMemberHasNone) {
  World world;
  Clans::data.myClanData.clanId = "7";
  // The id set above is what an earlier member would have left behind; loading has to clear it.
  Clans::LoadOwn();
  EXPECT_FALSE(Clans::HasClan());
}

TEST(Clan, APrizeIsSharedWholeOrNotAtAll) {
  const std::vector<MemberData> members = {{.clientId = "a"}, {.clientId = "b"}, {.clientId = "c"}};
  SeasonShares shares({.coin = 1000, .gem = 900}, members);
  // 1000 / 3 is rounded up to 334. Three such shares make 1002, hence the remainder of -2 below.
  EXPECT_EQ(shares.shares[0].coin, 334);
  // The prize's gems are shared out as tickets: 900 / 3 = 300.
  EXPECT_EQ(shares.shares[0].ticket, 300);
  EXPECT_EQ(shares.RemainCoin(), -2);
  EXPECT_EQ(shares.RemainTicket(), 0);
  EXPECT_FALSE(shares.IsWhole());
  // Now 334 + 334 + 332 is exactly 1000.
  shares.shares[2].coin -= 2;
  EXPECT_TRUE(shares.IsWhole());
  EXPECT_EQ(shares.Write()[2].Write(), R"({"client_id":"c","gift":{"coin":332,"ticket":300}})");
}

}  // namespace veloria
