#pragma once

#include <string>

namespace veloria {

// Tells the developers about rare problems, in their own chat channel. The setting "webhookLink" holds the channel's
// address, which is a secret. Without it nothing is sent.
class DiscordUtil {
 public:
  // Sends a message to the developers' chat channel, after those that still wait. It isn't repeated if it fails. If no
  // id is given, the message names the player of this device.
  static void SendDiscordMessage(const std::string& message, std::string playerId = {}, std::string playerName = {});
};

}  // namespace veloria
