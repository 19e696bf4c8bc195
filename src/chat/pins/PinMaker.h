#pragma once

#include <functional>
#include <optional>

#include "chat/MessageData.h"
#include "chat/pins/PinData.h"

namespace veloria {

// Creates the notices that moderators pin above the public chat by typing a command. "pin" alone pins the message that
// they are answering; "pin vote" adds a poll to it, and "pin video" the game's own film. "pin live" with the id of a
// map pins the most watched game there, "pin offer" the shop's present offer, and "pin souvenir" some souvenirs.
class PinMaker {
 public:
  using OnPin = std::function<void(const PinData&)>;
  // Calls `onPin` with the new notice. If there is nothing to pin, tells the moderator so.
  static void Make(const std::string& kind, const std::string& gameMode, const std::optional<MessageData>& message,
                   const OnPin& onPin);
};

}  // namespace veloria
