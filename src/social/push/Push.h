#pragma once

#include <string>
#include <string_view>

#include "services/backend/SocialTypes.h"

namespace veloria::push {

// Sends somebody a notification. Nobody waits for it; what comes of it is logged.
struct Message {
  std::string title;
  std::string text;
  NotifType type = NotifType::normal;
  std::string data;  // a NotifData
  std::string gift;  // a code
};

// To a player whose id is known.
void SendTo(const std::string& clientId, const Message& message);
// To a device, by the tokens that its player shows others.
void SendTo(const std::string& vnnToken, const std::string& fcmToken, const Message& message);

// Who the notification is from, as he is called.
std::string OwnName();

// "From", as it stands behind the name in the title of an answer.
inline constexpr std::string_view from = "  از طرف  ";
// The title that tells of a friend's message.
inline constexpr std::string_view newMessage = "پیام جدید";

// Players' games talk to each other in Persian. This is what it means; what no game says stays as it is.
std::string InEnglish(const std::string& text);

}  // namespace veloria::push
