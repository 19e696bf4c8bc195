#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace veloria {

// Short forms and checks of what players read and write.
class StringExtensionsUtil {
 public:
  // "999", "1.1K", "123K", "2.5M".
  static std::string FormatNumber(std::int64_t number);

  // Latin letters, digits, "_" and "-" alone, the only names that others see.
  static bool IsEnglishName(std::string_view text);
  // A mobile number in its national form, such as 09121234567.
  static bool IsValidPhoneNumber(std::string_view text);
  static bool IsValidEmailAddress(std::string_view text);

  // Capitals and digits by chance, for names that nobody has to keep secret.
  static std::string RandomString(int length);
};

}  // namespace veloria
