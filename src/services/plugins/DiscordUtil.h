#pragma once

#include <string>

namespace veloria {

// Tells the developers of rare trouble in a chat channel of theirs. It is silent unless the setting "webhookLink" names
// the channel's address, which is a secret.
class DiscordUtil {
 public:
  // One message after the other, each without a second try. Without an id the player of this device is named.
  static void SendDiscordMessage(const std::string& message, std::string playerId = {}, std::string playerName = {});
};

}  // namespace veloria
