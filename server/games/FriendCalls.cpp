#include "server/games/FriendCalls.h"

#include "server/rooms/Room.h"

namespace veloria::server {

using namespace std::chrono_literals;

namespace {

// How long players wait for their friends until these are called. Most of them come by themselves.
constexpr std::chrono::seconds friendsFollow{5};

}  // namespace

void FriendCalls::Call(const std::map<std::string, Clock::time_point>& here, const std::set<std::string>& missing) {
  // Whoever has come is called back if their game closes here later.
  std::erase_if(hosts_, [&](const auto& call) { return here.contains(call.first) && !missing.contains(call.first); });
  for (const std::string& friendId : missing) {
    const std::chrono::seconds pause = services_.companions->NeedsCall(friendId, room_.Map()) ? 0s : friendsFollow;
    for (const auto& [host, since] : here) {
      if (hosts_.contains(friendId)) break;
      if (Clock::now() < since + pause || apart_.contains({host, friendId})) continue;
      // Whoever has followed an invitation needn't be its sender's friend. They can call each other here: the guest who
      // came too late to play, and the sender who has closed their game.
      const Companions& companions = *services_.companions;
      const bool isGuest = (companions.HasWatched(friendId) && companions.HasInvited(host, friendId)) ||
                           companions.HasInvited(friendId, host);
      if (isGuest || services_.mayCall(host, friendId)) {
        hosts_[friendId] = host;
        services_.callFriend(host, friendId, room_, meta_);
        services_.companions->Await(friendId);
      } else {
        apart_.emplace(host, friendId);
      }
    }
  }
}

bool FriendCalls::TakeRefusal(const std::string& host, const std::string& friendId) {
  const auto called = hosts_.find(friendId);
  if (called == hosts_.end() || called->second != host) return false;
  called->second.clear();
  return true;
}

}  // namespace veloria::server
