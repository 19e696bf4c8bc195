#pragma once

#include <functional>
#include <string>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"

namespace veloria {

// Invitations of new players by a link: the rewards for the player who has invited friends, and the report to the
// services when an invited player has reached the necessary level.
class ReferralManager {
 public:
  // The level from which players can invite friends, and at which an invited friend counts.
  static constexpr int level = 15;

  static inline std::vector<models::ReferralDataItem> steps;
  static inline Event<> changed;

  static void Init();
  // The index of the first reward for invited friends that the player hasn't earned yet. If they have earned all, the
  // number of rewards.
  static int GetLevelIndex();
  static void RefreshData(std::function<void()> onDone, std::function<void()> onError);
  // Reports that this player, who was invited by another one, has reached the necessary level. The other player then
  // gets a reward. Called at every start and at every new level.
  static void CheckCanCreateReferralGift();

  static std::string InvitationLink();
  static std::string InvitationText();
  static void SendLink();
};

}  // namespace veloria
