#pragma once

#include <functional>
#include <string>

#include "services/backend/SocialTypes.h"
#include "social/push/Sentences.h"

namespace veloria::push {

// A notification for another player. The log tells whether it could be sent.
struct Message {
  std::string title;
  std::string text;
  NotifType type = NotifType::normal;
  std::string data;  // the text of a NotifData
  std::string gift;  // the code of a gift
};

// Sends a notification to the player with this id.
void SendTo(const std::string& clientId, const Message& message);
// Sends a notification to a device, by the tokens that its player shows others. `onFailed` is told the back end's
// words.
void SendTo(const std::string& vnnToken, const std::string& fcmToken, const Message& message,
            std::function<void(const std::string& word)> onFailed = {}, std::function<void()> onSent = {});

// The player's name, as notifications to others mention it.
std::string OwnName();

}  // namespace veloria::push
