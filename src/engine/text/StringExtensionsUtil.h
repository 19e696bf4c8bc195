#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace veloria {

// Shortens numbers for display, and checks names, mobile numbers and mail addresses that players type.
class StringExtensionsUtil {
 public:
  // Shortens a number: "999", "1.1K", "123K", "2.5M".
  static std::string FormatNumber(std::int64_t number);

  // Whether a name has only Latin letters, digits, "_" and "-". A player's name with any other character isn't shown to
  // other players.
  static bool IsEnglishName(std::string_view text);
  // Whether a text is a mobile number in its national form, such as 09121234567.
  static bool IsValidPhoneNumber(std::string_view text);
  // Turns a mobile number as people write it, such as "+98 912 123 4567", into its national form.
  static std::string NationalPhoneNumber(std::string_view text);
  static bool IsValidEmailAddress(std::string_view text);
  // Checks a mail address that may have a person's name before it: "Sara <sara@veloria.ir>".
  static bool IsValidEmailAddressWithMailClass(std::string_view text);

  // Makes the first letter of a text a capital. Throws Error if the text is empty.
  static std::string FirstCharToUpper(std::string_view text);

  // Removes emojis from a text.
  static std::string RemoveEmoji(std::string_view text);

  // Random capitals and digits, for names that needn't be secret.
  static std::string RandomString(int length);
};

class NumberExtensionsUtil {
 public:
  // A random amount from `minValue` to below `maxValue`, rounded to a multiple of `roundingMultiplier`, but never above
  // `maxValue`.
  static int GetRandomRoundedByMultiplier(int minValue, int maxValue, int roundingMultiplier);
  // A random amount from `minValue` to `maxValue`, rounded to a multiple of `roundingMultiplier`, but never above
  // `maxValue`.
  static float GetRandomRoundedByMultiplier(float minValue, float maxValue, int roundingMultiplier);
};

}  // namespace veloria
