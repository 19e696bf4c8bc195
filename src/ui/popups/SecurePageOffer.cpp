/*
 * Asks the player whether to go on at the secure page, and takes them there if they agree. Both
 * the offer to keep the player's things safe and the answer to a closed microphone end in the same
 * question, and differ in their words and in `toTalk`. The profile is saved online before the page
 * opens.
 */
#include "ui/popups/SecurePageOffer.h"

#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/SecurePage.h"
#include "engine/sound/Microphone.h"
#include "player/economy/ProfileUpload.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

void OfferSecurePage(const Words& question, bool toTalk) {
  PopupManager::Ask(question, [toTalk] {
    // What the services know of the player is what comes along.
    const auto go = [toTalk](const Post::Respond&) { SecurePage::Open(toTalk); };
    // The page opens only from the first callback, so a failed save leaves the player here with a
    // message.
    ProfileUpload::SaveOnline(WhileLoading(go), WhileLoading([](const Post::Respond&) { TellOfBadLink(); }));
  });
}

void OfferToKeepSafe() {
  static constexpr const char* offeredKey = "safe_page_offered";
  if (!SecurePage::IsElsewhere() || Preferences::GetInt(offeredKey) == 1) return;
  UIManager::instance->StartRoutine([]() -> Routine {
    const WindowTurn turn(WindowTurn::Rank::Offer);
    co_await turn.Comes();
    // Another offer may have been made while this routine waited for its turn, so the mark is read
    // again. It is set before the question, so a player who declines isn't asked again.
    if (Preferences::GetInt(offeredKey) == 1) co_return;
    Preferences::SetInt(offeredKey, 1);
    OfferSecurePage(
        {.fa =
             "جای امنی برای آنچه دارید؟\nاین مرورگر شاید روزی همه را فراموش کند. در صفحهٔ امنِ بازی همه می‌ماند.",
         .en = "Keep it safe? Some day this browser may forget what you have. At the game's secure page it stays."},
        false);
  });
}

void TellOfMicrophone() {
  // This path doesn't touch the mark of `OfferToKeepSafe`, so the question returns whenever the
  // microphone is wanted.
  if (SecurePage::IsElsewhere()) {
    return OfferSecurePage(
        {.fa =
             "برای حرف زدن، مرورگر باید این میزبان را بشناسد.\nحساب و جایتان با شما می‌آید. ادامه می‌دهید؟",
         .en = "To let you talk, your browser has to know this host. Your account and your seat come along. Go on?"},
        true);
  }
  const Words why = Microphone::WhyClosed();
  log::Warning(why.en);
  Tell(why);
}

}  // namespace veloria
