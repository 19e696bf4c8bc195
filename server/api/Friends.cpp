/*
 * Lets players list their friends, see and answer friend requests, send new ones and change
 * settings of a friendship. The handlers check the request and choose the answer, while the
 * friendships themselves are kept by the functions in players. Listing friends takes two stages:
 * GetFriends collects the names and the tables they sit at, and ListFriends later builds the cards
 * from them.
 */
#include "server/players/Friends.h"

#include "base/Words.h"
#include "server/api/Features.h"
#include "server/players/Meetings.h"
#include "server/players/Players.h"
#include "server/push/Push.h"
#include "server/realtime/RealTime.h"
#include "server/residents/Residents.h"
#include "server/rooms/Rooms.h"

namespace veloria::server {

namespace {

// The answers for a player who has no friends, or no friend requests. The game recognises these two texts by their
// exact words.
constexpr const char* noFriends = "you haven't any Friends";
constexpr const char* noRequests = "you haven't any Request";

// Tells a player where a friend is now, and which game of theirs can be watched. Somebody who has blocked the player is
// never there for them.
void AddPresence(const Call& call, Json& card, const std::map<std::string, PresentTable>& tables) {
  const std::string id = card["client_id"].As<std::string>();
  // Reads the "resident" text that ListFriends has set on the card, so that must happen first.
  // Residents count as here without being looked up in core.presence, but a block hides them too.
  const bool isHere = (card["resident"] == Json("true") || call.core.presence.IsHere(id)) &&
                      !players::HasBlocked(call.core, id, call.player);
  const auto table = tables.find(id);
  const bool isAtTable = isHere && table != tables.end();
  card.Set("presence", isAtTable ? "table" : isHere ? "online" : "away");
  // Past this line the table is known to exist, since isAtTable is false when none was found. A
  // friend at a table without a watched room is still shown as "table", only without the two
  // fields below.
  if (!isAtTable || table->second.watchedRoom.empty()) return;
  card.Set("watched_room", table->second.watchedRoom);
  card.Set("watched_map", table->second.watchedMap);
}

Reply ListFriends(const Call& call, const std::map<std::string, PresentTable>& tables) {
  Json::List cards = players::Friends(call.core, call.player, true).Entries();
  if (cards.empty()) throw Refusal(404, noFriends);
  Json friends = Json::List();
  for (Json& card : cards) {
    // Games offer people before computer players when a friend can be invited.
    card.Set("resident", residents::IsResident(call.core, card["client_id"].As<std::string>()) ? "true" : "false");
    // Presence is added only to accepted friendships, so a card whose request is still open
    // doesn't reveal where that player is.
    if (card["accept"] == Json("true")) AddPresence(call, card, tables);
    friends.Add(std::move(card));
  }
  return {friends.Write()};
}

// The friends must be read before their tables can be asked for. The returned function owns its
// copy of the tables but holds only a reference to the call, so the call has to live until that
// function has run.
Rest GetFriends(const Call& call) {
  std::vector<std::string> friends;
  call.core.database.Reading([&] { friends = players::FriendsOf(call.core, call.player); });
  return [&call, tables = RealTime::Of(call.core).TablesOf(friends)] { return ListFriends(call, tables); };
}

Reply GetRequests(const Call& call) {
  const Json requests = players::FriendRequests(call.core, call.player);
  if (requests.Size() == 0) throw Refusal(404, noRequests);
  return {requests.Write()};
}

// Answers with the other player's ID if the request is new. A repeated request isn't an error: it
// gets "asked before" and doesn't reach the residents again.
Reply SendRequest(const Call& call) {
  const std::string other = call.Field("friend_id");
  const auto say = [&](const Words& words) { return players::TextFor(call.core, call.player, words); };
  if (other == call.player) throw Refusal(400, say({.fa = "این شناسهٔ خود شماست", .en = "This is your own ID"}));
  if (!players::Exists(call.core, other)) {
    throw Refusal(404, say({.fa = "بازیکنی با این شناسه نیست", .en = "There is no player with this ID"}));
  }
  if (!players::AskFriend(call.core, call.player, other)) return {"asked before"};
  // Gives a resident the chance to respond, which is why the request must already be stored.
  residents::AnswerRequest(call.core, other, call.player);
  return {other};
}

// Deleting returns early with its own text and doesn't report whether there was a friendship to
// delete. The other actions share one ending: "ok" if something was changed, otherwise 404.
Reply ChangeFriend(const Call& call) {
  using players::FriendSwitch;
  const std::string action = call.Field("action");
  const std::string other = call.Field("friend_id");
  if (action == "delete") {
    players::DropFriend(call.core, call.player, other);
    return {"Your Friend is Deleted"};
  }
  bool isDone = false;
  if (action == "accept" || action == "reject") {
    isDone = players::AnswerFriend(call.core, call.player, other, action == "accept");
    // Runs after both accepting and rejecting, and even if AnswerFriend found nothing to answer,
    // so that the notice of the request doesn't outlive it.
    push::ForgetRequest(call.core, call.player, other);
  } else if (action == "favorite" || action == "notif") {
    isDone = players::Toggle(call.core, call.player, other,
                             action == "notif" ? FriendSwitch::Notify : FriendSwitch::Favorite);
  } else {
    throw Refusal(400, "invalid_input");
  }
  if (!isDone) throw Refusal(404, "not_found");
  return {"ok"};
}

}  // namespace

void AddFriends(Api& api, Core& core) {
  players::PrepareFriends(core);
  players::PrepareMeetings(core);
  api.Add({{"friendsProfile/", Method::Get, Access::Player, GetFriends},
           {"getFirendRequest/", Method::Get, Access::Player, GetRequests},
           {"sendFirendRequest/", Method::Post, Access::Player, SendRequest},
           {"actionFirendRequest/", Method::Put, Access::Player, ChangeFriend}});
}

}  // namespace veloria::server
