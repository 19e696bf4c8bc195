#pragma once

#include <string>
#include <vector>

#include "base/Json.h"
#include "models/clans/ClanRules.h"
#include "models/room/Players.h"

namespace veloria {

// A member as everybody sees them. The data were written by the member's device, so parts that can't be read keep these
// defaults.
struct ClanMember {
  std::string name;
  int vip = 0;   // 1 means VIP+
  int vipm = 0;  // 1 means VIP
  int avatar = 43;
  int borderLevel = 1;  // the level whose border the member wears
  bool isKing = false;
  int legendaryBorder = -1;
  std::string vnnToken;
  std::string fcmTokenNew;
  models::VerificationType verificationType = models::VerificationType::None;

  static ClanMember Read(const Json& json);
  // The number of the border around the member's picture, in the form that a player's seat at a table expects.
  int Border() const { return isKing ? -1 : models::PackBorder(borderLevel, legendaryBorder); }
};

// What a member is and does in the clan.
struct MemberData {
  std::string clientId;
  std::string clanId;
  int donate = 0;
  bool isAdmin = false;
  bool isCreator = false;
  bool isDueller = false;
  int score = 0;
  int warCount = 0;

  static MemberData Read(const Json& json);
};

// What the creator allows the clan's admins.
struct AdminPermissions {
  int canOpenClose = 0;
  int canChangeMinLevel = 0;
  int canEditBio = 0;
  int canAdminsAcceptRequests = 0;

  // Reads the permissions; if the text can't be read, there are none.
  static AdminPermissions Read(const std::string& text);
  std::string Write() const;
};

struct Stone {
  DonateGoal kind = DonateGoal::Level;
  int count = 1;  // how often the clan has bought this stone, a bonus whose price rises each time
  int donate = 0;
  int basePrice = 0;
  std::int64_t endDate = 0;  // when the effect of the clan's stone ends
  bool chosen = false;       // whether the members give tickets to buy this stone at the moment
  int minStoneLvl = 0;

  static Stone Read(const Json& json);
};

struct Clan {
  std::string clanId;  // empty if this is the placeholder for a player without a clan
  std::string name;
  std::string permissions;
  std::string creatorId;
  std::vector<int> chamberCups;
  int level = 0;
  int score = 0;
  int place = -1;    // the clan's rank in the season that has ended, counted from 0; -1 while the next season is played
  int warLimit = 0;  // how many duels the clan may still play today
  int minLevel = 0;
  bool isSubActive = false;  // whether the clan takes new members
  bool seasonRewardReceived = false;
  std::string bio;
  std::string rules;  // the clan's rules for its members, with line breaks
  int membersCap = 0;
  int donate = 0;
  int donateMax = 0;
  int borderIndex = 0;
  int flagIndex = 0;
  std::string voiceChatId;
  std::string chatId;
  std::vector<ClanMember> membersExposeData;
  std::vector<MemberData> membersData;  // in the same order as the members
  std::vector<Stone> stones;            // the stones, by kind
  int memberCount = 0;

  static Clan Read(const Json& json);

  // Finds a member by their id; null if they aren't in the clan.
  const MemberData* Find(const std::string& clientId) const;
  void Drop(const std::string& clientId);
  bool IsAdmin(const std::string& clientId) const;
  bool IsCreator(const std::string& clientId) const;
  AdminPermissions Permissions() const { return AdminPermissions::Read(permissions); }
};

// These functions convert a clan's rules between the single line in which they are sent and the lines in which they are
// shown.
std::string WithoutLines(const std::string& rules);
std::string WithLines(const std::string& rules);

// The services' answer with all clans.
struct ClansData {
  Clan myClanData;
  std::vector<Clan> clansData;  // ordered by their rank

  // Reads the services' list of clans. Throws Error when that is impossible.
  static ClansData Read(const std::string& reply);
};

// One duel in the report about a clan's member.
struct WarsPlayer {
  struct Side {
    std::string name;
    std::string id;
    std::string clanId;
    int score = 0;
  };
  Side p1;
  Side p2;
  std::string result;  // how the duel ended: "Mercy" and "Booster" mark special cases
};

struct MemberReport {
  int finalScore = 0;
  int loseCount = 0;
  int winCount = 0;
  std::vector<WarsPlayer> warsPlayers;

  // Reads the services' report about a member. Throws Error when that is impossible.
  static MemberReport Read(const std::string& reply);
};

}  // namespace veloria
