#pragma once

#include "server/api/Api.h"
#include "server/players/Comments.h"

namespace veloria::server {

// Gives the page of comments about an item that the game asks for, the newest first.
Json PageOfComments(const Call& call, const players::Comments& comments, const Json& item);

// Writes, edits, deletes or votes on a comment, as the request's "action" says. The owner of the item and moderators
// may delete comments of others.
void ActOnComment(const Call& call, const players::Comments& comments, const Json& item, bool isHost = false);

}  // namespace veloria::server
