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

void Use(const std::string& code) {
  const auto onAnswer = [](const Post::Respond& reply) {
    if (reply.data == "ok") return StartAnew();
    Tell({.fa = "این پیوند دیگر معتبر نیست. یک پیوند تازه بسازید", .en = "This link has expired. Make a new one"});
  };
  const auto onError = [](const Post::Respond&) { TellOfBadLink(); };
  Social::UseAccountLink(code, WhileLoading(onAnswer), WhileLoading(onError));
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
  Social::MakeAccountLink(WhileLoading(onCode), WhileLoading(onError));
}

void AccountLink::Follow(const std::string& link) {
  const std::string code = IntentUtil::ValueOf(link, "account");
  if (code.empty()) return;
  UIManager::instance->StartRoutine([code]() -> Routine {
    const WindowTurn turn(WindowTurn::Rank::Asked);
    co_await turn.Comes();
    PopupManager::Ask(
        {.fa =
             "حساب شما به اینجا بیاید؟\nآنچه اینجا بازی کرده‌اید پاک می‌شود.",
         .en = "Bring your account here? What was played here before will be gone."},
        [code] { Use(code); }, PopupManager::type::Danger);
  });
}

}  // namespace veloria
