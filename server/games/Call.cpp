#include "server/games/Call.h"

#include <limits>

#include "base/Error.h"
#include "server/configuration/Limits.h"

namespace veloria::server {

namespace {

template <typename Kind>
const Kind* Find(const net::Value::List& arguments, std::size_t at) {
  return at < arguments.size() ? std::get_if<Kind>(&arguments[at].kind) : nullptr;
}

[[noreturn]] void Fail(const RoomCall& call, std::size_t at) {
  throw Error(call.name + " with a bad argument " + std::to_string(at));
}

}  // namespace

std::string RoomCall::Text(std::size_t at) const {
  const auto* text = Find<std::string>(arguments, at);
  if (!text) Fail(*this, at);
  return *text;
}

int RoomCall::Number(std::size_t at) const {
  const auto* number = Find<std::int64_t>(arguments, at);
  if (!number || *number < std::numeric_limits<int>::min() || *number > std::numeric_limits<int>::max()) {
    Fail(*this, at);
  }
  return static_cast<int>(*number);
}

bool RoomCall::Flag(std::size_t at) const {
  const auto* flag = Find<bool>(arguments, at);
  if (!flag) Fail(*this, at);
  return *flag;
}

models::RoomOnlinePlayer ReadProfile(const RoomCall& call, models::GameHistory* lastGames) {
  auto profile = call.Read<models::RoomOnlinePlayer>(0);
  if (lastGames && profile.gameHistory) *lastGames = std::move(*profile.gameHistory);
  profile.gameHistory.reset();
  profile.canClaimDuelCups = true;
  // Refuses a profile with long texts, since everybody at the table gets these texts whenever the list of its people
  // changes, and the room also keeps the names of those who give tickets.
  for (const models::Text& text : {profile.playerId, profile.name, profile.clanId}) {
    if (text.size() > limits::name) throw Error("a profile that is too long");
  }
  return profile;
}

}  // namespace veloria::server
