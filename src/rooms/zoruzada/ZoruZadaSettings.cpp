#include "rooms/zoruzada/ZoruZadaSettings.h"

#include "chat/ChatManager.h"
#include "chat/DozuRizUtil.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "online/zoruzada/OnlineZoruZadaRoomManager.h"
#include "rooms/zoruzada/ZoruZadaUI.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaSettings)

void ZoruZadaSettings::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaSettings, adminSetBio, bio, chatSwitch, adminSettingSendRoomInChat,
                 adminSettingSendRoomInChatBtn, adminSettingSendRoomInChatPriceText);
  VELORIA_OPERATIONS(ZoruZadaSettings, SetBio, SetChat, SendRoomInChat);
}

void ZoruZadaSettings::Open(const ZoruZadaView& room, const OnlineGameModeInfo& map) {
  adminSetBio->SetActive(room.now.localPlayerId == room.state.creatorId);
  bio->SetSilently(room.state.bio);
  postCost_ = map.notificationCost;
  const bool canPost = postCost_ != -1 && room.setup.roomPassword.empty() && ChatManager::instance->BanReason().empty();
  adminSettingSendRoomInChat->SetActive(canPost);
  adminSettingSendRoomInChatPriceText->text = std::to_string(postCost_);
  if (!GetObject().IsActive()) UIManager::instance->OpenPopup(GetObject());
}

void ZoruZadaSettings::Update() { adminSettingSendRoomInChatBtn->interactable = Time::SinceStart() >= postRestsUntil_; }

void ZoruZadaSettings::SetBio() {
  ZoruZadaUI::Room().OnChooseBio(bio->Text());
  UIManager::instance->ClosePopup(GetObject());
}

void ZoruZadaSettings::SetChat(bool isEnable) { ZoruZadaUI::Room().OnChatEnable(isEnable); }

void ZoruZadaSettings::SendRoomInChat() {
  DozuRizUtil::NotifyGameInChat(postCost_, [self = Ref<ZoruZadaSettings>(*this)](double seconds) {
    if (self) self->postRestsUntil_ = Time::SinceStart() + seconds;
  });
}

}  // namespace veloria
