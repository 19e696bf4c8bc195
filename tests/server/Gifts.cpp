/*
 * Checks how gift codes are made, used up and refused, and how gifts reach a player's inbox. Codes
 * are created in a database transaction and then redeemed with a request, whose answer is either a
 * JSON record with the reward or a short text that names the reason for a refusal. Guesses on
 * games take another way: a room notes them first, then settles or returns them, and what follows
 * from that is written later. Tests of guesses therefore have to wait before they read. A restart
 * replaces the services, so players signed in earlier must be created anew.
 */
#include "server/players/Gifts.h"

#include "base/Words.h"
#include "server/configuration/Records.h"
#include "server/push/Inbox.h"
#include "server/realtime/MakeRoomServices.h"
#include "tests/server/Player.h"

namespace veloria::server {

class GiftTest : public ServicesTest {
 protected:
  // The code is assigned inside the transaction but returned after it, so a test gets a code whose
  // gift is already stored.
  std::string Create(const players::Gift& gift) {
    std::string code;
    Core& core = services->Shared();
    core.database.Transaction([&] { code = players::CreateGift(core, gift); });
    return code;
  }
  // Waits until everything is written that rooms have brought.
  void AwaitRooms() {
    // This empty task stands behind those that the rooms have queued before, so its result shows
    // that they are done.
    services->Shared().keptRooms.Ask<int>([] { return 0; }).get();
  }
  static Client::Answer Use(Player& player, const std::string& code) {
    return player.Put("gift/", {{"gift_id", code}});
  }

  // Makes the server fail when it stores a message for a player, as if its disk were full. `ClearDisk` ends this.
  void FillDisk() {
    // The trigger fails every insert into the inbox, but other tables can still be written. It
    // belongs to the database, not to one request, so it stays until it is dropped.
    services->Shared().database.Query(
        "CREATE TRIGGER full BEFORE INSERT ON inbox BEGIN SELECT RAISE(ABORT, 'disk is full'); END");
  }
  // Needs an earlier `FillDisk`, because SQLite reports an error when the trigger to drop doesn't
  // exist.
  void ClearDisk() { services->Shared().database.Query("DROP TRIGGER full"); }

  const Json coins = Json::Record{{"coin", 70}};
};

TEST_F(GiftTest, ACodeGivesOnlyWhatIsLeftAndOnlyToWhomItIsFor) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  const std::string code = Create({.version = "spring", .reward = coins});
  const Json gift = Json::Parse(Use(shirin, code).Data());
  EXPECT_EQ(gift["version"], Json("spring"));
  EXPECT_EQ(gift["data"], coins);
  // The single use of this gift is spent by now, so the answer also shows that a player's own
  // earlier use is looked at before the limit.
  EXPECT_EQ(Use(shirin, code).Data(), "already owned");
  EXPECT_EQ(Use(farhad, code).Data(), "limit reached");
  EXPECT_EQ(Use(farhad, "nothing").status, 404);
  // The end time 1 is long past, so even a code that nobody has used is refused.
  EXPECT_EQ(Use(farhad, Create({.version = "v", .reward = coins, .expiresAt = 1})).Data(), "expired");
  const std::string personal = Create({.version = "v", .reward = coins, .receiver = shirin.id});
  // A personal code looks like an unknown one to anybody else. The attempt doesn't spend it
  // either: its receiver can still use it in the next step.
  EXPECT_EQ(Use(farhad, personal).status, 404);
  EXPECT_EQ(Use(shirin, personal).status, 200);
}

TEST_F(GiftTest, WhoAsksTheSameAgainGetsTheSameGift) {
  Core& core = services->Shared();
  Player shirin(*services, "one");
  const std::string code = Create({.version = "spring", .reward = coins});
  // Calls the function directly, so that the test chooses the key of the request. An empty gift
  // stands for a refusal.
  const auto use = [&](const std::string& request) {
    Json gift;
    core.database.Transaction([&] { gift = players::UseGift(core, shirin.id, code, request); });
    return gift;
  };
  const Json first = use("a");
  EXPECT_EQ(first["data"], coins);
  // The key "a" has been used for this gift before, so the same gift comes back instead of a
  // refusal. With the key "b" the player just counts as somebody who already has it.
  EXPECT_EQ(use("a"), first);
  EXPECT_TRUE(use("b").IsNull());
  EXPECT_TRUE(use("").IsNull());
}

TEST_F(GiftTest, ALevelsGiftWaitsForTheLevel) {
  Player shirin(*services, "one");
  // The server's list and the game's own list are separate files. They are compared by position,
  // so a new gift has to be entered at the same place in both.
  const Json codes = configuration::ReadFile(configuration::Folder() / "gifts.json")["codes"];
  const Json levels = configuration::ReadFile(configuration::Folder() / "../../assets/levels.json")["gifts"];
  // Stops the test if the lengths differ, since the loop uses one index for both lists.
  ASSERT_EQ(levels.Size(), codes.Size());
  for (std::size_t i = 0; i < levels.Size(); ++i) {
    EXPECT_EQ(levels[i]["level"], codes[i]["level"]);
    EXPECT_EQ(levels[i]["code"], codes[i]["code"]);
    EXPECT_EQ(levels[i].Has("souvenir"), codes[i]["reward"].Has("souvenir")) << "level " << levels[i]["level"].Write();
  }
  const std::string code = levels[0]["code"].As<std::string>();
  EXPECT_EQ(Use(shirin, code).Data(), "level too low") << "a newcomer";
  // Level 4 is one too low for the first gift and level 5 is enough. The two refusals leave the
  // code unused, so the third attempt succeeds.
  shirin.Upload({{"level", "4"}}, {{"boarder", "4"}});
  EXPECT_EQ(Use(shirin, code).Data(), "level too low");
  shirin.Upload({{"level", "5"}}, {{"boarder", "5"}});
  EXPECT_EQ(Use(shirin, code).status, 200);
  EXPECT_EQ(Use(shirin, code).Data(), "already owned");
}

TEST_F(GiftTest, ACodeThatHasLeftTheFileBringsNothingMore) {
  const auto offer = [&](const char* codes) {
    // The stream is a temporary object that closes at the end of this statement. The file is
    // therefore complete before the services start again and read it.
    std::ofstream(OwnData() / "gifts.json") << codes;
    Restart();
  };
  // Signs in anew for each use, because a restart lies between most of them. The same device name
  // leads to the same player.
  const auto use = [&](const char* device) {
    Player player(*services, device);
    return Use(player, "SPRING").Data();
  };
  offer(R"({"codes": [{"code": "SPRING", "level": 9, "reward": {"coin": 5}}]})");
  EXPECT_EQ(use("one"), "level too low");
  // The same code is offered again without a level. The new terms must replace the stored ones, so
  // the player who was refused above now gets the coins.
  offer(R"({"codes": [{"code": "SPRING", "reward": {"coin": 5}}]})");
  EXPECT_THAT(use("one"), testing::HasSubstr("5"));
  // Older versions of the server have stored gift codes with Persian digits. If a player has used such a code then,
  // they can't use it again.
  const std::string one = Player(*services, "one").id;
  // These two rows imitate the old data: a gift whose code has Persian digits, and its use by
  // player one.
  services->Shared().database.Query("INSERT INTO gifts VALUES ('نوروز ۱۴۰۵', 'common', '{}', NULL, 0, 0)");
  services->Shared().database.Query("INSERT INTO gift_uses VALUES ('نوروز ۱۴۰۵', ?, 1)", {one});
  offer(R"({"codes": [{"code": "نوروز ۱۴۰۵", "reward": {"coin": 7}}]})");
  Player typing(*services, "two");
  // The typed code has Latin digits, no space in the middle and one at the end, but still has to
  // match the code in the file.
  EXPECT_THAT(Use(typing, "نوروز1405 ").Data(), testing::HasSubstr("7"));
  Player again(*services, "one");
  EXPECT_EQ(Use(again, "نوروز1405").Data(), "already owned");
  offer(R"({"codes": []})");
  // Player two has never used this code. The answer is "expired" and not 404, so a code that has
  // left the file is still known.
  EXPECT_EQ(use("two"), "expired");
  offer(R"({"codes": [{"code": "SPRING", "reward": {"coin": 5}}]})");
  EXPECT_EQ(use("one"), "already owned") << "the player had it before";
  // The refusal as "expired" hasn't counted as a use, so player two gets the coins once the code
  // is back.
  EXPECT_THAT(use("two"), testing::HasSubstr("5"));
}

TEST_F(GiftTest, ThePrizeForARightGuessLiesInTheInboxAlsoAfterTheDiskWasFull) {
  Player shirin(*services, "one");
  const RoomServices forRooms = MakeRoomServices(services->Shared(), {});
  // The last number is what the guess has cost. With 0 there is nothing to give back, so any
  // letter can only bring the prize.
  forRooms.noteGuess("room", shirin.id, 0);
  FillDisk();
  // The second time it is told by a game that has gone on after the services had died.
  for (int end = 0; end < 2; ++end) forRooms.settleGuesses("room", {{"somebody who has left", 50}, {shirin.id, 90}});
  EXPECT_EQ(shirin.Read("getMessages/").Size(), 0u);
  // Nothing is settled again after this. The letter can only come because the server itself tries
  // again.
  ClearDisk();
  while (shirin.Read("getMessages/").Size() == 0) std::this_thread::sleep_for(std::chrono::milliseconds(20));
  // The game was settled twice, but there must be one letter, and further below one right guess on
  // the leaderboard.
  ASSERT_EQ(shirin.Read("getMessages/").Size(), 1u);
  const Json letter = shirin.Read("getMessages/")[0];
  EXPECT_EQ(letter["type"], Json("gift"));
  EXPECT_EQ(Json::Parse(Use(shirin, letter["gift"].As<std::string>()).Data())["data"],
            Json(Json::Record{{"ticket", 90}}));
  EXPECT_EQ(shirin.Read("leaderboard/?type=prediction")["client"]["scores"][0]["prediction"], Json(1));
}

TEST_F(GiftTest, WhoHasGuessedWrongIsToldSo) {
  const std::string right = Player(*services, "one").id, wrong = Player(*services, "two").id;
  const RoomServices forRooms = MakeRoomServices(services->Shared(), {});
  for (const std::string& player : {right, wrong}) forRooms.noteGuess("room", player, 4);
  // The list names only the winner. Who has guessed wrong follows from the guesses noted before.
  forRooms.settleGuesses("room", {{right, 7}});
  // The test reads the database directly, so the message must have been written by now.
  AwaitRooms();
  const auto told = [&](const std::string& player) {
    return services->Shared()
        .database
        .First("SELECT count(*) AS told FROM notifications WHERE player = ? AND title LIKE '%درست نبود%'",
               {player})["told"]
        .As<int>();
  };
  EXPECT_EQ(told(wrong), 1);
  EXPECT_EQ(told(right), 0);
}

TEST_F(GiftTest, WhatAGuessHasCostComesBackOnceWhenNobodyWinsOrTheServicesEndBeforeTheGame) {
  Player shirin(*services, "one");
  const RoomServices forRooms = MakeRoomServices(services->Shared(), {});
  // The three rooms end differently: the first is settled without a winner, the second gives the
  // guesses back, and the third is still open when the services end.
  for (const char* const room : {"over", "drawn", "cut"}) forRooms.noteGuess(room, shirin.id, 20);
  forRooms.settleGuesses("over", {});
  forRooms.returnGuesses("drawn");
  AwaitRooms();
  const Json drawn = shirin.Read("getMessages/");
  // Two rooms have ended but one letter has come: a settlement without winners returns nothing.
  ASSERT_EQ(drawn.Size(), 1u);
  EXPECT_EQ(Json::Parse(Use(shirin, drawn[0]["gift"].As<std::string>()).Data())["data"],
            Json(Json::Record{{"ticket", 20}}));
  // The first restart returns the 20 tickets of the room that was cut off, which makes two
  // letters. The second restart must not add a third.
  for (int starts = 0; starts < 2; ++starts) {
    Restart();
    Player back(*services, "one");
    const Json inbox = back.Read("getMessages/");
    ASSERT_EQ(inbox.Size(), 2u);
    EXPECT_EQ(inbox[0]["type"], Json("gift"));
  }
}

TEST_F(GiftTest, AnOfferedAvatarGoesToOneFriendWhoTakesItOnce) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  const std::string code = Create({.version = "avatar", .reward = Json::Record{{"avatar", 7}}, .receiver = shirin.id});
  Core& core = services->Shared();
  core.database.Transaction([&] {
    push::Deliver(
        core, shirin.id,
        {.type = "auction_gift", .title = Words::Same("a"), .text = Words::Same("b"), .link = "30", .gift = code});
    // An empty receiver addresses the message to all players. It is delivered last, so it comes
    // first in the inbox and the offer has index 1.
    push::Deliver(core, "", {.type = "normal", .title = Words::Same("news"), .text = Words::Same("b")});
  });
  const Json inbox = shirin.Read("getMessages/");
  ASSERT_EQ(inbox.Size(), 2u);
  EXPECT_EQ(inbox[0]["clients"], Json("All")) << "the newest first";
  const std::string offer = inbox[1]["id"].As<std::string>();
  const auto give = [&](Player& player, const std::string& receiver) {
    return player
        .Post("msg_action/",
              {{"msg_id", offer}, {"action", "add"}, {"title", "t"}, {"msg", "m"}, {"friend_id", receiver}})
        .status;
  };
  EXPECT_EQ(give(shirin, farhad.id), 403) << "no friend yet";
  shirin.Befriend(farhad);
  EXPECT_EQ(give(farhad, shirin.id), 404) << "somebody else's offer";
  shirin.repeatKey = "give";
  EXPECT_EQ(give(shirin, farhad.id), 200);
  // The key is the same as before, so the first answer is repeated and the avatar isn't given a
  // second time. Without the key, the next request counts as a new one.
  EXPECT_EQ(give(shirin, farhad.id), 200) << "the same answer again";
  shirin.repeatKey.clear();
  EXPECT_EQ(give(shirin, farhad.id), 404) << "spent";
  const Json received = farhad.Read("getMessages/");
  ASSERT_EQ(received.Size(), 2u);
  EXPECT_EQ(received[0]["type"], Json("gift"));
  EXPECT_EQ(received[0]["gift"], Json(code));
  EXPECT_THAT(received[0]["msg"].As<std::string>(), testing::HasSubstr("این آواتار")) << "the giver adds no words";
  EXPECT_EQ(received[0]["seen"], Json(false));
  farhad.Post("msg_action/", {{"msg_id", received[0]["id"].As<std::string>()}, {"action", "seen"}});
  EXPECT_EQ(farhad.Read("getMessages/")[0]["seen"], Json(true));
  // The gift has changed its receiver, so the code is now unknown to the player who had it first.
  EXPECT_EQ(Use(shirin, code).status, 404) << "given away";
  EXPECT_EQ(Json::Parse(Use(farhad, code).Data())["data"]["avatar"], Json(7));
  EXPECT_EQ(Use(farhad, code).Data(), "already owned");
}

TEST_F(GiftTest, ADonationArrivesInTheInbox) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  const auto donate = [&](const std::string& note, const std::string& amount) {
    return shirin.Post(
        "send_donate_gift/",
        {{"client_id", farhad.id}, {"message", note}, {"amount", amount}, {"donation_type", "1"}, {"type", "profile"}});
  };
  EXPECT_EQ(donate("you idiot", "1000").Data(), "is_profanity");
  EXPECT_EQ(donate("salam", "-1000").status, 400);
  EXPECT_EQ(donate("salam", "1000").status, 200);
  const Json inbox = farhad.Read("getMessages/");
  // Neither the rude message nor the negative amount has left a letter behind.
  ASSERT_EQ(inbox.Size(), 1u);
  EXPECT_EQ(inbox[0]["type"], Json("profile_gift"));
  EXPECT_EQ(inbox[0]["msg"], Json("salam"));
  EXPECT_EQ(inbox[0]["link"], Json(shirin.id));
  EXPECT_EQ(Json::Parse(Use(farhad, inbox[0]["gift"].As<std::string>()).Data())["data"]["ticket"], Json(1000));
  EXPECT_EQ(shirin.Read("leaderboard/?type=donate")["client"]["scores"][0]["donate"], Json(1000));
}

TEST_F(GiftTest, GiftsThatTheDiskHadNoPlaceForCountAsNone) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  const auto donate = [&] {
    return shirin
        .Post("send_donate_gift/",
              {{"client_id", farhad.id}, {"message", ""}, {"amount", "5"}, {"donation_type", "1"}, {"type", "profile"}})
        .status;
  };
  FillDisk();
  // One more failure than the limit allows: if failures counted, the last one would be answered
  // with 429 instead of 500.
  for (int i = 0; i < limits::letters.most + 1; ++i) ASSERT_EQ(donate(), 500);
  ClearDisk();
  for (int i = 0; i < limits::letters.most; ++i) ASSERT_EQ(donate(), 200);
  EXPECT_EQ(donate(), 429) << "which the game takes for: ask again later";
  // A day later the earlier gifts no longer count against the limit.
  SetClock(std::chrono::hours(24));
  EXPECT_EQ(donate(), 200);
}

TEST_F(GiftTest, ABoughtCardHoldsWhatWasPaidFor) {
  Player shirin(*services, "one");
  Player farhad(*services, "two");
  const auto buy = [&](const std::string& wanted) {
    return shirin.Post("giftCard/", {{"custom_gifts", wanted}, {"clan_id", ""}, {"is_clan_gift", "False"}});
  };
  EXPECT_EQ(buy(R"({"coin":-5,"ticket":1,"vip":0})").status, 400);
  EXPECT_EQ(buy(R"({"coin":0,"ticket":0,"vip":0})").status, 400) << "it would only fill an inbox";
  // The answer is the code itself. It isn't bound to the buyer, so another player can redeem it.
  const std::string code = buy(R"({"coin":100,"ticket":2,"vip":3})").Data();
  EXPECT_EQ(Json::Parse(Use(farhad, code).Data())["data"],
            Json(Json::Record{{"coin", 100}, {"ticket", 2}, {"vip", 3}}));

  const std::string invitation = shirin.Send("PUT", "login/", "{}").Data();
  const std::string inviteCode = Json::Parse(invitation)["invite_code"].As<std::string>();
  const auto accept = [&](Player& player) {
    // Invitations use the same request as gifts. The additional field tells the server to look for
    // a player's invite code.
    return player.Put("gift/", {{"gift_id", inviteCode}, {"invited", "true"}}).Data();
  };
  EXPECT_EQ(accept(shirin), "wrong code") << "nobody invites themselves";
  EXPECT_GT(Json::Parse(accept(farhad))["data"]["coin"].As<int>(), 0);
  EXPECT_EQ(accept(farhad), "already owned");
}

}  // namespace veloria::server
