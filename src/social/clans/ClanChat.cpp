#include "social/clans/ClanChat.h"

#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "engine/Describe.h"
#include "player/OwnId.h"
#include "player/countdowns/TimeManager.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"
#include "ui/widgets/NewsMark.h"

namespace veloria {

VELORIA_COMPONENT(ClanChat)

namespace {

ClanChat& TheClanChat() { return Panels::Page<ClanChat>("clans/chat"); }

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
  if (isGuest_) return;
  Follow(Clans::Own().chatId);
  if (!Clans::HasClan() && GetObject().IsActive()) UIManager::instance->ClosePanel(GetObject());
}

// Called when the chat service no longer sends this player the messages of some channels. If the clan's channel is one
// of them, an admin may have removed the player from the clan, so the clan is loaded again.
void ClanChat::OnUnsubscribeReceived(const std::vector<std::string>& channels) {
  if (!isGuest_ && std::ranges::find(channels, chat->channelName) != channels.end()) Clans::Load();
}

void ClanChat::OnEnable() {
  RevavIzodaroChatSceneletCallbacks::OnEnable();
  isSeen_ = true;
  ShowCalls(0);
}

void ClanChat::OnDisable() {
  RevavIzodaroChatSceneletCallbacks::OnDisable();
  isSeen_ = false;
}

void ClanChat::HearCall() {
  constexpr int patience = 300;  // how many seconds somebody probably waits for others
  constexpr const char* timerName = "clan calls";
  if (isSeen_) return;
  ShowCalls(calls_ + 1);
  TimeManager::instance->RemoveTimer(timerName);
  TimeManager::instance->AddTimer(
      {.timerName = timerName, .timerDuration = patience, .onComplete = [] { ShowCalls(0); }});
}

void ClanChat::ShowCalls(int count) {
  calls_ = count;
  NewsMark::Set("clan", count);
}

void ClanChat::Follow(const std::string& channel) {
  if (chat->channelName == channel) return;
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
  if (service.CanChat() && !chat->channelName.empty()) service.Unsubscribe({chat->channelName});
  chat->ClearPublicMessages();
  chat->input->Clear();
  chat->channelName = channel;
  if (channel.empty()) return ShowCalls(0);
  ChatManager::instance->JoinChat(true);
}

void ClanChat::Join() {
  TheClanChat();
  ChatManager::instance->JoinChat(true);
}

void ClanChat::Leave() { TheClanChat().Follow(""); }

void ClanChat::Moderate(const Clan& clan) {
  if (ChatManager::instance->configs.IsModerator(OwnId())) Open(clan);
}

void ClanChat::Open(const Clan& clan) {
  // The player has joined a game while the clan was loading, so the chat stays closed.
  if (UIManager::instance->IsHeld()) return;
  ClanChat& window = TheClanChat();
  window.isGuest_ = clan.clanId != Clans::Own().clanId;
  // Opens the chat window first, because only then it receives messages from the chat service.
  ClansManager::instance->OpenPage("chat");
  window.Follow(window.isGuest_ ? clan.clanId + "-chat" : Clans::Own().chatId);
  Join();
  ChatManager::instance->AskRights();
}

}  // namespace veloria
