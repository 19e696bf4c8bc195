/*
 * Lets players send requests to one set of services and checks what they and others get to see
 * afterwards. Two tests follow souvenirs: how they are listed on a profile, and how a limited one
 * sells out. The last follows the days for which a player is shown their visitors. Requests that
 * must be refused come before the ones that count, so the later numbers also prove that a refusal
 * changed nothing.
 */
#include "tests/server/Player.h"

namespace veloria::server {

TEST_F(ServicesTest, SouvenirsAreNumberedAndRememberOnlyWhoReallyGaveThem) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  // The second request names Farhad as the giver although he sent nothing. Both souvenirs are
  // kept, as two of one kind, but the newest, which stands first with number 2, shows no buyer.
  for (const std::string& giver : {std::string("GiftUI"), farhad.id}) {
    shirin.Post("apply_souvenor/", {{"client_id", giver}, {"item_id", "3"}, {"anonymous", "0"}});
  }
  // 4294967299 is 2^32 + 3. Cut down to 32 bits it would become 3, the item that was accepted
  // above.
  for (const char* unknown : {"-1", "99999", "4294967299"}) {
    EXPECT_GE(
        shirin.Post("apply_souvenor/", {{"client_id", "GiftUI"}, {"item_id", unknown}, {"anonymous", "0"}}).status,
        400);
  }
  const Json shown = farhad.Read("get_client_souvenirs/?page=0&client_id=" + shirin.id);
  EXPECT_EQ(shown["total_count"], Json(2));
  EXPECT_EQ(shown["kinds"], Json(1));
  EXPECT_EQ(shown["souvenirs"][0]["num"], Json(2));
  EXPECT_EQ(shown["souvenirs"][0]["has_buyer"], Json(false)) << "the player never sent anything";
  EXPECT_EQ(farhad.Read("profile/?client_id=" + shirin.id)["souvenirs"].Size(), 2u);
  // Pages count from 0, so page 1 is already empty. 1073741824 is 2^30: times a page size
  // divisible by four it would wrap to 0 in 32 bits and show the first page again.
  for (const char* page : {"1", "1073741824"}) {
    const std::string question = std::string("get_client_souvenirs/?page=") + page + "&client_id=" + shirin.id;
    EXPECT_EQ(farhad.Read(question)["souvenirs"].Size(), 0u) << page;
  }

  // Private hides the souvenirs from others, while their owner still sees both.
  shirin.Upload({{"profile_souvenir_visibility", "Private"}}, {{"name", "Shirin"}});
  EXPECT_EQ(farhad.Read("profile/?client_id=" + shirin.id)["souvenirs"].Size(), 0u);
  EXPECT_EQ(shirin.Read("profile/")["souvenirs"].Size(), 2u);
}

TEST_F(ServicesTest, TheLastCopyOfASouvenirGoesToOneBuyer) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  Player khosrow(*services, "three");
  const auto send = [&](Player& giver, const std::string& receiver, const char* item, const char* price,
                        const char* anonymous) {
    return giver
        .Post("send_souvenir/", {{"client_id", receiver},
                                 {"item_id", item},
                                 {"price", price},
                                 {"price_type", "3"},
                                 {"anonymous", anonymous}})
        .status;
  };
  // Looks up the copies that remain in the catalogue. An item without such an entry gives -1,
  // which can't be mistaken for the 0 of a sold-out one.
  const auto left = [&](const char* item) {
    const Json catalogue = shirin.Read("get_souvenir/");
    for (const Json& step : catalogue["steps"].Entries()) {
      if (step["name"] != Json(item)) continue;
      for (const Json& fact : step["win_conditions"].Entries()) {
        if (fact["item"] == Json("remaining_cap")) return fact["item_count"].As<int>();
      }
    }
    return -1;
  };
  EXPECT_EQ(send(shirin, farhad.id, "19", "199", "0"), 400) << "not its price";
  EXPECT_EQ(send(shirin, shirin.id, "19", "200", "0"), 400);
  EXPECT_EQ(send(shirin, farhad.id, "99", "200", "0"), 404);
  const int copies = left("19");
  ASSERT_EQ(copies, 20);
  // Sends 19 of the 20 copies anonymously. Khosrow then takes the last one openly, and the next
  // buyer gets 409 instead of a count below zero.
  for (int i = 1; i < copies; ++i) ASSERT_EQ(send(shirin, farhad.id, "19", "200", "1"), 200);
  EXPECT_EQ(left("19"), 1);
  EXPECT_EQ(send(khosrow, farhad.id, "19", "200", "0"), 200);
  EXPECT_EQ(send(shirin, farhad.id, "19", "200", "0"), 409);
  EXPECT_EQ(left("19"), 0);

  // The newest letter comes first: Khosrow's, and then the last anonymous one of Shirin.
  const Json letters = farhad.Read("getMessages/");
  EXPECT_EQ(letters[0]["link"], Json(khosrow.id));
  EXPECT_EQ(letters[1]["link"], Json("")) << "who stays unknown leaves no trace";
}

TEST_F(ServicesTest, VisitorsAreShownAsLongAsTheirDaysLast) {
  Player player(*services, "device");
  const auto act = [&](const char* action, const char* days) {
    return player.Put("profile_visit_action/", {{"action", action}, {"duration", days}});
  };
  const auto shown = [&] { return player.Read("profile/")["can_show_visitors"]; };
  EXPECT_EQ(shown(), Json(false));
  EXPECT_EQ(act("set", "366").status, 400);
  EXPECT_EQ(act("set", "-1").status, 400);
  EXPECT_EQ(act("drop", "1").status, 400);
  // Zero days are accepted but add nothing, unlike 366 or a negative number.
  EXPECT_EQ(act("set", "0").status, 200);
  EXPECT_EQ(act("get", "0").Data(), R"({"duration":0})");
  // Days add up: 3 and then 4 make 7, which end a minute before the clock set below.
  EXPECT_EQ(act("set", "3").status, 200);
  EXPECT_EQ(act("set", "4").status, 200);
  EXPECT_EQ(act("get", "0").Data(), R"({"duration":7})");
  EXPECT_EQ(shown(), Json(true));
  SetClock(std::chrono::hours(24 * 7) + std::chrono::minutes(1));
  EXPECT_EQ(shown(), Json(false));
}

}  // namespace veloria::server
