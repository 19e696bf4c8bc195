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
  // That form of a number as people write it, such as "+98 912 123 4567".
  static std::string NationalPhoneNumber(std::string_view text);
  static bool IsValidEmailAddress(std::string_view text);
  // As mail programs read it: also with a name before it, as in "Sara <sara@veloria.ir>".
  static bool IsValidEmailAddressWithMailClass(std::string_view text);

  // Throws Error when there is no first letter.
  static std::string FirstCharToUpper(std::string_view text);

  // The text without pictures that players type.
  static std::string RemoveEmoji(std::string_view text);

  // Capitals and digits by chance, for names that nobody has to keep secret.
  static std::string RandomString(int length);
};

class NumberExtensionsUtil {
 public:
  // An amount by chance, from `minValue` to below `maxValue`, rounded to a multiple; never more than `maxValue`.
  static int GetRandomRoundedByMultiplier(int minValue, int maxValue, int roundingMultiplier);
  // The same for amounts with a fraction; `maxValue` itself may be drawn.
  static float GetRandomRoundedByMultiplier(float minValue, float maxValue, int roundingMultiplier);
};

}  // namespace veloria
