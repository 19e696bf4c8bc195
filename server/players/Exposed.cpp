/*
 * Turns what a player's device has uploaded into the profile, friend card and seat that others
 * see. Expose copies known fields into a new record instead of passing the upload on, so unknown
 * fields drop out. PublicProfileOf reads a stored profile back, or makes a default one, and hands
 * claimed marks to ShowPrivileges and ShowBooster. FriendCard and Seat only rearrange such a
 * profile, and read it through Number and Text, which give a fallback rather than throw.
 */
#include "server/players/Exposed.h"

#include <algorithm>
#include <array>

#include "base/Error.h"
#include "server/configuration/ShownName.h"
#include "server/core/Refusal.h"
#include "server/players/Boosters.h"
#include "server/players/Players.h"
#include "server/players/Privileges.h"

namespace veloria::server::players {

namespace {

// GetChecked throws an Error for a value that doesn't fit the type of the fallback; here that
// counts the same as a missing value.
template <typename T>
T ReadOr(const Json& record, std::string_view key, T fallback) {
  try {
    return record.GetChecked(key, fallback);
  } catch (const Error&) {
    return fallback;
  }
}

}  // namespace

int Number(const Json& record, std::string_view key, int fallback) { return ReadOr(record, key, fallback); }

std::string Text(const Json& record, std::string_view key, const char* fallback, std::size_t longest) {
  const Json* value = record.Find(key);
  if (!value || !value->IsText()) return fallback;
  std::string text = value->As<std::string>();
  // A text that is too long is replaced as a whole, not cut, so no half name remains. The length
  // is in bytes, not characters.
  return text.size() <= longest ? text : fallback;
}

Json Numbers(const Json* value, std::string_view inner) {
  Json list = value ? *value : Json();
  try {
    // Each pass removes one layer, either a text or an enclosing record. Three passes are enough
    // for a text that holds a record whose inner value is again a text such as "[1, 2]": parsing
    // gives the record, the lookup gives the inner text, and parsing that gives the list. Whatever
    // is still no list afterwards yields an empty one.
    for (int i = 0; i < 3 && !list.IsList(); ++i) {
      if (list.IsText()) {
        list = Json::Parse(list.As<std::string>());
      } else if (const Json* found = list.Find(inner)) {
        // `found` points into `list`, so the value is copied before the assignment replaces the
        // record around it.
        list = Json(*found);
      }
    }
  } catch (const Error&) {
    return Json::List();
  }
  Json numbers = Json::List();
  if (!list.IsList()) return numbers;
  for (const Json& entry : list.Entries()) {
    if (entry.IsInteger() && numbers.Size() < limits::achievements) numbers.Add(entry);
  }
  return numbers;
}

Json Expose(const Core& core, const std::string& player, const Json& sent, const Json& before) {
  constexpr const char* numbers[] = {"boarder",
                                     "avatar",
                                     "VIP",
                                     "VIPm",
                                     "AB_TEST_TYPE",
                                     "VERIFICATION_TYPE",
                                     "back_card",
                                     "front_card",
                                     "legendary_boarder",
                                     "tournament_booster_multiplier",
                                     "private_chat_permissibility"};
  // The name is censored first and judged afterwards, so the check sees what others would see. If
  // it fails, the earlier name follows, and at last a guest's name with the first half of the id:
  // five characters for an id of ten.
  std::string name = core.configuration.Censored(Text(sent, "name"));
  if (!configuration::IsShownName(name)) name = Text(before, "name");
  if (name.empty()) name = "Guest_" + player.substr(0, player.size() / 2);
  const bool isKing = core.configuration.Setting("king_id") == Json(player);

  Json exposed = Json::Record{{"client_id", player}, {"name", name}, {"is_king", isKing ? "True" : "False"}};
  for (const char* key : numbers) {
    constexpr double unreadable = -1e9;
    // A value that isn't a number comes back as `unreadable`, which isn't greater than itself, so
    // the field is left out. The number is then copied as the device wrote it, provided that its
    // written form is short enough.
    const bool isNumber = sent.Has(key) && ReadOr(sent, key, unreadable) > unreadable;
    if (isNumber && sent[key].Write().size() <= limits::digits) exposed.Set(key, sent[key]);
  }
  exposed.Set("achievements", Json::Record{{"Achievements", Numbers(sent.Find("achievements"), "Achievements")}});
  exposed.Set("chamber_cups", Numbers(sent.Find("chamber_cups")));
  // The profile's "vnn_token" is the address to which others can send the player notifications. It is only the player's
  // id, not the secret token with which notifications are read.
  exposed.Set("vnn_token", player);
  return exposed;
}

Json PublicProfileOf(Core& core, const Json& row) {
  const std::string player = row["id"].As<std::string>();
  const std::string stored = row["exposed"].As<std::string>();
  // A new player has nothing stored, so there are no claimed marks to look up.
  if (stored.empty()) return Expose(core, player, {}, {});
  Json exposed = Json::Parse(stored);
  // Looks up the player's VIP tier and badge only if their device claims to have one, since most people in long lists
  // have neither.
  const auto isMarked = [&](const char* mark) { return Number(exposed, mark, 0) != 0; };
  if (std::ranges::any_of(std::array{"VIP", "VIPm", "VERIFICATION_TYPE"}, isMarked)) {
    ShowPrivileges(core, player, exposed);
  }
  const Json* const booster = exposed.Find("tournament_booster_multiplier");
  if (booster && *booster != Json(0)) ShowBooster(core, player, exposed);
  return exposed;
}

Json PublicProfileOf(Core& core, const std::string& player) {
  const Json row = core.database.First("SELECT id, exposed FROM players WHERE id = ?", {player});
  if (row.IsNull()) throw Refusal(404, "not_found");
  return PublicProfileOf(core, row);
}

std::string ShownName(Core& core, const std::string& player) { return Text(PublicProfileOf(core, player), "name"); }

Json FriendCard(const std::string& player, const Json& exposed) {
  return Json::Record{{"client_id", player},
                      {"client_name", Text(exposed, "name")},
                      {"avatar", Number(exposed, "avatar", 43)},
                      {"client_level", Number(exposed, "boarder", 1)},
                      {"VIP", Number(exposed, "VIP", 0)},
                      {"VIPm", Number(exposed, "VIPm", 0)},
                      {"legendary", Number(exposed, "legendary_boarder", -1)},
                      {"VERIFICATION_TYPE", Number(exposed, "VERIFICATION_TYPE", 0)},
                      {"chat_token", ""},
                      {"fcm_token_new", ""},
                      {"vnn_token", player}};
}

models::RoomOnlinePlayer Seat(const Json& exposed) {
  const int level = Number(exposed, "boarder", 1);
  return {.playerId = Text(exposed, "client_id"),
          .name = Text(exposed, "name"),
          .border = models::PackBorder(level, Number(exposed, "legendary_boarder", -1)),
          .avatar = Number(exposed, "avatar", 43),
          .level = level,
          .playerType = models::OnlinePlayerType::Player,
          .verificationType = static_cast<models::VerificationType>(Number(exposed, "VERIFICATION_TYPE", 0))};
}

}  // namespace veloria::server::players
