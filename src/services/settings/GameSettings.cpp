/*
 * Answers questions about the player's role, the app store and the player's own choices. Roles and
 * store lists come from the app configuration, so until `Configuration::Read` has filled it they
 * act as if the settings were missing. The choices are read from `Preferences` at each call, and
 * nothing is cached here. Some setters write through `PlayerData::Save` and others straight to
 * `Preferences`, while the getters read from `Preferences` in both cases.
 */
#include "services/settings/GameSettings.h"

#include <array>

#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "player/OwnId.h"
#include "player/PlayerData.h"

namespace veloria {

namespace {

constexpr std::array stores = {"googlePlay", "appStore", "velorPay", "cafebazaar", "myket", "sibApp", "editor"};
// The position of a name is the numeric value of its enumerator, both when reading and when
// saving. The order here must therefore stay the same as in the enumeration: "Private" is at index
// 2, as is `ProfileFriendsVisibilityType::Private`.
constexpr std::array visibilities = {"None", "Public", "Private"};
constexpr std::array permissions = {"None", "All", "FriendsOnly"};

// Converts a stored name to its enumeration value. An unknown name gives the first value.
template <typename Enum, std::size_t count>
Enum StoredName(const char* key, const std::array<const char*, count>& names) {
  const auto found = std::find(names.begin(), names.end(), Preferences::GetString(key));
  return found == names.end() ? Enum{} : static_cast<Enum>(found - names.begin());
}

}  // namespace

bool GameSettings::Flag(const char* key) { return Preferences::GetInt(key) == 1; }
void GameSettings::SaveFlag(const char* key) { PlayerData::Save(key, 1); }

bool GameSettings::Is_King() { return CheckKing(OwnId()); }

// A missing "king_id" setting reads as an empty text. Without the first test, a player whose id is
// empty would then count as the king.
bool GameSettings::CheckKing(const std::string& idToCheck) { return !idToCheck.empty() && idToCheck == KingID(); }

bool GameSettings::IsChatAdmin() {
  const Json* admins = AppData().Find("chat_admins");
  if (!admins || !admins->IsList()) return false;
  // The id is turned into a JSON value once, so that it can be compared directly with the entries
  // of the list.
  const Json self = OwnId();
  const auto& entries = admins->Entries();
  return std::find(entries.begin(), entries.end(), self) != entries.end();
}

std::vector<std::string> GameSettings::Markets(const char* key) {
  const std::string text = Setting(key, std::string());
  std::vector<std::string> markets;
  // With "googlePlay-foo-myket", the passes cut out 0 to 10, 11 to 14 and 15 to 20, and "foo" is
  // dropped. Then `begin` is 21, past the size of 20, and the loop ends. An empty text takes one
  // pass, whose empty name is no store, so the list stays empty.
  for (std::size_t begin = 0; begin <= text.size();) {
    // After the last "-", `find` gives `npos`. Limiting it to the size keeps `end + 1` from
    // wrapping round to 0, which would restart the loop for ever.
    const std::size_t end = std::min(text.find('-', begin), text.size());
    std::string name = text.substr(begin, end - begin);
    if (std::find(stores.begin(), stores.end(), name) != stores.end()) markets.push_back(std::move(name));
    begin = end + 1;
  }
  return markets;
}

bool GameSettings::IsMarketOf(const char* key) {
  const std::vector<std::string> markets = Markets(key);
  // A missing setting gives an empty list, so the feature is off in every store until the
  // configuration names some.
  return std::find(markets.begin(), markets.end(), Application::StoreChannel()) != markets.end();
}

void GameSettings::SetCityShortcutEnabled(bool isEnabled) {
  Preferences::SetInt("is_city_shortcut_enabled", isEnabled);
}
int GameSettings::PitchLevel() { return Preferences::GetInt("pitch_level"); }

ProfileFriendsVisibilityType GameSettings::ProfileFriendsFriendVisibilityType() {
  return StoredName<ProfileFriendsVisibilityType>("profile_friend_visibility", visibilities);
}

void GameSettings::SetProfileFriendsFriendVisibilityType(ProfileFriendsVisibilityType type) {
  // The choice is stored as a name, not as a number. `type` is used as an index without a check,
  // so it must be one of the declared enumerators.
  PlayerData::Save("profile_friend_visibility", visibilities[static_cast<std::size_t>(type)]);
}

ProfileFriendsVisibilityType GameSettings::ProfileSouvenirVisibility() {
  return StoredName<ProfileFriendsVisibilityType>("profile_souvenir_visibility", visibilities);
}

void GameSettings::SetProfileSouvenirVisibility(ProfileFriendsVisibilityType type) {
  PlayerData::Save("profile_souvenir_visibility", visibilities[static_cast<std::size_t>(type)]);
}

PrivateChatPermissibilityType GameSettings::PrivateChatPermissibility() {
  return StoredName<PrivateChatPermissibilityType>("private_chat_permissibility", permissions);
}

void GameSettings::SetPrivateChatPermissibility(PrivateChatPermissibilityType type) {
  PlayerData::Save("private_chat_permissibility", permissions[static_cast<std::size_t>(type)]);
}

DateTime GameSettings::RegisterDate() {
  // The server writes the date of the player's registration in UTC.
  return DateTime::ParseUtc(Preferences::GetString("register_date"), storedDatePattern).value_or(DateTime());
}

// Vibration counts as on until a choice has been stored.
bool GameSettings::VibrateOn() { return Preferences::GetInt("vibration", 1) == 1; }
void GameSettings::SetVibrateOn(bool isOn) { Preferences::SetInt("vibration", isOn); }
int GameSettings::AudienceVisitor() { return Preferences::GetInt("audience_visitor"); }
void GameSettings::SetAudienceVisitor(int count) { Preferences::SetInt("audience_visitor", count); }
int GameSettings::AdsLimitCount() { return Preferences::GetInt("adslimitcount", 5); }
void GameSettings::SetAdsLimitCount(int count) { Preferences::SetInt("adslimitcount", count); }
int GameSettings::ForceVideo() { return Preferences::GetInt("forcevideo", 3); }
void GameSettings::SetForceVideo(int games) { PlayerData::Save("forcevideo", games); }

}  // namespace veloria
