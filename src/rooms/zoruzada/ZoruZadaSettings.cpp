/*
 * Fills the settings window from the room and its map, and passes the leader's changes on to the
 * room's manager. Open stores the cost of a post in the chat, and SendRoomInChat later uses that
 * same number, so the player pays by the price they saw. The switch for the chat isn't set here
 * but by ZoruZadaUI, with each state of the room that it shows.
 */
#include "rooms/zoruzada/ZoruZadaSettings.h"

#include "chat/ChatManager.h"
#include "chat/DozuRizUtil.h"
#include "engine/Describe.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "games/online/zoruzada/OnlineZoruZadaRoomManager.h"
#include "rooms/zoruzada/ZoruZadaUI.h"
#include "ui/UIManager.h"
#include "ui/widgets/CooldownButton.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaSettings)

void ZoruZadaSettings::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaSettings, adminSetBio, bio, chatSwitch, adminSettingSendRoomInChat,
                 adminSettingSendRoomInChatBtn, ticket, adminSettingSendRoomInChatPriceText);
  VELORIA_OPERATIONS(ZoruZadaSettings, SetBio, SetChat, SendRoomInChat);
}

void ZoruZadaSettings::Open(const ZoruZadaView& room, const OnlineGameModeInfo& map) {
  // Other leaders can open this window too, but only the creator gets the part that changes the
  // bio.
  adminSetBio->SetActive(room.now.localPlayerId == room.state.creatorId);
  bio->SetSilently(room.state.bio);
  postCost_ = map.notificationCost;
  // A cost of -1 means that the map allows no posts, while 0 means a free one: 0 shows the word
  // for free without the ticket, 50 shows the ticket and "50". Rooms with a password can't be
  // posted, nor can a player post who is banned from the chat.
  const bool canPost = postCost_ != -1 && room.setup.roomPassword.empty() && ChatManager::instance->BanReason().empty();
  adminSettingSendRoomInChat->SetActive(canPost);
  ticket->SetActive(postCost_ > 0);
  adminSettingSendRoomInChatPriceText->Set(postCost_ > 0 ? Words::Same(std::to_string(postCost_))
                                                         : Words{.fa = "رایگان", .en = "Free"});
  if (!GetObject().IsActive()) UIManager::instance->OpenPopup(GetObject());
}

void ZoruZadaSettings::SetBio() {
  ZoruZadaUI::Room().OnChooseBio(bio->Text());
  UIManager::instance->ClosePopup(GetObject());
}

void ZoruZadaSettings::SetChat(bool isEnable) { ZoruZadaUI::Room().OnChatEnable(isEnable); }

void ZoruZadaSettings::SendRoomInChat() {
  // Holds a Ref instead of a plain pointer, because the window may be gone when the waiting time
  // arrives.
  DozuRizUtil::NotifyGameInChat(postCost_, [self = Ref<ZoruZadaSettings>(*this)](double seconds) {
    if (self) self->adminSettingSendRoomInChatBtn->DisableFor(seconds);
  });
}

}  // namespace veloria
