#include "rooms/ChatRights.h"

#include "chat/ChatManager.h"
#include "engine/platform/Preferences.h"
#include "online/entry/OnlineSession.h"
#include "ui/language/LanguageManager.h"

namespace veloria {

void FollowChatRights(OnlineSession& session) {
  session.isChatAdmin = [] {
    const auto& admins = ChatManager::instance->configs.chatAdmins;
    return std::ranges::find(admins, Preferences::GetString("client_id")) != admins.end();
  };
  session.onOnlineData.Add(*ChatManager::instance, [](const OnlineData& data) {
    using enum OnlineData::Status;
    ChatManager& chat = *ChatManager::instance;
    if (data.clientStatus == MuteChat || data.clientStatus == MuteFull) {
      chat.BanPlayerFromChat(LanguageManager::IsFarsi() ? data.banReason : data.banReasonEn);
    } else {
      chat.UnbanPlayerFromChat();
    }
    data.clientStatus == DisableChat ? chat.Disable() : chat.Enable();
  });
}

}  // namespace veloria
