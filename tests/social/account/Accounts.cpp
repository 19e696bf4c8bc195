/*
 * Plays the registration of a phone number against a scripted server, and checks the gifts, links
 * and store addresses around an account. A test sets the reply with Answer, presses a button
 * through Submit, and reads the resulting text or page. The reply stays the same for later
 * requests until Answer is called again, so a test with several steps has to change it before the
 * step that needs another one.
 */
#include "base/DateTime.h"
#include "base/Json.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "player/PlayerData.h"
#include "player/RegisteredNumber.h"
#include "player/economy/Economy.h"
#include "rewards/GiftPanelUIHelper.h"
#include "services/backend/VelorServices.h"
#include "services/settings/Configuration.h"
#include "social/account/AccountServices.h"
#include "social/account/SmsManager.h"
#include "social/account/SocialLinks.h"
#include "tests/MainScene.h"
#include "tests/net/http/ScriptedServer.h"

namespace veloria {
namespace {

// Tests of the panel in which players register their phone number. Each test decides what the server answers.
class AccountTest : public MainScene {
 protected:
  // Members are constructed before this body runs, so the server already has an address to put
  // into the settings. The settings are loaded first, because loading them later would replace
  // that address.
  AccountTest() {
    Application::SetReachable(true);
    VelorServices::Setting() = VelorServicesSetting::Load();
    VelorServices::Setting().onlineUrl = server.Url("/");
    RegisteredNumber::SetRegisterNumber("");
    SmsManager::OpenSmsVerificationPanel();
  }

  // The data goes into the reply as a string. Data that is itself JSON therefore arrives as JSON
  // text inside JSON.
  void Answer(int newStatus, const std::string& data) {
    status = newStatus;
    body = Json(Json::Record{{"data", data}}).Write();
  }
  // Presses a button of the phone panel and waits for the server's answer. Returns the message that the player sees
  // then.
  std::string Submit(void (SmsManager::*submit)()) {
    (*SmsManager::instance.*submit)();
    EXPECT_TRUE(DrainUntil(world.queue, [] { return !Ui().loadingPanel->IsActive(); }));
    return Ui().errorText->en;
  }
  std::string SubmitNumber(const std::string& number = "09121234567") {
    SmsManager::instance->phoneNumberInput->SetText(number);
    return Submit(&SmsManager::SubmitPhoneNumber);
  }
  std::string SubmitCode(const std::string& code = "123456") {
    SmsManager::instance->codeNumberInput->SetText(code);
    return Submit(&SmsManager::SubmitCode);
  }
  // The end is a Unix time in whole seconds, rounded down, so a code may live up to one second
  // less than asked: with 3 it lasts between 2 and 3 seconds.
  static std::string Sent(const std::string& word, double seconds = 120) {
    return Json(Json::Record{{"status", word}, {"expire_time", std::floor(DateTime::Now().UnixSeconds() + seconds)}})
        .Write();
  }
  // The order decides: a panel that isn't shown counts as closed whichever page is active in it,
  // and "number" is what remains when neither the code page nor the recovery panel is active.
  static std::string Page() {
    const SmsManager& panel = *SmsManager::instance;
    if (!panel.IsShown()) return "closed";
    return panel.codePage->IsActive() ? "code" : panel.recoveryPanel->IsActive() ? "recovery" : "number";
  }

  std::atomic<int> status = 200;
  std::string body;
  // Declared after status and body, which its handler reads. Members are destroyed in reverse
  // order, so the server goes before them.
  ScriptedServer server{[this](const auto&, auto& line) { line.Answer(status, body); }};
};

TEST_F(AccountTest, EveryAnswerToANumberLeavesAUsablePanel) {
  const struct {
    int status;
    std::string data;
    const char* page;
    const char* told;
  } cases[] = {{200, Sent("code sent"), "code", "Verification code sent"},
               {200, R"({"status":"Other Device"})", "recovery", "This phone number has already been registered"},
               {200, R"({"status":"not found"})", "closed", "Something went wrong"},
               {200, "no record", "closed", "Something went wrong"},
               {400, "invalid", "closed", "Something went wrong"}};
  for (const auto& [code, data, page, told] : cases) {
    Answer(code, data);
    EXPECT_EQ(SubmitNumber(), told) << data;
    Run(0.5);
    EXPECT_EQ(Page(), page) << data;
    // Each case has to start on the number page, whatever the one before it left open. Closing
    // gets half a second before the panel is opened again.
    SmsManager::instance->ResetAndCloseSmsVerificationPanel();
    Run(0.5);
    SmsManager::OpenSmsVerificationPanel();
    EXPECT_EQ(Page(), "number");
  }
  // The server's reply is still the 400 of the last case, which led to "Something went wrong". The
  // different text shows that the number itself was refused.
  EXPECT_EQ(SubmitNumber("0912"), "Invalid phone number");
}

TEST_F(AccountTest, ACodeMayBeTriedAgainUntilItExpires) {
  Answer(200, Sent("code sent", 3));
  // Persian digits, spaces and the country code have to come down to the local form: +98 912 123
  // 4567 is sent as 09121234567.
  SubmitNumber("+۹۸ ۹۱۲ ۱۲۳ ۴۵۶۷");
  EXPECT_THAT(server.Requests().back().body, testing::HasSubstr("09121234567"));
  EXPECT_EQ(SubmitCode(""), "Invalid code");
  Answer(200, "wrong code");
  EXPECT_EQ(SubmitCode(), "Entered code is wrong");
  EXPECT_EQ(Page(), "code");
  // The code had 3 seconds at most, so four seconds lead past its end. No button is pressed: the
  // expiry itself tells the player and closes the panel.
  Run(4);
  EXPECT_EQ(Ui().errorText->en, "Entered code is expired");
  EXPECT_EQ(Page(), "closed");
  EXPECT_EQ(Preferences::GetInt("sms_verified"), 0);
}

TEST_F(AccountTest, TheAccountThatGetsTheNumberIsNamedUntilItHasIt) {
  const SmsManager& panel = *SmsManager::instance;
  Preferences::SetInt("level", 11);
  // The player's name may change while the panel is open, for example when they sign in to another account.
  for (const char* const name : {"Shirin", "Sara"}) {
    Preferences::SetString("name", name);
    Run(0.1);
    EXPECT_EQ(panel.receiver->en, "Account of " + std::string(name) + ", level 11");
  }
  Answer(200, Sent("code sent"));
  SubmitNumber();
  EXPECT_TRUE(panel.receiver->IsShown());
  // The reference above is const. Getting the component from its object again gives one on which
  // the panel can be closed.
  panel.GetObject().Get<SmsManager>().ResetAndCloseSmsVerificationPanel();
  SmsManager::OpenSmsVerificationPanel();
  // The number now belongs to another account, which is to be recovered. The present account won't
  // receive it, so the line that names it has to go, and must stay away on the code page.
  Answer(200, R"({"status":"Other Device"})");
  SubmitNumber();
  EXPECT_FALSE(panel.receiver->IsShown());
  Answer(200, Sent("code sent"));
  Submit(&SmsManager::RecoverAccount);
  EXPECT_FALSE(panel.receiver->IsShown()) << "another account comes with the number";
}

TEST_F(AccountTest, TheOwnerOfABannedAccountReadsWhyItStays) {
  Answer(200, R"({"status":"Other Device"})");
  Preferences::SetString("name", "Sara");
  Preferences::SetInt("level", 30);
  Preferences::SetInt("coin", 90'000);
  SubmitNumber();
  EXPECT_EQ(SmsManager::instance->presentAccount->en, "Sara\nLevel 30, 90,000 coins") << "what the player gives up";
  Answer(200, Sent("code sent"));
  Submit(&SmsManager::RecoverAccount);
  // The ban comes up only at the last step. The number and the request for recovery were both
  // answered normally before.
  Answer(409, "account_banned");
  EXPECT_EQ(SubmitCode(), "This account is banned and can't be moved");
}

TEST_F(AccountTest, AnAccountKnownByEmailChangesItForTheNumber) {
  // The registered value may be an email address, so a value that isn't empty doesn't yet mean
  // that a phone number is registered.
  RegisteredNumber::SetRegisterNumber("sara@example.com");
  EXPECT_FALSE(RegisteredNumber::IsPhoneNumberRegistered());
  Answer(200, Sent("code_sent_before"));
  EXPECT_EQ(SubmitNumber(), "The verification code has already been sent");
  // An expiry told by the server leaves the code page open, so another code can be entered. When
  // the panel's own time runs out, as in ACodeMayBeTriedAgainUntilItExpires, it closes.
  Answer(400, "code_expired");
  EXPECT_EQ(SubmitCode(), "Entered code is expired");
  EXPECT_EQ(Page(), "code");
  Answer(200, R"({"status":"ok"})");
  EXPECT_EQ(SubmitCode(), "Your phone number is confirmed");
  EXPECT_TRUE(RegisteredNumber::IsPhoneNumberRegistered());
  EXPECT_EQ(Preferences::GetInt("sms_verified"), 1);
}

TEST_F(AccountTest, AnInvitationPaysOnce) {
  PlayerData::Save("referral_id", "friend");
  const int before = Economy::Coin();
  // The second call stands for another start of the game. It must add nothing to the 500 coins of
  // the first.
  for (int start = 0; start < 2; ++start) AccountServices::ShowReferralGiftPanel();
  EXPECT_EQ(Economy::Coin(), before + 500);
  Ui().GoToMainMenu();
  EXPECT_TRUE(StepUntil(GiftPanelUIHelper::IsOpen));
}

TEST_F(AccountTest, PagesPayTheirFirstVisitAndAMailboxIsCopied) {
  // The data member is a string that holds JSON, hence the escaped quotes. Configuration::Read has
  // to follow, or the links would not be taken from this text.
  Preferences::SetString(
      "appConfig",
      R"({"data": "{\"instagram_link\": \"https://example.org\", \"admin_telegram_url\": \"mailto:help@example.org\"}"})");
  Configuration::Read();
  std::vector<std::string> opened;
  Application::addressOpener = [&](const std::string& address) { opened.push_back(address); };
  const int before = Economy::Coin();
  for (int visit = 0; visit < 2; ++visit) {
    SocialLinks::SetStringFlag("Insta");
    SocialLinks::OpenInstagramUrl();
  }
  EXPECT_EQ(opened.size(), 2u);
  EXPECT_EQ(Economy::Coin(), before + SocialLinks::instagramGift);
  // The flag chooses the gift, not the address: a news page is opened next, and telegramGift is
  // paid for it.
  SocialLinks::SetStringFlag("Telegram");
  SocialLinks::OpenUrl("https://example.org/news");
  EXPECT_EQ(Economy::Coin(), before + SocialLinks::instagramGift + SocialLinks::telegramGift);
  SocialLinks::OpenContactUs();
  // The opener refers to the local list, so it has to be removed before the test returns.
  Application::addressOpener = nullptr;
  EXPECT_EQ(opened.back(), "mailto:help@example.org");
  // The opener got the whole address, while the clipboard holds the mailbox without "mailto:".
  EXPECT_EQ(Application::Clipboard(), "help@example.org");
}

TEST_F(AccountTest, AStoreWithoutThisGameLeadsToItsOwnAddress) {
  using enum VelorServicesSetting::PurchaseType;
  Preferences::SetString("appConfig", R"({"data": "{\"myket_link\": \"m\", \"direct_link\": \"d\"}"})");
  Configuration::Read();
  EXPECT_EQ(AccountServices::GetMarketLink(myket), "m");
  // This configuration has no link for cafebazaar, so direct_link takes its place.
  EXPECT_EQ(AccountServices::GetMarketLink(cafebazaar), "d");
}

TEST_F(AccountTest, ALinkRedeemsItsGiftCode) {
  const auto asked = [&] {
    // Searches path and body together, so it doesn't matter which of them carries the code.
    return std::ranges::any_of(server.Requests(), [](const auto& request) {
      return (request.path + request.body).find("nowruz") != std::string::npos;
    });
  };
  Answer(400, "expired");
  AccountServices::CheckGiftCodeIntent("veloria:gift_code=nowruz");
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Ui().errorText->en == "The gift has run out"; }));
  EXPECT_TRUE(asked());
}

}  // namespace
}  // namespace veloria
