/*
 * Asks the player to rate the game, and sends contented players to the store page and the others
 * to a message form. After a win, `AskAfterWin` checks whether the question is due, lets
 * `CheckRatingPanel` store a permission and the date, and lets `ShowRatingPanel` use that
 * permission up. The state between these steps lives in the preferences, so it outlasts the
 * window. In the window, the number of stars decides which of the two ways is offered.
 */
#include "social/rating/RateUsHelper.h"

#include "base/DateTime.h"
#include "base/Log.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "games/progression/GameRewards.h"
#include "games/progression/TutorialHint.h"
#include "services/analytics/AppMetricaManager.h"
#include "services/backend/Social.h"
#include "services/backend/VelorServices.h"
#include "services/plugins/AndroidServices.h"
#include "services/settings/GameSettings.h"
#include "social/profile/ProfileActions.h"
#include "ui/UIManager.h"
#include "ui/doors/RatingDoor.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(RateUsHelper)
VELORIA_COMPONENT(RatingButton)

namespace {

using Store = VelorServicesSetting::PurchaseType;

constexpr const char* ratedKey = "is_rate_before";
// Is 1 from the moment `CheckRatingPanel` finds the question due until `ShowRatingPanel` opens the
// window.
constexpr const char* mayAskKey = "can_show_rate_us";
constexpr const char* askedKey = "last_show_rate_us";

class RatingDoorKeeper final : public RatingDoor {
 public:
  // Constructing the static object below registers it, so callers that know only `RatingDoor`
  // reach `AskAfterWin`.
  RatingDoorKeeper() { instance = this; }
  bool Ask() override { return RateUsHelper::AskAfterWin(); }
} ratingDoor;

// Whether the main menu shows a hint for new players. The window that asks for a rating waits then, because it would
// cover the hint.
bool HasMenuHint() {
  return std::ranges::any_of(UIManager::instance->mainMenu->AllBelow<TutorialHint>(), [](const TutorialHint* one) {
    return one->hint && one->GetObject().IsActive() && one->IsDue();
  });
}

bool IsWanted() {
  // Without a value for the setting, the default 0 keeps the question switched off.
  return Preferences::GetInt(ratedKey) == 0 && GameSettings::Setting("rate_us_enabled", 0) == 1 &&
         RateUsHelper::CanShowRate();
}

// Whether five days have passed since the player was last asked for a rating.
bool IsTime() {
  constexpr double pause = 5 * 24 * 60 * 60;
  const auto last = DateTime::Parse(Preferences::GetString(askedKey), storedDatePattern);
  // If no readable date is stored, as before the first question, the pause counts as over. After a
  // question on Monday at noon, the next is due on Saturday at noon.
  return IsWanted() && (!last || DateTime::Now().SecondsSince(*last) >= pause);
}

}  // namespace

void RateUsHelper::Describe(Type& type) {
  VELORIA_FIELDS(RateUsHelper, stars, description, getHelp, confirmBtn);
  VELORIA_OPERATIONS(RateUsHelper, OnClickStar, OnClickSkip, OnClickConfirmBtn, OnClickGetHelpBtn);
}

void RatingButton::Describe(Type& type) { VELORIA_OPERATIONS(RatingButton, Press); }

void RatingButton::OnEnable() {
  if (!RateUsHelper::CanShowRate()) GetObject().SetActive(false);
}

// Starts with all stars filled, so the confirm button shows and the help form is hidden.
void RateUsHelper::Awake() { OnClickStar(static_cast<int>(stars.size())); }

// Whether the player can rate the game in the app store for which this version was built. Some stores need an app of
// their own for that, which this platform doesn't have, and the game may not have a page in the store yet.
bool RateUsHelper::CanShowRate() {
  const Store store = VelorServices::Setting().purchaseType;
  const bool needsNoApp = store == Store::appStore || store == Store::googlePlay || store == Store::velorPay;
  return needsNoApp && AndroidServices::HasVotePage();
}

bool RateUsHelper::CanShowRateUs() { return Preferences::GetInt(mayAskKey) == 1; }

void RateUsHelper::CheckRatingPanel() {
  if (!IsTime()) return;
  Preferences::SetInt(mayAskKey, 1);
  Preferences::SetString(askedKey, DateTime::Now().Format(storedDatePattern));
}

void RateUsHelper::ShowRatingPanel(bool alwaysShow) {
  // Forgets only an earlier rating. The setting, the store and the stored permission still decide
  // whether the window opens.
  if (alwaysShow) Preferences::SetInt(ratedKey, 0);
  if (!IsWanted() || !CanShowRateUs()) return;
  Preferences::SetInt(mayAskKey, 0);
  Show();
}

bool RateUsHelper::AskAfterWin() {
  // The second part is needed because storing a permission also renews the date: `IsTime` is then
  // false, although the window may not have been shown yet.
  const bool isDue = IsTime() || (CanShowRateUs() && IsWanted());
  // Returns before anything is stored, so a question held back by a hint is still due after the
  // next win.
  if (!isDue || HasMenuHint()) return false;
  // Must run before `ShowRatingPanel`, which opens nothing without the permission stored here. If
  // an earlier permission is still unused, this may do nothing.
  CheckRatingPanel();
  ShowRatingPanel(false);
  return true;
}

// Ignores the pause and any earlier rating, and leaves the stored permission and date alone.
void RateUsHelper::OpenRatingPanel() {
  if (CanShowRate()) Show();
}

void RateUsHelper::Show() {
  UIManager::instance->ShowOver(Panels::Page("main/rate-us"));
  AppMetricaManager::ReportEvent("RateUsShow");
}

void RateUsHelper::OnClickStar(int index) {
  static const Words words[] = {{.fa = "خیلی بد بود", .en = "It was bad"},
                                {.fa = "دوستش نداشتم", .en = "I didn't like it"},
                                {.fa = "بد نبود", .en = "It was all right"},
                                {.fa = "خوب بود", .en = "It was good"},
                                {.fa = "عالی بود!", .en = "I love it!"}};
  const int all = static_cast<int>(stars.size());
  // With five stars and index 3, pictures 0 to 2 are filled, the text is `words[2]`, "It was all
  // right", and the help form appears instead of the confirm button.
  for (int i = 0; i < all; ++i) {
    stars[static_cast<std::size_t>(i)]->picture = Picture::Named(i < index ? "icons/star" : "icons/star-empty");
  }
  // The clamp keeps the access inside the five texts, even for index 0 or a different number of
  // stars.
  description->Set(words[static_cast<std::size_t>(std::clamp(index, 1, 5) - 1)]);
  getHelp->SetActive(index < all);
  confirmBtn->SetActive(index >= all);
}

void RateUsHelper::Close() {
  // Resets stars and text before closing, so that nothing of this visit is left if the same panel
  // is shown again.
  OnClickStar(static_cast<int>(stars.size()));
  getHelp->Get<ProfileReportHelper>().Clear();
  UIManager::instance->ClosePanel(GetObject());
}

void RateUsHelper::OnClickSkip() {
  AppMetricaManager::ReportEvent("RateUsSkip");
  Close();
}

void RateUsHelper::OnClickConfirmBtn() {
  AndroidServices::OpenVotePage();
  // Opening the store page already counts as having rated, and `IsWanted` stays false from then on
  // unless `ShowRatingPanel(true)` resets it.
  Preferences::SetInt(ratedKey, 1);
  AppMetricaManager::ReportEvent("RateUsDone");
  Close();
}

void RateUsHelper::OnClickGetHelpBtn() {
  constexpr http::Duration timeout{60000};
  const ProfileReportHelper& word = getHelp->Get<ProfileReportHelper>();
  // A text that fails the length check isn't sent, and the window stays open.
  if (!word.CheckLength()) return;
  const Ref<RateUsHelper> self = this;
  const auto thank = [self](const Post::Respond&) {
    Tell({.fa = "پیام ارسال شد", .en = "Message sent successfully"});
    // The panel may be gone by the time the answer comes; the thanks appear even then.
    if (self) self->Close();
  };
  // Leaves the window and the text as they are, so the player can try again.
  const auto fail = [](const Post::Respond& error) {
    log::Warning("RateUs: " + error.data);
    Tell({.fa = "ارتباط با سرور انجام نشد", .en = "Something went wrong"});
  };
  Social::ReportClient("rate", "ADMIN", "RateUs Message", word.messageInputField->Text(), WhileLoading(thank),
                       WhileLoading(fail), timeout);
  // Reported once the message is on its way, whether or not it arrives.
  AppMetricaManager::ReportEvent("RateUsNeedHelp");
}

}  // namespace veloria
