#pragma once

#include <functional>
#include <string>

#include "services/backend/SocialTypes.h"
#include "social/push/Sentences.h"

namespace veloria::push {

// A notification that is sent to another player.
struct Message {
  std::string title;
  std::string text;
  NotifType type = NotifType::normal;
  std::string data;  // what the receiver's game needs to know, as a JSON text made from a `NotifData`
  std::string gift;  // the code of a gift that comes with the notification
};

// Sends a notification to the player with this id.
void SendTo(const std::string& clientId, const Message& message);
// Sends a notification to another player's device, which is identified by these two tokens. `onFailed` gets the
// server's error message.
void SendTo(const std::string& vnnToken, const std::string& fcmToken, const Message& message,
            std::function<void(const std::string& word)> onFailed = {}, std::function<void()> onSent = {});

// The name of the player who uses this device, as other players see it in notifications.
std::string OwnName();

}  // namespace veloria::push
