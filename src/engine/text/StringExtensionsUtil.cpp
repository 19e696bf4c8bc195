#include "engine/text/StringExtensionsUtil.h"

#include <cwctype>

#include "base/Error.h"
#include "base/Folded.h"
#include "base/Numbers.h"
#include "base/Unicode.h"
#include "engine/World.h"

namespace veloria {

namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsWord(char c) { return IsDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }
bool IsWordOrHyphen(char c) { return IsWord(c) || c == '-'; }

bool All(std::string_view text, bool (*isMeant)(char)) {
  return !text.empty() && std::all_of(text.begin(), text.end(), isMeant);
}

int RoundTo(int multiplier, double amount) { return RoundHalfToEven(amount / multiplier) * multiplier; }

}  // namespace

std::string StringExtensionsUtil::FormatNumber(std::int64_t number) {
  if (number < 1000) return FormatInteger(number);
  if (number < 100'000) return veloria::FormatNumber(static_cast<double>(number) / 1000, 1, 0, false) + "K";
  if (number < 1'000'000) return FormatInteger(number / 1000) + "K";
  return veloria::FormatNumber(static_cast<double>(number) / 1'000'000, 1, 0, false) + "M";
}

bool StringExtensionsUtil::IsEnglishName(std::string_view text) { return All(text, IsWordOrHyphen); }

bool StringExtensionsUtil::IsValidPhoneNumber(std::string_view text) {
  return text.size() == 11 && text.starts_with("09") && All(text, IsDigit);
}

std::string StringExtensionsUtil::NationalPhoneNumber(std::string_view text) {
  constexpr std::size_t ownDigits = 10;
  std::string number = Folded(text);
  std::erase_if(number, [](char sign) { return std::string_view("-()./").find(sign) != std::string_view::npos; });
  if (number.size() < ownDigits) return number;
  const std::size_t before = number.size() - ownDigits;
  // ways to write the country code of a mobile number; many people write the 0 after it
  const auto codes = {"", "98", "+98", "0098", "980", "+980"};
  if (std::ranges::find(codes, number.substr(0, before)) != codes.end()) number.replace(0, before, "0");
  return number;
}

bool StringExtensionsUtil::IsValidEmailAddress(std::string_view text) {
  const std::size_t at = text.find('@');
  if (at == text.npos || !All(text.substr(0, at), [](char c) { return IsWordOrHyphen(c) || c == '.'; })) return false;
  const std::string_view domain = text.substr(at + 1);
  std::size_t dot = domain.find('.');
  if (dot == domain.npos || !All(domain.substr(0, dot), IsWordOrHyphen)) return false;
  while (dot != domain.npos) {
    const std::size_t next = domain.find('.', dot + 1);
    const std::string_view part = domain.substr(dot + 1, next - dot - 1);
    if (part.size() < 2 || part.size() > 3 || !All(part, IsWord)) return false;
    dot = next;
  }
  return true;
}

bool StringExtensionsUtil::IsValidEmailAddressWithMailClass(std::string_view text) {
  if (const std::size_t open = text.find('<'); open != text.npos && text.ends_with('>')) {
    text = text.substr(open + 1, text.size() - open - 2);
  }
  const std::size_t at = text.find('@');
  return at != 0 && at != text.npos && at + 1 < text.size() && text.find('@', at + 1) == text.npos &&
         text.find_first_of(" \t\r\n<>,;") == text.npos && text.find("..") == text.npos && text.front() != '.' &&
         text[at - 1] != '.' && text[at + 1] != '.' && text.back() != '.';
}

std::string StringExtensionsUtil::FirstCharToUpper(std::string_view text) {
  if (text.empty()) throw Error("input cannot be empty");
  std::u32string letters = ToUtf32(text);
  letters[0] = static_cast<char32_t>(std::towupper(static_cast<std::wint_t>(letters[0])));
  return ToUtf8(letters);
}

std::string StringExtensionsUtil::RemoveEmoji(std::string_view text) {
  constexpr std::pair<char32_t, char32_t> emoji[] = {{0x1F000, 0x1FAFF}, {0x2600, 0x27BF},   {0x2B00, 0x2BFF},
                                                     {0x23E9, 0x23FF},   {0x231A, 0x231B},   {0xFE0F, 0xFE0F},
                                                     {0x20E3, 0x20E3},   {0xE0020, 0xE007F}, {0x200D, 0x200D}};
  std::u32string letters = ToUtf32(text);
  std::erase_if(letters, [&](char32_t letter) {
    return std::ranges::any_of(emoji, [&](auto range) { return letter >= range.first && letter <= range.second; });
  });
  return ToUtf8(letters);
}

std::string StringExtensionsUtil::RandomString(int length) {
  constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  std::string text;
  for (int i = 0; i < length; ++i) {
    text += letters[static_cast<std::size_t>(World::Get().random.Range(0, static_cast<int>(letters.size())))];
  }
  return text;
}

int NumberExtensionsUtil::GetRandomRoundedByMultiplier(int minValue, int maxValue, int roundingMultiplier) {
  return std::min(RoundTo(roundingMultiplier, World::Get().random.Range(minValue, maxValue)), maxValue);
}

float NumberExtensionsUtil::GetRandomRoundedByMultiplier(float minValue, float maxValue, int roundingMultiplier) {
  const float drawn = World::Get().random.Range(minValue, maxValue);
  return std::min(static_cast<float>(RoundTo(roundingMultiplier, drawn)), maxValue);
}

}  // namespace veloria
