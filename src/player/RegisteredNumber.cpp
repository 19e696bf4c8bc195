#include "player/RegisteredNumber.h"

#include "text/StringExtensionsUtil.h"

namespace veloria {

bool RegisteredNumber::IsPhoneNumberRegistered() { return StringExtensionsUtil::IsValidPhoneNumber(number_); }

bool RegisteredNumber::IsKnownByEmail() { return StringExtensionsUtil::IsValidEmailAddress(number_); }

}  // namespace veloria
