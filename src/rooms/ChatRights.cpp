/*
 * Every time online data arrives, the chat's ban and its on or off state are set anew, so a mute
 * ends with the first data that no longer carries it.
 */
#include "rooms/ChatRights.h"

#include "chat/ChatManager.h"
#include "online/entry/OnlineSession.h"
#include "ui/language/LanguageManager.h"

namespace veloria {

void FollowChatRights(OnlineSession& session) {
  session.onOnlineData.Add(*ChatManager::instance, [](const OnlineData& data) {
    using enum OnlineData::Status;
    ChatManager& chat = *ChatManager::instance;
    if (data.clientStatus == MuteChat || data.clientStatus == MuteFull) {
      chat.BanPlayerFromChat(LanguageManager::IsFarsi() ? data.banReason : data.banReasonEn);
    } else {
      chat.UnbanPlayerFromChat();
    }
    // Independent of the ban: a muted player's chat stays enabled.
    data.clientStatus == DisableChat ? chat.Disable() : chat.Enable();
  });
}

}  // namespace veloria
