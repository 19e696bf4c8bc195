/*
 * Turns the server's JSON about clans into structs and answers questions about a clan's members.
 * ClansData::Read parses a whole reply and passes its parts down to Clan::Read, which in turn
 * reads members, roles and stones. Fields that are missing get defaults, while a reply that isn't
 * JSON makes the two readers of whole replies throw. A clan's two member lists belong together by
 * position, so code that changes one must change the other.
 */
#include "player/clans/Clan.h"

#include "base/FindBy.h"
#include "base/Replace.h"
#include "base/SameText.h"

namespace veloria {

namespace {

constexpr const char* lineBreak = "@$$@";

// Reads a text of a clan. In old clans an empty text is stored as two quotation marks.
std::string Written(const Json& json, const char* key) {
  std::string text = json.GetOr(key, std::string());
  return text == "\"\"" ? "" : text;
}

// Keeps the order of the entries, on which the pairing of the two member lists rests. A missing
// key or a value that isn't a list gives an empty result.
template <typename Record>
std::vector<Record> ReadAll(const Json& json, const char* key) {
  std::vector<Record> records;
  const Json* list = json.Find(key);
  if (!list || !list->IsList()) return records;
  for (const Json& entry : list->Entries()) records.push_back(Record::Read(entry));
  return records;
}

// The cups arrive as JSON text inside a text field, so they need a second parse of their own. A
// failure here costs the cups, but not the rest of the clan.
std::vector<int> ReadCups(const std::string& exposed) {
  std::vector<int> cups;
  if (exposed.empty()) return cups;
  try {
    const Json data = Json::Parse(exposed);
    for (const Json& cup : data["ChamberCups"].Entries()) cups.push_back(cup.As<int>());
  } catch (const Error&) {
    // If the third entry can't be read, two numbers are already in the list. Clearing it avoids a
    // partial result.
    cups.clear();
  }
  return cups;
}

}  // namespace

ClanMember ClanMember::Read(const Json& json) {
  ClanMember member;
  member.name = json.GetOr("name", std::string());
  member.vip = json.GetOr("VIP", 0);
  member.vipm = json.GetOr("VIPm", 0);
  // The field's own value serves as the fallback, so the default stands in the struct alone:
  // without "avatar", the member keeps 43.
  member.avatar = json.GetOr("avatar", member.avatar);
  // This key and "legendary_boarder" must keep their spelling, because they have to match the
  // names in the data.
  member.borderLevel = json.GetOr("boarder", member.borderLevel);
  // This flag is read as a text, not as a bool. If it is missing, the empty text means that the
  // member isn't the king.
  member.isKing = IsSameText(json.GetOr("is_king", std::string()), "true");
  member.legendaryBorder = json.GetOr("legendary_boarder", member.legendaryBorder);
  member.vnnToken = json.GetOr("vnn_token", std::string());
  member.fcmTokenNew = json.GetOr("fcm_token_new", std::string());
  member.verificationType = static_cast<models::VerificationType>(json.GetOr("VERIFICATION_TYPE", 0));
  return member;
}

MemberData MemberData::Read(const Json& json) {
  return {.clientId = json.GetOr("client_id", std::string()),
          .clanId = json.GetOr("clan_id", std::string()),
          .donate = json.GetOr("donate", 0),
          .isAdmin = json.GetOr("is_admin", false),
          .isCreator = json.GetOr("is_creator", false),
          .isDueller = json.GetOr("is_dueller", false),
          .score = json.GetOr("score", 0),
          .warCount = json.GetOr("war_count", 0)};
}

AdminPermissions AdminPermissions::Read(const std::string& text) {
  try {
    const Json json = Json::Parse(text);
    // The values are matched to the fields by position. If the fields in the struct change places,
    // this line must change too, or one permission would silently become another.
    return {json.GetOr("canOpenClose", 0), json.GetOr("canChangeMinLevel", 0), json.GetOr("canEditBio", 0),
            json.GetOr("canAdminsAcceptRequests", 0)};
  } catch (const Error&) {
    return {};
  }
}

// Uses the same keys as Read, so that written permissions can be read back.
std::string AdminPermissions::Write() const {
  return Json(Json::Record{{"canOpenClose", canOpenClose},
                           {"canChangeMinLevel", canChangeMinLevel},
                           {"canEditBio", canEditBio},
                           {"canAdminsAcceptRequests", canAdminsAcceptRequests}})
      .Write();
}

Stone Stone::Read(const Json& json) {
  return {.kind = static_cast<DonateGoal>(json.GetOr("stone_index", 0)),
          .count = json.GetOr("count", 1),
          .donate = json.GetOr("donate", 0),
          .basePrice = json.GetOr("base_price", 0),
          .endDate = json.GetOr("end_date", std::int64_t{0}),
          .chosen = json.GetOr("chosen", 0) != 0,
          .minStoneLevel = json.GetOr("min_stone_lvl", 0)};
}

Clan Clan::Read(const Json& json) {
  // The designators must stay in the order in which the struct declares its fields; C++ demands
  // this.
  return {.clanId = json.GetOr("clan_id", std::string()),
          .name = json.GetOr("name", std::string()),
          .permissions = json.GetOr("permissions", std::string()),
          .creatorId = json.GetOr("creator_id", std::string()),
          .chamberCups = ReadCups(json.GetOr("expose_data", std::string())),
          .level = json.GetOr("level", 0),
          .score = json.GetOr("score", 0),
          .place = json.GetOr("place", -1),
          .warLimit = json.GetOr("war_limit", 0),
          .minLevel = json.GetOr("min_level", 0),
          .takesNewMembers = json.GetOr("is_sub_active", false),
          .seasonRewardReceived = json.GetOr("season_reward_received", false),
          .bio = Written(json, "bio"),
          .rules = WithLines(Written(json, "rules")),
          .membersCap = json.GetOr("members_cap", 0),
          .donate = json.GetOr("donate", 0),
          .donateMax = json.GetOr("donate_max", 0),
          .borderIndex = json.GetOr("border_index", 0),
          .flagIndex = json.GetOr("flag_index", 0),
          .voiceChatId = json.GetOr("voice_chat_id", std::string()),
          .chatId = json.GetOr("chat_id", std::string()),
          .membersExposeData = ReadAll<ClanMember>(json, "members_expose_data"),
          .membersData = ReadAll<MemberData>(json, "members_data"),
          .stones = ReadAll<Stone>(json, "stones"),
          .memberCount = json.GetOr("member_count", 0)};
}

// The pointer leads into membersData, so it must not be used after Drop or after the clan was
// replaced.
const MemberData* Clan::Find(const std::string& clientId) const {
  return FindBy(membersData, &MemberData::clientId, clientId);
}

// Removes a member from both lists at the same position, so that the remaining roles and profiles
// still match. An unknown id changes nothing.
void Clan::Drop(const std::string& clientId) {
  const auto member = std::ranges::find(membersData, clientId, &MemberData::clientId);
  if (member == membersData.end()) return;
  const auto place = member - membersData.begin();
  // The list of profiles may be shorter than the list of roles. With three roles and two profiles,
  // dropping the member at position 2 removes just the role.
  if (place < std::ssize(membersExposeData)) membersExposeData.erase(membersExposeData.begin() + place);
  membersData.erase(member);
}

// An unknown id gives false. The creator counts as an admin here only if their entry has that flag
// as well.
bool Clan::IsAdmin(const std::string& clientId) const {
  const MemberData* member = Find(clientId);
  return member && member->isAdmin;
}

bool Clan::IsCreator(const std::string& clientId) const {
  const MemberData* member = Find(clientId);
  return member && member->isCreator;
}

// For example, two lines "a" and "b" become "a@$$@b", and WithLines turns that back into two
// lines.
std::string WithoutLines(const std::string& rules) { return ReplaceAll(rules, "\n", lineBreak); }
std::string WithLines(const std::string& rules) { return ReplaceAll(rules, lineBreak, "\n"); }

ClansData ClansData::Read(const std::string& reply) {
  const Json json = Json::Parse(reply);
  ClansData data;
  const Json& own = json["my_clan_data"];
  // For a player without a clan this may not be a record; myClanData then stays the placeholder
  // with an empty clanId.
  if (own.IsRecord()) data.myClanData = Clan::Read(own);
  data.askedClan = json.GetOr("asked_clan", std::string());
  for (const Json& clan : json["clans_data"].Entries()) data.clansData.push_back(Clan::Read(clan));
  return data;
}

MemberReport MemberReport::Read(const std::string& reply) {
  const Json json = Json::Parse(reply);
  MemberReport report{.finalScore = json.GetOr("final_score", 0),
                      .loseCount = json.GetOr("lose_count", 0),
                      .winCount = json.GetOr("win_count", 0)};
  // Builds the keys of one side from its prefix: "p1" reads "p1", "p1_id", "p1_clan_id" and
  // "p1_score".
  const auto side = [](const Json& war, const std::string& name) {
    return WarsPlayer::Side{war.GetOr(name, std::string()), war.GetOr(name + "_id", std::string()),
                            war.GetOr(name + "_clan_id", std::string()), war.GetOr(name + "_score", 0)};
  };
  for (const Json& war : json["wars_players"].Entries()) {
    // The number of duels read so far is the position of this one, and its result stands at the
    // same position in "results". With three duels and two results, the third duel gets an empty
    // result.
    const std::size_t place = report.warsPlayers.size();
    const Json& results = json["results"];
    report.warsPlayers.push_back(
        {side(war, "p1"), side(war, "p2"), place < results.Size() ? results[place].As<std::string>() : ""});
  }
  return report;
}

}  // namespace veloria
