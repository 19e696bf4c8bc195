#pragma once

#include "models/json/Model.h"
#include "server/rooms/Rules.h"

namespace veloria::server {

// A client's call to the logic of a game. Reading an argument that isn't there, or is of another kind, throws Error.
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

}  // namespace veloria::server
