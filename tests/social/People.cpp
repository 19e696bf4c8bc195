/*
 * Checks what the game shows and reads about people: names, profiles, charts, boards, letters and
 * the ladder of invitations. Most tests on PeopleTest need just the device and compare what a
 * function returns for a given text. Those on ProfilePage open the player's own profile first,
 * find a part of the page by its type and use it as a player would. Run lets some time pass there,
 * so that layout and input have taken effect before anything is measured. The costs of a name and
 * the steps of the ladder are static, so tests that fill them empty them again.
 */
#include "base/Json.h"
#include "base/Words.h"
#include "engine/draw/Text.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "player/RegisteredNumber.h"
#include "player/economy/Economy.h"
#include "social/boards/Board.h"
#include "social/gifts/GiftReward.h"
#include "social/inbox/MessageManager.h"
#include "social/profile/GraphHelper.h"
#include "social/profile/Profile.h"
#include "social/profile/ProfileEditing.h"
#include "social/profile/ProfileHeader.h"
#include "social/profile/ProfileHelper.h"
#include "social/profile/ProfileHonours.h"
#include "social/profile/ProfileManager.h"
#include "social/profile/ProfileWardrobe.h"
#include "social/push/NotifData.h"
#include "social/referral/ReferralManager.h"
#include "social/referral/ReferralPanelUIHelper.h"
#include "tests/social/Backend.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class PeopleTest : public Device {};

TEST_F(PeopleTest, NamesAreRefusedWithTheirReason) {
  // The first name has five digits, one too many, while the last one passes with exactly four and
  // an underscore. A space is refused with the same reason as Persian letters.
  const std::pair<const char*, const char*> cases[] = {{"abc12345", "Use at most 4 digits"},
                                                       {"ab", "You have to use more than 2 characters"},
                                                       {"---", "The name is invalid"},
                                                       {"آرمان", "You have to use English letters"},
                                                       {"a b c", "You have to use English letters"},
                                                       {"Arman_1234", ""}};
  for (const auto& [name, reason] : cases) {
    // CheckName returns no value for a name it accepts; that becomes empty words here, so ""
    // stands for accepted.
    EXPECT_EQ(ProfileEditing::CheckName(name).value_or(Words{}).en, reason) << name;
  }
}

TEST_F(PeopleTest, ChangesCostMoreAndMore) {
  ProfileEditing::changeNameCosts = {0, 10, 20};
  // The number of earlier changes picks the cost from the list, and past its end the last cost
  // stays: the eighth change costs 20 like the third.
  for (const auto& [changes, cost] : {std::pair{0, 0}, {1, 10}, {2, 20}, {7, 20}}) {
    Preferences::SetInt("new_name_change", changes);
    EXPECT_EQ(ProfileEditing::NameCost(), cost) << changes;
  }
  ProfileEditing::changeNameCosts.clear();
  // Without a list there is no last cost to fall back on, and the change is free.
  EXPECT_EQ(ProfileEditing::NameCost(), 0);
}

TEST_F(PeopleTest, AProfileIsReadWhateverADeviceUploaded) {
  // A border that is no number becomes -1, and a shop record that can't be parsed is left out,
  // while the rest is still read. Friend "1" is listed twice: one entry remains, with the later
  // name.
  const Profile profile = Profile::Read(
      R"({"client_id":"7","client_name":"Sara","border":"x","shop_info":"no record",)"
      R"("friends":[{"client_id":"1","client_name":"old"},{"client_id":"2"},{"client_id":"1","client_name":"new"}]})");
  EXPECT_FALSE(profile.shop);
  EXPECT_EQ(profile.Border(), -1);
  ASSERT_EQ(profile.friends.size(), 2u);
  EXPECT_EQ(profile.friends[0].clientName, "new");
}

TEST_F(PeopleTest, FreeTablesAreCalledAfterTheirGame) {
  const auto record = GraphHelper::AddMatchData({.fa = "آزاد", .en = "Free"}, 3, 4, true, models::MapType::HokmThree);
  EXPECT_EQ(record.name.en, "Free Table\n(Stone House)");
  // The games are the sum of the two counts, 3 + 4.
  EXPECT_EQ(record.games, 7);
}

class ProfilePage : public MainScene {
 protected:
  ProfilePage() {
    Preferences::SetString("client_id", "me");
    ProfileManager::instance->OpenOwn();
  }
};

class RenamingTest : public WithBackend {};

TEST_F(RenamingTest, ANameThatIsRefusedCostsNothing) {
  ProfileManager::instance->OpenOwn();
  ProfileEditing& page = *Ui().GetObject().FindBelow<ProfileEditing>();
  ProfileEditing::changeNameCosts = {10};
  Preferences::SetString("name", "Sara");
  Economy::SetTicket(50);
  statuses = {{"/profile/", 400}};
  page.editNameInputField->SetText("Omid");
  page.OnClickSetName();
  // Confirms the question that OnClickSetName has asked. The price is taken here, before the
  // server's 400 is known: 50 - 10 = 40. The refusal then brings back both the old name and the 10
  // tickets.
  PopupManager::instance->OnSubmit(true);
  EXPECT_EQ(Economy::Ticket(), 40);
  EXPECT_TRUE(StepUntil([] { return Preferences::GetString("name") == "Sara"; }));
  EXPECT_EQ(Economy::Ticket(), 50);
  ProfileEditing::changeNameCosts.clear();
}

TEST_F(ProfilePage, TheChartLeavesRoomAboveTheMostPlayedMap) {
  GraphHelper& chart = *Ui().GetObject().FindBelow<GraphHelper>();
  chart.GenerateGraph({{.name = {.en = "Alps"}, .games = 7}, {.name = {.en = "Tokyo"}, .games = 95}});
  std::vector<std::string> marks;
  for (const Ref<Text>& mark : chart.countIndications) marks.push_back(mark->text);
  // The top mark lies above the 95 games of the most played map, so its bar doesn't touch the
  // edge. The middle mark is half of the top one.
  EXPECT_EQ(marks, (std::vector<std::string>{"0", "52", "104"}));
  // Tokyo was given second but has more games, so its entry comes first.
  EXPECT_EQ(chart.graphParent->FindBelow<GraphEntry>()->mapName->en, "Tokyo");
}

TEST_F(ProfilePage, EachProfileIsReadFromItsStart) {
  ProfileHelper& page = *Ui().GetObject().FindBelow<ProfileHelper>();
  Profile profile;
  for (int id = 0; id < 40; ++id) {
    // The list is flat, two numbers for each achievement. Forty of them make the row wider than
    // its view; without that there would be nothing to scroll, which the check of Range below
    // makes sure of.
    profile.data.achievementIndexes.insert(profile.data.achievementIndexes.end(), {id, 1});
  }
  page.Init(profile);
  Run(0.5);
  ScrollRect& row = *page.GetObject().FindBelow<ProfileHonours>()->achievementParent->FindAbove<ScrollRect>();
  ASSERT_GT(row.Range().x, 0);
  const float start = row.NormalizedPosition().x;
  row.SetHorizontalNormalizedPosition(0.5f);
  // The same profile is shown again on the same page, so the row keeps its scrolled place unless
  // Init moves it back.
  page.Init(profile);
  Run(0.5);
  EXPECT_EQ(row.NormalizedPosition().x, start);
}

TEST_F(ProfilePage, ANewNumberIsSeenAtOnce) {
  const ProfileHeader& header = *Ui().GetObject().FindBelow<ProfileHeader>();
  // Emptied first, so that the next call is a real change while the page is already open.
  RegisteredNumber::SetRegisterNumber("");
  RegisteredNumber::SetRegisterNumber("09121234567");
  EXPECT_EQ(header.phoneNumberTxt->text, "09121234567");
  EXPECT_FALSE(header.setPhoneNumberOrEmailAddressObj->IsActive());
}

TEST_F(ProfilePage, AFaceWhosePackIsMissingCanNeitherBeThrownAwayNorPutOn) {
  auto& faces = Ui().GetObject().Get("ownProfile/avatars").Get<ProfileWardrobe>();
  faces.Fill({.isOwn = true, .shop = ShopInfoData{.SelectedAvatar = 12, .PurchasedAvatars = {12, 4, 900}}});
  // Face 900 is owned, but its pack is missing: choosing it must neither move the mark from 12 nor
  // write the preference.
  faces.Select(900);
  std::string shown;
  for (const WardrobeItem& face : faces.items->GetData()) {
    // The worn face is never marked with an X, and a bare number means a face that is neither worn
    // nor removable.
    shown += std::to_string(face.id) + (face.isSelected ? " worn, " : face.canBeRemoved ? " with an X, " : ", ");
  }
  EXPECT_EQ(shown, "12 worn, 4 with an X, 900, ");
  EXPECT_NE(Preferences::GetInt("avatarselected"), 900);
}

TEST_F(ProfilePage, ABarOfTheChartIsMeantByAFingerAboveIt) {
  Ui().GetObject().FindBelow<ProfileHelper>()->GetObject().Get("loading").SetActive(false);
  GraphHelper& chart = *Ui().GetObject().FindBelow<GraphHelper>();
  chart.GetObject().SetActive(true);
  // With 5 wins out of 95 games, the second bar is very low beside the first.
  chart.GenerateGraph({{.name = {.en = "Alps"}, .games = 95, .wins = 5, .loses = 90}});
  Run(1);
  const auto& bars = chart.graphParent->FindBelow<GraphEntry>()->bars;
  const Rect highest = bars[0]->WorldRect();
  // Taps the upper ends of two neighbouring bars in a chart. A number appears above a tapped bar; it must not cover the
  // next bar and catch its tap.
  for (const Ref<Object>& bar : {bars[0], bars[1]}) {
    // The finger is level with the top of the highest bar, so for the second bar it is far above
    // what is drawn. The tap counts only if the whole column belongs to the bar.
    const Vec2 finger{bar->WorldRect().Center().x, highest.y + highest.height - 2};
    // Press and release come apart, with time between them for each to be handled.
    for (const auto kind : {RawInput::Kind::PointerDown, RawInput::Kind::PointerUp}) {
      input.Add({.kind = kind, .position = finger});
      Run(0.5);
    }
  }
  // If the number above the first bar had caught the second tap, the text would not show the wins.
  EXPECT_EQ(chart.hoverText->en, "Alps\nWins: 5");
}

TEST_F(ProfilePage, AClimbedLadderIsGoldenFromItsFootToItsTop) {
  constexpr auto claimed = models::ReferralItemStatus::AlreadyClaimed;
  ReferralManager::steps = {{.status = claimed}, {.status = claimed}, {.status = claimed}};
  const auto& ladder = Panels::Page<ReferralPanelUIHelper>("main/referral");
  Ui().ShowOver(ladder.GetObject());
  Run(1);
  // The parent of the golden bar is the whole way, so with every step claimed the two must nearly
  // coincide.
  const Rect way = ladder.progressbar->Parent()->WorldRect(), gold = ladder.progressbar->WorldRect();
  EXPECT_NEAR(gold.y, way.y, 1);
  EXPECT_NEAR(gold.height, way.height, 10);
  // Even if the list of rewards has twelve steps, the text of each step must be readable.
  ReferralManager::steps.resize(12);
  // The steps were written directly, so the page has to be told by hand that they changed.
  ReferralManager::changed.Invoke();
  Run(0.2);
  const std::vector<Object*> rows = ladder.grid->Children();
  ASSERT_EQ(rows.size(), 12U);
  // Heights grow upwards: the second row has to start at or above the upper edge of the first.
  EXPECT_GE(rows[1]->WorldRect().y, rows[0]->WorldRect().y + rows[0]->WorldRect().height);
  ReferralManager::steps.clear();
}

TEST_F(PeopleTest, ABoardHasAsManyRowsAsRewards) {
  const Board board = Board::Read(
      R"({"board":[{"score":9,"data":{"name":"a","chamber_cups":"[1,2]","achievements":{"Achievements":[0,2]}}},)"
      R"({"score":8,"data":{}}],"reward_list":["50"],"gem_reward_list":[],"client":{"scores":[{"daily":4}],"data":{}},)"
      R"("pos":"3","expire":7200,"client_rewards":[{"reward":"100"},{"reward":50,"tickets":7}]})");
  // There are two players but just one reward, so the second row is dropped.
  ASSERT_EQ(board.items.size(), 1u);
  EXPECT_EQ(board.items[0].coinReward, 50);
  // The cups come as a text with a list in it and are turned round: "[1,2]" becomes 2, 1. The
  // achievements keep their order.
  EXPECT_EQ(board.items[0].player.cups, (std::vector{2, 1}));
  EXPECT_EQ(board.items[0].player.achievements, (std::vector{0, 2}));
  EXPECT_EQ(board.ownScores.at("daily"), 4);
  // Rewards count whether they are written as text or as numbers: "100" and 50 make 150. An entry
  // without tickets adds none.
  EXPECT_EQ(board.pendingCoins, 150);
  EXPECT_EQ(board.pendingTickets, 7);
}

TEST_F(PeopleTest, LongLettersAreCut) {
  // A letter of 35 characters is still shown whole. One more, and only the first 30 remain,
  // followed by the dots.
  InboxMessage letter{.msg = std::string(35, 'a')};
  EXPECT_EQ(letter.Preview(), letter.msg);
  letter.msg += 'a';
  EXPECT_EQ(letter.Preview(), std::string(30, 'a') + " . . .");
}

TEST_F(PeopleTest, ABrokenGiftGivesNothing) {
  const GiftReward reward = GiftReward::Read(Json::Parse(
      R"({"vip":0,"diamond":0,"coin":"50","avatar":null,"souvenir":"31_anonymous","double_avatar":"12-15"})"));
  EXPECT_TRUE(reward.souvenir->isAnonymous);
  std::string parts;
  for (const GiftPanelReward& part : reward.parts) parts += NameOf(part.giftRewardType) + " " + part.value + ", ";
  // A vip of 0 and an avatar of null give no part, but a diamond of 0 does. The parts have an
  // order of their own, not that of the text.
  EXPECT_EQ(parts, "coin 50, double_avatar 12-15, diamond 0, ");
  // A pair with just one number makes the whole reading fail, so the 50 coins beside it aren't
  // given either.
  EXPECT_THROW(GiftReward::Read(Json::Parse(R"({"coin":50,"double_avatar":"12"})")), Error);
}

TEST_F(PeopleTest, ANotificationHoldsTextsOnly) {
  EXPECT_EQ(NotifData::Read(Json::Parse(R"({"type":"game","map":"Alps","other":1})")).msg_type, "game");
  // A number throws where a text is expected, as in "room_fee", while the number under "other"
  // above does no harm.
  EXPECT_THROW(NotifData::Read(Json::Parse(R"({"room_fee":5})")), Error);
}

}  // namespace
}  // namespace veloria
