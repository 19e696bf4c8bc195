#pragma once

#include <functional>
#include <string>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"

namespace veloria {

// Invitations: the ladder of rewards for friends who came by the player's link, and the word to the one by whose link
// he came himself.
class ReferralManager {
 public:
  static constexpr int level = 15;  // from which one may invite, and at which a friend counts

  static inline std::vector<models::ReferralDataItem> steps;
  static inline Event<> changed;

  static void Init();
  // The first step that isn't earned yet; beyond the last one when all are.
  static int GetLevelIndex();
  static void RefreshData(std::function<void()> onDone, std::function<void()> onError);
  // Told at every start and every new level.
  static void CheckCanCreateReferralGift();

  static std::string InvitationLink();
  static std::string InvitationText();
  static void SendLink();
};

}  // namespace veloria
