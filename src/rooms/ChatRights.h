#pragma once

namespace veloria {

class OnlineSession;

// What moderators have imposed on a player, or given him, holds from the moment in which he comes online: his chat is
// closed or open again, and who keeps order there gets in while online play is closed.
void FollowChatRights(OnlineSession& session);

}  // namespace veloria
