/*
 * Turns the start-up table from the remote config into stored state: server addresses and the
 * protocol go to the preferences, HTTP settings to VelorServices. ApplyTable reads the numbers
 * before it writes anything, so a malformed one throws and leaves both as they were. The
 * `addresses` list drives storing and forgetting alike, while FindClosingNotice only reads the
 * table.
 */
#include "app/startup/StartupTable.h"

#include <array>
#include <charconv>

#include "base/Error.h"
#include "engine/platform/Preferences.h"
#include "services/backend/VelorServices.h"

namespace veloria::startup {

namespace {

// The key in the table and the preference can differ: CHAT_SERVER_ADDRESS is stored as
// CHAT_ADDRESS.
struct Address {
  const char* key;
  const char* preference;
  bool isForgotten;  // at every start
};

constexpr std::array addresses = {
    Address{"VNN_URL", "VNN_URL", false},
    Address{"VNFS_URL", "VNFS_URL", false},
    Address{"CHAT_SERVER_ADDRESS", "CHAT_ADDRESS", true},
    Address{"VOICE_SERVER_ADDRESSES", "VOICE_ADDRESSES", true},
    Address{"VN_URL", "VN_URL", false},
    Address{"VN_HOKM_URL", "VN_HOKM_URL", false},
    Address{"VN_FOURSTONES_URL", "VN_FOURSTONES_URL", false},
    Address{"VN_SEVEN_UNO_URL", "VN_SEVEN_UNO_URL", false},
    Address{"VN_DUEL_URL", "VN_DUEL_URL", false},
    Address{"VN_EVENT_URL", "VN_EVENT_URL", false},
    Address{"VN_DARO_URL", "VN_DARO_URL", false},
    Address{"VN_MAFIA_URL", "VN_MAFIA_URL", false},
    Address{"VN_BINGO_URL", "VN_BINGO_URL", false},
    Address{"VN_LUDO_URL", "VN_LUDO_URL", false},
    Address{"VN_DOMINO_URL", "VN_DOMINO_URL", false},
    Address{"VN_SHELEM_URL", "VN_SHELEM_URL", false},
    Address{"REALTIME_SERVER_ADDRESS", "REALTIME_SERVER_ADDRESS", true},
    Address{"HOKM_SERVER_ADDRESS", "HOKM_SERVER_ADDRESS", true},
    Address{"FOURSTONES_SERVER_ADDRESS", "FOURSTONES_SERVER_ADDRESS", true},
    Address{"SEVEN_UNO_SERVER_ADDRESS", "SEVEN_UNO_SERVER_ADDRESS", true},
    Address{"DUEL_SERVER_ADDRESS", "DUEL_SERVER_ADDRESS", true},
    Address{"EVENT_SERVER_ADDRESS", "EVENT_SERVER_ADDRESS", true},
    Address{"DARO_SERVER_ADDRESS", "DARO_SERVER_ADDRESS", true},
    Address{"MAFIA_SERVER_ADDRESS", "MAFIA_SERVER_ADDRESS", true},
    Address{"BINGO_SERVER_ADDRESS", "BINGO_SERVER_ADDRESS", true},
    Address{"LUDO_SERVER_ADDRESS", "LUDO_SERVER_ADDRESS", true},
    Address{"DOMINO_SERVER_ADDRESS", "DOMINO_SERVER_ADDRESS", true},
    Address{"SHELEM_SERVER_ADDRESS", "SHELEM_SERVER_ADDRESS", true},
};

constexpr const char* protocolKey = "VN_PROTOCOL";

std::string TextOf(const Json& properties, const char* key) { return properties[key].As<std::string>(); }

int WholeNumber(const Json& properties, const char* key) {
  const std::string text = TextOf(properties, key);
  int number = 0;
  const auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be a number: "12" and "-3" pass, while "12ms" leaves "ms" over and
  // throws. An empty text, a leading space and a value too large for an int are refused too.
  if (error != std::errc() || rest != text.data() + text.size())
    throw Error(std::string(key) + " is no whole number: " + text);
  return number;
}

}  // namespace

void RemoveStoredConfigs() {
  for (const Address& address : addresses) {
    // An address that isn't marked, such as VN_URL, outlives this call, so its last value is still
    // stored if no new table arrives.
    if (address.isForgotten) Preferences::Delete(address.preference);
  }
  for (const char* key : {protocolKey, "piggy_bank_start_date", "piggy_bank_end_date", "piggy_bank_description"}) {
    Preferences::Delete(key);
  }
}

void ApplyHttpSettings(const Json& properties) {
  // Only the exact text "1" switches a flag on; "true" or an empty text leaves it off.
  const auto flag = [&](const char* key) { return TextOf(properties, key) == "1"; };
  const auto number = [&](const char* key) { return WholeNumber(properties, key); };
  // On a copy first: a table that can't be read to its end changes nothing.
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
  // The results aren't used. A lookup that throws does so here, before anything is stored.
  for (const Address& address : addresses) properties[address.key];
  for (const char* key : {"FIRST_MSG", "FIRST_MSG_EN", "STATUS", "ANDROID_LINK_URL", "IOS_LINK_URL"}) properties[key];
  const int protocol = WholeNumber(properties, protocolKey);
  // This can still throw at a bad number, so it comes before the preferences are written.
  // Otherwise new addresses could stand beside old settings.
  ApplyHttpSettings(properties);
  for (const Address& address : addresses) Preferences::SetString(address.preference, TextOf(properties, address.key));
  Preferences::SetInt(protocolKey, protocol);
}

// CLOSED counts only with a Persian text and LINK only with a link; otherwise there is no notice
// and the start goes on. With LINK both texts may be empty, and Startup then shows its own.
std::optional<ClosingNotice> FindClosingNotice(const Json& properties) {
  const std::string status = TextOf(properties, "STATUS");
  const std::string fa = TextOf(properties, "FIRST_MSG");
  const std::string en = TextOf(properties, "FIRST_MSG_EN");
  if (status == "CLOSED" && !fa.empty()) return ClosingNotice{fa, en, ""};
  const std::string link = TextOf(properties, "ANDROID_LINK_URL");
  if (status == "LINK" && !link.empty()) return ClosingNotice{fa, en, link};
  return std::nullopt;
}

}  // namespace veloria::startup
