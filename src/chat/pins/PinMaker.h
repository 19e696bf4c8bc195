#pragma once

#include <functional>
#include <optional>

#include "chat/MessageData.h"
#include "chat/pins/PinData.h"

namespace veloria {

// Makes the pins that moderators order. "pin" pins the message that they answer: as it is, as a poll ("vote") or with
// the game's own film ("video"). "live" with a map's id pins the most watched table there, "offer" what the shop
// offers, and "souvenir" some souvenirs.
class PinMaker {
 public:
  using OnPin = std::function<void(const PinData&)>;
  // Calls back with the pin. When there is nothing to pin, tells the moderator so instead.
  static void Make(const std::string& kind, const std::string& gameMode, const std::optional<MessageData>& message,
                   const OnPin& onPin);
};

}  // namespace veloria
