#include "models/backend/Sentences.h"
#include "server/api/Features.h"
#include "server/chat/Messages.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Gifts.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"
#include "server/push/Push.h"
#include "server/realtime/RealTime.h"
#include "server/residents/Residents.h"

namespace veloria::server {

namespace {

using veloria::push::Sentence;

// Puts the sender's real name into a notification's text if it is one of the game's ready-made sentences; gives nothing
// for any other text.
std::optional<std::string> Signed(const std::string& text, std::initializer_list<Sentence> sentences,
                                  const std::string& name) {
  for (const Sentence sentence : sentences) {
    const auto names = veloria::push::NamesIn(sentence, text);
    if (names) return names->empty() ? text : veloria::push::Say(sentence, {name});
  }
  return {};
}

// A notification from one player to another, with the title and text that the receiver reads. The title tells who has
// sent it, unless the text is one of the game's own sentences and names nobody.
struct Notice {
  std::string type;
  std::string title;
  std::string text;

  explicit Notice(const Call& call) : type(call.Shown("type")), title(call.Shown("title")), text(call.Shown("msg")) {
    const std::string name = players::ShownName(call.core, call.player);
    const auto known = Signed(text,
                              {Sentence::newMessageFrom, Sentence::playTogether, Sentence::wantsToBeFriend,
                               Sentence::newFriend, Sentence::comeAndPlay, Sentence::wantsToPlay, Sentence::waitsInRoom,
                               Sentence::isBusy, Sentence::notNow, Sentence::cannotCome, Sentence::gift},
                              name);
    auto signedTitle =
        Signed(title, {Sentence::isOnline, Sentence::invitationFrom, Sentence::from, Sentence::answerFrom}, name);
    if (!signedTitle && known) {
      signedTitle = Signed(title, {Sentence::newMessage, Sentence::friendRequest, Sentence::requestAccepted}, name);
    }
    title = signedTitle.value_or(veloria::push::Say(Sentence::from, {name}));
    if (title == veloria::push::Say(Sentence::requestAccepted)) {
      // Neither of the two ready-made sentences says who has accepted the request, so the name takes the title's place.
      text = std::exchange(title, veloria::push::Say(Sentence::from, {name}));
    } else if (known) {
      text = *known;
    } else if (players::IsSilenced(call.core, call.player)) {
      text = veloria::push::Say(type == "gift" ? Sentence::gift : Sentence::wantsToPlay);
    }
    // If a player sends a notification of a type that only the server may use, its type becomes "normal". Some of the
    // server's notifications cover a running game.
    constexpr std::string_view types[] = {"game", "invite", "normal", "online", "gift"};
    if (std::ranges::find(types, type) == std::end(types)) type = "normal";
  }
};

// Whether this notification declines an invitation to a table.
bool IsRefusal(const Notice& notice) {
  return Signed(notice.text, {Sentence::isBusy, Sentence::notNow, Sentence::cannotCome}, "").has_value();
}

// Whether this notification reports a private message.
bool IsOfLetter(const Notice& notice) { return Signed(notice.text, {Sentence::newMessageFrom}, "").has_value(); }

// Whether the receiver doesn't want this notification. Players who have switched off invitations from a friend still
// get that friend's letters, gifts and answers. The server checks it too, since the friend's game may have an old list
// of friends.
bool IsUnwanted(const Call& call, const std::string& receiver, const Notice& notice) {
  const bool calls = notice.type != "gift" && !IsRefusal(notice) && !IsOfLetter(notice);
  return calls && players::HasMuted(call.core, receiver, call.player);
}

// The data that tell the game what to do with a notification. All values must be texts; one of another kind would make
// the game drop the whole notification.
Json OrdersOf(const Call& call, const Notice& notice) {
  const std::string payload = call.Shown("notif_data");
  const Json sent = payload.empty() ? Json(Json::Record()) : Json::Parse(payload);
  Json properties = Json::Record();
  for (const auto& [key, value] : sent.Members()) {
    if (!value.IsNull() && !value.IsList() && !value.IsRecord()) properties.Set(key, value.As<std::string>());
  }
  properties.Remove("msg_type");
  if (const std::string gift = call.Shown("gift"); !gift.empty()) properties.Set("gift", gift);
  properties.Set("type", notice.type);
  properties.Set("sender_id", call.player);
  return properties;
}

// Puts the gift card that comes with a notification into the receiver's inbox, too, since players at a table may not
// see the notification. From now on only the receiver can use the card. If they can't have it, the giver is told, and
// keeps the code.
void BringCard(const Call& call, const std::string& receiver, const Notice& notice) {
  const std::string code = call.Field("gift");
  if (players::HasBlocked(call.core, receiver, call.player)) throw Refusal(403, "blocked");
  if (!players::IsUnusedCard(call.core, code)) return;
  const std::string owner = players::ReceiverOf(call.core, code);
  if (owner == receiver) return;
  if (!owner.empty()) throw Refusal(409, "already brought");
  call.Require(limits::letters);
  players::HandOver(call.core, code, receiver);
  push::Deliver(call.core, receiver,
                {.type = "gift",
                 .title = Words::Same(notice.title),
                 .text = Words::Same(notice.text),
                 .gift = code,
                 .sender = call.player,
                 .notice = ""});
}

// Lets the player's table wait a while for somebody whom they have invited.
void AwaitGuest(const Call& call, const std::string& guest) {
  // Invitations to residents don't count towards the limit, since these players answer at once and keep nobody waiting.
  const bool isResident = residents::IsResident(call.core, guest);
  if (isResident || call.CountAction(limits::awaited)) RealTime::Of(call.core).NoteInvitation(call.player, guest, true);
  if (isResident || call.core.presence.IsHere(guest) || !players::AreFriends(call.core, guest, call.player)) return;
  // Nobody waits for a friend who doesn't have the game open. If they open it soon, they still find the invitation.
  RealTime::Of(call.core).NoteInvitation(call.player, guest, false);
  push::Decline(call.core, guest, call.player, Words::Same(veloria::push::Say(Sentence::isAway)));
}

// Passes a notice on to another player's device. The game names the receiver by their id, or by the address that stands
// in a profile as "vnn_token". Players who have blocked the sender don't get it.
Reply Notify(const Call& call) {
  const std::string id = call.Field("friend_id");
  const std::string receiver = id.empty() || id == "none" ? call.Field("vnn_token") : id;
  players::RequirePlayer(call.core, receiver);
  const Notice notice(call);
  Json properties = OrdersOf(call, notice);
  if (notice.type == "gift" && !call.Field("gift").empty()) BringCard(call, receiver, notice);
  const bool isHeard = players::AreFriends(call.core, receiver, call.player) ||
                       call.core.allowances.CountAction(limits::notices, call.player + " " + receiver, call.core.Now());
  if (isHeard && !players::HasBlocked(call.core, receiver, call.player) && !IsUnwanted(call, receiver, notice)) {
    if (residents::DeclineToTalk(call.core, receiver, call.player, properties.GetOr("map", std::string()))) {
      return {"ok"};
    }
    // A notification that names a room is an invitation. Only a refusal by its receiver ends the table's wait early;
    // after any other notification they may still be on their way.
    if (!properties.GetOr("room_id", std::string()).empty()) {
      AwaitGuest(call, receiver);
    } else if (IsRefusal(notice)) {
      RealTime::Of(call.core).NoteInvitation(receiver, call.player, false);
    }
    std::string text = notice.text;
    if (IsOfLetter(notice)) {
      const std::string words = LastWords(call.core, call.player, receiver);
      if (!words.empty()) text = push::BeginningOfLetter(call.core, call.player, words);
    }
    push::Send(call.core, receiver, Words::Same(notice.title), Words::Same(text), std::move(properties));
  }
  return {"ok"};
}

}  // namespace

void AddNotifications(Api& api, Core& core) {
  push::Prepare(core);
  api.Add({{"notif/", Method::Post, Access::Player, Notify}});
}

}  // namespace veloria::server
