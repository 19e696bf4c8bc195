/*
 * Fills the badge window whenever it is enabled, with the badge picture from the menu and the days
 * left from VerificationManager.
 */
#include "shop/membership/BadgeInfo.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "player/economy/VerificationManager.h"
#include "shop/membership/MembershipMarks.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(BadgeInfo)

void BadgeInfo::Describe(Type& type) { VELORIA_FIELDS(BadgeInfo, badge, daysLeft); }

void BadgeInfo::VerifyInfo() { UIManager::instance->OpenPopup(Panels::Page("main/badge-info", "gifts")); }

void BadgeInfo::OnEnable() {
  // Reuses the picture that SetVerifyImage last chose, so MembershipMarks::instance must exist
  // before this window opens.
  badge->picture = MembershipMarks::instance->verifyClientImage->picture;
  const int days = VerificationManager::GetVerificationDurationInDays();
  const std::string number = "  <color=yellow><size=50>" + std::to_string(days) + "</size></color>  ";
  daysLeft->Set({.fa = "از اعتبار نشان شما" + number + "روز باقی مانده",
                 .en = "You have" + number + (days == 1 ? "day" : "days") + " of your badge left"});
}

}  // namespace veloria
