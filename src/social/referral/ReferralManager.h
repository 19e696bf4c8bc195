#pragma once

#include <functional>
#include <string>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"

namespace veloria {

// Players can invite new players by a link, and get rewards for it. This class loads the rewards, and tells the server
// when a player who was invited has reached the necessary level.
class ReferralManager {
 public:
  // The level from which players can invite friends, and at which an invited friend counts.
  static constexpr int level = 15;

  static inline std::vector<models::ReferralDataItem> steps;
  static inline Event<> changed;

  static void Init();
  // Which reward for invited friends the player can earn next, counted from 0. If they have earned all of them, this is
  // the number of rewards.
  static int GetLevelIndex();
  static void RefreshData(std::function<void()> onDone, std::function<void()> onError);
  // If this player was invited by another one and has reached the necessary level, tells the server so, and the other
  // player gets a reward. Called at every start and at every new level.
  static void CheckCanCreateReferralGift();

  static std::string InvitationLink();
  static std::string InvitationText();
  // Gives false if the invitation was only copied.
  static bool SendLink();
};

}  // namespace veloria
