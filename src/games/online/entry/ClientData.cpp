/*
 * Connects the JSON names of a profile with the members of the structs, and reads those members
 * whose text is itself JSON. Such texts stay unparsed in the profile until CountOf or
 * GetGameHistory is called, and each call parses them again.
 */
#include "games/online/entry/ClientData.h"

#include "base/Json.h"
#include "base/SameText.h"
#include "models/json/Members.h"

namespace veloria {

const models::Members SouvenirCityProfileData::members = models::MembersOf<SouvenirCityProfileData>({
    {"total_likes_count", &SouvenirCityProfileData::totalLikesCount},
    {"total_views_count", &SouvenirCityProfileData::totalViewsCount},
});

// The keys are those of the server's message and often differ from the member names: "vip" fills
// isVipPlus, and "vip_m" fills isVipNormal. When a member is renamed, its key must stay.
const models::Members ClientData::members = models::MembersOf<ClientData>({
    {"client_id", &ClientData::id},
    {"client_name", &ClientData::name},
    {"bio", &ClientData::bio},
    {"client_number", &ClientData::number},
    {"avatar", &ClientData::avatarIndex},
    {"client_level", &ClientData::level},
    {"status", &ClientData::status},
    {"border", &ClientData::border},
    {"banned", &ClientData::isBanned},
    {"report", &ClientData::reportCount},
    {"verification", &ClientData::verificationType},
    {"vip", &ClientData::isVipPlus},
    {"vip_m", &ClientData::isVipNormal},
    {"version", &ClientData::version},
    {"achievements", &ClientData::achievementIndexes},
    {"chamber_cup", &ClientData::chamberCups},
    {"win_online", &ClientData::winOnline},
    {"lose_online", &ClientData::loseOnline},
    {"win_offline", &ClientData::winOffline},
    {"lose_offline", &ClientData::loseOffline},
    {"total_wins", &ClientData::totalWins},
    {"shop_info", &ClientData::shopInfo},
    {"friend_visibility", &ClientData::friendsVisibility},
    {"private_chat_permissibility", &ClientData::privateChatPermissibility},
    {"profile_souvenir_visibility", &ClientData::souvenirVisibility},
    {"can_show_visitors", &ClientData::canShowVisitors},
    {"visitors", &ClientData::visitors},
    {"tournament_booster", &ClientData::tournamentBooster},
    {"souvenir_city_data", &ClientData::souvenirCityData},
    {"vnn_token", &ClientData::vnnToken},
    {"fcm_token", &ClientData::fcmToken},
    {"game_history", &ClientData::gameHistory},
});

// With the text {"Hokm": 12, "Ludo": 3}, the mode "hokm" gives 12, and a mode that isn't listed
// gives 0. If two names differ only in capital letters, the first one counts. An error while
// parsing isn't caught here.
int ClientData::CountOf(const models::Text& games, std::string_view gameMode) {
  if (games.empty()) return 0;
  for (const auto& [mode, count] : Json::Parse(games).Members()) {
    if (IsSameText(mode, gameMode)) return count.As<int>();
  }
  return 0;
}

std::optional<models::GameHistory> ClientData::GetGameHistory() const {
  // Only a null text means that there is no history; an empty text still goes to FromJson.
  if (gameHistory.IsNull()) return std::nullopt;
  return models::FromJson<models::GameHistory>(gameHistory);
}

}  // namespace veloria
