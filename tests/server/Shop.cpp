/*
 * Tests the shop through requests that players send to running services: the weekly avatar
 * auction, borders with a limited number of copies, and gift cards. Most auction tests move the
 * clock from week to week, place bids and then read the auction or the inbox to see who won and
 * what is offered again. A device name stands for an account, so a new Player with the same name
 * carries on where the last one stopped. The clock has to be set before a bid, as it decides which
 * auction is open.
 */
#include "tests/server/Player.h"

namespace veloria::server {

class ShopTest : public ServicesTest {
 protected:
  // Returns the text of the answer, which is the new bid if it was accepted and otherwise a reason
  // such as "low bid".
  static std::string Bid(Player& player, int bid, int seconds = 0, const std::string& avatar = "") {
    return player
        .Put("auction/", {{"action", "set"},
                          {"auction_id", avatar},
                          {"bid", std::to_string(bid)},
                          {"seconds", std::to_string(seconds)},
                          {"client_name", "Everybody"}})
        .Data();
  }
  // Makes a player own these avatars. There is no request for buying one: the game itself takes the price, and uploads
  // the list of what the player owns.
  static void Buy(Player& player, const std::vector<std::string>& avatars) {
    // The entries go into the JSON without quotes, so "3" and "7" become {"AB":[3,7]}. Tests that
    // buy repeatedly pass all the avatars owned so far, not just the new one.
    std::string list;
    for (const std::string& avatar : avatars) list += (list.empty() ? "" : ",") + avatar;
    player.Upload({{"shop_info", R"({"AB":[)" + list + "]}"}}, {});
  }
  static constexpr std::int64_t day = 24 * 3600;
  // The time at which Tuesday of next week begins. The shop's weekly auction is open then.
  std::int64_t Tuesday() const {
    // Day 0 of the clock was a Thursday, so taking off 4 days makes the division round down to a
    // Monday. On day 10, a Sunday, (10 - 4) / 7 gives 0, and the result is day 12, the Tuesday
    // after it. On a Monday the result is 8 days ahead.
    return (services->Shared().Now() - 4 * day) / (7 * day) * 7 * day + (4 + 7 + 1) * day;
  }
  static std::string Ask(Player& player) { return player.Put("auction/", {{"action", "get"}}).Data(); }
  static Json Letters(Player& player) { return player.Read("getMessages/"); }
  std::string CopiesOf(Player& player, const std::string& border) {
    const Json records = Json::Parse(services->Shared().configuration.Application(0)["game_data"].As<std::string>());
    for (const Json& record : records.Entries()) {
      // The configuration is read afresh at each call, so the count includes what players have
      // taken in the meantime. A border that isn't listed gives an empty text, not "0".
      if (record["name"] != Json("border_info")) continue;
      for (const Json& step : record["steps"].Entries()) {
        if (step["name"] == Json(border)) return step["win_conditions"][0]["item_count"].As<std::string>();
      }
    }
    return "";
  }
};

TEST_F(ShopTest, WhoeverLeadsAgainSinceAHigherBidderIsGoneHearsOfIt) {
  SetClock(std::chrono::seconds(Tuesday() - services->Shared().Now()));
  Player shirin(*services, "one"), farhad(*services, "two"), rostam(*services, "three");
  const auto news = [&] {
    // Only the newest notification is read. An unchanged text therefore shows that the last
    // request has told nobody anything.
    const Json last =
        services->Shared().database.First("SELECT player, body FROM notifications ORDER BY id DESC LIMIT 1");
    return last["player"].As<std::string>() + ": " + last["body"].As<std::string>();
  };
  Bid(rostam, 300);
  Bid(shirin, 320);
  Bid(farhad, 340);
  const std::string outbid = news();
  EXPECT_THAT(outbid, testing::StartsWith(shirin.id));
  rostam.Send("DELETE", "delete_account/");
  EXPECT_EQ(news(), outbid) << "the player didn't lead";
  // With 340 gone, the 320 from shirin leads again; the 300 went with its player earlier.
  farhad.Send("DELETE", "delete_account/");
  EXPECT_EQ(news(), shirin.id + ": پیشنهاد شما (320 بلیت) دوباره بالاترین است");
}

TEST_F(ShopTest, TheHighestBidWinsTheAvatar) {
  // SetClock takes its distance from the real time, not from the time set last. Both values are
  // therefore read once, before the clock moves; a later call of Tuesday would give another week.
  const std::int64_t now = services->Shared().Now();
  const std::int64_t tuesday = Tuesday();
  SetClock(std::chrono::seconds(tuesday - now));
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  EXPECT_EQ(Json::Parse(Ask(shirin))["action_data"], Json("No Data"));
  EXPECT_EQ(Bid(shirin, 299), "low bid") << "below the base";
  EXPECT_EQ(Bid(shirin, 300), "300");
  EXPECT_EQ(Bid(farhad, 300), "low bid");
  // Sixteen characters reach as far as the minutes, so seconds play no part in the comparisons.
  const auto end = [&] { return Json::Parse(Ask(farhad))["end"].As<std::string>().substr(0, 16); };
  const std::string avatar = Json::Parse(Ask(farhad))["auction_id"].As<std::string>();
  EXPECT_EQ(Bid(farhad, 310, 0, "1" + avatar), "low bid") << "for last week's, and held up by their link";
  EXPECT_EQ(Bid(farhad, 305, 0, avatar), "305");
  const std::string before = end();
  EXPECT_EQ(Bid(farhad, 310, 3600), "310");
  EXPECT_EQ(end(), before) << "an early bid leaves the end where it is";
  EXPECT_THAT(Bid(shirin, 2'000'000'000), testing::Not("2000000000")) << "nobody could bid after that";
  // This is five minutes before the end, which falls on the first moment of Sunday, five days
  // after Tuesday began. The bid asks for 3600 seconds, but the minutes go only from 00 to 01.
  SetClock(std::chrono::seconds(tuesday - now + 5 * day - 300));
  EXPECT_EQ(Bid(farhad, 320, 3600), "320");
  EXPECT_EQ(end(), before.substr(0, 14) + "01") << "a late one moves it by a minute at most";
  Json auction = Json::Parse(Ask(farhad));
  EXPECT_EQ(auction["last_bid"], Json("320"));
  const Json first = Json::Parse(auction["action_data"].As<std::string>())[0];
  EXPECT_EQ(first["client_id"], Json(shirin.id)) << "oldest first";
  EXPECT_THAT(first["client_name"].As<std::string>(), testing::StartsWith("Guest_"));
  // These 110 bids follow the accepted 300, 305, 310 and 320. That makes 114, enough to go beyond
  // the 100 that the list may hold.
  for (int bid = 321; bid <= 430; ++bid) Bid(farhad, bid);
  auction = Json::Parse(Ask(shirin));
  EXPECT_EQ(auction["last_bid"], Json("430"));
  EXPECT_EQ(Json::Parse(auction["action_data"].As<std::string>()).Size(), 100u) << "nobody reads more";
  EXPECT_EQ(shirin.Put("auction/", {{"action", "set"}, {"bid", "many"}, {"seconds", "0"}}).status, 400);
  EXPECT_EQ(Bid(farhad, 2300), "2300");
  // The jump from 430 to 2300 was accepted, but 20 more is not. The limit thus can't be measured
  // from the player's own last bid.
  EXPECT_EQ(Bid(farhad, 2320), "invalid_input") << "step by step the player would get out of everybody's reach";

  // The auction ends on Sunday. The server tells the winner when any player starts their game after that.
  SetClock(std::chrono::seconds(tuesday - now + 5 * day + day / 2));
  Client device = Api();
  device.token = services->Shared().configuration.ProductToken();
  // This request comes from a device without a player, so the winner gets the letter without being
  // there.
  EXPECT_EQ(device.Send("GET", "sync/").status, 200);
  EXPECT_EQ(Letters(farhad).Size(), 1u);
  // A further request after the end must not create a second letter.
  Ask(shirin);
  const Json letters = Letters(farhad);
  ASSERT_EQ(letters.Size(), 1u);
  EXPECT_EQ(letters[0]["type"], Json("auction_gift"));
  EXPECT_EQ(letters[0]["link"], Json("2300"));
}

TEST_F(ShopTest, AnAvatarIsAuctionedUntilAPlayerWinsIt) {
  options.isLivedIn = true;
  // The option takes effect only when the services start again.
  Restart();
  const std::int64_t now = services->Shared().Now();
  const std::int64_t monday = (now - 4 * day) / (7 * day) * 7 * day + (4 + 7) * day;
  Client device = Api();
  device.token = services->Shared().configuration.ProductToken();
  const auto announced = [&] {
    const Json application = Json::Parse(device.Send("GET", "sync/").Data());
    return Json::Parse(application["data"].As<std::string>())["avatar_auction_id"].As<std::string>();
  };
  SetClock(std::chrono::seconds(monday - day / 2 - now));
  // The clock stands at noon on Sunday, half a day before the week of the first auction, and
  // nothing may be announced yet.
  EXPECT_EQ(announced(), "") << "an auction that begins on Sunday would be over";
  // The number of weeks in which no real player bids at the auction, but only computer players do.
  constexpr int alone = 10;
  std::vector<std::string> seen;
  for (int week = 0; week < 30; ++week) {
    SetClock(std::chrono::seconds(monday + day + week * 7 * day - now));
    const std::string avatar = announced();
    // Once the player owns every avatar there is nothing left to sell, and the loop ends. With 4
    // avatars that happens in week 14, after ten weeks without a bid and four that were won.
    if (avatar.empty()) break;
    if (!seen.empty()) EXPECT_NE(avatar, seen.back());
    seen.push_back(avatar);
    Player shirin(*services, "one");
    EXPECT_EQ(Json::Parse(Ask(shirin))["auction_id"], Json(avatar));
    if (week < alone) continue;
    Bid(shirin, 1000);
    // The list starts at the first week in which the player bid, so the avatars of the earlier
    // weeks stay unowned.
    Buy(shirin, {seen.begin() + alone, seen.end()});
  }
  ASSERT_GT(seen.size(), alone + 1);
  const std::set won(seen.begin() + alone, seen.end());
  EXPECT_EQ(won.size(), seen.size() - alone) << "players keep what they have won";
  // The sets are equal only if the ten weeks before showed every avatar that was sold later, and
  // none that the player couldn't win.
  EXPECT_EQ(won, std::set(seen.begin(), seen.begin() + alone)) << "what residents won is free again";
}

TEST_F(ShopTest, WhoWinsAnAvatarAndNeverPaysLosesIt) {
  const std::int64_t now = services->Shared().Now();
  const std::int64_t tuesday = Tuesday();
  std::map<std::string, std::vector<int>> weeks;  // for each avatar, the weeks in which it is sold at the auction
  std::string given, bought;
  for (int week = 0; week < 20; ++week) {
    SetClock(std::chrono::seconds(tuesday - now + week * 7 * day));
    Player idle(*services, "idle"), honest(*services, "honest"), giver(*services, "giver"), pal(*services, "pal");
    const std::string avatar = Json::Parse(Ask(honest))["auction_id"].As<std::string>();
    weeks[avatar].push_back(week);
    if (week == 1) {
      bought = avatar;
      Buy(honest, {avatar});
    }
    // The auction of week 2 is over by now, so its winner has the letter that can be passed on to
    // a friend.
    if (week == 3) {
      giver.Befriend(pal);
      const Json letter = Letters(giver)[0];
      given = letter["icon"].As<std::string>();
      giver.Post("msg_action/", {{"msg_id", letter["id"].As<std::string>()}, {"action", "add"}, {"friend_id", pal.id}});
      // The player deletes their account, but has given the avatar to a friend, who keeps it.
      giver.Send("DELETE", "delete_account/");
    }
    // Week 1 goes to the player who pays and week 2 to the one who gives the avatar away. In all
    // other weeks the winner never pays.
    Bid(week == 1 ? honest : week == 2 ? giver : idle, 1000);
  }
  for (const auto& [avatar, begins] : weeks) {
    // An avatar may come up just once only if it was bought or given away; each of the others has
    // to return within the twenty weeks.
    EXPECT_EQ(begins.size() == 1, avatar == given || avatar == bought) << avatar;
    // The winner's time has to run out first: an avatar sold in week 0 may return in week 5 at the
    // earliest.
    if (begins.size() > 1) EXPECT_GT(begins[1] - begins[0], 4);
  }
  Player idle(*services, "idle");
  std::set<std::string> offers;
  const Json letters = Letters(idle);
  for (const Json& letter : letters.Entries()) offers.insert(letter["icon"].As<std::string>());
  EXPECT_EQ(offers.size(), letters.Size()) << "of each avatar only the last one stands";
}

TEST_F(ShopTest, TheWinnerHasFourWeeksFromTheDayOnWhichTheyAreTold) {
  const std::int64_t now = services->Shared().Now();
  const std::int64_t tuesday = Tuesday();
  const auto auctioned = [&](int week) {
    SetClock(std::chrono::seconds(tuesday - now + week * 7 * day));
    Player anybody(*services, "anybody");
    const std::string auction = Ask(anybody);
    // When nothing is for sale the answer isn't a JSON object, and the result is empty.
    return auction.starts_with('{') ? Json::Parse(auction)["auction_id"].As<std::string>() : "";
  };
  // The auction sells only avatars that nobody owns. Here one player gets each avatar that is sold after the first one,
  // until only the first one is left and is sold again.
  const std::string avatar = auctioned(0);
  std::vector<std::string> owned;
  int week = 1;
  for (std::string other; (other = auctioned(week)) != avatar; ++week) {
    // Without this check the loop would go on forever if the first avatar never came back.
    ASSERT_NE(other, "");
    owned.push_back(other);
    Player owner(*services, "owner");
    Bid(owner, 1000);
    Buy(owner, owned);
  }
  const auto offers = [&] {
    Player winner(*services, "winner");
    return Letters(winner).Size();
  };
  Player winner(*services, "winner");
  Bid(winner, 1000);
  EXPECT_EQ(auctioned(week + 5), "") << "nobody was there until now";
  // The time starts with the first request after the auction, here in week + 5, and not with the
  // end of the auction. Week + 8 is still within the four weeks, while in week + 10 they are over,
  // so the avatar is sold again and the letter is gone.
  EXPECT_EQ(offers(), 1u);
  EXPECT_EQ(auctioned(week + 8), "");
  EXPECT_EQ(auctioned(week + 10), avatar);
  EXPECT_EQ(offers(), 0u);
}

TEST_F(ShopTest, ACopyThatIsSoldIsMissingForAll) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  const auto take = [](Player& player, const char* border) {
    return player.Put("gameData_counter/", {{"key", "border_info"}, {"item", border}}).status;
  };
  EXPECT_EQ(CopiesOf(shirin, "1"), "3");
  EXPECT_EQ(take(shirin, "1"), 200);
  // Taking the same border again succeeds but doesn't count, so a repeated request does no harm.
  EXPECT_EQ(take(shirin, "1"), 200);
  EXPECT_EQ(CopiesOf(shirin, "1"), "2") << "one for each player";
  EXPECT_EQ(take(farhad, "99"), 404);
  Restart();
  EXPECT_EQ(CopiesOf(shirin, "1"), "2");
  // Only two copies are left for these three players. The third request still gets 200, and the
  // count stops at 0 instead of going to -1.
  for (const char* device : {"two", "three", "four"}) {
    Player next(*services, device);
    EXPECT_EQ(take(next, "1"), 200);
  }
  EXPECT_EQ(CopiesOf(shirin, "1"), "0") << "there are no fewer than none";
}

TEST_F(ShopTest, AGiftCardLiesInTheInboxOfWhomItIsFor) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  Player other(*services, "three");
  const auto order = [&] {
    return shirin
        .Post("giftCard/", {{"custom_gifts", R"({"coin":2000,"ticket":0,"vip":0})"}, {"is_clan_gift", "False"}})
        .Data();
  };
  const auto bringTo = [&](const Player& receiver, const std::string& code) {
    return shirin
        .Post("notif/", {{"friend_id", receiver.id}, {"type", "gift"}, {"title", "t"}, {"msg", "m"}, {"gift", code}})
        .status;
  };
  const auto bring = [&](const std::string& code) { return bringTo(farhad, code); };
  const std::string code = order();
  EXPECT_EQ(bring(code), 200);
  // The first delivery ties the card to farhad. Bringing it to him again is accepted without a
  // second letter, but nobody else can receive it.
  EXPECT_EQ(bringTo(other, code), 409);
  EXPECT_EQ(bring(code), 200);
  ASSERT_EQ(Letters(farhad).Size(), 1u);
  EXPECT_EQ(Letters(farhad)[0]["gift"], Json(code));
  EXPECT_EQ(other.Put("gift/", {{"gift_id", code}}).status, 404) << "it is the player's alone";
  EXPECT_EQ(farhad.Put("gift/", {{"gift_id", code}}).status, 200);
  bring(code);
  EXPECT_EQ(Letters(farhad).Size(), 1u) << "a used card makes no letter";
  farhad.Put("action_block/", {{"action", "block"}, {"client_id", shirin.id}});
  // A new card is ordered here, so that the refusal comes from the block and not from a card that
  // was already used.
  EXPECT_EQ(bring(order()), 403);
}

}  // namespace veloria::server
