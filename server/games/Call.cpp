#include "server/games/Call.h"

#include <limits>

#include "base/Error.h"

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

}  // namespace veloria::server
