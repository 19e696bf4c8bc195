/*
 * Runs the account's errands when the game starts and when a link arrives later. The start steps
 * lead from the referral gift to the offer to move an older account, and hand the launch link to
 * those who look for a gift code, an account or a friend in it. Links opened during play take a
 * similar path through one listener. Preferences remember what was already offered, so that it
 * isn't repeated.
 */
#include "social/account/AccountServices.h"

#include "base/AtStart.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/OpenedLinks.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/SecurePage.h"
#include "games/progression/ExpManager.h"
#include "player/OwnId.h"
#include "player/ReferralUtil.h"
#include "player/RegisteredNumber.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "rewards/GiftPanelUIHelper.h"
#include "services/analytics/AppMetricaManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/arrival/Arrival.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/account/AccountLink.h"
#include "social/account/SmsManager.h"
#include "social/friends/FriendsTable.h"
#include "social/gifts/GiftManager.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/popups/SecurePageOffer.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

constexpr const char* newPackage = "com.veloria.qvl";
constexpr const char* offeredKey = "is_transfer_account_showed";

bool IsNewPackage() { return std::string_view(Application::PackageId()) == newPackage; }

// Shows the gift for players who were invited by a friend. If the player must first accept the game's rules, the gift
// is shown at the next start instead.
void GoOnAfterRules() {
  // The default of -1 stands for rules that were never accepted on this device.
  const bool hasRules = Preferences::GetInt("rule_ver", -1) == GameSettings::RulesVersion();
  // Below level 2 the rules aren't checked. So a player at level 1 goes on at once, while one at
  // level 5 with an older "rule_ver" has to wait.
  if (Economy::Level() < 2 || hasRules) AccountServices::ShowReferralGiftPanel();
}

void HearLink(const std::string& link) {
  // Must be read before TakeInvitation, which may store a referral id. Only the change from no id
  // to some id leads on to the gift, so a further invitation link doesn't start it again.
  const bool wasInvited = !ReferralUtil::GetReferralId().empty();
  Arrival::TakeInvitation(link);
  if (!wasInvited && !ReferralUtil::GetReferralId().empty()) GoOnAfterRules();
  AccountServices::CheckGiftCodeIntent(link);
  AccountLink::Follow(link);
  FriendsTable::FollowLink(link);
}

VELORIA_AT_START {
  StartSteps::Register("ReferralGift", GoOnAfterRules);
  StartSteps::Register("CheckGiftCodeIntent", [] {
    AccountServices::CheckGiftCodeIntent(Application::LaunchLink());
    // The main scene starts anew when the player's account has changed.
    static bool isFollowed = false;
    // The exchange returns the old value: false in the first run, which follows the link, and true
    // in later ones. Without this, the same launch link would bring up its questions after each
    // restart of the scene.
    if (!std::exchange(isFollowed, true)) {
      AccountLink::Follow(Application::LaunchLink());
      FriendsTable::FollowLink(Application::LaunchLink());
    }
    OpenedLinks::hear = HearLink;
    // Players still at level 1 aren't asked here. For them the function registered for level 2 may
    // make the offer later.
    const bool hasPlayedBefore = Economy::Level() > 1;
    if (hasPlayedBefore) OfferToKeepSafe();
  });
  ExpManager::RegisterAtLevel(2, [] {
    if (SecurePage::IsSoonForgotten()) OfferToKeepSafe();
  });
}

const StartRequest ownNumber("CheckPhoneNumberRegistration", AccountServices::CheckPhoneNumberRegistration);

}  // namespace

void AccountServices::CheckPhoneNumberRegistration() {
  const auto take = [](const Post::Respond& reply) {
    log::Guard("Registered number",
               [&] { RegisteredNumber::SetRegisterNumber(Json::Parse(reply.data).GetChecked("client_number", "")); });
  };
  // Cleared before the question is sent, so that a number from an earlier account doesn't remain
  // while the answer is awaited.
  RegisteredNumber::SetRegisterNumber("");
  Social::GetProfile(OwnId(), take, [](const Post::Respond&) { ownNumber.GotNoAnswer(); });
}

// --- At the start ---

void AccountServices::ShowReferralGiftPanel() {
  // Without an unclaimed referral gift, the chain goes straight on to the transfer offer.
  if (ReferralUtil::GetReferralId().empty() || ReferralUtil::IsReferralGiftClaimed()) return ShowTransferAccountPanel();
  const int coins = GameSettings::ReferralCoinReward();
  Economy::IncreaseCoin(coins, "Referral");
  // The coins are added and the claim is saved before the panel opens. Closing the game while the
  // panel waits or shows thus neither loses the gift nor grants it twice.
  ReferralUtil::SaveReferralGiftClaimed();
  GameAnalyticsUtil::NewDesignEvent("Install_Referral");
  AppMetricaManager::ReportEvent("Install_Referral", Application::StoreChannel());
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Coin, static_cast<float>(coins),
                                      "Ingame", "Referral");
  ProfileUpload::SaveOnline();
  // The transfer offer is passed along as a function, so that it can follow the gift instead of
  // competing with it.
  GiftPanelUIHelper::InitInTurn({{GiftRewardType::coin, std::to_string(coins)}},
                                {.fa = "جایزهٔ دعوت", .en = "Referral reward"}, ShowTransferAccountPanel);
}

void AccountServices::ShowTransferAccountPanel() {
  // All four conditions must hold: this package, the setting, no earlier offer and no verified
  // number.
  const bool isDue = IsNewPackage() && GameSettings::IsShowTransferAccountBefore() &&
                     Preferences::GetInt(offeredKey) == 0 && Preferences::GetInt("sms_verified") != 1;
  if (!isDue) return;
  UIManager::instance->StartRoutine([]() -> Routine {
    const WindowTurn turn(WindowTurn::Rank::Offer);
    co_await turn.Comes();
    // Marked only once the turn has come. If the game ends during the wait, the offer is still due
    // at the next start.
    Preferences::SetInt(offeredKey, 1);
    SmsManager::OpenSmsVerificationPanel();
  });
}

void AccountServices::CheckGiftCodeIntent(const std::string& intentData) {
  IntentUtil::CheckGiftCode(intentData,
                            [](const std::string& code) { GiftManager::instance->GetGiftFromPush(code, ""); });
}

// --- Small services ---

void AccountServices::CopyID() {
  const std::string id = OwnId();
  // With no id there is nothing to copy, and the clipboard keeps what it had.
  if (id.empty()) return;
  Application::SetClipboard(id);
  Tell({.fa = "شناسهٔ شما کپی شد", .en = "ID copied"});
}

std::string AccountServices::GetMarketLink(VelorServicesSetting::PurchaseType purchaseType) {
  using enum VelorServicesSetting::PurchaseType;
  static constexpr const char* directKey = "direct_link";
  const std::map<VelorServicesSetting::PurchaseType, const char*> keys = {
      {googlePlay, "google_link"}, {appStore, "appleapps_link"}, {velorPay, IsNewPackage() ? "google_link" : directKey},
      {editor, directKey},         {cafebazaar, "bazaar_link"},  {myket, "myket_link"},
      {sibApp, "sibapp_link"}};
  // A purchase type that isn't in the table gives an empty address, not the direct link.
  const auto key = keys.find(purchaseType);
  if (key == keys.end()) return "";
  // The direct link is read first as the fallback. For myket the order is "myket_link", then
  // "direct_link", then an empty string.
  return Configuration::Setting(key->second, Configuration::Setting(directKey, std::string()));
}

}  // namespace veloria
