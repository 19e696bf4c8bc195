#include "engine/text/Utils.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <net/if_arp.h>
#include <netpacket/packet.h>

#include <charconv>

namespace veloria {

std::string Utils::CreateId(Random& random) {
  const std::string digits = std::to_string(random.Range(0, 1'000'000));
  const std::string letters = RandomList("abcdefghijklmnopqrstuvwxyz", static_cast<int>(digits.size()), random);
  std::string id;
  for (std::size_t i = 0; i < digits.size(); ++i) id += {digits[i], letters[i]};
  return id;
}

std::vector<int> Utils::RandomList(int num, Random& random) {
  std::vector<int> numbers(static_cast<std::size_t>(std::max(num, 0)));
  for (std::size_t i = 0; i < numbers.size(); ++i) numbers[i] = static_cast<int>(i);
  random.Shuffle(numbers);
  return numbers;
}

std::string Utils::RandomList(const std::string& text, int max, Random& random) {
  std::string letters = text;
  random.Shuffle(letters);
  return letters.substr(0, static_cast<std::size_t>(std::max(max, 0)));
}

int Utils::InputProcess(bool positive, bool negative, int& firstSign) {
  const bool isPressed = positive || negative;
  const int sign = firstSign != 0 ? firstSign : static_cast<int>(positive) - static_cast<int>(negative);
  if (firstSign == 0 || !isPressed) firstSign = isPressed ? sign : 0;
  if (!isPressed || sign == 0) return 0;
  // If the buttons for two opposite directions are held at once, the one that was pressed later wins. `firstSign`
  // remembers the direction that was pressed first.
  const bool isOtherPressed = sign < 0 ? positive : negative;
  return isOtherPressed ? -sign : sign;
}

std::string Utils::GetMacAddress() {
  ifaddrs* first = nullptr;
  if (getifaddrs(&first) != 0) return {};
  const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> devices(first, &freeifaddrs);
  for (const ifaddrs* device = first; device; device = device->ifa_next) {
    if (!device->ifa_addr || device->ifa_addr->sa_family != AF_PACKET || !(device->ifa_flags & IFF_UP)) continue;
    const auto& address = *reinterpret_cast<const sockaddr_ll*>(device->ifa_addr);
    if (address.sll_hatype != ARPHRD_ETHER) continue;
    std::string digits;
    for (int i = 0; i < address.sll_halen; ++i) {
      for (const int half : {address.sll_addr[i] >> 4, address.sll_addr[i] & 15}) digits += "0123456789ABCDEF"[half];
    }
    return digits;
  }
  return {};
}

std::string WordSplitter::SplitTheWord(const std::string& textToSplit, int wordNum) {
  if (wordNum <= 0) return textToSplit;
  std::string rows;
  int words = 1;
  for (const char letter : textToSplit) {
    const bool isSpace = letter == ' ' || letter == '\n' || letter == '\t';
    rows += !isSpace ? letter : words++ % wordNum == 0 ? '\n' : ' ';
  }
  return rows;
}

namespace {

std::string Unescape(std::string_view text) {
  std::string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    unsigned char code = 0;
    const char* digits = text.data() + i + 1;
    if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
      plain += static_cast<char>(code);
      i += 2;
    } else {
      plain += text[i] == '+' ? ' ' : text[i];
    }
  }
  return plain;
}

}  // namespace

std::vector<std::pair<std::string, std::string>> ParseQueryString(std::string_view query) {
  if (query.starts_with('?')) query.remove_prefix(1);
  std::vector<std::pair<std::string, std::string>> pairs;
  while (!query.empty()) {
    const std::string_view pair = query.substr(0, query.find('&'));
    query.remove_prefix(std::min(pair.size() + 1, query.size()));
    const std::size_t equals = pair.find('=');
    if (equals == std::string_view::npos) {
      pairs.emplace_back("", Unescape(pair));
    } else {
      pairs.emplace_back(Unescape(pair.substr(0, equals)), Unescape(pair.substr(equals + 1)));
    }
  }
  return pairs;
}

}  // namespace veloria
