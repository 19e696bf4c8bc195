#include "engine/platform/Preferences.h"

#include <charconv>
#include <filesystem>

#include "base/Json.h"
#include "base/KnownHost.h"
#include "base/Log.h"
#include "engine/platform/Files.h"

namespace veloria {

namespace {

using Value = std::variant<int, float, std::string>;

constexpr double usualWait = 0.2;
constexpr double waitAfterFailure = 2;
constexpr double betweenWarnings = 60;

int holds = 0;
// Functions that must wait until the last object of the class `Hold` is gone. As long as one exists, changes to the
// preferences aren't written to the disk.
std::vector<std::function<void()>> waiting;

struct Store {
  std::string folder;
  std::map<std::string, Value, std::less<>> values;
  // The functions that make those texts which are costly to make. Such a text is made only when somebody reads it, or
  // when the file is written.
  std::map<std::string, std::function<std::string()>, std::less<>> later;
  bool isChanged = false;
  double changedAt = -1;
  Json::Record secrets;
  bool areSecretsChanged = false;
  bool isRefused = false;  // whether the last attempt to write the preferences to the disk has failed
  double warnedAt = -betweenWarnings;

  std::string Path() const { return folder + "/preferences.json"; }
  std::string SecretsPath() const { return folder + "/credentials.json"; }

  void Set(std::string_view key, Value value) {
    if (const auto found = later.find(key); found != later.end()) later.erase(found);
    const auto [place, isNew] = values.try_emplace(std::string(key));
    if (!isNew && place->second == value) return;
    place->second = std::move(value);
    isChanged = true;
  }

  // Tries to write to the disk, and gives false if that fails. The failure is logged only once, although writing is
  // tried again every few seconds.
  bool Try(const std::function<void()>& write) {
    const auto keepSilent = [](log::Level, std::string_view) {};
    isRefused = !log::Guard("Preferences", write, isRefused ? keepSilent : log::Write);
    return !isRefused;
  }

  void SaveSecrets() {
    areSecretsChanged = !folder.empty() && !Try([this] {
      WriteFile(SecretsPath(), Json(secrets).WriteIndented(), FileAccess::OwnerOnly);
    });
  }
};

void MakeLate(Store& store, std::string_view key) {
  const auto found = store.later.find(key);
  if (found != store.later.end()) store.Set(key, std::exchange(found->second, {})());
}

Store& Open() {
  static Store store;
  return store;
}

std::string FloatText(float value) {
  char buffer[32];
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

// Converts a text to a number if the whole text is one. The texts "True" and "False", which stand for flags in restored
// data, count as 1 and 0.
int NumberOr(const std::string& text, int fallback) {
  if (text == "True" || text == "False") return text == "True" ? 1 : 0;
  int number = 0;
  const char* end = text.data() + text.size();
  const auto [rest, error] = std::from_chars(text.data(), end, number);
  return error == std::errc() && rest == end ? number : fallback;
}

// The file lists integers, floats and texts separately, because JSON doesn't distinguish 1 from 1.0.
void ReadValues(const Json& json, std::map<std::string, Value, std::less<>>& values) {
  for (const auto& [key, value] : json["integers"].Members()) values[key] = value.As<int>();
  for (const auto& [key, value] : json["floats"].Members()) values[key] = value.As<float>();
  for (const auto& [key, value] : json["texts"].Members()) values[key] = value.As<std::string>();
}

std::string WriteValues(const std::map<std::string, Value, std::less<>>& values) {
  Json::Record kinds[3];
  for (const auto& [key, value] : values) {
    Json json = std::visit([](const auto& plain) { return Json(plain); }, value);
    // Writes a number in its shortest form, so that 0.1f doesn't become 0.10000000149.
    if (const float* number = std::get_if<float>(&value)) json = std::stod(FloatText(*number));
    kinds[value.index()].emplace_back(key, std::move(json));
  }
  return Json(Json::Record{{"integers", kinds[0]}, {"floats", kinds[1]}, {"texts", kinds[2]}}).WriteIndented();
}

}  // namespace

void Preferences::Open(const std::string& folder) {
  Save();
  Store& store = veloria::Open();
  store = Store();
  store.folder = folder;
  std::filesystem::create_directories(folder);
  if (const auto text = ReadFile(store.Path())) {
    const bool isRead = log::Guard("Preferences", [&] { ReadValues(Json::Parse(*text), store.values); });
    if (!isRead) std::filesystem::rename(store.Path(), store.Path() + ".damaged");
  }
  if (const auto text = ReadFile(store.SecretsPath())) {
    log::Guard("Credentials", [&] { store.secrets = Json::Parse(*text).Members(); });
  }
}

int Preferences::GetInt(std::string_view key, int fallback) {
  const auto& values = veloria::Open().values;
  const auto found = values.find(key);
  if (found == values.end()) return fallback;
  if (const int* number = std::get_if<int>(&found->second)) return *number;
  if (const auto* text = std::get_if<std::string>(&found->second)) return NumberOr(*text, fallback);
  return fallback;
}

std::string Preferences::GetString(std::string_view key, std::string_view fallback) {
  MakeLate(veloria::Open(), key);
  const auto& values = veloria::Open().values;
  const auto found = values.find(key);
  if (found == values.end()) return std::string(fallback);
  if (const int* number = std::get_if<int>(&found->second)) return std::to_string(*number);
  if (const float* number = std::get_if<float>(&found->second)) return FloatText(*number);
  return std::get<std::string>(found->second);
}

Json Preferences::GetRecord(std::string_view key) {
  Json record = Json::Record();
  log::Guard(key, [&] {
    Json stored = Json::Parse(GetString(key, "{}"));
    stored.Members();  // throws an exception if this is no record
    record = std::move(stored);
  });
  return record;
}

void Preferences::ForEach(std::string_view key, const std::function<void(const Json& entry)>& read) {
  log::Guard(key, [&] {
    const Json list = Json::Parse(GetString(key, "[]"));
    for (const Json& entry : list.Entries()) read(entry);
  });
}

void Preferences::SetInt(std::string_view key, int value) { veloria::Open().Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { veloria::Open().Set(key, value); }
void Preferences::SetString(std::string_view key, std::string_view value) {
  veloria::Open().Set(key, std::string(value));
}

void Preferences::SetStringLater(std::string_view key, std::function<std::string()> make) {
  Store& store = veloria::Open();
  store.values.try_emplace(std::string(key), std::string());
  store.later[std::string(key)] = std::move(make);
  store.isChanged = true;
}

bool Preferences::IsYetToBeMade(std::string_view key) { return veloria::Open().later.contains(key); }

bool Preferences::Has(std::string_view key) { return veloria::Open().values.contains(key); }

void Preferences::Delete(std::string_view key) {
  Store& store = veloria::Open();
  store.later.erase(std::string(key));
  if (const auto found = store.values.find(key); found != store.values.end()) {
    store.values.erase(found);
    store.isChanged = true;
  }
}

void Preferences::DeleteAll() {
  Store& store = veloria::Open();
  store.isChanged |= !store.values.empty();
  store.values.clear();
  store.later.clear();
}

Preferences::Hold::Hold() { ++holds; }

Preferences::Hold::~Hold() {
  if (--holds > 0) return;
  Save();
  for (const auto& step : std::exchange(waiting, {})) log::Guard("Preferences", step);
}

void Preferences::WhenSaved(std::function<void()> step) {
  if (holds == 0) return step();
  waiting.push_back(std::move(step));
}

bool Preferences::Save() {
  Store& store = veloria::Open();
  if (store.areSecretsChanged) store.SaveSecrets();
  if (holds > 0 || !store.isChanged || store.folder.empty()) return true;
  while (!store.later.empty()) MakeLate(store, std::string(store.later.begin()->first));
  store.isChanged = !store.Try([&] { WriteFile(store.Path(), WriteValues(store.values)); });
  store.changedAt = -1;
  return !store.isChanged;
}

void Preferences::SaveSoon(double now) {
  Store& store = veloria::Open();
  if (store.isChanged || store.areSecretsChanged) {
    if (store.changedAt < 0) store.changedAt = now;
    if (now - store.changedAt >= (store.isRefused ? waitAfterFailure : usualWait)) {
      store.changedAt = -1;
      Save();
    }
  }
  const bool isLost = store.isRefused || !AreFilesKept();
  if (isLost && now - store.warnedAt >= betweenWarnings && warn && warn()) store.warnedAt = now;
}

namespace {

// The key under which the file tells whose secret this is.
std::string HostKey(std::string_view key) { return std::string(key) + " host"; }

}  // namespace

std::string Credentials::Get(std::string_view key) {
  const Json secrets(Open().secrets);
  return secrets.GetOr(HostKey(key), std::string()) == KnownHost::Identity() ? secrets.GetOr(key, std::string()) : "";
}

void Credentials::Set(std::string_view key, std::string_view value) {
  Store& store = Open();
  Json secrets(store.secrets);
  secrets.Set(key, value);
  secrets.Set(HostKey(key), KnownHost::Identity());
  store.secrets = secrets.Members();
  store.SaveSecrets();
}

}  // namespace veloria
