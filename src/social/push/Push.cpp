/*
 * Sends notifications to other players through the backend. Both forms of `SendTo` end in `Send`,
 * which fills the request and logs how it went.
 */
#include "social/push/Push.h"

#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "services/backend/Social.h"

namespace veloria::push {

namespace {

void Send(const std::string& clientId, const std::string& vnnToken, const std::string& fcmToken, const Message& message,
          const std::function<void(const std::string& word)>& onFailed = {}, const std::function<void()>& onSent = {}) {
  Social::SendFriendNotif(
      {.friendId = clientId,
       .title = message.title,
       .message = message.text,
       .type = message.type,
       .data = message.data,
       .vnnToken = vnnToken,
       .fcmToken = fcmToken,
       .giftId = message.gift},
      [onSent](const Post::Respond&) {
        log::Info("SendNotif =====> Successful");
        if (onSent) onSent();
      },
      [onFailed](const Post::Respond& error) {
        log::Warning("SendNotif =====> failed _ error => " + error.data);
        if (onFailed) onFailed(error.data);
      });
}

}  // namespace

// Fills the two tokens with a placeholder, as the other form does with the id. Without callbacks,
// a failure shows only in the log.
void SendTo(const std::string& clientId, const Message& message) { Send(clientId, "None", "None", message); }

void SendTo(const std::string& vnnToken, const std::string& fcmToken, const Message& message,
            std::function<void(const std::string& word)> onFailed, std::function<void()> onSent) {
  Send("none", vnnToken, fcmToken, message, onFailed, onSent);
}

std::string OwnName() { return Preferences::GetString("name", "Guest"); }

}  // namespace veloria::push
