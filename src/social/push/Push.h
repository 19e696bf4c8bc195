#pragma once

#include <functional>
#include <string>

#include "services/backend/SocialTypes.h"
#include "social/push/Sentences.h"

namespace veloria::push {

// A notification for another player. The log shows whether it could be sent.
struct Message {
  std::string title;
  std::string text;
  NotifType type = NotifType::normal;
  std::string data;  // the notification's data for the game, made from a NotifData
  std::string gift;  // the code of a gift that comes with the notification
};

// Sends a notification to the player with this id.
void SendTo(const std::string& clientId, const Message& message);
// Sends a notification to a player's device, by the address tokens in that player's public data. `onFailed` is called
// with the server's error message.
void SendTo(const std::string& vnnToken, const std::string& fcmToken, const Message& message,
            std::function<void(const std::string& word)> onFailed = {}, std::function<void()> onSent = {});

// The local player's name, as it appears in notifications to others.
std::string OwnName();

}  // namespace veloria::push
