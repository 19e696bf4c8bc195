#pragma once

#include <functional>
#include <optional>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"

namespace veloria {

// The player's booster, which multiplies their points in a tournament for some hours. This class knows no screen.
class TournamentBoosterManager {
 public:
  // the kind of stored request by which the back end credits boosters
  static constexpr const char* trade = "tournament_booster";

  // The back end's last answer about the player's booster; nothing until it was asked, or for a player who has never
  // had one.
  static inline std::optional<models::TournamentBoosterResponse> response;

  // The factor of the active booster; 0 when none is active.
  static float GetBoosterMultiplier();
  static int SecondsLeft();

  // Told when a booster has begun or ended, and when the game has found out which one the player has.
  static inline Event<> changed;
  // Told when the player's booster has just run out.
  static inline Event<> expired;

  // Asks which booster the player has, unless that is known. Called whenever a tournament is running.
  static void CheckTournamentBoosterState();
  // Credits a booster that was bought or given. The back end adds what is left of an old one. `onAnswer` is called as
  // soon as it has answered, or when that takes longer.
  static void BuyBooster(float duration, float multiplier, std::function<void()> onAnswer = {});

 private:
  static void Take(const std::string& reply);
  static void CountDownBoosterDuration();
  static void End();
  // Registers the kind of request that credits boosters. This is a member of the class, because it calls private
  // functions.
  static const bool isTrade;
};

}  // namespace veloria
