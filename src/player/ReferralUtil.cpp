#include "player/ReferralUtil.h"

#include <charconv>

#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"

namespace veloria {

namespace {

constexpr std::size_t schemeLength = 8;

std::string Unescape(std::string_view text) {
  std::string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    unsigned char code = 0;
    const char* digits = text.data() + i + 1;
    if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
      plain += static_cast<char>(code);
      i += 2;
    } else {
      plain += text[i] == '+' ? ' ' : text[i];
    }
  }
  return plain;
}

}  // namespace

std::string IntentUtil::ValueOf(const std::string& link, const std::string& name) {
  if (link.size() <= schemeLength) return "";
  std::string_view query = std::string_view(link).substr(schemeLength);
  if (query.starts_with('?')) query.remove_prefix(1);
  while (!query.empty()) {
    const std::string_view pair = query.substr(0, query.find('&'));
    query.remove_prefix(std::min(pair.size() + 1, query.size()));
    const std::size_t equals = pair.find('=');
    if (equals != std::string_view::npos && Unescape(pair.substr(0, equals)) == name)
      return Unescape(pair.substr(equals + 1));
  }
  return "";
}

void IntentUtil::CheckGiftCode(const std::string& link,
                               const std::function<void(const std::string&)>& onCheckGiftCode) {
  const std::string code = ValueOf(link, "gift_code");
  if (!code.empty() && onCheckGiftCode) onCheckGiftCode(code);
}

void ReferralUtil::CheckReferral(int maxLevel) {
  if (Preferences::GetInt("level", 1) >= maxLevel || IsReferralInvited() || !GetReferralId().empty()) return;
  const std::string inviter = IntentUtil::ValueOf(Application::LaunchLink(), "referral_id");
  if (!inviter.empty()) PlayerData::Save("referral_id", inviter);
}

std::string ReferralUtil::GetReferralId() { return Preferences::GetString("referral_id"); }
bool ReferralUtil::IsReferralInvited() { return Preferences::GetInt("referral_invited") == 1; }
void ReferralUtil::SaveReferralInvited() { PlayerData::Save("referral_invited", 1); }
bool ReferralUtil::IsReferralGiftClaimed() { return Preferences::GetInt("referral_gift_claimed") == 1; }
void ReferralUtil::SaveReferralGiftClaimed() { PlayerData::Save("referral_gift_claimed", 1); }
void ReferralUtil::ShareReferralMessage(const std::string& text) { Application::Share(text); }

}  // namespace veloria
