#include "social/push/Push.h"

#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "services/backend/Social.h"

namespace veloria::push {

namespace {

void Send(const std::string& clientId, const std::string& vnnToken, const std::string& fcmToken, const Message& message,
          const std::function<void(bool)>& onDone) {
  Social::SendFriendNotif(
      clientId, message.title, message.text, message.type, message.data, vnnToken, fcmToken,
      [onDone](const Post::Respond&) {
        log::Info("SendNotif =====> Successful");
        if (onDone) onDone(true);
      },
      [onDone](const Post::Respond& error) {
        log::Warning("SendNotif =====> failed _ error => " + error.data);
        if (onDone) onDone(false);
      },
      message.gift);
}

}  // namespace

void SendTo(const std::string& clientId, const Message& message) { Send(clientId, "None", "None", message, {}); }

void SendTo(const std::string& vnnToken, const std::string& fcmToken, const Message& message,
            std::function<void(bool)> onDone) {
  Send("none", vnnToken, fcmToken, message, onDone);
}

std::string OwnName() { return Preferences::GetString("name", "Guest"); }

}  // namespace veloria::push
