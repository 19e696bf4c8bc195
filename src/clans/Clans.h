#pragma once

#include <functional>

#include "clans/Clan.h"
#include "engine/ui/Event.h"

namespace veloria {

// What the game knows of clans: the player's own one and the list of all. It knows no screen; those listen to
// `changed`.
class Clans {
 public:
  // Never changes while the game runs.
  static const ClanRules& Rules();

  // The last answer of the services. A player who belongs to no clan has the placeholder there.
  static inline ClansData data;
  static inline bool isKnown = false;  // false until they have answered
  // How many of the player's actions the services have answered; a list that was asked for before one of them is old.
  static inline int actions = 0;
  // Another list, another own clan, or something in it.
  static inline Event<> changed;

  static const Clan& Own() { return data.myClanData; }
  static bool HasClan() { return !Own().clanId.empty(); }
  // The player in his clan; null without one.
  static const MemberData* Me();
  static const Clan* Find(const std::string& clanId);

  // Asks for the list. False when none came.
  static void Load(std::function<void(bool isLoaded)> onDone = {});
  // A member's device knows his clan from the start on.
  static void LoadOwn(std::function<void(bool isLoaded)> onDone = {});
  // The player belongs to no clan any more.
  static void Forget();

  // --- Wars ---
  // Whether a season is played now.
  static void HaveActiveSession(std::function<void(bool isActive)> onDone, std::function<void()> onError = {});
  // Whether the clan may play another duel today.
  static void CheckWarLimit(std::function<void(bool isAllowed)> onDone);
  // --- For tables that don't tell the services of a duel themselves ---
  // Spends one, if there is one left.
  static void CheckAndDecreaseLimit(std::function<void(bool isAllowed)> onDone);
  // Tells that it was won. Where that changes nothing, `onDone` isn't called.
  static void UpdateClanScore(int score, const std::string& loserClanId, const std::string& loserId,
                              std::function<void(bool isSubmitted)> onDone);

  // Whether a stone of the player's own clan runs.
  static bool IsUsed(DonateGoal kind);
  static int PriceOf(const Stone& stone);
};

}  // namespace veloria
