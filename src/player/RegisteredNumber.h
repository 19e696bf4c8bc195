#pragma once

#include <string>

#include "engine/ui/Event.h"

namespace veloria {

// The phone number under which the back end knows the account. For an older account it is an e-mail address. It is
// empty until the back end has told it.
class RegisteredNumber {
 public:
  static inline Event<const std::string&> changed;

  static bool IsPhoneNumberRegistered();
  static bool IsKnownByEmail();
  static void SetRegisterNumber(const std::string& number);

 private:
  static inline std::string number_;
};

}  // namespace veloria
