#include "social/clans/ClanChat.h"

#include "chat/Chat.h"
#include "chat/ChatManager.h"
#include "engine/Describe.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanChat)

namespace {

ClanChat& TheClanChat() { return ClansManager::instance->Page("chat").Get<ClanChat>(); }

}  // namespace

void ClanChat::Describe(Type& type) { VELORIA_FIELDS(ClanChat, chat); }

void ClanChat::Awake() {
  ChatManager::instance->Register(*chat);
  Clans::changed.Add(*this, [this] { InitChat(); });
  InitChat();
}

void ClanChat::InitChat() {
  const MemberData* me = Clans::Me();
  chat->keepsOrder = me && (me->isAdmin || me->isCreator);
  Follow(Clans::Own().chatId);
  if (!Clans::HasClan() && GetObject().IsActive()) UIManager::instance->ClosePanel(GetObject());
}

void ClanChat::Follow(const std::string& channel) {
  if (chat->channelName == channel) return;
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
  if (service.CanChat() && !chat->channelName.empty()) service.Unsubscribe({chat->channelName});
  chat->ForgetChannels();
  chat->channelName = channel;
  if (!channel.empty()) ChatManager::instance->JoinChat(true);
}

void ClanChat::Join() {
  TheClanChat();
  ChatManager::instance->JoinChat(true);
}

void ClanChat::Leave() { TheClanChat().Follow(""); }

void ClanChat::Moderate(const Clan& clan) {
  if (!ChatManager::instance->configs.IsModerator(Clans::OwnId())) return;
  ClanChat& window = TheClanChat();
  ChatManager::instance->DisActiveChat(ChatType::clan);
  ChatManager::instance->UnsubscribeAllChannels();
  window.Follow(clan.clanId + "-chat");
  Open();
}

void ClanChat::Open() {
  Join();
  ClansManager::instance->OpenPage("chat");
}

}  // namespace veloria
