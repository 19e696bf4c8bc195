#pragma once

#include <functional>
#include <optional>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"

namespace veloria {

// Manages the player's booster, which multiplies their tournament points for some hours. Pages that show the booster
// listen to the events of this class.
class TournamentBoosterManager {
 public:
  // The name under which a request for a booster is stored until the server has answered it.
  static constexpr const char* trade = "tournament_booster";

  // The server's last answer about the player's booster. Nothing before the first answer; an empty record if the player
  // has never had a booster.
  static inline std::optional<models::TournamentBoosterResponse> response;

  // By how much the active booster multiplies the player's tournament points; 0 if no booster is active.
  static float GetBoosterMultiplier();
  static int SecondsLeft();

  // Event that is raised when the player's tournament booster begins or ends, and when the server has told which
  // booster the player has.
  static inline Event<> changed;
  // Event that is raised when the player's tournament booster has just run out.
  static inline Event<> expired;

  // Asks the server which tournament booster the player has, unless the game already knows. Called when a tournament is
  // running.
  static void CheckTournamentBoosterState();
  // Gives the player a tournament booster that they have bought or won. The server adds the remaining time of their old
  // booster. `onAnswer` is called when the server has answered, or after a while without an answer.
  static void BuyBooster(float duration, float multiplier, std::function<void()> onAnswer = {});
};

}  // namespace veloria
