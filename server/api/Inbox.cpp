#include "server/push/Inbox.h"

#include "server/api/Features.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Gifts.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

Reply GetMessages(const Call& call) { return {push::Inbox(call.core, call.player).Write()}; }

// Lets the player pass on to a friend an avatar that a letter in the player's inbox offers. From then on only the
// friend can use the letter's gift code. The friend gets a letter that names the player as the giver, who can't add
// words of their own.
void GiveAway(const Call& call) {
  const std::string receiver = call.Field("friend_id");
  players::RequirePlayer(call.core, receiver);
  if (!players::AreFriends(call.core, call.player, receiver)) throw Refusal(403, "no_friend");
  const std::string gift = push::SpendOffer(call.core, call.player, call.Number("msg_id"));
  players::HandOver(call.core, gift, receiver);
  const std::string name = players::ShownName(call.core, call.player);
  push::Deliver(
      call.core, receiver,
      {.type = "gift",
       .title = {.fa = "آواتار هدیه", .en = "An avatar for you"},
       .text = {.fa = name + " این آواتار را به شما هدیه داده است", .en = name + " has given you this avatar"},
       .gift = gift,
       .sender = call.player});
}

Reply ActOnMessage(const Call& call) {
  const std::string action = call.Field("action");
  if (action == "seen") {
    push::MarkSeen(call.core, call.player, call.Number("msg_id"));
  } else if (action == "add") {
    GiveAway(call);
  } else {
    throw Refusal(400, "invalid_input");
  }
  return {"ok"};
}

}  // namespace

void AddInbox(Api& api, Core& core) {
  push::PrepareInbox(core);
  api.Add({{"getMessages/", Method::Get, Access::Player, GetMessages},
           {"msg_action/", Method::Post, Access::Player, ActOnMessage}});
}

}  // namespace veloria::server
