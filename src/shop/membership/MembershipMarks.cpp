/*
 * Keeps the VIP and badge marks in the menu in step with VipManager and VerificationManager. Two
 * start requests begin the checks of both, and Awake subscribes to the managers' events, whose
 * handlers redraw the marks. A change of the VIP state also schedules the reminder, and the VIP
 * request looks after the king's gift as well.
 */
#include "shop/membership/MembershipMarks.h"

#include <limits>

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "player/economy/VerificationManager.h"
#include "player/economy/VipManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "services/settings/GameSettings.h"
#include "shop/membership/BadgeInfo.h"
#include "shop/membership/VipPanel.h"
#include "social/push/NotificationsManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(MembershipMarks)

namespace {

// Gives the player some free days of the VIP+ membership when they have become the "king", a title that the server
// gives to one player.
void HonourKing() {
  constexpr const char* honoured = "king_vip";
  const bool isKing = GameSettings::Is_King();
  // The saved number is 1 while the present reign has been rewarded. Nothing happens if no king is
  // known or if the title hasn't changed hands for this player. Losing the title saves 0, so a
  // later reign is rewarded again.
  if (GameSettings::KingID().empty() || isKing == (Preferences::GetInt(honoured) == 1)) return;
  const Preferences::Hold hold;
  PlayerData::Save(honoured, isKing ? 1 : 0);
  if (!isKing) return;
  VipManager::ActivateVip(GameSettings::LeaderBoardVip(), VipType::Plus, true);
  GiftPanelUIHelper::InitInTurn({{GiftRewardType::vip, std::to_string(GameSettings::LeaderBoardVip())}},
                                {.fa = "شما شاه شدید!", .en = "You are the king!"});
}

// Schedules a notification on the player's device for one day before their VIP membership ends.
void RemindOfTheEnd() {
  constexpr int day = 86400;
  // Keeps the product below within an int: 24855 days are 2147472000 seconds, and one more day
  // would overflow.
  constexpr int mostDays = std::numeric_limits<int>::max() / day;
  // With 5 days of credit the notification comes after 4 days, or 345600 seconds. With 1 day left
  // the result is 0, and none is set.
  const int days = VipManager::creditTime - 1;
  const bool isHeld = VipManager::VIP() || VipManager::VIPm();
  if (isHeld && days > 0) NotificationsManager::SetNotification("Vip", std::min(days, mostDays) * day);
}

const StartRequest vip("VipManager.CheckVip", [] {
  VipManager::CheckVip();
  HonourKing();
});
const StartRequest badge("VerificationManager.CheckVerification",
                         [] { VerificationManager::CheckVerification(false, [] { badge.GotNoAnswer(); }); });

}  // namespace

void MembershipMarks::Describe(Type& type) {
  VELORIA_FIELDS(MembershipMarks, vipIcon, verifyClientImage);
  VELORIA_OPERATIONS(MembershipMarks, ShowVip, ShowBadge);
}

void MembershipMarks::Awake() {
  VipManager::changed.Add(*this, [this] {
    SetVipUI();
    RemindOfTheEnd();
  });
  // The VIP check reports a missing answer through this event, while the badge check takes a
  // callback for it.
  VipManager::unanswered.Add(*this, [] { vip.GotNoAnswer(); });
  VipManager::refused.Add(*this, [](const Words& why) { Tell(why); });
  VerificationManager::changed.Add(*this, [this](VerificationType type) { SetVerifyImage(type); });
  // Draws the present state at once, since the handlers above only run on later changes.
  SetVipUI();
  SetVerifyImage(VerificationManager::GetVerificationType());
}

void MembershipMarks::ShowVip() { VipPanel::OnClickVipInfo(); }
void MembershipMarks::ShowBadge() { BadgeInfo::VerifyInfo(); }

void MembershipMarks::SetVipUI() {
  const bool isPlus = VipManager::VIP();
  // VIP+ takes precedence if both memberships are held; with neither, the icon is hidden.
  vipIcon->GetObject().SetActive(isPlus || VipManager::VIPm());
  vipIcon->picture = Picture::Named(isPlus ? "icons/vip-plus" : "icons/vip");
}

void MembershipMarks::SetVerifyImage(VerificationType type) {
  const char* const names[] = {"", "icons/badge-blue", "icons/badge-gold", "icons/badge-green"};
  const auto number = static_cast<std::size_t>(type);
  // Type 2 shows the gold badge, for example, while 0 or a number past the end of the list hides
  // the image. A negative number becomes huge in the cast and is hidden too.
  const bool isShown = number > 0 && number < std::size(names);
  if (isShown) verifyClientImage->picture = Picture::Named(names[number]);
  verifyClientImage->GetObject().SetActive(isShown);
}

}  // namespace veloria
