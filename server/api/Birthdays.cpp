/*
 * Answers two requests of signed-in players: one lists today's birthdays, the other delivers a
 * wish. A wish first passes the checks of its text and of both players, and only then counts
 * towards the limits.
 */
#include "server/players/Birthdays.h"

#include "base/Folded.h"
#include "base/Unicode.h"
#include "server/api/Features.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"

namespace veloria::server {

namespace {

Reply GetBirthdays(const Call& call) {
  return {Json(Json::Record{{"birthdays", players::BirthdaysOfToday(call.core, call.player)}}).Write()};
}

Reply SendMessage(const Call& call) {
  constexpr std::size_t longest = 300;
  const std::string receiver = call.Field("client_id");
  const std::string text = call.Field("message");
  // The length is in UTF-16 units: an emoji that takes two of them fits 150 times into 300.
  const bool isFair = !Folded(text).empty() && Utf16Length(text) <= longest && receiver != call.player;
  if (!isFair) throw Refusal(400, "invalid_input");
  players::RequirePlayer(call.core, receiver);
  if (players::HasBlocked(call.core, receiver, call.player)) throw Refusal(403, "blocked");
  players::RefuseSilenced(call.core, call.player);
  if (call.core.configuration.IsRude(text)) throw Refusal(400, "is_profanity");
  // If a later limit refuses the wish, Api::Answer gives this count back too.
  call.Require(limits::letters);
  if (!players::AreFriends(call.core, receiver, call.player)) {
    // The key joins both ids, so each sender has a separate count for each receiver; the next
    // limit counts all strangers' wishes to the receiver together.
    call.Require(limits::wishesOfOne, call.player + " " + receiver, 403);
    call.Require(limits::wishes, receiver);
  }
  const std::string name = players::ShownName(call.core, call.player);
  push::Deliver(call.core, receiver,
                {.type = "birthday_gift",
                 .title = {.fa = "تبریک تولد از طرف " + name, .en = "Birthday wishes from " + name},
                 .text = Words::Same(text),
                 .link = call.player,
                 .sender = call.player});
  return {"ok"};
}

}  // namespace

// The POST counts towards limits::changes even if SendMessage refuses it; the GET doesn't.
void AddBirthdays(Api& api, Core&) {
  api.Add({{"get_birthdays/", Method::Get, Access::Player, GetBirthdays},
           {"send_birthday_message/", Method::Post, Access::Player, SendMessage}});
}

}  // namespace veloria::server
