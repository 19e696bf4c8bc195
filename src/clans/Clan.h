#pragma once

#include <string>
#include <vector>

#include "base/Json.h"
#include "models/clans/ClanRules.h"
#include "models/room/Players.h"

namespace veloria {

// A member as everybody sees him. His device wrote it, so whatever can't be read has a value of its own.
struct ClanMember {
  std::string name;
  int vip = 0;   // 1: VIP+
  int vipm = 0;  // 1: VIP
  int avatar = 43;
  int borderLevel = 1;  // the border of this level
  bool isKing = false;
  int legendaryBorder = -1;
  std::string vnnToken;
  std::string fcmTokenNew;
  models::VerificationType verificationType = models::VerificationType::None;

  static ClanMember Read(const Json& json);
  // The border as seats take it.
  int Border() const { return isKing ? -1 : models::PackBorder(borderLevel, legendaryBorder); }
};

// What he is and does in the clan.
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

// What the creator allows his admins.
struct AdminPermissions {
  int canOpenClose = 0;
  int canChangeMinLevel = 0;
  int canEditBio = 0;
  int canAdminsAcceptRequests = 0;

  // None of it when the text can't be read.
  static AdminPermissions Read(const std::string& text);
  std::string Write() const;
};

struct Stone {
  DonateGoal kind = DonateGoal::Level;
  int count = 1;  // grows with every use, and with it the price
  int donate = 0;
  int basePrice = 0;
  std::int64_t endDate = 0;  // it runs until then
  bool chosen = false;       // the clan gives to it
  int minStoneLvl = 0;

  static Stone Read(const Json& json);
};

struct Clan {
  std::string clanId;  // empty in the placeholder for no clan
  std::string name;
  std::string permissions;
  std::string creatorId;
  std::vector<int> chamberCups;
  int level = 0;
  int score = 0;
  int place = -1;    // from 0, in the season that has ended; -1 while the next one is played
  int warLimit = 0;  // duels that are left today
  int minLevel = 0;
  bool isSubActive = false;  // takes new members
  bool seasonRewardReceived = false;
  std::string bio;
  std::string rules;  // with lines
  int membersCap = 0;
  int donate = 0;
  int donateMax = 0;
  int borderIndex = 0;
  int flagIndex = 0;
  std::string voiceChatId;
  std::string chatId;
  std::vector<ClanMember> membersExposeData;
  std::vector<MemberData> membersData;  // in the same order
  std::vector<Stone> stones;            // by kind
  int memberCount = 0;

  static Clan Read(const Json& json);

  // Null for anyone who isn't a member.
  const MemberData* Find(const std::string& clientId) const;
  void Drop(const std::string& clientId);
  bool IsAdmin(const std::string& clientId) const;
  bool IsCreator(const std::string& clientId) const;
  AdminPermissions Permissions() const { return AdminPermissions::Read(permissions); }
};

// Rules travel in one line.
std::string WithoutLines(const std::string& rules);
std::string WithLines(const std::string& rules);

// The reply that lists all clans.
struct ClansData {
  Clan myClanData;
  std::vector<Clan> clansData;  // by their rank

  // Throws Error when it is none.
  static ClansData Read(const std::string& reply);
};

// One duel of a report.
struct WarsPlayer {
  struct Side {
    std::string name;
    std::string id;
    std::string clanId;
    int score = 0;
  };
  Side p1;
  Side p2;
  std::string result;  // "Mercy" and "Booster" are marked
};

struct MemberReport {
  int finalScore = 0;
  int loseCount = 0;
  int winCount = 0;
  std::vector<WarsPlayer> warsPlayers;

  // Throws Error when it is none.
  static MemberReport Read(const std::string& reply);
};

}  // namespace veloria
