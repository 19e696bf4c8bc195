#pragma once

#include <functional>
#include <string>

namespace veloria {

// What the link says with which the game was opened: eight characters, then "name=value" pairs.
class IntentUtil {
 public:
  // Empty when the link has no such value.
  static std::string ValueOf(const std::string& link, const std::string& name);
  // Calls back only with a code.
  static void CheckGiftCode(const std::string& link, const std::function<void(const std::string&)>& onCheckGiftCode);
};

// Who invited this player, and what came of it.
class ReferralUtil {
 public:
  // Takes the inviter from a link; the first invitation wins, and only below this level.
  static void CheckReferral(const std::string& link, int maxLevel);
  static std::string GetReferralId();
  static bool IsReferralInvited();
  static void SaveReferralInvited();
  static bool IsReferralGiftClaimed();
  static void SaveReferralGiftClaimed();
  static void ShareReferralMessage(const std::string& text);
};

}  // namespace veloria
