#pragma once

#include <string>

#include "engine/ui/Event.h"

namespace veloria {

// The phone number by which the back end knows the account, or the e-mail address of an older one; empty until it has
// told.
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
