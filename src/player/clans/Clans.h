#pragma once

#include <functional>

#include "engine/ui/Event.h"
#include "player/clans/Clan.h"

namespace veloria {

// What the game knows of clans: the player's own clan and the list of all clans. Screens that show them listen to
// `changed`.
class Clans {
 public:
  // The rules for all clans, such as the prices of the bonuses that clans can buy. They never change while the game
  // runs.
  static const ClanRules& Rules();

  // The services' last answer about clans. If the player has no clan, `myClanData` is an empty placeholder.
  static inline ClansData data;
  static inline bool isKnown = false;  // whether the server has sent the clans yet
  // How many of the player's requests about clans the server has answered. A list of clans that was requested before
  // the last of these answers is outdated.
  static inline int actions = 0;
  // Raised when the list of clans or anything about the player's own clan has changed.
  static inline Event<> changed;

  static const Clan& Own() { return data.myClanData; }
  static bool HasClan() { return !Own().clanId.empty(); }
  // The record of this player as a member of their clan; null if they have no clan.
  static const MemberData* Me();
  static const Clan* Find(const std::string& clanId);

  // Asks for the list of clans. `isLoaded` is false when the list couldn't be loaded.
  static void Load(std::function<void(bool isLoaded)> onDone = {});
  // Loads all clans and the player's own one, unless this device already knows that the player has no clan.
  static void LoadOwn(std::function<void(bool isLoaded)> onDone = {});
  // Remembers that the player has no clan any more.
  static void ClearOwn();

  // --- Wars ---
  // Finds out whether a season of clan wars is being played now.
  static void HaveActiveSession(std::function<void(bool isActive)> onDone, std::function<void()> onError = {});
  // Asks whether the clan may play another duel today.
  static void CheckWarLimit(std::function<void(bool isAllowed)> onDone);
  // --- For tables that don't tell the services of a duel themselves ---
  // Asks the server to count one more duel of the clan for today. `isAllowed` is false if the clan may play no more
  // duels today.
  static void CheckAndDecreaseLimit(std::function<void(bool isAllowed)> onDone);
  // Tells the server that the player has won a duel for their clan. `onDone` isn't called if the clan gains nothing by
  // the duel.
  static void UpdateClanScore(int score, const std::string& loserClanId, const std::string& loserId,
                              std::function<void(bool isSubmitted)> onDone);

  // Whether this kind of stone, a bonus that clans can buy, is active in the player's clan now.
  static bool IsUsed(DonateGoal kind);
  static int PriceOf(const Stone& stone);
};

}  // namespace veloria
