/*
 * Fills the badge popup each time it is enabled, taking the picture from MembershipMarks and the
 * remaining days from VerificationManager.
 */
#include "membership/BadgeInfo.h"

#include "economy/VerificationManager.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "membership/MembershipMarks.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(BadgeInfo)

void BadgeInfo::Describe(Type& type) { VELORIA_FIELDS(BadgeInfo, badge, daysLeft); }

void BadgeInfo::VerifyInfo() { UIManager::instance->OpenPopup(Panels::Page("main/badge-info", "gifts")); }

void BadgeInfo::OnEnable() {
  // MembershipMarks and its image must exist before the popup is enabled.
  badge->picture = MembershipMarks::instance->verifyClientImage->picture;
  // Both languages share this piece, so it brings its own spaces to keep the number apart from the
  // words around it; 12 days give "You have  12  days".
  const std::string number = "  <color=yellow><size=50>" +
                             std::to_string(VerificationManager::GetVerificationDurationInDays()) + "</size></color>  ";
  daysLeft->Set(
      {.fa = "از اعتبار نشان شما" + number + "روز باقی مانده", .en = "You have" + number + "days of your badge left"});
}

}  // namespace veloria
