/*
 * Finds gift codes and inviters in the link that opened the game, and keeps the state of the
 * invitation in the preferences. Both checks read the link through IntentUtil::ValueOf. What is
 * saved goes through PlayerData, so it also enters the record that is sent with the profile.
 */
#include "player/ReferralUtil.h"

#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/text/Utils.h"
#include "player/PlayerData.h"

namespace veloria {

namespace {

constexpr std::size_t schemeLength = 8;

}  // namespace

std::string IntentUtil::ValueOf(const std::string& link, const std::string& name) {
  // Ends here for a link with nothing after its first 8 characters; substr would throw for a start
  // beyond the end.
  if (link.size() <= schemeLength) return "";
  for (const auto& [key, value] : ParseQueryString(std::string_view(link).substr(schemeLength))) {
    // The first pair with this name wins. An empty value looks the same to the caller as a missing
    // one.
    if (key == name) return value;
  }
  return "";
}

void IntentUtil::CheckGiftCode(const std::string& link,
                               const std::function<void(const std::string&)>& onCheckGiftCode) {
  const std::string code = ValueOf(link, "gift_code");
  if (!code.empty() && onCheckGiftCode) onCheckGiftCode(code);
}

void ReferralUtil::CheckReferral(const std::string& link, int maxLevel) {
  // The level limit is exclusive: with a maxLevel of 5, a player at level 4 can still be invited,
  // but not one at level 5.
  if (Preferences::GetInt("level", 1) >= maxLevel || IsReferralInvited() || !GetReferralId().empty()) return;
  const std::string inviter = IntentUtil::ValueOf(link, "referral_id");
  // A link to a table stands in a group's chat, where its sender may tap it, too.
  const bool isOwn = inviter == Preferences::GetString("token");
  if (!inviter.empty() && !isOwn) PlayerData::Save("referral_id", inviter);
}

std::string ReferralUtil::GetReferralId() { return Preferences::GetString("referral_id"); }
bool ReferralUtil::IsReferralInvited() { return Preferences::GetInt("referral_invited") == 1; }
void ReferralUtil::SaveReferralInvited() { PlayerData::Save("referral_invited", 1); }
bool ReferralUtil::IsReferralGiftClaimed() { return Preferences::GetInt("referral_gift_claimed") == 1; }
void ReferralUtil::SaveReferralGiftClaimed() { PlayerData::Save("referral_gift_claimed", 1); }
bool ReferralUtil::ShareReferralMessage(const std::string& text) { return Application::Share(text); }

}  // namespace veloria
