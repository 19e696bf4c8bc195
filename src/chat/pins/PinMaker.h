#pragma once

#include <functional>
#include <optional>

#include "chat/MessageData.h"
#include "chat/pins/PinData.h"

namespace veloria {

// What moderators pin: "pin" the message that they answer, as it is or as a poll ("vote") or with the house's film
// ("video"); "live" with a map's id the most watched table there; "offer" what the shop offers; "souvenir" some
// souvenirs.
class PinMaker {
 public:
  using OnPin = std::function<void(const PinData&)>;
  // Calls back with the pin. When there is nothing to be pinned it tells so instead.
  static void Make(const std::string& kind, const std::string& gameMode, const std::optional<MessageData>& message,
                   const OnPin& onPin);
};

}  // namespace veloria
