/*
 * Guides the player through registering a phone number, or through recovering the account that
 * already has it. The number page sends the number, and the reply decides between the code page
 * and the recovery page, which itself leads to the code page. Accounts known by email use requests
 * of their own but share the same pages. The phone number, the recovery flag and the remaining
 * seconds are kept between these steps. Replies arrive late, so their handlers check that the
 * window still exists before they use it.
 */
#include "social/account/SmsManager.h"

#include "base/Folded.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "engine/text/RemainingTime.h"
#include "engine/text/StringExtensionsUtil.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "player/RegisteredNumber.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/Economy.h"
#include "player/economy/ServerClock.h"
#include "services/arrival/Arrival.h"
#include "services/backend/AccountEnd.h"
#include "services/backend/Social.h"
#include "social/account/AccountSettings.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(SmsManager)

namespace {

constexpr const char* timerName = "sms_verification";
const Words wrongNumber{.fa = "شمارهٔ موبایل معتبر نیست", .en = "Invalid phone number"};

void TellProblem() { Tell({.fa = "مشکلی در ارتباط به وجود آمد", .en = "Something went wrong"}); }
// Whether the code is shown on the computer that runs the services, in place of a text message.
bool IsAtHost(const Json& reply) { return reply.GetOr("is_at_host", false); }
// Says nothing if the code is at the host, because no text message was sent. ShowCodePage explains
// where to look instead.
void TellCodeIsSent(const Json& reply) {
  if (!IsAtHost(reply)) Tell({.fa = "کد تأیید ارسال شد", .en = "Verification code sent"});
}
void TellWrongCode() { Tell({.fa = "کد واردشده اشتباه است", .en = "Entered code is wrong"}); }
void TellNumberIsTaken() {
  Tell({.fa = "این شماره قبلاً ثبت شده است", .en = "This phone number has already been registered"});
}

void ShowLoading(bool isShown) { UIManager::instance->ShowLoading(isShown); }

// Reads the JSON object in a server's reply. If it can't be read, returns an empty object.
Json ReadRecord(const Post::Respond& reply) {
  // Valid JSON that isn't an object, such as a list, also leaves the empty record. Callers can
  // then use GetOr, whose defaults lead them to their failure paths.
  Json read = Json::Record();
  log::Guard("Phone reply", [&] {
    Json json = Json::Parse(reply.data);
    if (json.IsRecord()) read = std::move(json);
  });
  return read;
}

}  // namespace

void SmsManager::Describe(Type& type) {
  VELORIA_FIELDS(SmsManager, phonePage, codePage, recoveryPanel, sendTransferBtn, transferError, presentAccount,
                 receiver, phoneNumberInput, codeNumberInput, counterTxt, codeDisplayText);
  VELORIA_OPERATIONS(SmsManager, ResetAndCloseSmsVerificationPanel, SubmitPhoneNumber, RecoverAccount, SubmitCode);
}

void SmsManager::OpenSmsVerificationPanel() { UIManager::instance->ShowOver(Panels::Page("main/phone")); }

// The window begins anew when it opens, and not when it closes, since its parts are still seen while it fades out.
void SmsManager::OnEnable() {
  // When the player is on the way back, the page and the typed text stay as they are.
  if (UIManager::instance->IsGoingBack()) return;
  phoneNumberInput->SetText("");
  codeNumberInput->SetText("");
  isRecovery_ = false;
  ShowPage(phonePage);
}

// Keeps the player's name and level on this page up to date, since both can change while the player is typing.
void SmsManager::Update() {
  const std::pair now(Preferences::GetString("name"), Economy::Level());
  // The exchange stores the new pair and returns the old one, so the text is built again only
  // after a change and not in each frame.
  if (std::exchange(named_, now) == now) return;
  const auto& [name, level] = now;
  receiver->Set({.fa = "حساب " + name + "، سطح " + std::to_string(level),
                 .en = "Account of " + name + ", level " + std::to_string(level)});
}

void SmsManager::OnBack() {
  UIManager::instance->TakeBack(wrongNumber);
  ResetAndCloseSmsVerificationPanel();
}

void SmsManager::ResetAndCloseSmsVerificationPanel() {
  // The countdown has to end with the window. Otherwise it would later tell of an expired code
  // that nobody is waiting for.
  TimeManager::instance->RemoveTimer(timerName);
  UIManager::instance->ClosePanel(GetObject());
  // The settings page may not exist. If it does, its buttons are set from the preferences, so a
  // caller that verifies a number must store "sms_verified" before it comes here.
  if (AccountSettings::instance) AccountSettings::instance->CheckSmsVerification();
}

void SmsManager::ShowPage(const Ref<Object>& page) {
  // ignores taps that the player made while waiting for the server, since they weren't meant for this page
  Input::Get().ExpectNewTap();
  // Just the given page is active afterwards.
  for (const Ref<Object>& other : {phonePage, codePage, recoveryPanel}) other->SetActive(other == page);
  // The line about the receiving account makes no sense when an account is being recovered. It
  // depends on isRecovery_, which must therefore be set before the page is shown.
  receiver->GetObject().SetActive(page != recoveryPanel && !isRecovery_);
}

// Ends the whole attempt: the player has to open the window again to retry.
void SmsManager::Fail() {
  ShowLoading(false);
  TellProblem();
  ResetAndCloseSmsVerificationPanel();
}

// --- The number ---

void SmsManager::SubmitPhoneNumber() {
  // The number is kept in its national form, and the later requests use this copy. So a code is
  // checked against the number it was sent to, whatever the input field says by then.
  phoneNumber_ = StringExtensionsUtil::NationalPhoneNumber(phoneNumberInput->Text());
  if (!StringExtensionsUtil::IsValidPhoneNumber(phoneNumber_)) return Tell(wrongNumber);
  // SubmitCode makes the same choice, so that a code requested by this route is also checked by
  // it.
  if (RegisteredNumber::IsKnownByEmail()) return SubmitEmailToPhoneNumber();
  ShowLoading(true);
  const auto fail = [self = Ref(this)] {
    if (self) self->Fail();
  };
  // The sending waits as a function until Arrival has finished, and the window may have been
  // closed in the meantime.
  const auto send = [=, self = Ref(this)] {
    if (!self) return;
    Social::SendSms(
        self->phoneNumber_,
        [self](const Post::Respond& reply) {
          if (self) self->OnNumberAnswer(ReadRecord(reply));
        },
        [fail](const Post::Respond&) { fail(); });
  };
  // If the game had no connection at its start, there is no account yet to which a phone number could be added. So the
  // account is created now.
  Arrival::Complete(send, fail);
}

void SmsManager::OnNumberAnswer(const Json& reply) {
  // A reply that couldn't be read gives an empty status, which matches none of the cases and ends
  // in Fail.
  const std::string status = reply.GetOr("status", std::string());
  if (status == "code sent" || status == "code sent before") {
    // The server decides whether this code will add the number or recover an account. SubmitCode
    // later picks its request by this flag.
    isRecovery_ = reply.GetOr("recovery", false);
    TellCodeIsSent(reply);
    return ShowCodePage(reply);
  }
  if (status == "registered before") {
    // The number already belongs to this account, so there is no code to enter. The flag is stored
    // before closing, which refreshes the settings page.
    Preferences::SetInt("sms_verified", 1);
    ShowLoading(false);
    Tell({.fa = "شمارهٔ شما قبلاً ثبت شده است", .en = "Your phone number has already been verified"});
    return ResetAndCloseSmsVerificationPanel();
  }
  // Past this line the number belongs to another account, and the player may recover that one.
  if (status != "Other Device") return Fail();
  ShowLoading(false);
  TellNumberIsTaken();
  // Brings the button back in case an earlier failed request had replaced it with the error.
  TransferAccount(true);
  const std::string name = Preferences::GetString("name"), level = std::to_string(Economy::Level()),
                    coins = FormatInteger(Economy::Coin());
  // Shows the name, level and coins of the account now on this device, so that the player sees
  // what is at stake before recovering another.
  presentAccount->Set({.fa = name + "\nسطح " + level + "، " + coins + " سکه",
                       .en = name + "\nLevel " + level + ", " + coins + " coins"});
  ShowPage(recoveryPanel);
}

void SmsManager::RecoverAccount() {
  ShowLoading(true);
  Social::SendRecoveryRequest(
      phoneNumber_,
      [self = Ref(this)](const Post::Respond& reply) {
        if (!self) return;
        const Json sent = ReadRecord(reply);
        const std::string status = sent.GetOr("status", std::string());
        // A code that was sent earlier is as good as a new one: both lead to the code page.
        if (status != "code sent" && status != "code sent before") return self->Fail();
        // Set before ShowCodePage, which uses the flag for its wording and for hiding the
        // receiver.
        self->isRecovery_ = true;
        TellCodeIsSent(sent);
        self->ShowCodePage(sent);
      },
      [self = Ref(this)](const Post::Respond&) {
        // A failed request doesn't close the window. The recovery page stays, with the error in
        // place of the button.
        if (!self) return;
        ShowLoading(false);
        self->TransferAccount(false);
      });
}

// The button and the error are never visible together.
void SmsManager::TransferAccount(bool canTransfer) {
  sendTransferBtn->SetActive(canTransfer);
  transferError->SetActive(!canTransfer);
}

void SmsManager::SubmitEmailToPhoneNumber() {
  ShowLoading(true);
  Social::RequestChangeEmailToPhone(
      phoneNumber_,
      [self = Ref(this)](const Post::Respond& reply) {
        if (self) self->OnEmailNumberAnswer(ReadRecord(reply));
      },
      [self = Ref(this)](const Post::Respond& error) {
        if (!self) return;
        // Two errors have messages of their own, and others get the general one. In each case the
        // window closes afterwards.
        if (error.data == "phone_number_in_use") {
          TellNumberIsTaken();
        } else if (error.data == "invalid_phone_number") {
          Tell(wrongNumber);
        } else {
          TellProblem();
        }
        ShowLoading(false);
        self->ResetAndCloseSmsVerificationPanel();
      });
}

void SmsManager::OnEmailNumberAnswer(const Json& reply) {
  // Without both fields the reply can't be used. Here the window stays open, so the player can
  // submit the number again, while an unknown status below closes it.
  if (!reply.Has("status") || !reply.Has("expire_time")) {
    ShowLoading(false);
    return TellProblem();
  }
  const std::string status = reply.GetOr("status", std::string());
  if (status == "code_sent") {
    TellCodeIsSent(reply);
  } else if (status == "code_sent_before") {
    Tell({.fa = "کد تأیید قبلاً ارسال شد", .en = "The verification code has already been sent"});
  } else {
    return Fail();
  }
  ShowCodePage(reply);
}

// --- The code ---

void SmsManager::ShowCodePage(const Json& sent) {
  // The server sends a moment, and ServerClock turns it into the seconds that are left: a moment
  // 120 seconds ahead gives 120. If the reply has no such value, chanceSeconds_ stays as it was.
  if (const double expires = sent.GetOr("expire_time", 0.0); expires > 0) {
    chanceSeconds_ = static_cast<int>(ServerClock::SecondsUntil(static_cast<std::int64_t>(expires)));
  }
  ShowLoading(false);
  if (IsAtHost(sent)) {
    codeDisplayText->Set(
        {.fa =
             "پیامکی نمی‌آید. کد روی کامپیوتر میزبان است:\nدر ترمینال یا در یک اعلان.",
         .en = "No text message comes: the code is\nin the host's terminal or a notification."});
  } else {
    codeDisplayText->Set(
        {.fa = isRecovery_ ? "کد ارسال‌شدهٔ بازیابی حساب را وارد کنید"
                           : "کد ارسال‌شدهٔ ثبت شماره را وارد کنید",
         .en = isRecovery_ ? "Enter the recovery code you received" : "Enter the verification code you received"});
  }
  // Writes the starting time at once, so that the page doesn't open with the text of an earlier
  // countdown.
  counterTxt->text = GetTimeInString(chanceSeconds_);
  ShowPage(codePage);
  // Removes the countdown of an earlier code first, because its end would close the window while
  // the new code still counts.
  TimeManager::instance->RemoveTimer(timerName);
  TimeManager::instance->AddTimer({.timerName = timerName,
                                   .timerDuration = chanceSeconds_,
                                   .onGoing = [](int) { TellProblem(); },
                                   .onComplete =
                                       [self = Ref(this)] {
                                         if (!self) return;
                                         Tell({.fa = "کد منقضی شده است", .en = "Entered code is expired"});
                                         self->ResetAndCloseSmsVerificationPanel();
                                       },
                                   .uiTimers = {counterTxt}});
}

void SmsManager::SubmitCode() {
  const std::string code = Folded(codeNumberInput->Text());
  // An empty input is refused here without a request.
  if (code.empty()) return Tell({.fa = "کد معتبر نیست", .en = "Invalid code"});
  if (RegisteredNumber::IsKnownByEmail()) return VerifyEmailToPhoneNumberCode(code);
  ShowLoading(true);
  const auto onFailure = [](const Post::Respond& error) {
    // Tells the reason and leaves the code page open, without signing in again.
    if (error.data == "account_banned") {
      ShowLoading(false);
      return Tell({.fa = "این حساب مسدود است و منتقل نمی‌شود",
                   .en = "This account is banned and can't be moved"});
    }
    const auto fail = [] {
      ShowLoading(false);
      TellProblem();
    };
    // The server may have moved the account although its answer was lost. To find out, the game signs in again if the
    // server no longer accepts the old sign-in.
    Arrival::Invalidate();
    // Both outcomes of the new sign-in show the same message, since the code request itself has
    // failed either way. Other errors don't wait for a sign-in.
    error.response_type == "401" ? Arrival::Complete(fail, fail) : fail();
  };
  // Builds the reply handler for both requests below, which differ only in the method to call
  // after a right code.
  const auto onReply = [self = Ref(this)](void (SmsManager::*onRight)()) {
    return [self, onRight](const Post::Respond& reply) {
      ShowLoading(false);
      // A wrong code leaves the page and its countdown running, so the player can try again until
      // the time is over.
      if (reply.data != "ok") return TellWrongCode();
      if (self) ((*self).*onRight)();
    };
  };
  // A recovery also sends the phone number, while verifying sends just the code.
  if (isRecovery_) {
    Social::CheckRecoverySmsCode(code, phoneNumber_, onReply(&SmsManager::OnAccountRecovered), onFailure);
  } else {
    Social::CheckVerifySmsCode(code, onReply(&SmsManager::OnNumberVerified), onFailure);
  }
}

void SmsManager::VerifyEmailToPhoneNumberCode(const std::string& code) {
  ShowLoading(true);
  Social::VerifyChangeEmailToPhone(
      phoneNumber_, code,
      [self = Ref(this)](const Post::Respond& reply) {
        ShowLoading(false);
        // Wrong and expired codes arrive as errors, in the handler below. So a successful reply
        // with a status other than "ok" counts as a general problem.
        if (ReadRecord(reply).GetOr("status", std::string()) != "ok") return TellProblem();
        if (self) self->OnNumberVerified();
      },
      [](const Post::Respond& error) {
        ShowLoading(false);
        // None of these errors closes the window, so another code can be entered.
        if (error.data == "code_expired") return Tell({.fa = "کد منقضی شده است", .en = "Entered code is expired"});
        if (error.data == "invalid_code" || error.data == "invalid_input") return TellWrongCode();
        TellProblem();
      });
}

void SmsManager::OnNumberVerified() {
  Tell({.fa = "شمارهٔ موبایل شما تأیید شد", .en = "Your phone number is confirmed"});
  // Both values are stored before the window closes, because closing makes the settings page read
  // "sms_verified" and hide its button.
  Preferences::SetInt("sms_verified", 1);
  RegisteredNumber::SetRegisterNumber(phoneNumber_);
  ResetAndCloseSmsVerificationPanel();
}

// Starts the game anew. This signs the device in to the account that now belongs to it.
void SmsManager::OnAccountRecovered() {
  Tell({.fa = "کد انتقال حساب تأیید شد", .en = "Recovery code verified"});
  ResetAndCloseSmsVerificationPanel();
  // The flag isn't stored here but in a function handed to StartAnew, which is in charge of when
  // it runs.
  StartAnew([] { Preferences::SetInt("sms_verified", 1); });
}

}  // namespace veloria
