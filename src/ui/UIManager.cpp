/*
 * Joins panels and toasts into one component, and writes numbers the way the game shows them.
 * Awake() collects the panels from this object; after that, Update() refreshes the allowed page
 * before it looks at the back key. SetNut() formats what ReadNumber() finds in a text, and gives
 * the text back unchanged if nothing is found.
 */
#include "ui/UIManager.h"

#include <charconv>

#include "base/Numbers.h"
#include "base/Trim.h"
#include "engine/Describe.h"
#include "engine/input/Input.h"

namespace veloria {

VELORIA_COMPONENT(UIManager)

namespace {

// Reads a number in any of the forms in which people and servers write it: " 1,234.50 ", "-5", "5-", "(5)", "1e3".
std::optional<double> ReadNumber(std::string_view text) {
  text = Trim(text);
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
  text = Trim(text);
  // Only one sign has been taken off, so "--5" and "(-5)" end here, as do words such as "inf".
  if (text.empty() || !(std::isdigit(static_cast<unsigned char>(text[0])) || text[0] == '.')) return {};
  std::string plain(text);
  const std::size_t point = std::min(plain.find('.'), plain.size());
  // Removes commas only before the point: "1,234.50" becomes "1234.50", while the comma in "1.2,3"
  // stays, so that this text is rejected below.
  plain.erase(std::remove(plain.begin(), plain.begin() + static_cast<std::ptrdiff_t>(point), ','),
              plain.begin() + static_cast<std::ptrdiff_t>(point));
  double value = 0;
  const auto [end, error] = ReadFraction(plain.data(), plain.data() + plain.size(), value);
  if (error != std::errc() || end != plain.data() + plain.size()) return {};
  return isNegative ? -value : value;
}

}  // namespace

void UIManager::Describe(Type& type) {
  Panels::Describe(type);
  Toast::Describe(type);
  VELORIA_OPERATIONS(UIManager, ExitApp);
}

void UIManager::Awake() { CollectPanels(GetObject()); }

void UIManager::Update() {
  UpdateAllowedPage();
  // Ignores the back key while the game waits for a server's answer.
  if (Input::Get().WasBackPressed() && !IsChangingPage() && !IsLoading()) StepBack();
}

std::string UIManager::SetNut(const std::string& number) {
  if (Trim(number).empty()) return "";
  const auto value = ReadNumber(number);
  return value ? FormatNumber(*value, 2) : number;
}

std::string UIManager::SetNut(int number) { return FormatInteger(number); }

}  // namespace veloria
