/*
 * Takes phone numbers, recovery codes and account links through the server's requests, up to the
 * point where a device holds another account. The fixture listens to the log and keeps the latest
 * code, which a test then sends back as a player would type it. After a move the tests sign the
 * device in again, because the id it gets shows whose account it holds now. They set the clock
 * forward to let codes, links and left accounts run out, and in one case back again. Bans, and the
 * deletion of one player, are written through the core instead of a request.
 */
#include <gmock/gmock.h>

#include "base/Log.h"
#include "tests/server/Fixture.h"
#include "tests/server/Peer.h"

namespace veloria::server {

// Tests of registering a phone number. The test server sends no text messages; it writes their codes into its log,
// where the tests read them.
class PhoneTest : public ServicesTest {
 protected:
  PhoneTest() {
    // In front of `::` a name is looked up among namespaces and types alone, so `log::` means the
    // namespace although the class has a member `log`. The listener writes to members of this
    // object, which is why the destructor has to remove it.
    log::SetListener([this](log::Level, std::string_view line) {
      log += line;
      // A line such as "The code ... is 123456" leaves 123456 in `code`. A later code replaces it,
      // whichever player it was meant for.
      if (const std::size_t at = line.find("is "); line.starts_with("The code")) code = line.substr(at + 3);
    });
  }
  ~PhoneTest() override { log::SetListener({}); }

  static std::string Fields(Json::Record fields) { return Json(std::move(fields)).Write(); }
  static std::string StatusOf(const Client::Answer& answer) {
    return Json::Parse(answer.Data()).GetChecked("status", "");
  }

  // Works for a number that has no owner and no code waiting, since the first answer must be "code
  // sent". That request also has to put the new code into `code` before the second one sends it.
  void RegisterNumber(Client& client, const std::string& number) {
    EXPECT_EQ(StatusOf(client.Send("POST", "sendSms/", Fields({{"phone_number", number}}))), "code sent");
    EXPECT_EQ(client.Send("PUT", "verifySmsCode/", Fields({{"code", code}})).Data(), "ok");
  }

  // Some tests empty this with std::exchange, so that a code found here later must be a new one.
  std::string code;
  // All lines heard so far, joined without breaks, so that one search covers the whole test.
  std::string log;
};

TEST_F(PhoneTest, ANumberIsRegisteredByItsCode) {
  Client client = Api();
  client.SignIn("device");
  const std::string number = Fields({{"phone_number", "09121234567"}});
  // The refused number leaves no code waiting, as the next request is still answered with "code
  // sent".
  EXPECT_EQ(client.Send("POST", "sendSms/", Fields({{"phone_number", "12"}})).status, 400);
  const Json sent = Json::Parse(client.Send("POST", "sendSms/", number).Data());
  EXPECT_EQ(sent["status"], Json("code sent"));
  EXPECT_GT(sent["expire_time"].As<std::int64_t>(), services->Shared().Now());
  // No second code is sent while the first one waits, so `code` still holds the one that counts.
  EXPECT_EQ(StatusOf(client.Send("POST", "sendSms/", number)), "code sent before");
  // One wrong guess doesn't spoil the code: the right one is accepted after it.
  EXPECT_NE(client.Send("PUT", "verifySmsCode/", Fields({{"code", "none"}})).Data(), "ok");
  EXPECT_EQ(client.Send("PUT", "verifySmsCode/", Fields({{"code", code}})).Data(), "ok");
  EXPECT_EQ(StatusOf(client.Send("POST", "sendSms/", number)), "registered before");
  EXPECT_EQ(Json::Parse(client.Send("PUT", "login/").Data())["phone_number"], Json("09121234567"));
  EXPECT_THAT(log, testing::Not(testing::HasSubstr("09121234567")));
}

TEST_F(PhoneTest, ACodeFromAClockThatWasAheadStandsInNobodysWay) {
  const std::string number = Fields({{"phone_number", "09121234567"}});
  // The first round leaves a code that was made a year in the future. If it still counted as
  // waiting in the second round, the answer there would be "code sent before".
  for (const std::chrono::years ahead : {std::chrono::years(1), std::chrono::years(0)}) {
    SetClock(ahead);
    Client client = Api();
    client.SignIn("device");
    EXPECT_EQ(StatusOf(client.Send("POST", "sendSms/", number)), "code sent");
  }
}

TEST_F(PhoneTest, GuessingACodeEndsIt) {
  Client client = Api();
  client.SignIn("device");
  client.Send("POST", "sendSms/", Fields({{"phone_number", "09121234567"}}));
  for (int i = 0; i < 5; ++i) client.Send("PUT", "verifySmsCode/", Fields({{"code", "none"}}));
  // Five wrong guesses have used up the code, so even the right one fails. It is emptied while
  // being sent, so the last line can succeed only with a code that was logged afterwards.
  EXPECT_NE(client.Send("PUT", "verifySmsCode/", Fields({{"code", std::exchange(code, "")}})).Data(), "ok");
  client.Send("POST", "sendSms/", Fields({{"phone_number", "09121234567"}}));
  EXPECT_EQ(client.Send("PUT", "verifySmsCode/", Fields({{"code", code}})).Data(), "ok") << "a new one makes up for it";
}

TEST_F(PhoneTest, NobodyGuessesAnAccountNorKeepsItsOwnerOut) {
  Client owner = Api();
  const std::string player = owner.SignIn("lost device");
  RegisterNumber(owner, "09121234567");
  const auto ask = [](Client& client) {
    return client.Send("POST", "create_recovery_code/", Fields({{"client_num", "09121234567"}}));
  };
  const auto answer = [](Client& client, const std::string& typed) {
    return client.Send("PUT", "check_recovery_code/", Fields({{"code", typed}, {"client_num", "09121234567"}})).Data();
  };
  Client client = Api();
  client.SignIn("new device");
  EXPECT_EQ(StatusOf(ask(client)), "code sent");
  // Keeps the first code aside and empties `code`, so that the check after the loop can tell
  // whether the other devices caused a new one.
  const std::string first = std::exchange(code, "");
  EXPECT_EQ(first.size(), 6u);
  // Five devices with five guesses each make 25 wrong guesses at one shared code. The fifth device
  // is still told "code sent before" although 20 guesses have been made by then.
  for (const char* const device : {"1", "2", "3", "4", "5"}) {
    Client thief = Api();
    thief.SignIn(device);
    EXPECT_EQ(StatusOf(ask(thief)), "code sent before") << "who else asks shares the code";
    for (int i = 0; i < 5; ++i) answer(thief, "none");
  }
  EXPECT_EQ(code, "");
  // This client hasn't guessed wrongly itself, so the guesses count against the code and not
  // against the device that made them.
  EXPECT_NE(answer(client, first), "ok") << "it has been guessed at often enough";
  EXPECT_EQ(StatusOf(ask(client)), "code sent");
  // The code that follows has 10 characters instead of 6.
  EXPECT_EQ(code.size(), 10u) << "nobody guesses this one";
  EXPECT_EQ(StatusOf(ask(owner)), "code sent before");
  EXPECT_EQ(answer(client, code), "ok");
  EXPECT_EQ(client.SignIn("new device"), player);
}

TEST_F(PhoneTest, ARecoveryCodeMovesTheDeviceToTheOtherPlayer) {
  Client old = Api();
  const std::string player = old.SignIn("old device");
  RegisterNumber(old, "09121234567");
  // Both links are opened with the old device's token before the account moves, so that the test
  // can check later that each one is told of it.
  Peer room(*services, "realtime", player, old.token), chat(*services, "chat", player, old.token);

  Client client = Api();
  const std::string former = client.SignIn("new device");
  EXPECT_EQ(StatusOf(client.Send("POST", "sendSms/", Fields({{"phone_number", "09121234567"}}))), "Other Device");
  const Json::Record number = {{"client_num", "09121234567"}};
  EXPECT_EQ(StatusOf(client.Send("POST", "create_recovery_code/", Fields(number))), "code sent");
  const auto check = [&](const std::string& typed) {
    return client.Send("PUT", "check_recovery_code/", Fields({{"code", typed}, {"client_num", "09121234567"}})).Data();
  };
  EXPECT_NE(check("none"), "ok");
  EXPECT_EQ(check(code), "ok");
  // The client still holds the token of its former account, which stops working when the device
  // changes accounts.
  EXPECT_EQ(client.Send("PUT", "login/").status, 401) << "a game that hasn't heard of it signs in anew";
  EXPECT_EQ(client.SignIn("new device"), player);
  const std::string record = Fields({{"client_id", former}, {"coin", "0"}});
  // A record that names the former account is refused, or a game with old data could overwrite the
  // account that the device has just received with 0 coins.
  EXPECT_EQ(client.Send("PUT", "profile/", Fields({{"data", record}, {"exposed_data", "{}"}})).status, 409);

  EXPECT_EQ(old.Send("PUT", "login/").status, 401) << "the old device is signed out";
  // Await throws after ten seconds, so a link that hears nothing fails the test instead of
  // blocking it.
  for (Peer* const link : {&room, &chat}) link->Await<net::ErrorPacket>(Peer::Action::ConnectWithRemoteConfigError);
  EXPECT_NE(old.SignIn("old device"), player);
  // The player's account was moved to another device. When the old device signs in, the server tells it the id of that
  // account, so that the game can delete the data it still has.
  const auto lost = [](Client& device) {
    return Json::Parse(device.Send("PUT", "login/").Data()).GetChecked("lost_client_id", "");
  };
  EXPECT_EQ(lost(old), player);
  // The device that took the account has left one behind as well, and is told of that one in the
  // same way.
  EXPECT_EQ(lost(client), former);

  // If a device changes to another account, its old account is deleted after a week when it has no phone number. An
  // account with a number is kept, because its owner can sign in with that number.
  Core& core = services->Shared();
  // The old device has an account of its own by now. It gets a number and then takes the first
  // account back, which leaves two abandoned accounts: `former` without a number and `other` with
  // one.
  const std::string other = old.SignIn("old device");
  RegisterNumber(old, "09351234567");
  old.Send("POST", "create_recovery_code/", Fields(number));
  const std::string typed = Fields({{"code", code}, {"client_num", "09121234567"}});
  EXPECT_EQ(old.Send("PUT", "check_recovery_code/", typed).Data(), "ok");
  // Day 6 lies within the week and day 8 after it: `former` exists on the first and is gone on the
  // second, while `other` is there on both.
  for (const int days : {6, 8}) {
    SetClock(std::chrono::days(days));
    client.SignIn("new device");
    EXPECT_EQ(players::Exists(core, former), days < 7);
    EXPECT_TRUE(players::Exists(core, other));
  }
}

TEST_F(PhoneTest, WhoIsBannedTakesNobodysDevice) {
  Client owner = Api(), lender = Api();
  const std::string player = owner.SignIn("device");
  RegisterNumber(owner, "09121234567");
  const std::string former = lender.SignIn("lent device");
  Core& core = services->Shared();
  const auto ban = [&](const char* type, int seconds) {
    // The ban ends `seconds` after the server's present time. With 0 it ends right away, which is
    // how the test lifts the earlier one.
    core.database.Transaction([&] { players::SetBan(core, player, {.type = type, .until = core.Now() + seconds}); });
  };
  const auto move = [&](const std::string& typed) {
    return lender.Send("PUT", "check_recovery_code/", Fields({{"code", typed}, {"client_num", "09121234567"}}));
  };
  ban("ban", 60);
  const std::string number = Fields({{"client_num", "09121234567"}});
  EXPECT_EQ(StatusOf(lender.Send("POST", "create_recovery_code/", number)), "code sent");
  EXPECT_EQ(move("none").Data(), "wrong code") << "whoever isn't the owner hears nothing of it";
  // The refusal doesn't use up the code: the same one is accepted below when the ban is over. The
  // lender's own account has to survive it too.
  EXPECT_EQ(move(code).status, 409);
  EXPECT_TRUE(players::Exists(core, former));
  // A player can't move their account to another device while they are banned from the game. Being muted in the chat
  // doesn't prevent it.
  ban("ban", 0);
  ban("mute_chat", 60);
  EXPECT_EQ(move(code).Data(), "ok");
  EXPECT_EQ(lender.SignIn("lent device"), player);
}

TEST_F(PhoneTest, ADeletedAccountIsGone) {
  Client client = Api();
  const std::string player = client.SignIn("device");
  RegisterNumber(client, "09121234567");
  EXPECT_EQ(client.Send("DELETE", "delete_account/").status, 200);
  EXPECT_EQ(client.Send("PUT", "login/").status, 401);
  EXPECT_NE(client.SignIn("device"), player);
  EXPECT_EQ(Json::Parse(client.Send("PUT", "login/").Data())["lost_client_id"], Json(player))
      << "a game that was ended at that moment still holds it";
  // This expects "code sent" for the same number, so it also shows that the deletion has set the
  // number free.
  RegisterNumber(client, "09121234567");

  // Connects Shirin to the chat server; this test player was created without a device.
  Peer chat(*services, "chat", "Shirin");
  Core& core = services->Shared();
  // The player is deleted here without a request, and the open chat link must hear of it all the
  // same.
  core.database.Transaction([&] { players::Delete(core, "Shirin"); });
  chat.Await<net::ErrorPacket>(Peer::Action::ConnectWithRemoteConfigError);
}

TEST_F(PhoneTest, ALinkTakesAnAccountAlongOnceAndForTenMinutes) {
  Client old = Api(), next = Api(), other = Api();
  const std::string player = old.SignIn("old browser");
  next.SignIn("new browser");
  const auto makeLink = [&](Client& client) { return Fields({{"code", client.Send("POST", "account_link/").Data()}}); };
  const std::string link = makeLink(old), late = makeLink(old);
  std::string forged = link;
  // A digit in front of what follows the first hyphen makes the time in the link later. The server
  // has to notice that the link was changed.
  forged.insert(forged.find('-') + 1, "9");
  EXPECT_EQ(next.Send("PUT", "account_link/", forged).Data(), "wrong code") << "it would be valid for longer";
  EXPECT_EQ(next.Send("PUT", "account_link/", Fields({{"code", "x"}})).Data(), "wrong code");
  // The second link was never used, so its age alone makes it fail. Setting the clock back
  // afterwards makes the first link fresh again for the checks that follow.
  SetClock(std::chrono::minutes(11));
  EXPECT_EQ(next.Send("PUT", "account_link/", late).Data(), "wrong code");
  SetClock(std::chrono::minutes(0));
  const std::string code = Json::Parse(link)["code"].As<std::string>();
  // Asking for the owner's name doesn't use up the link, which is taken with success two requests
  // later.
  EXPECT_THAT(next.Send("POST", "account_link_owner/", link).Data(), testing::StartsWith("Guest_"));
  EXPECT_EQ(next.Send("POST", "account_link_owner/", Fields({{"code", code + "0"}})).status, 404);
  EXPECT_EQ(next.Send("PUT", "account_link/", link).Data(), "ok");
  EXPECT_EQ(next.SignIn("new browser"), player);
  EXPECT_NE(old.SignIn("old browser"), player);
  other.SignIn("other browser");
  EXPECT_EQ(other.Send("PUT", "account_link/", link).Data(), "wrong code");
}

TEST_F(PhoneTest, WhoeverHasTakenAStrangersAccountForTheirOwnGetsTheirsBack) {
  Client victim = Api(), stranger = Api();
  const std::string own = victim.SignIn("victim"), bait = stranger.SignIn("stranger");
  // Both players are called Ali, so a name can't tell their accounts apart; the level and the
  // coins can.
  const auto save = [](Client& client, const char* coins, const char* level) {
    const std::string shown = Fields({{"name", "Ali"}, {"boarder", level}});
    client.Send("PUT", "profile/", Fields({{"data", Fields({{"coin", coins}})}, {"exposed_data", shown}}));
  };
  save(victim, "50000", "31");
  save(stranger, "1", "2");
  const std::string code = stranger.Send("POST", "account_link/").Data();
  EXPECT_EQ(Json::Parse(victim.Send("POST", "account_link_owner/", Fields({{"code", code}, {"reads", "all"}})).Data()),
            Json(Json::Record{{"name", "Ali"}, {"level", 2}, {"coins", 1}}));
  // There is no account to go back to until the device has left one.
  EXPECT_EQ(victim.Send("GET", "account_link/").status, 404);
  EXPECT_EQ(victim.Send("PUT", "account_link/", Fields({{"code", code}})).Data(), "ok");
  EXPECT_EQ(victim.SignIn("victim"), bait);
  stranger.SignIn("stranger");
  EXPECT_EQ(stranger.Send("DELETE", "account_link/").status, 404) << "it was taken from this device";
  // Shows the account that the device left, with its 50000 coins, and not the one it holds now.
  EXPECT_EQ(Json::Parse(victim.Send("GET", "account_link/").Data())["coins"], Json(50000));
  EXPECT_EQ(victim.Send("DELETE", "account_link/").Data(), "ok");
  EXPECT_EQ(victim.SignIn("victim"), own);
}

TEST_F(PhoneTest, ALeftAccountThatCantBeDeletedKeepsNobodyOut) {
  Client old = Api(), next = Api(), other = Api();
  old.SignIn("old browser");
  next.SignIn("new browser");
  next.Send("PUT", "account_link/", Fields({{"code", old.Send("POST", "account_link/").Data()}}));
  // The trigger makes each deletion of a row in `players` fail, which stands for an account that
  // can't be removed.
  services->Shared().database.Query(
      "CREATE TRIGGER stuck BEFORE DELETE ON players BEGIN SELECT raise(ABORT, 'stuck'); END");
  // After 8 days the account that the second browser left is due to be deleted. A stranger's
  // sign-in at that time must still return an id.
  SetClock(std::chrono::hours(24 * 8));
  EXPECT_FALSE(other.SignIn("other browser").empty());
}

}  // namespace veloria::server
