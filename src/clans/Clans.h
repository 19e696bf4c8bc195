#pragma once

#include <functional>

#include "clans/Clan.h"
#include "engine/ui/Event.h"

namespace veloria {

// What the game knows of clans: the player's own clan and the list of all. This class knows no screen; screens listen
// to `changed`.
class Clans {
 public:
  // The rules for all clans, which never change while the game runs.
  static const ClanRules& Rules();

  // The services' last answer about clans. If the player has no clan, `myClanData` is an empty placeholder.
  static inline ClansData data;
  static inline bool isKnown = false;  // false until the services have answered
  // How many of the player's actions the services have answered; a list that was asked for before one of these answers
  // is old.
  static inline int actions = 0;
  // Told when the list of clans or anything about the player's own clan has changed.
  static inline Event<> changed;

  static const Clan& Own() { return data.myClanData; }
  static bool HasClan() { return !Own().clanId.empty(); }
  // The record of this player as a member of their clan; null if they have no clan.
  static const MemberData* Me();
  static const Clan* Find(const std::string& clanId);

  // Asks for the list of clans. `isLoaded` is false when the list couldn't be loaded.
  static void Load(std::function<void(bool isLoaded)> onDone = {});
  // Loads only the player's own clan, which their device knows from the start on.
  static void LoadOwn(std::function<void(bool isLoaded)> onDone = {});
  // Notes that the player has no clan any more.
  static void Forget();

  // --- Wars ---
  // Finds out whether a season of clan wars is being played now.
  static void HaveActiveSession(std::function<void(bool isActive)> onDone, std::function<void()> onError = {});
  // Asks whether the clan may play another duel today.
  static void CheckWarLimit(std::function<void(bool isAllowed)> onDone);
  // --- For tables that don't tell the services of a duel themselves ---
  // Uses up one of today's duels, if one is left.
  static void CheckAndDecreaseLimit(std::function<void(bool isAllowed)> onDone);
  // Tells the services that the player has won a duel for their clan. `onDone` isn't called if the duel brings the clan
  // nothing.
  static void UpdateClanScore(int score, const std::string& loserClanId, const std::string& loserId,
                              std::function<void(bool isSubmitted)> onDone);

  // Whether this stone, a bonus that the clan has bought, is active in the player's own clan.
  static bool IsUsed(DonateGoal kind);
  static int PriceOf(const Stone& stone);
};

}  // namespace veloria
