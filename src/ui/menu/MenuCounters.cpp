#include "ui/menu/MenuCounters.h"

#include <charconv>

#include "base/Numbers.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"

namespace veloria {

namespace {

// People and servers write numbers in many ways: " 1,234.50 ", "-5", "5-", "(5)", "1e3".
std::optional<double> ReadNumber(std::string_view text) {
  const auto trim = [&] {
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
  };
  trim();
  bool isNegative = false;
  if (text.starts_with('(') && text.ends_with(')')) {
    isNegative = true;
    text = text.substr(1, text.size() - 2);
  } else if (text.starts_with('-') || text.starts_with('+')) {
    isNegative = text.front() == '-';
    text.remove_prefix(1);
  } else if (text.ends_with('-') || text.ends_with('+')) {
    isNegative = text.back() == '-';
    text.remove_suffix(1);
  }
  trim();
  if (text.empty() || !(std::isdigit(static_cast<unsigned char>(text[0])) || text[0] == '.')) return {};
  std::string plain(text);
  const std::size_t point = std::min(plain.find('.'), plain.size());
  plain.erase(std::remove(plain.begin(), plain.begin() + static_cast<std::ptrdiff_t>(point), ','),
              plain.begin() + static_cast<std::ptrdiff_t>(point));
  double value = 0;
  const auto [end, error] = std::from_chars(plain.data(), plain.data() + plain.size(), value);
  if (error != std::errc() || end != plain.data() + plain.size()) return {};
  return isNegative ? -value : value;
}

}  // namespace

void MenuCounters::Describe(Type& type) {
  type.Field("coin", &MenuCounters::coin);
  type.Field("ticket", &MenuCounters::ticket);
  type.Field("lucky", &MenuCounters::lucky);
  type.Field("level", &MenuCounters::level);
  type.OptionalField("ticketDonate", &MenuCounters::ticketDonate);
  type.OptionalField("ticketDonateObj", &MenuCounters::ticketDonateObj);
  type.OptionalField("ticketBlocked", &MenuCounters::ticketBlocked);
  type.OptionalField("ticketBlockedObj", &MenuCounters::ticketBlockedObj);
  type.OptionalField("maxCoin", &MenuCounters::maxCoin);
  type.OptionalField("maxTicket", &MenuCounters::maxTicket);
  type.OptionalField("maxDonateTicket", &MenuCounters::maxDonateTicket);
  type.OptionalField("coin3D", &MenuCounters::coin3D);
  type.OptionalField("ticket3D", &MenuCounters::ticket3D);
  type.OptionalField("coin3DParent", &MenuCounters::coin3DParent);
  type.OptionalField("targetCoin", &MenuCounters::targetCoin);
  type.OptionalField("targetTicket", &MenuCounters::targetTicket);
}

std::string MenuCounters::SetNut(const std::string& number) {
  if (number.find_first_not_of(" \t\r\n") == std::string::npos) return "";
  const auto value = ReadNumber(number);
  return value ? FormatNumber(*value, 2) : number;
}

std::string MenuCounters::SetNut(int number) { return FormatInteger(number); }

void MenuCounters::ShowCoin() { coin->text = SetNut(Preferences::GetInt("coin", 500)); }
void MenuCounters::SetTicket() { ticket->text = SetNut(Preferences::GetInt("gem", 50)); }
void MenuCounters::SetLucky() { lucky->text = SetNut(Preferences::GetInt("lucky", 5)); }

void MenuCounters::SetLevel() {
  for (const Ref<Text>& label : level) label->text = std::to_string(Preferences::GetInt("level", 1));
}

void MenuCounters::SetTicketDonate() {}
void MenuCounters::CkeckMaxResources() {}

}  // namespace veloria
