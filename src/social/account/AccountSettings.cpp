/*
 * Runs the account section of the settings page. Each time the page is enabled, it sets its
 * buttons from the preferences and the configuration, and asks the server whether this device has
 * left another account. Most taps are passed on to the classes that do the work. Deletion is
 * handled here, through two questions, a request and a restart of the game.
 */
#include "social/account/AccountSettings.h"

#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "services/backend/AccountEnd.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/account/AccountLink.h"
#include "social/account/AccountServices.h"
#include "social/account/SmsManager.h"
#include "social/account/SocialLinks.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(AccountSettings)

namespace {

// Expects children named "gift" and "gift/number" in the button's object. A gift of 0 hides the
// label, though its number is still written.
void ShowGift(Object& way, int gift) {
  way.Get("gift").SetActive(gift > 0);
  way.Get("gift/number").Get<Text>().text = UIManager::SetNut(gift);
}

}  // namespace

void AccountSettings::Describe(Type& type) {
  VELORIA_FIELDS(AccountSettings, smsVerificationBtn, deleteAccountBtn, pageButton, channelButton, contactButton,
                 moveButton, backButton);
  VELORIA_OPERATIONS(AccountSettings, OpenPage, OpenChannel, OpenContactUs, OpenPhone, OnClickDeleteAccount, CopyID,
                     ShareAccount, TakeBack);
}

// Off unless the setting is exactly 1.
bool AccountSettings::IsDeleteAccountEnabled() { return GameSettings::Setting("delete_account_enabled", 0) == 1; }

void AccountSettings::OpenPhone() { SmsManager::OpenSmsVerificationPanel(); }

void AccountSettings::CopyID() { AccountServices::CopyID(); }

void AccountSettings::OpenPage() {
  SocialLinks::SetStringFlag("Insta");
  SocialLinks::OpenInstagramUrl();
  // Sets the buttons again, so that the gift amounts are read anew after the visit was noted.
  CheckSmsVerification();
}

void AccountSettings::OpenChannel() {
  SocialLinks::SetStringFlag("Telegram");
  SocialLinks::OpenUrl(GameSettings::GetTelegramLink());
  CheckSmsVerification();
}

void AccountSettings::OpenContactUs() { SocialLinks::OpenContactUs(); }

void AccountSettings::ShareAccount() { AccountLink::Share(); }

// The card in left_ is filled in just before the button for this is shown, so a tap finds it
// ready.
void AccountSettings::TakeBack() { AccountLink::TakeBack(left_); }

void AccountSettings::FindLeftAccount() {
  // Hidden until an answer arrives, since the page may have been shown before with the button
  // visible.
  backButton->SetActive(false);
  const auto show = [self = Ref(this)](const Post::Respond& reply) {
    // The page may be gone when the answer comes.
    if (!self) return;
    self->left_ = AccountCard::Read(reply.data);
    self->backButton->SetActive(true);
  };
  // An error needs no message here: the button simply stays hidden.
  Social::DescribeLeftAccount(show, [](const Post::Respond&) {});
}

void AccountSettings::CheckSmsVerification() {
  // A missing value counts as 0, so the button for the number shows until something sets
  // "sms_verified".
  smsVerificationBtn->SetActive(Preferences::GetInt("sms_verified") == 0);
  deleteAccountBtn->SetActive(IsDeleteAccountEnabled());
  pageButton->SetActive(!GameSettings::GetInstagramLink().empty());
  ShowGift(*pageButton, SocialLinks::InstagramGift());
  channelButton->SetActive(!GameSettings::GetTelegramLink().empty());
  ShowGift(*channelButton, SocialLinks::TelegramGift());
  contactButton->SetActive(!GameSettings::AdminTelegramUrl().empty());
  moveButton->SetActive(AccountLink::IsPossible());
}

void AccountSettings::OnClickDeleteAccount() {
  // Agreeing leads to AskIfSure, and only agreeing there leads to DeleteAccount.
  PopupManager::Ask(
      {.fa =
           "می‌خواهید حساب کاربری خود را پاک کنید؟\nهر چه دارید برای همیشه از دست می‌رود.\n"
           "شمارهٔ موبایل هم آن را برنمی‌گرداند.",
       .en = "Do you want to delete your account? All you have will be gone for good. "
             "Your number won't bring it back."},
      AskIfSure, PopupManager::type::Danger);
}

void AccountSettings::AskIfSure() { PopupManager::Ask(areYouSure, DeleteAccount, PopupManager::type::Danger); }

void AccountSettings::DeleteAccount() {
  const auto leave = [](const Post::Respond&) {
    // Forgets the deleted account at once, so that the game can't sign in to it again.
    ForgetPlayer();
    Tell({.fa = "حساب کاربری با موفقیت پاک شد", .en = "Account deleted successfully"});
    // The UI manager runs the routine that restarts the game, because a routine of the settings page would stop if the
    // player left that page.
    UIManager::instance->StartRoutine([]() -> Routine {
      co_await Seconds(1);
      StartAnew();
    });
  };
  const auto fail = [](const Post::Respond& error) {
    log::Warning("DeleteAccount Err: " + error.data);
    // Puts the second question up again, so that the player can retry without going through the
    // first.
    AskIfSure();
    TellOfBadLink();
  };
  // Both handlers are static in effect: they use nothing of the page, so the deletion finishes
  // properly even if the player has left it.
  Social::DeleteAccount(WhileLoading(leave), WhileLoading(fail));
}

}  // namespace veloria
