#pragma once

namespace veloria {

class OnlineSession;

// What moderators have imposed on a player's chat holds from the moment in which he comes online.
void FollowChatRights(OnlineSession& session);

}  // namespace veloria
