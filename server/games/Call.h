#pragma once

#include "models/json/Model.h"
#include "server/rooms/Rules.h"

namespace veloria::server {

// A call from a player's client to a function of the game on the server, with its arguments. Reading an argument that
// is missing, or is of another kind, throws Error.
struct RoomCall {
  const std::string& name;
  const net::Value::List& arguments;

  std::string Text(std::size_t at) const;
  int Number(std::size_t at) const;
  bool Flag(std::size_t at) const;
  template <models::Model Record>
  Record Read(std::size_t at) const {
    return models::FromJson<Record>(Text(at)).value();
  }
};

// Reads the name, picture and so on that a newcomer's game sends, and leaves out everything that players may not decide
// about themselves. The results of their last games are not for others either: only `lastGames` gets them.
models::RoomOnlinePlayer ReadProfile(const RoomCall& call, models::GameHistory* lastGames = nullptr);

}  // namespace veloria::server
