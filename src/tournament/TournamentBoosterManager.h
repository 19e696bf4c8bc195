#pragma once

#include <functional>
#include <optional>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"

namespace veloria {

// The player's booster, which multiplies his points in a tournament for some hours. It knows no screen.
class TournamentBoosterManager {
 public:
  static constexpr const char* trade = "tournament_booster";  // by which boosters are credited

  // What the back end said last; nothing until it was asked, or for a player who never had one.
  static inline std::optional<models::TournamentBoosterResponse> response;

  // 0 when none is active.
  static float GetBoosterMultiplier();
  static int SecondsLeft();

  // It began, ended, or is known now.
  static inline Event<> changed;
  // The last one has just run out.
  static inline Event<> expired;

  // Asks for what the player has, unless that is known. Called whenever a tournament is found running.
  static void CheckTournamentBoosterState();
  // Credits a booster that was bought or given. The back end adds what is left of an old one.
  // `onAnswer` follows as soon as it has answered, or when that takes longer.
  static void BuyBooster(float duration, float multiplier, std::function<void()> onAnswer = {});

 private:
  static void Take(const std::string& reply);
  static void CountDownBoosterDuration();
  static void End();
  static const bool isTrade;  // for its rules, which may call these
};

}  // namespace veloria
