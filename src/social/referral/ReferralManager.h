#pragma once

#include <functional>
#include <string>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"

namespace veloria {

// Invitations by link: the ladder of rewards for friends who came by the player's link, and the notice to the player by
// whose link this one came.
class ReferralManager {
 public:
  static constexpr int level = 15;  // the level from which on players may invite, and at which a friend counts

  static inline std::vector<models::ReferralDataItem> steps;
  static inline Event<> changed;

  static void Init();
  // The first step whose reward the player hasn't earned yet. If they have earned all, the number of steps.
  static int GetLevelIndex();
  static void RefreshData(std::function<void()> onDone, std::function<void()> onError);
  // Reports that this invited player has reached the necessary level, for which the player who has invited them gets a
  // reward. Called at every start and at every new level.
  static void CheckCanCreateReferralGift();

  static std::string InvitationLink();
  static std::string InvitationText();
  static void SendLink();
};

}  // namespace veloria
