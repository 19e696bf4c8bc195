/*
 * Opens and closes the public chat, decides when the game connects to the chat server, and limits
 * how much the player writes. OpenGlobalChat asks for the player's rights, joins, and then loads
 * settings, pins and friends; the back end's answers arrive later, in callbacks that check whether
 * the manager still exists. JoinChat starts a connection, and `isConnecting_` keeps it from
 * starting a second one, so code that ends a connection must clear this flag before it joins
 * again. `isDisabled_` closes the chat for this player alone, `isHidden_` on a moderator's order.
 */
#include "chat/ChatManager.h"

#include "base/Folded.h"
#include "base/Log.h"
#include "chat/Chat.h"
#include "chat/ChatObstacle.h"
#include "chat/Outbox.h"
#include "chat/pins/PinHelper.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Language.h"
#include "games/online/core/ConfigDataUtil.h"
#include "games/online/entry/OnlineData.h"
#include "games/online/voice/VoiceManager.h"
#include "player/OwnId.h"
#include "services/arrival/Arrival.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "services/settings/IOSFeatureManager.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ChatManager)

namespace {

const StartRequest whereTheChatIs("ChatManager.ConnectAnew", [] { ChatManager::instance->ConnectAnew(); });

// At least one second, even if the setting is 0 or negative, so that a pause or a counting period
// always ends later than it starts.
int SendDelay() { return std::max(1, GameSettings::Setting("chat_send_delay", 10)); }

}  // namespace

void ChatManager::Describe(Type& type) {
  VELORIA_FIELDS(ChatManager, blackWords, replySound_);
  VELORIA_OPERATIONS(ChatManager, OpenGlobalChat);
}

void ChatManager::Awake() {
  // These values serve until RefreshConfigs gets newer ones from the back end.
  configs = ChatConfigs::Read(GameSettings::AppData(), GameSettings::GameData());
  StartRoutine(LookForServices());
}

// The error callback passed to Connect holds a bare `this`, so the connection must not outlive
// this object.
void ChatManager::OnDestroy() { RevavIzodaroChat::Get().Disconnect(); }

// --- Coming and going ---

void ChatManager::OpenGlobalChat() {
  if (isDisabled_) {
    // The public chat is closed for this player. Before it is opened, the server is asked whether that is still so.
    return AskRights(WhileLoading([this] {
      // This can't go round in circles: if the request fails, `isDisabled_` is still set, so the
      // player is told why and nothing opens. The second call happens only once the flag is
      // cleared.
      if (!SayWhyClosed()) OpenGlobalChat();
    }));
  }
  AskRights();
  // Joins before the check below, so the game connects even while the chat is hidden. `globalChat`
  // stays null where the chat can't be built.
  JoinGlobalChat(true);
  if (SayWhyClosed() || !globalChat) return;
  RefreshConfigs();
  GetPins();
  GetFriends();
  UIManager::instance->OpenPopup(globalChat->GetObject());
}

bool ChatManager::BuildGlobalChat() {
  if (IOSFeatureManager::isGlobalChatDisableForIOS || isDisabled_) return false;
  // The window is built once and then kept, so closing and opening the chat uses the same one.
  if (!globalChat) {
    globalChat = BuildPart("chat/window", GetObject()).Get<Chat>();
    Register(*globalChat);
  }
  return true;
}

void ChatManager::JoinGlobalChat(bool useLoadBalancer) {
  if (BuildGlobalChat()) JoinChat(useLoadBalancer);
}

void ChatManager::RefreshConfigs() {
  Social::GetAppConfig([self = Ref<ChatManager>(this)](const Post::Respond& reply) {
    if (!self) return;
    log::Guard("Chat configuration", [&] {
      const Json record = Json::Parse(reply.data);
      // Both entries are texts that contain JSON themselves, so each is parsed a second time.
      // `configs` is assigned last, so a text that can't be parsed leaves the old settings in
      // place.
      const std::vector<Challenge> gameData = Challenge::ReadList(Json::Parse(record["game_data"].As<std::string>()));
      self->configs = ChatConfigs::Read(Json::Parse(record["data"].As<std::string>()), gameData);
    });
    if (RevavIzodaroChat::Get().CanChat()) self->SubscribeAllChannels(false);
    for (const Ref<Chat>& chat : self->chats) {
      if (chat) chat->ShowConfigs();
    }
  });
}

void ChatManager::AskRights(std::function<void()> onAnswer) {
  const auto end = [onAnswer = std::move(onAnswer)] {
    if (onAnswer) onAnswer();
  };
  Social::GetOnlineDataAction(
      [self = Ref<ChatManager>(this), end](const Post::Respond& reply) {
        if (!self) return;
        // Must be read before FollowRights, which may close the window. Otherwise a player whose
        // chat closes before their eyes wouldn't be told why.
        const bool wasOpen = self->IsGlobalChatOpen();
        log::Guard("GetOnlineDataAction", [&] { self->FollowRights(OnlineData::FromJson(reply.data)); });
        if (wasOpen) self->SayWhyClosed();
        end();
      },
      [end](const Post::Respond&) { end(); });
}

void ChatManager::FollowRights(const OnlineData& data) {
  using enum OnlineData::Status;
  // Players who are banned in any way can't write in the chat. The first two lines of the ban's text tell them the
  // reason and the end of the ban.
  const std::string reason = data.clientStatus == Normal ? "" : Present(data.banReason);
  // Cuts the text before its second line break: "Spam\nUntil Friday\nMore" has breaks at 4 and 17,
  // so the first 17 characters remain. If there is no break, `npos + 1` wraps round to 0, the
  // search finds nothing again, and the whole text is kept.
  BanPlayerFromChat(reason.substr(0, reason.find('\n', reason.find('\n') + 1)));
  // Only this one status closes the chat; any other opens it again, even if the player still has a
  // ban reason and can't write.
  data.clientStatus == DisableChat ? Disable() : Enable();
  VoiceManager::SetVoiceBan(data.clientStatus == MuteFull);
}

// Needs `globalChat`, which OpenGlobalChat has checked before it calls this.
void ChatManager::GetPins() {
  const auto show = [self = Ref<ChatManager>(this)](const Post::Respond& reply) {
    std::vector<PinData> pins;
    for (const Json& pin : Json::Parse(reply.data).Entries()) {
      log::Guard("Pin", [&] { pins.push_back(PinData::Read(pin)); });
    }
    if (self) self->globalChat->pinHelper->SetAll(pins);
  };
  Social::DoPinAction("get", 0, "", "", show, [self = Ref<ChatManager>(this)](const Post::Respond& error) {
    // The back end reports "Not Found" if there are no pins, so the old ones are taken away. After
    // any other error they stay.
    const bool areNone = error.data.find("Not Found") != error.data.npos;
    if (areNone && self) self->globalChat->pinHelper->SetAll({});
    log::Write(areNone ? log::Level::Info : log::Level::Warning, "cant get pin data,Err: " + error.data);
  });
}

void ChatManager::GetFriends() {
  Social::GetFriendsProfile([self = Ref<ChatManager>(this)](const Post::Respond& reply) {
    if (!self) return;
    // The old friends count until the answer is here, so private chats aren't blocked while the
    // request runs.
    self->friends_.clear();
    for (const Json& person : Json::Parse(reply.data).Entries()) {
      self->friends_.insert(person.GetOr("client_id", std::string()));
    }
  });
}

bool ChatManager::CanTalkPrivately(const std::string& clientId) const {
  return friends_.contains(clientId) || configs.IsModerator(OwnId());
}

void ChatManager::JoinChat(bool useLoadBalancer) {
  if (isDisabled_) return;
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
  // The connection already works, so only the channels are still to be subscribed.
  if (service.CanChat()) return SubscribeAllChannels(false);
  if (isConnecting_ || service.IsInitialized()) return;
  // Takes the result of the guard, so that a start which failed doesn't block the next attempt.
  isConnecting_ = log::Guard("JoinToGlobalChat", [&] {
    if (useLoadBalancer) {
      ConfigDataUtil::UseLoadBalancer(service.settings, "REALTIME");
    } else {
      ConfigDataUtil::UseFixedAddress(service.settings, "CHAT_ADDRESS");
    }
    service.Connect(OwnId(), {}, [this](const std::string& text) { OnConnectError(text); });
  });
}

void ChatManager::ConnectAnew() {
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
  // Must be read before Disconnect, which ends the very connection that is asked about here.
  const bool isWanted = service.IsInitialized() || Outbox::instance->HasLetters();
  if (!isWanted || service.CanChat()) return;
  service.Disconnect();
  // With the flag still set, JoinChat would return without connecting.
  isConnecting_ = false;
  JoinChat(true);
}

Routine ChatManager::LookForServices() {
  for (;;) {
    co_await Seconds(10);
    const auto lacksLink = [](const Ref<Chat>& chat) { return chat && chat->LacksLink(); };
    // Looks every ten seconds, but asks for the address only if the device is online and some chat
    // lacks its connection.
    if (!Application::IsReachable() || std::ranges::none_of(chats, lacksLink)) continue;
    Arrival::Complete([self = Ref<ChatManager>(this)] {
      if (self) self->JoinChat(true);
    });
  }
}

void ChatManager::OnConnectError(const std::string& text) {
  log::Warning("Chat Connect Error: " + text);
  StartRoutine([this]() -> Routine {
    co_await Seconds(0.5f);
    if (!isConnecting_) co_return;  // if the player has left the chat during the pause, the game doesn't connect again
    // Disconnect and the cleared flag are both needed, or JoinChat would take the failed attempt
    // for a running one. It now uses the fixed address instead of the load balancer. If that fails
    // as well, this method is called again.
    RevavIzodaroChat::Get().Disconnect();
    isConnecting_ = false;
    JoinChat(false);
  });
}

void ChatManager::LeftChat(bool onlyUI, bool forceDisconnect) {
  DeactivateChat(ChatType::global);
  // `forceDisconnect` outweighs `onlyUI`. If both are false, the connection stays and only the
  // channels are left.
  if (forceDisconnect) {
    isConnecting_ = false;
    // The game ends this connection on purpose. Without this note, the next connection would take it for one that broke
    // while the server was sending the chat's history, and would request fewer old messages.
    isHistoryDue_ = false;
    RevavIzodaroChat::Get().Disconnect();
  } else if (!onlyUI) {
    UnsubscribeAllChannels();
  }
}

void ChatManager::CloseAndDisconnect() {
  constexpr bool onlyUI = false, forceDisconnect = true;
  LeftChat(onlyUI, forceDisconnect);
}

void ChatManager::UnsubscribeAllChannels() {
  RevavIzodaroChat& service = RevavIzodaroChat::Get();
  // Without a working connection or subscribed channels nothing happens, and the windows keep
  // their messages.
  if (!service.CanChat() || service.SubscribedChannels().empty()) return;
  service.Unsubscribe(service.SubscribedChannels());
  for (const Ref<Chat>& chat : chats) {
    if (chat) chat->ClearPublicMessages();
  }
}

void ChatManager::DeactivateChat(ChatType chatType) {
  for (const Ref<Chat>& chat : chats) {
    if (!chat || chat->chatType != chatType) continue;
    if (chat->GetObject().IsActive()) UIManager::instance->ClosePanel(chat->GetObject());
    return;
  }
}

void ChatManager::Disable() {
  // Set before disconnecting, so that JoinChat refuses from now on.
  isDisabled_ = true;
  CloseAndDisconnect();
}

void ChatManager::SetHidden(bool isHidden) {
  // Read before the window is closed, so that only a player who had the chat open gets the notice.
  // The connection isn't ended here.
  const bool wasOpen = IsGlobalChatOpen();
  isHidden_ = isHidden;
  if (isHidden) DeactivateChat(ChatType::global);
  if (wasOpen) SayWhyClosed();
}

bool ChatManager::IsGlobalChatOpen() const { return globalChat && globalChat->GetObject().IsActive(); }

bool ChatManager::SayWhyClosed() const {
  if (isDisabled_) {
    Tell(closedForViolation);
  } else if (isHidden_) {
    Tell(chatIsClosed);
  }
  return isDisabled_ || isHidden_;
}

void ChatManager::Register(Chat& chat) {
  // Chats that have been destroyed leave null references behind, which are cleared out here. A
  // chat that registers twice is listed once.
  std::erase_if(chats, [](const Ref<Chat>& known) { return !known; });
  if (std::ranges::find(chats, &chat, &Ref<Chat>::Get) == chats.end()) chats.push_back(chat);
}

void ChatManager::HideChats() {
  isConnecting_ = false;
  // Treats the chat as visible until the game connects again. Then the server tells whether moderators have hidden it.
  isHidden_ = false;
  for (const Ref<Chat>& chat : chats) {
    if (chat) chat->ClearPublicMessages();
  }
}

// --- Who may write how much ---

bool ChatManager::IsChatOk(std::string_view msg) const {
  const std::string text = Folded(msg);
  // An empty word must be skipped, since it is found in every text and would forbid all messages.
  // A forbidden word also counts inside a longer one.
  return std::ranges::none_of(
      blackWords, [&](const std::string& word) { return !word.empty() && text.find(Folded(word)) != text.npos; });
}

bool ChatManager::CountMessage() {
  // With the default of 5, five messages pass and the sixth starts the pause. Another call during
  // the pause fails too, and moves its end further back.
  if (++sent_ <= GameSettings::Setting("chat_send_counter", 5)) return true;
  LimitSendMessageCounter(SendDelay());
  return false;
}

void ChatManager::LimitSendMessageCounter(int delay) {
  // A new pause never shortens a longer one: if 20 seconds are left, a delay of 10 changes
  // nothing.
  pauseEnd_ = std::max(pauseEnd_, Time::Now() + std::max(0, delay));
}

// Rounded up, so 0.2 seconds still count as 1, and 0 means that the pause is over.
int ChatManager::SecondsOfPause() const { return static_cast<int>(std::ceil(std::max(0.0, pauseEnd_ - Time::Now()))); }

void ChatManager::Update() {
  const double now = Time::Now();
  const bool endsPause = pauseEnd_ > 0 && now >= pauseEnd_;
  if (endsPause) pauseEnd_ = 0;
  // The count starts afresh after a pause, or after each period without one; a period that ends
  // during a pause doesn't reset it. This must be tested before the next line moves `periodEnd_`
  // ahead.
  if (endsPause || (now >= periodEnd_ && pauseEnd_ == 0)) sent_ = 0;
  if (now >= periodEnd_) periodEnd_ = now + SendDelay();
  // Disconnects from the chat server when the player is back in the menu, since the server counts everybody who is
  // connected as present in the chat.
  if (isConnecting_ && !Outbox::instance->HasLetters() && UIManager::instance->IsMenuOpen()) CloseAndDisconnect();
}

void ChatManager::PlayReplySound() { PlaySound(replySound_); }

}  // namespace veloria
