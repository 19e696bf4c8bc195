#include "social/account/AccountLink.h"

#include "base/WebAddress.h"
#include "engine/platform/Application.h"
#include "player/ReferralUtil.h"
#include "services/backend/AccountEnd.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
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

void Use(const std::string& code) {
  const auto onAnswer = [](const Post::Respond& reply) { reply.data == "ok" ? StartAnew() : TellOfOldLink(); };
  const auto onError = [](const Post::Respond&) { TellOfBadLink(); };
  Social::UseAccountLink(code, WhileLoading(onAnswer), WhileLoading(onError));
}

// Asks whether to bring the account of this name. An older host doesn't tell the name.
void AskFor(const std::string& code, const std::string& name) {
  UIManager::instance->StartRoutine([code, name]() -> Routine {
    const WindowTurn turn(WindowTurn::Rank::Asked);
    co_await turn.Comes();
    const std::string whose = name.empty() ? "" : " «" + name + "»", whoseInEnglish = name.empty() ? "" : " of " + name;
    PopupManager::Ask(
        {.fa =
             "حساب" + whose +
             " به اینجا بیاید؟ از دستگاه قبلی می‌رود، و آنچه اینجا بازی کرده‌اید پاک می‌شود.",
         .en = "Bring the account" + whoseInEnglish +
               " here? It leaves its old device, and what was played here will be gone."},
        [code] { Use(code); }, PopupManager::type::Danger);
  });
}

}  // namespace

bool AccountLink::IsPossible() { return !Place().empty() && !IsThisMachine(HostOf(Place())); }

void AccountLink::Share() {
  const auto onCode = [](const Post::Respond& reply) {
    const bool isSent = Application::Share(Place() + "/play/#account=" + reply.data);
    Tell(isSent ? Words{.fa = "پیوند تا ده دقیقه کار می‌کند",
                        .en = "The link works for ten minutes"}
                : Words{.fa = "پیوند کپی شد. تا ده دقیقه آن را در مرورگر یا دستگاه تازه باز کنید",
                        .en = "Link copied. Open it in the new browser or device within ten minutes"});
  };
  const auto onError = [](const Post::Respond&) { TellOfBadLink(); };
  PopupManager::Ask(
      {.fa =
           "این پیوند فقط برای خودتان است: هر کس بازش کند، حساب شما را می‌گیرد. ساخته شود؟",
       .en = "Only for yourself: whoever opens this link gets your account. Make it?"},
      [=] { Social::MakeAccountLink(WhileLoading(onCode), WhileLoading(onError)); }, PopupManager::type::Danger);
}

void AccountLink::Follow(const std::string& link) {
  const std::string code = IntentUtil::ValueOf(link, "account");
  if (code.empty()) return;
  const auto onName = [code](const Post::Respond& reply) { AskFor(code, reply.data); };
  const auto onError = [code](const Post::Respond& error) {
    error.data == "wrong code" ? TellOfOldLink() : AskFor(code, "");
  };
  Social::NameAccountLink(code, onName, onError);
}

}  // namespace veloria
