/*
 * Keeps titles as a JSON list in the preferences, oldest first, and holds nothing in memory
 * between calls.
 */
#include "social/friends/MissedCalls.h"

#include "base/Json.h"
#include "engine/platform/Preferences.h"

namespace veloria {

namespace {

constexpr const char* key = "missed_calls";
constexpr std::size_t most = 5;

std::vector<std::string> Read() {
  std::vector<std::string> titles;
  Preferences::ForEach(key, [&](const Json& title) { titles.push_back(title.As<std::string>()); });
  return titles;
}

void Keep(const std::vector<std::string>& titles) {
  Json list = Json::List();
  for (const std::string& title : titles) list.Add(title);
  Preferences::SetString(key, list.Write());
}

}  // namespace

void MissedCalls::Note(const std::string& title) {
  std::vector<std::string> titles = Read();
  // A repeated title moves to the end instead of taking a second place: A, B and then A leave B,
  // A.
  std::erase(titles, title);
  titles.push_back(title);
  // A sixth title pushes out the oldest.
  if (titles.size() > most) titles.erase(titles.begin());
  Keep(titles);
}

std::optional<std::string> MissedCalls::Take() {
  if (!Preferences::Has(key)) return {};
  std::vector<std::string> titles = Read();
  std::optional<std::string> first;
  if (!titles.empty()) {
    first = titles.front();
    titles.erase(titles.begin());
  }
  // Without titles the key goes too, so the next call ends at the check above.
  titles.empty() ? Preferences::Delete(key) : Keep(titles);
  return first;
}

}  // namespace veloria
