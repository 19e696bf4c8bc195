#pragma once

#include <string>
#include <vector>

#include "base/Json.h"
#include "models/clans/ClanRules.h"
#include "models/room/Players.h"

namespace veloria {

// A clan's member as other players see them. These data come from the member's own device. Data that can't be read get
// default values.
struct ClanMember {
  std::string name;
  int vip = 0;   // 1 if this member of the clan has VIP+, the higher kind of VIP membership
  int vipm = 0;  // 1 if this member of the clan has plain VIP, the lower kind of VIP membership
  int avatar = 43;
  int borderLevel = 1;  // the player level whose border surrounds the member's picture
  bool isKing = false;
  int legendaryBorder = -1;
  std::string vnnToken;
  std::string fcmTokenNew;
  models::VerificationType verificationType = models::VerificationType::None;

  static ClanMember Read(const Json& json);
  // The border around the member's picture, as a number: a level for the border of that level, -1 for the border of the
  // "king", who has won the season, and -2 or less for a special border from the shop.
  int Border() const { return isKing ? -1 : models::PackBorder(borderLevel, legendaryBorder); }
};

// A member's role in the clan, and what they have contributed to it.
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

// What the clan's creator allows its admins to do.
struct AdminPermissions {
  int canOpenClose = 0;
  int canChangeMinLevel = 0;
  int canEditBio = 0;
  int canAdminsAcceptRequests = 0;

  // Reads the permissions of a clan's admins. If the text can't be read, the admins may do nothing.
  static AdminPermissions Read(const std::string& text);
  std::string Write() const;
};

struct Stone {
  DonateGoal kind = DonateGoal::Level;
  int count = 1;  // how often the clan has bought this stone, a bonus whose price rises each time
  int donate = 0;
  int basePrice = 0;
  std::int64_t endDate = 0;  // when the bonus ends that the clan gets from this stone
  // Whether the clan's members are giving tickets now to buy this stone, a bonus for the clan.
  bool chosen = false;
  int minStoneLevel = 0;

  static Stone Read(const Json& json);
};

struct Clan {
  std::string clanId;  // the clan's id; empty in the placeholder for a player without a clan
  std::string name;
  std::string permissions;
  std::string creatorId;
  std::vector<int> chamberCups;
  int level = 0;
  int score = 0;
  int place = -1;    // the clan's rank in the season that has ended, counted from 0; -1 while the next season is played
  int warLimit = 0;  // how many duels the clan may still play today
  int minLevel = 0;
  bool takesNewMembers = false;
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
  std::vector<MemberData> membersData;  // the members' roles, in the same order as `membersExposeData`
  std::vector<Stone> stones;            // the bonuses, called stones, that the clan can buy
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

// The server's answer that lists all clans.
struct ClansData {
  Clan myClanData;
  std::string askedClan;        // the name of the clan that the player has last asked to let them in, if any
  std::vector<Clan> clansData;  // all clans, ordered by their rank

  // Reads the list of clans that the server has sent. Throws Error when that is impossible.
  static ClansData Read(const std::string& reply);
};

// A duel that a member has played for their clan, as the clan's report about this member lists it.
struct WarsPlayer {
  struct Side {
    std::string name;
    std::string id;
    std::string clanId;
    int score = 0;
  };
  Side p1;
  Side p2;
  // How the duel has ended; for some results, such as "Mercy" or "Booster", the report shows a mark beside the duel.
  std::string result;
};

struct MemberReport {
  int finalScore = 0;
  int loseCount = 0;
  int winCount = 0;
  std::vector<WarsPlayer> warsPlayers;

  // Reads the server's report about the duels of a clan's member. Throws Error when that is impossible.
  static MemberReport Read(const std::string& reply);
};

}  // namespace veloria
