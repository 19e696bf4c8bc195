#include "net/socketio/Packets.h"

namespace veloria::net::socketio {

std::string WriteEvent(const Event& event) {
  Json::List entries{event.name};
  if (!event.data.IsNull()) entries.push_back(event.data);
  return std::string(socketio::event) + Json(std::move(entries)).Write();
}

Event ReadEvent(std::string_view message) {
  message.remove_prefix(event.size());
  // Skips the number that may stand before a message's JSON list. With such a number the sender asks for a
  // confirmation, which this program never sends.
  message.remove_prefix(std::min(message.find_first_not_of("0123456789"), message.size()));
  const Json entries = Json::Parse(message, {.depth = 64});
  if (!entries.IsList() || entries.Size() == 0 || !entries[0].IsText()) throw Error("An event has no name");
  return {entries[0].As<std::string>(), entries.Size() > 1 ? entries[1] : Json()};
}

}  // namespace veloria::net::socketio
