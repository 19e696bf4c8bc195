#pragma once

#include <functional>
#include <string>

namespace veloria {

// Reads values from the web link by which the game was opened. The link contains them as "name=value" pairs.
class IntentUtil {
 public:
  // Reads the value with this name from a link. Gives an empty text if the link doesn't contain it.
  static std::string ValueOf(const std::string& link, const std::string& name);
  // Looks for a gift code in a link. If there is one, the function is called with it.
  static void CheckGiftCode(const std::string& link, const std::function<void(const std::string&)>& onCheckGiftCode);
};

// Remembers who has invited this player, and whether the gift for it was taken.
class ReferralUtil {
 public:
  // Reads from a link who has invited the player. Only the first invitation counts, and only for players below this
  // level.
  static void CheckReferral(const std::string& link, int maxLevel);
  static std::string GetReferralId();
  static bool IsReferralInvited();
  static void SaveReferralInvited();
  static bool IsReferralGiftClaimed();
  static void SaveReferralGiftClaimed();
  // Gives false if the text was only copied.
  static bool ShareReferralMessage(const std::string& text);
};

}  // namespace veloria
