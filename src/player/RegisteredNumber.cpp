/*
 * Holds the account's number, judges its form on request and tells listeners about changes.
 */
#include "player/RegisteredNumber.h"

#include "engine/text/StringExtensionsUtil.h"

namespace veloria {

bool RegisteredNumber::IsPhoneNumberRegistered() { return StringExtensionsUtil::IsValidPhoneNumber(number_); }

bool RegisteredNumber::IsKnownByEmail() { return StringExtensionsUtil::IsValidEmailAddress(number_); }

void RegisteredNumber::SetRegisterNumber(const std::string& number) {
  // std::exchange stores the new number first, so listeners already find it; the same number again
  // raises no event.
  if (std::exchange(number_, number) != number) changed.Invoke(number_);
}

}  // namespace veloria
