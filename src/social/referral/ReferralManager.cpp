/*
 * Keeps the ladder of rewards for inviting friends as the server last sent it, and reports to the
 * server when an invited player has reached the necessary level. Init empties the ladder and fires
 * `changed`, and RefreshData fires it again once a new ladder has been read, so listeners must
 * cope with an empty one. ReferralUtil remembers that an invitation has been dealt with, while
 * isCreateReferralRequestRunning only covers a request that is still on its way.
 */
#include "social/referral/ReferralManager.h"

#include "base/AtStart.h"
#include "base/Log.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "games/progression/ExpManager.h"
#include "player/ReferralUtil.h"
#include "player/economy/Economy.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "ui/language/LanguageManager.h"

namespace veloria {

namespace {

bool isCreateReferralRequestRunning = false;

const StartRequest invited("ReferralManager.Init", ReferralManager::Init);

VELORIA_AT_START {
  ExpManager::Register({.reached = [](int) { ReferralManager::CheckCanCreateReferralGift(); }});
}

}  // namespace

void ReferralManager::Init() {
  steps.clear();
  changed.Invoke();
  // Below the necessary level the ladder simply stays empty after a start. `invited` hears only of
  // a failed load of the ladder, not of a failed report.
  if (Economy::Level() >= level) RefreshData([] {}, [] { invited.GotNoAnswer(); });
  // If this player was invited by another one and has reached the necessary level, tells the server so. There may have
  // been no connection when they reached it.
  CheckCanCreateReferralGift();
}

int ReferralManager::GetLevelIndex() {
  // With the statuses claimed, ready, not created and not created, the result is 2. If no step is
  // left to earn, find gives the end, so the result must be checked before it is used as an index.
  // An empty ladder gives 0.
  const auto open = std::ranges::find(steps, models::ReferralItemStatus::NotCreated, &models::ReferralDataItem::status);
  return static_cast<int>(open - steps.begin());
}

void ReferralManager::RefreshData(std::function<void()> onDone, std::function<void()> onError) {
  Social::GetReferralData(
      [=](const Post::Respond& reply) {
        const bool isRead = log::Guard("ReferralManager", [&] {
          const auto ladder = models::FromJson<models::ReferralData>(reply.data).value().referralDataItems;
          // Throws before `steps` is assigned, so the former ladder stays in place and the caller
          // gets onError.
          if (ladder.empty()) throw Error("the ladder has no steps");
          steps.assign(ladder.begin(), ladder.end());
        });
        if (!isRead) return onError();
        // Listeners redraw before onDone runs, so a caller that opens a page there finds them up
        // to date.
        changed.Invoke();
        onDone();
      },
      [onError](const Post::Respond& error) {
        log::Warning("ReferralManager Err: " + error.data);
        onError();
      });
}

void ReferralManager::CheckCanCreateReferralGift() {
  const std::string inviter = ReferralUtil::GetReferralId();
  const bool isOpen = Economy::Level() >= level && !inviter.empty() && !ReferralUtil::IsReferralInvited();
  // The flag is only set if isOpen holds, because || stops early. Otherwise it would stay true
  // with no request to reset it, and the report could never be sent.
  if (!isOpen || std::exchange(isCreateReferralRequestRunning, true)) return;
  Social::CreateReferralGift(
      inviter,
      [](const Post::Respond&) {
        isCreateReferralRequestRunning = false;
        ReferralUtil::SaveReferralInvited();
        EventUtil::SendEvent("Create_Referral");
      },
      [](const Post::Respond& error) {
        isCreateReferralRequestRunning = false;
        // If the server has refused for good, the game doesn't report the invited player again. After any other error
        // it tries again at the next start or the next level.
        const bool isFinal =
            error.data == "invalid_ref_id" || error.data == "referral_before" || error.data == "not_found";
        if (isFinal) ReferralUtil::SaveReferralInvited();
      });
}

std::string ReferralManager::InvitationLink() {
  return GameSettings::Setting("invitation_address", std::string()) +
         "/referral/check?ref_id=" + Preferences::GetString("token") +
         "&lang=" + (LanguageManager::IsFarsi() ? "fa" : "en");
}

std::string ReferralManager::InvitationText() {
  // Both texts spell out the level as 15, so they must be changed together with `level`.
  if (LanguageManager::IsFarsi()) {
    return "ولوریا♦️♠️\nبازی رو نصب کن و بلافاصله جایزه بگیر!💯🎁\n\n" + InvitationLink() +
           "\n\nیادت نره به لول ۱۵ برسی تا منم جایزمو بگیرم 😉✅";
  }
  return "Veloria ♦️♠️\nInstall game and collect rewards! 💯🎁\n\n" + InvitationLink() +
         "\n\nDon't forget to reach level 15 then i can claim rewards too 😉✅";
}

bool ReferralManager::SendLink() { return ReferralUtil::ShareReferralMessage(InvitationText()); }

}  // namespace veloria
