#include "services/arrival/StartupTable.h"

#include <charconv>

#include "base/Error.h"
#include "engine/platform/Preferences.h"
#include "services/backend/VelorServices.h"
#include "services/plugins/RemoteConfig.h"

namespace veloria::startup {

namespace {

// The name under which the device stores a server address from the start-up table. The name is empty for entries that
// are no addresses and aren't stored.
std::string PreferenceOf(const std::string& key) {
  if (key == "CHAT_SERVER_ADDRESS") return "CHAT_ADDRESS";
  if (key == "VOICE_SERVER_ADDRESSES") return "VOICE_ADDRESSES";
  const bool isAddress = key.ends_with("_SERVER_ADDRESS") || (key.starts_with("VN") && key.ends_with("_URL"));
  return isAddress ? key : "";
}

// The keys that every start-up table of server addresses must have. The table that is shipped with the game has all of
// them.
const Json::Record& ExpectedKeys() {
  static const Json table = RevavIzodaroRemoteConfig::DefaultConfig();
  return table.Members();
}

constexpr const char* protocolKey = "VN_PROTOCOL";

std::string TextOf(const Json& properties, std::string_view key) { return properties[key].As<std::string>(); }

int WholeNumber(const Json& properties, const char* key) {
  const std::string text = TextOf(properties, key);
  int number = 0;
  const auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || rest != text.data() + text.size()) {
    throw Error(std::string(key) + " is no whole number: " + text);
  }
  return number;
}

}  // namespace

void RemoveStoredConfigs() {
  for (const auto& [key, value] : ExpectedKeys()) {
    // Keeps the stored addresses of the load balancers, because a new start-up table may lack them.
    const bool isServer = key.find("_SERVER_ADDRESS") != key.npos;
    if (isServer) Preferences::Delete(PreferenceOf(key));
  }
  for (const char* key : {protocolKey, "piggy_bank_start_date", "piggy_bank_end_date", "piggy_bank_description"}) {
    Preferences::Delete(key);
  }
}

void ApplyHttpSettings(const Json& properties) {
  const auto flag = [&](const char* key) { return TextOf(properties, key) == "1"; };
  const auto number = [&](const char* key) { return WholeNumber(properties, key); };
  // Changes a copy of the HTTP settings first, so that a start-up table with a mistake leaves the settings as they
  // were.
  VelorServicesSetting setting = VelorServices::Setting();
  setting.onlineUrl = TextOf(properties, "BASE_URL_V2");
  setting.useNativeHttpBackendAndroid = flag("NATIVE_HTTP_ANDROID");
  setting.useNativeHttpBackendIos = flag("NATIVE_HTTP_IOS");
  setting.useHttpRetry = flag("RETRY_REQUESTS_ENABLED");
  setting.httpRetryMaxAttempts = number("RETRY_REQUESTS_MAX_ATTEMPTS");
  setting.httpRetryFirstJitterMinMs = number("RETRY_REQUESTS_FIRST_JITTER_MIN_MS");
  setting.httpRetryFirstJitterMaxMs = number("RETRY_REQUESTS_FIRST_JITTER_MAX_MS");
  setting.httpRetryNextJitterMinMs = number("RETRY_REQUESTS_NEXT_JITTER_MIN_MS");
  setting.httpRetryNextJitterMaxMs = number("RETRY_REQUESTS_NEXT_JITTER_MAX_MS");
  VelorServices::Setting() = std::move(setting);
}

void ApplyTable(const Json& properties) {
  for (const auto& [key, value] : ExpectedKeys()) TextOf(properties, key);
  const int protocol = WholeNumber(properties, protocolKey);
  ApplyHttpSettings(properties);
  for (const auto& [key, value] : ExpectedKeys()) {
    if (const std::string preference = PreferenceOf(key); !preference.empty()) {
      Preferences::SetString(preference, TextOf(properties, key));
    }
  }
  Preferences::SetInt(protocolKey, protocol);
}

std::optional<ClosingNotice> FindClosingNotice(const Json& properties) {
  const std::string status = TextOf(properties, "STATUS");
  const Words words{.fa = TextOf(properties, "FIRST_MSG"), .en = TextOf(properties, "FIRST_MSG_EN")};
  if (status == "CLOSED" && !words.fa.empty()) return ClosingNotice{words, ""};
  const std::string link = TextOf(properties, "ANDROID_LINK_URL");
  if (status == "LINK" && !link.empty()) return ClosingNotice{words, link};
  return std::nullopt;
}

}  // namespace veloria::startup
