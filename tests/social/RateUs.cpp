/*
 * Checks when players are asked to rate the game, where their rating leads and how the form for
 * complaints behaves. Every test starts as a build for one store with a page there, and PublishIn
 * can change both. Whether to ask depends on the configuration, on stored preferences and on the
 * page's address, so a test sets these before it calls RateUsHelper. The panel is reached through
 * RateUsHelper::instance, which may be null until it has been opened.
 */
#include "base/DateTime.h"
#include "base/Json.h"
#include "engine/ui/InputField.h"
#include "games/progression/TutorialHint.h"
#include "server/configuration/Records.h"
#include "services/settings/Configuration.h"
#include "social/profile/ProfileActions.h"
#include "social/rating/RateUsHelper.h"
#include "tests/social/Backend.h"

namespace veloria {
namespace {

using Store = VelorServicesSetting::PurchaseType;

class RateUsTest : public WithBackend {
 protected:
  RateUsTest() { PublishIn(Store::velorPay, "https://store.example/"); }

  // Makes this a build for a store, with the address of the game's page there.
  void PublishIn(Store store, const std::string& page) {
    Json settings = configuration::ReadFile(Application::AssetsFolder() + "/settings/VelorServicesSetting.json");
    // The App Store has a key of its own; any other store gets its page from the second key.
    settings.Set(store == Store::appStore ? "AppStoreVotePageUri" : "googleVotePageUri", page);
    VelorServices::Setting() = VelorServicesSetting(settings, "product");
    VelorServices::Setting().purchaseType = store;
    // Has to follow the new settings, which would otherwise replace the address of the test's
    // server.
    VelorServices::Setting().onlineUrl = server.Url("/");
  }
};

TEST_F(RateUsTest, PlayersAreAskedEveryFiveDaysUntilTheyHaveRated) {
  // "data" is itself a text with JSON in it, as Configuration::Read expects it.
  Preferences::SetString("appConfig", Json(Json::Record{{"data", R"({"rate_us_enabled":1})"}}).Write());
  Configuration::Read();
  RateUsHelper::CheckRatingPanel();
  RateUsHelper::ShowRatingPanel(false);
  EXPECT_TRUE(RateUsHelper::instance->IsShown());
  // Moves the last time the player was asked back by so many days, then checks again as the game
  // would.
  const auto maybeAsk = [](double days) {
    const DateTime last = DateTime::Now().Plus(-days * 24 * 60 * 60);
    Preferences::SetString("last_show_rate_us", last.Format(storedDatePattern));
    RateUsHelper::CheckRatingPanel();
    return RateUsHelper::CanShowRateUs();
  };
  EXPECT_FALSE(maybeAsk(4.9));
  EXPECT_TRUE(maybeAsk(5.1));
  RateUsHelper::ShowRatingPanel(false);
  RateUsHelper::instance->OnClickConfirmBtn();
  // Six days are more than five, so only the rating just given can be the reason not to ask.
  EXPECT_FALSE(maybeAsk(6));
}

TEST_F(RateUsTest, OnlyAGameWithAPageInItsStoreCanBeRated) {
  std::string opened;
  Application::addressOpener = [&](const std::string& address) { opened = address; };
  for (const Store store : {Store::velorPay, Store::appStore}) {
    for (const std::string page : {"", "https://store.example/id7?action=write-review"}) {
      PublishIn(store, page);
      RateUsHelper::OpenRatingPanel();
      ASSERT_EQ(RateUsHelper::instance && RateUsHelper::instance->IsShown(), !page.empty());
      if (!page.empty()) RateUsHelper::instance->OnClickConfirmBtn();
      // An empty page passes this check whatever was opened; the next line makes sure that nothing
      // was, and empties the text for the next round.
      EXPECT_TRUE(opened.starts_with(page)) << opened;
      EXPECT_EQ(std::exchange(opened, "").empty(), page.empty());
    }
  }
  // The opener refers to the local text `opened` and must not outlive it.
  Application::addressOpener = {};
}

TEST_F(RateUsTest, WhoHasWonIsAskedOnceAndNotOverAHint) {
  Preferences::SetString("appConfig", Json(Json::Record{{"data", R"({"rate_us_enabled":1})"}}).Write());
  Configuration::Read();
  EXPECT_FALSE(RateUsHelper::AskAfterWin()) << "a hint is seen";
  for (const char* key : {"Tutorial_Step_1", "first_game"}) TutorialHint::MarkDone(key);
  EXPECT_TRUE(RateUsHelper::AskAfterWin());
  RateUsHelper::instance->OnClickSkip();
  // Skipping counts as an answer here: the player isn't asked a second time.
  EXPECT_FALSE(RateUsHelper::AskAfterWin());
}

TEST_F(RateUsTest, AWordThatWasSentIsGone) {
  RateUsHelper::OpenRatingPanel();
  RateUsHelper& page = *RateUsHelper::instance;
  // Three stars lead to the form for a message.
  page.OnClickStar(3);
  const Ref<InputField> word = page.getHelp->Get<ProfileReportHelper>().messageInputField;
  word->SetText("The music is too loud");
  page.OnClickGetHelpBtn();
  ASSERT_TRUE(StepUntil([&] { return !page.IsShown(); }));
  RateUsHelper::OpenRatingPanel();
  EXPECT_TRUE(page.confirmBtn->IsShown());
  EXPECT_EQ(word->Text(), "");
}

// In a text field with Persian text, the cursor must begin at the right edge. While the player types a long text, the
// last word must stay visible.
TEST_F(RateUsTest, TheCaretBeginsAtTheHintAndStaysInSightWhereWordsWrap) {
  RateUsHelper::OpenRatingPanel();
  RateUsHelper& page = *RateUsHelper::instance;
  page.OnClickStar(3);
  InputField& word = *page.getHelp->Get<ProfileReportHelper>().messageInputField;
  word.Focus();
  Run(0.1f);
  const Object& caret = word.GetObject().Get("caret");
  // The caret's origin, brought from the world into the field's own coordinates, so that it can be
  // compared with LocalRect.
  const auto place = [&] { return (word.GetObject().WorldMatrix().Inverse() * (caret.WorldMatrix() * Vec3())).Xy(); };
  const Rect field = word.GetObject().LocalRect();
  EXPECT_GT(place().x, field.x + field.width * 0.9f);
  word.SetText(
      "این بازی را با دوستانم هر شب می‌کنم و خیلی خوب است، فقط موسیقی آن کمی بلند است و دیر تمام می‌شود و باز از نو شروع می‌شود");
  Run(0.1f);
  // Makes sure the text is higher than the field; otherwise the caret would be in sight without
  // any scrolling.
  EXPECT_GT(word.label->PreferredHeight(), field.height);
  EXPECT_GT(place().y, field.y);
}

}  // namespace
}  // namespace veloria
