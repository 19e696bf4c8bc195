#pragma once

#include <functional>
#include <string>

#include "services/backend/SocialTypes.h"
#include "social/push/Sentences.h"

namespace veloria::push {

// Sends somebody a notification. What comes of it is logged.
struct Message {
  std::string title;
  std::string text;
  NotifType type = NotifType::normal;
  std::string data;  // a NotifData
  std::string gift;  // a code
};

// To a player whose id is known.
void SendTo(const std::string& clientId, const Message& message);
// To a device, by the tokens that its player shows others. `onFailed` learns the back end's word.
void SendTo(const std::string& vnnToken, const std::string& fcmToken, const Message& message,
            std::function<void(const std::string& word)> onFailed = {}, std::function<void()> onSent = {});

// The player's name, for the words of his notifications.
std::string OwnName();

}  // namespace veloria::push
