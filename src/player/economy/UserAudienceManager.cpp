/*
 * Passes the enum's name as the group and leaves both handlers empty, so answers are dropped.
 */
#include "player/economy/UserAudienceManager.h"

#include "services/backend/Social.h"

namespace veloria {

void UserAudienceManager::Tell(std::string_view action, GroupType groupType) {
  Social::ActionUserAudience(action, NameOf(groupType), {}, {}, std::chrono::seconds(60));
}

}  // namespace veloria
