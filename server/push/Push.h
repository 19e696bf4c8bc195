#pragma once

#include <string>

#include "base/Words.h"
#include "server/core/Core.h"
#include "server/http/Message.h"

namespace veloria::server::push {

void Prepare(Core& core);

// Stores a notification for a player until their device asks for it. It is kept for a day or, if it invites them to a
// table, for as long as the table waits for them. `properties` tell the game what to do with it.
void Send(Core& core, const std::string& player, const Words& title, const Words& text, Json properties);

// Answers an invitation for a friend who doesn't come, in the form in which the friend's own game would decline it.
void Decline(Core& core, const std::string& friendId, const std::string& host, const Words& why);

// Deletes the notification of a friend request that the player has answered. A game that ends right after the answer
// would otherwise show the request again when it starts.
void ForgetRequest(Core& core, const std::string& player, const std::string& asker);

// What a notification shows of a private message, so that friends can talk while one of them is elsewhere in the game:
// the author's name and the beginning of the words.
std::string BeginningOfLetter(Core& core, const std::string& author, const std::string& words);

// Answers devices, which register, and then regularly ask for new notifications. A device names the last notification
// that it has received; that one and all earlier ones are then deleted.
HttpResponse Answer(Core& core, const std::string& path, const HttpRequest& request);

}  // namespace veloria::server::push
