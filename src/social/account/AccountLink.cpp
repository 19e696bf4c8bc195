/*
 * Moves an account between devices by a link with a code, and brings back the one that a device
 * has left. Sharing asks first, then gets a code and puts it into an address. Following such an
 * address reads the code, looks up the account, asks the player and only then uses the code.
 * Following and taking back share one question and the same handlers, which restart the game when
 * the reply is "ok".
 */
#include "social/account/AccountLink.h"

#include "base/WebAddress.h"
#include "engine/platform/Application.h"
#include "player/ReferralUtil.h"
#include "services/backend/AccountEnd.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/account/AccountCard.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

std::string Place() { return GameSettings::Setting("invitation_address", std::string()); }

void TellOfOldLink() {
  Tell({.fa = "این پیوند دیگر معتبر نیست. یک پیوند تازه بسازید", .en = "This link has expired. Make a new one"});
}

// Asks whether another account shall take the place of the player's own on this device. Its maker may have given it the
// same name.
void AskFor(const Words& question, const AccountCard& other, const std::function<void()>& onYes) {
  // The routine copies the question, the card and the function, because it may wait for its turn
  // long after the caller has returned.
  UIManager::instance->StartRoutine([=]() -> Routine {
    const WindowTurn turn(WindowTurn::Rank::Asked);
    co_await turn.Comes();
    // The player's own card is read only after the wait, so the question shows the name, level and
    // coins of that moment.
    const Words its = other.Text(), own = AccountCard::Own().Text();
    const Words price{
        .fa = "به جای حساب شما، که تا یک هفته می‌توانید پس بگیرید:",
        .en = "It replaces yours, which you can have back for a week:"};
    PopupManager::Ask({.fa = question.fa + "\n" + its.fa + "\n\n" + price.fa + "\n" + own.fa,
                       .en = question.en + "\n" + its.en + "\n\n" + price.en + "\n" + own.en},
                      onYes, PopupManager::type::Danger);
  });
}

// A reply other than "ok" changes nothing on the device and is told as an expired link.
auto BeginsAnew() {
  return WhileLoading([](const Post::Respond& reply) { reply.data == "ok" ? StartAnew() : TellOfOldLink(); });
}
auto TellsOfBadLink() {
  return WhileLoading([](const Post::Respond&) { TellOfBadLink(); });
}

}  // namespace

// Without the setting the address is empty and sharing is off. An address that leads back to this
// machine is of no use to another device either.
bool AccountLink::IsPossible() { return !Place().empty() && !IsThisMachine(HostOf(Place())); }

void AccountLink::Share() {
  const auto onCode = [](const Post::Respond& reply) {
    // The code stands behind the "#", a part of the address that browsers don't send to the server
    // when they load the page.
    const bool isSent = Application::Share(Place() + "/play/#account=" + reply.data);
    Tell(isSent ? Words{.fa = "پیوند تا ده دقیقه کار می‌کند",
                        .en = "The link works for ten minutes"}
                : Words{.fa = "پیوند کپی شد. تا ده دقیقه آن را در مرورگر یا دستگاه تازه باز کنید",
                        .en = "Link copied. Open it in the new browser or device within ten minutes"});
  };
  const auto onError = [](const Post::Respond&) { TellOfBadLink(); };
  // No code is requested until the player agrees.
  PopupManager::Ask(
      {.fa =
           "این پیوند فقط برای خودتان است: هر کس بازش کند، حساب شما را می‌گیرد. ساخته شود؟",
       .en = "Only for yourself: whoever opens this link gets your account. Make it?"},
      [=] { Social::MakeAccountLink(WhileLoading(onCode), WhileLoading(onError)); }, PopupManager::type::Danger);
}

void AccountLink::Follow(const std::string& link) {
  const std::string code = IntentUtil::ValueOf(link, "account");
  // Callers pass in every link they get, so one without an account code must end here without a
  // message.
  if (code.empty()) return;
  // Holds its own copy of the code, since the answer comes after this method has returned.
  const auto ask = [code](const std::string& account) {
    AskFor({.fa = "این حساب از دستگاه قبلی‌اش به اینجا بیاید؟",
            .en = "Bring this account here from its old device?"},
           AccountCard::Read(account), [code] { Social::UseAccountLink(code, BeginsAnew(), TellsOfBadLink()); });
  };
  const auto onAnswer = [ask](const Post::Respond& reply) { ask(reply.data); };
  // Only "wrong code" ends the attempt. After another error the question is still asked, with an
  // empty name for the other account.
  const auto onError = [ask](const Post::Respond& error) { error.data == "wrong code" ? TellOfOldLink() : ask(""); };
  Social::DescribeAccountLink(code, onAnswer, onError);
}

void AccountLink::TakeBack(const AccountCard& former) {
  // Needs no code, and the card is already known, so the question comes without a lookup.
  AskFor({.fa = "حساب قبلی این دستگاه برگردد؟", .en = "Have this device's former account back?"}, former,
         [] { Social::TakeLeftAccountBack(BeginsAnew(), TellsOfBadLink()); });
}

}  // namespace veloria
