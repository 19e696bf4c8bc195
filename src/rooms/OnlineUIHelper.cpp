#include "rooms/OnlineUIHelper.h"

#include "base/Words.h"
#include "chat/ChatManager.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "games/maps/MapCatalogue.h"
#include "games/maps/ServerUtil.h"
#include "games/match/Matches.h"
#include "games/online/core/PresentRoom.h"
#include "games/online/core/RejoinRecord.h"
#include "games/table/InGameSetting.h"
#include "games/table/OnlineResult.h"
#include "games/table/online/OnlineGames.h"
#include "models/room/RecordPlaces.h"
#include "player/LastGames.h"
#include "player/PresentGame.h"
#include "player/UnseenResult.h"
#include "player/economy/VipManager.h"
#include "rooms/AroundTable.h"
#include "rooms/OnlineWaitUIHelper.h"
#include "rooms/RoomList.h"
#include "rooms/TableSeats.h"
#include "rooms/WaitPage.h"
#include "rooms/visitors/OnlineVisitorUIHelper.h"
#include "rooms/zoruzada/ZoruZadaTime.h"
#include "rooms/zoruzada/ZoruZadaUI.h"
#include "services/settings/GameSettings.h"
#include "social/friends/TimeForFriends.h"
#include "ui/UIManager.h"
#include "ui/menu/MenuWidgets.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(OnlineUIHelper)

namespace {

// The message that spectators see until the table has caught up with the running game.
const Words sittingDown{.fa = "در حال رسیدن به بازی ...", .en = "Catching up with the game ..."};

}  // namespace

OnlineUIHelper::OnlineUIHelper() = default;
OnlineUIHelper::~OnlineUIHelper() = default;

void OnlineUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(OnlineUIHelper, onlineRooms, onlineCovers);
  VELORIA_OPERATIONS(OnlineUIHelper, SetFastForward);
}

void OnlineUIHelper::Awake() { OnlineDoor::play = this; }

Online& OnlineUIHelper::GetOnline() {
  if (!online_) {
    online_ = std::make_unique<Online>(*this);
    OnlineGames::JoinAll(*online_);
    // The server has refused to let the player into online play, so they are no longer on their way to a table.
    online_->session.onRefused.Add(*this, [this] { isReturning_ = false; });
    online_->session.onOnlineData.Add(*ChatManager::instance,
                                      [](const OnlineData& data) { ChatManager::instance->FollowRights(data); });
    online_->session.onOnlineData.Add(*this, [](const OnlineData& data) {
      OnlineDoor::categories = data.categories;
      OnlineDoor::categoriesTuned.Invoke();
      OnlineDoor::season = {data.isSeasonActive, data.seasonMapType};
      OnlineDoor::seasonTold.Invoke();
    });
  }
  return *online_;
}

WaitPage& OnlineUIHelper::Cover() {
  if (!cover_) {
    cover_ = BuildPart("rooms/wait-page", *onlineCovers).Get<WaitPage>();
    UIManager::instance->waitPage = cover_->GetObject();
  }
  return *cover_;
}

OnlineWaitUIHelper& OnlineUIHelper::WaitingRoom() {
  if (!waitingRoom_) waitingRoom_ = BuildPart("rooms/waiting-room", *onlineRooms).Get<OnlineWaitUIHelper>();
  return *waitingRoom_;
}

bool OnlineUIHelper::IsWaitingForGame() const { return waitingRoom_ && waitingRoom_->GetObject().IsShown(); }

bool OnlineUIHelper::CanStartGame() const { return IsWaitingForGame() && waitingRoom_->startRoomBtn->IsActive(); }

AroundTable& OnlineUIHelper::Around() {
  if (!around_) around_ = BuildPart("rooms/around-table", *onlineRooms).Get<AroundTable>();
  return *around_;
}

OnlineVisitorUIHelper& OnlineUIHelper::Visitors() {
  if (!visitors_) visitors_ = BuildPart("rooms/visitors", *onlineRooms).Get<OnlineVisitorUIHelper>();
  return *visitors_;
}

bool OnlineUIHelper::CloseSpectatorsPanel() { return visitors_ && visitors_->ClosePanel(); }

ZoruZadaUI& OnlineUIHelper::ZoruZada() {
  if (!zoruZada_) zoruZada_ = BuildPart("rooms/zoruzada/room", *onlineRooms).Get<ZoruZadaUI>();
  return *zoruZada_;
}

void OnlineUIHelper::CloseCover() {
  if (cover_) cover_->Finish();
}

// --- The way in ---

bool OnlineUIHelper::CheckOnlineOpen() {
  if (GameSettings::IsOnlineOpen()) return true;
  CloseCover();
  MenuWidgets::instance->SayUnderMaintenance();
  return false;
}

void OnlineUIHelper::ConnectToLobby(std::function<void()> goOn) {
  if (!CheckOnlineOpen()) return;
  isInside_ = true;
  isReturning_ = false;
  GetOnline().session.ConnectToServer(std::move(goOn));
}

void OnlineUIHelper::OpenCategory(const std::string& serverId, std::function<void()> onReady) {
  if (CheckOnlineOpen()) ConnectToCategory(serverId, std::move(onReady));
}

void OnlineUIHelper::ConnectToCategory(const std::string& serverId, std::function<void()> onReady) {
  isInside_ = true;
  onReady_ = std::move(onReady);
  // Connects to the match server again, because that connection may have ended while the player was in the menu.
  ConnectToMatches();
  if (GetOnline().core.ConnectToServer(serverId)) {
    ShowWaitPage({.fa = "در حال ارتباط با سرور", .en = "Connecting to server"});
  }
}

void OnlineUIHelper::ConnectToTable(std::function<void()> onAllowed, OnlineSession::Way way) {
  if (way == OnlineSession::Way::In && !CheckOnlineOpen()) return;
  isInside_ = isReturning_ = true;
  GetOnline().session.ConnectToServer(std::move(onAllowed), way);
}

bool OnlineUIHelper::GiveUpWayIn() {
  // A player who is on the way to a certain table, for example after an invitation, can't cancel that, because somebody
  // may be waiting for them.
  if (isReturning_) return false;
  if (onReady_) {
    onReady_ = nullptr;
    online_->core.Disconnect();
  } else if (IsSearching()) {
    online_->engines.Present().KickPlayerOut({.goesToMainMenu = true});
    // Ends the connections to the servers, because a late answer could still give the player a seat at a table.
    EndLinks();
  } else if (!GetOnline().session.StopConnecting()) {
    return false;
  }
  CloseCover();
  return true;
}

bool OnlineUIHelper::IsSearching() const {
  if (!online_ || online_->engines.Present().IsInRoom() || !RejoinRecord::roomId.Get().empty()) return false;
  return online_->core.currentGameModeData || lostLink_.IsAwaited();
}

bool OnlineUIHelper::LeaveWaitingRoom() {
  RoomEngine& engine = GetOnline().engines.Present();
  if (!engine.IsInRoom()) return true;
  const RoomRecords& records = PresentRoom::records;
  const bool isTable = records.TextOf(models::propertyOf<models::RoomMetaData>) != nullptr;
  if (isTable && records.Get<models::RoomMetaData>().roomState > models::RoomState::Waiting) {
    CloseCover();
    return false;
  }
  engine.KickPlayerOut({.goesToMainMenu = true});
  return true;
}

void OnlineUIHelper::OpenMap(const OnlineGameModeInfo& map, NextRoom next) {
  next_ = std::move(next);
  // Connects to the server again if the player has left a waiting room while the connection was lost.
  const OnlineCoreManager& core = GetOnline().core;
  if (core.service.IsConnected()) return GetOnline().games.SelectGameMode(map);
  OpenCategory(core.CurrentServerId(), [this, map] { GetOnline().games.SelectGameMode(map); });
}

void OnlineUIHelper::OpenPrivateMap(const OnlineGameModeInfo& map, const std::string& serverId) {
  ConnectToTable(
      [this, map, serverId] { ConnectToCategory(serverId, [this, map] { GetOnline().games.SelectGameMode(map); }); });
}

void OnlineUIHelper::MakeRoom(const OnlineGameModeInfo& map, const std::string& serverId, const OwnRoom& room) {
  ConnectToTable([this, map, serverId, room] {
    ConnectToCategory(serverId, [this, map, room] { GetOnline().games.MakeRoom(map, room.name, room.password); });
  });
}

void OnlineUIHelper::PlayAgain(const OnlineGameModeInfo& map, const std::string& serverId, const NextRoom& next) {
  if (std::holds_alternative<CompanysRoom>(next)) {
    return OpenCategory(serverId, [this, map] { GetOnline().games.PlayTogether(map); });
  }
  // Begins another game on the same map as the last one. The settings come from the list of all tables, because `map`
  // holds those of the last game.
  const OnlineMapRecord listed = MapCatalogue::FindOnlineMap(map.id);
  OpenCategory(serverId, [this, map = listed ? *listed : map, next] { OpenMap(map, next); });
}

void OnlineUIHelper::ConnectToMatches() {
  if (!ServerUtil::HasVelorNetRoom()) return;
  if (!matches_) {
    matches_ = std::make_unique<matches::Matches>(GetOnline());
    MatchGames::JoinAll(*online_, matches_->Room());
  }
  matches_->VelorNetConnect();
}

void OnlineUIHelper::Close() {
  matches_.reset();
  online_.reset();
}

void OnlineUIHelper::OnPause(bool isPaused) {
  if (matches_) matches_->OnPause(isPaused);
}

void OnlineUIHelper::Update() {
  if (wayBack_.IsOpen() && UIManager::instance->IsMenuOpen() && Application::IsReachable()) wayBack_.CheckRejoin();
  if (!online_) return;
  if (matches_) matches_->Step();
  if (onReady_ && online_->core.IsReady() && !(matches_ && matches_->IsAwaited())) {
    CloseCover();
    std::exchange(onReady_, nullptr)();
  }
  UIManager& ui = *UIManager::instance;
  // Whether the player has gone to the menu or to an offline game. This doesn't count while they are on their way to an
  // online table: then an offline game may still lie below the waiting page.
  const bool isElsewhere = ui.IsMenuOpen() || (ui.IsSitting() && !PresentGame::IsOnline() && !ui.IsOnTheWay());
  if (!onReady_ && !online_->engines.Present().IsInRoom() && isElsewhere) isInside_ = false;
  EndLinksOutside();
}

// Ends the connections some seconds after the player has left online play: their last messages must still be sent, and
// players who play again need the connections at once.
void OnlineUIHelper::EndLinksOutside() {
  constexpr float lingers = 5;  // seconds from leaving online play until its connections end
  const float before = std::exchange(outside_, isInside_ ? 0 : outside_ + Time::DeltaTime());
  if (before < lingers && outside_ >= lingers) EndLinks();
}

void OnlineUIHelper::EndLinks() {
  online_->core.Disconnect();
  if (matches_) matches_->Disconnect();
}

// --- Messages ---

void OnlineUIHelper::ShowPopup(const Words& words) {
  // Closes the message that is still on the screen, so that the new one can be read at once.
  UIManager::instance->errorPanel->Stop();
  Tell(words);
}

void OnlineUIHelper::Warn(const Words& words) {
  ShowPopup(words);
  PlaySound(AudioManager::instance->dontPlay);
}

void OnlineUIHelper::ShowWaitPage(const Words& words) { Cover().Show(words); }

void OnlineUIHelper::CloseWaitPage(const Words& words, float seconds) { Cover().CloseAfter(words, seconds); }

void OnlineUIHelper::OpenVipDoor(std::function<void()> go) {
  if (!entering_.IsRunning()) entering_ = StartRoutine(EnterVip(std::move(go)));
}

Routine OnlineUIHelper::EnterVip(std::function<void()> go) {
  PlaySound(AudioManager::instance->vipEnter);
  UIManager::instance->ShowLoading(true);
  co_await Seconds(3);
  UIManager::instance->ShowLoading(false);
  if (isInside_ && online_->games.CheckConnection()) go();
}

void OnlineUIHelper::OfferSeat(std::function<void()> go) {
  // From now on the player doesn't count as on their way to another table, because they may decide to stay where they
  // are.
  const bool isCalled = std::exchange(isReturning_, false);
  // Leaves the list of rooms if a friend's invitation has led the player away from it, because the list belongs to the
  // map on which they were before.
  if (isCalled && IsChoosing()) {
    UIManager::instance->Leave();
    OpenOnlinePanel();
  }
  wayBack_.OfferSeat([this, isCalled, go = std::move(go)] {
    isInside_ = true;
    isReturning_ = isCalled;
    go();
  });
}

void OnlineUIHelper::RefuseVip(const Words& why) {
  ShowPopup(why);
  PlaySound(AudioManager::instance->vipError);
}

// Shows a message that stays until the player closes it. It opens after the waiting page has closed, which may show the
// same words for a short time.
void OnlineUIHelper::ShowNotice(const Words& words) {
  StartRoutine([=, this]() -> Routine {
    co_await While([this] { return Cover().GetObject().IsActive(); });
    PopupManager::instance->CreatePopup(words, PopupManager::type::Msg,
                                        [](bool) { PopupManager::instance->ClosePopup(); });
  });
}

void OnlineUIHelper::ShowRefusal(const Words& why) {
  if (!IsChoosing()) return CloseWaitPage(why, 2);
  CloseCover();
  rooms_->ShowRefusal(why);
}

void OnlineUIHelper::ShowPlayerMessage(const models::PlayerMessageData& message) {
  const Words words{.fa = message.textPayloadFa, .en = message.textPayloadEn};
  if (!message.properties.empty() && message.properties.contains("player_buy_extra_time")) {
    return ZoruZada().time->ShowTimeRemain(words);
  }
  if (message.properties.contains("vip_changed")) VipManager::CheckVip();
  if (message.type == models::MessageType::Panel) return CloseWaitPage(words, 2);
  // The server often answers that a move was tried too early. Shows this answer in a free place of the table, because a
  // banner would cover the table's bar each time.
  const bool isAboutMove = message.properties.contains("cant_move_audio");
  isAboutMove ? TableSeats::ShowNews(words) : Warn(words);
}

// --- The connection ---

void OnlineUIHelper::ShowConnecting() {
  // Players who are still on their way into online play already see a page that asks them to wait.
  if (isInside_ && !onReady_) lostLink_.Await();
}

void OnlineUIHelper::ShowConnected() {
  lostLink_.OnConnected();
  // Asks for the list of rooms again, because the answer to an earlier request may have been lost with the connection.
  if (IsChoosing()) online_->games.GetVipRooms();
}

void OnlineUIHelper::ShowTimeOut() {
  lostLink_.Stop();
  onReady_ = nullptr;
  if (!std::exchange(isInside_, false)) return;
  UIManager::instance->Leave();
  CloseWaitPage(unreachable, 2);
}

void OnlineUIHelper::ShowPing(int milliseconds) { OnlineDoor::pinged.Invoke(milliseconds); }

// --- The lobby ---

void OnlineUIHelper::OpenOnlinePanel() {
  ConnectToMatches();
  if (isReturning_) return;
  CloseCover();
  PresentGame::gameMode = PresentGame::GameMode::Online;
  // Connects the chat, so that friends' messages reach the player while they look for a game.
  ChatManager::instance->JoinChat(true);
  OnlineDoor::needsUpdate = online_->core.settings.networkVersion > OnlineCoreManager::realTimeVersion;
  OnlineDoor::opened.Invoke();
}

void OnlineUIHelper::OpenVipPanel() {
  if (!rooms_) rooms_ = BuildPart("tablelist/list", *onlineRooms).Get<RoomList>();
  rooms_->Open(*online_->games.Info());
  const NextRoom next = std::exchange(next_, {});
  if (const auto* const own = std::get_if<OwnRoom>(&next)) rooms_->OfferAgain(*own);
  if (const auto* const hosts = std::get_if<HostsRoom>(&next)) rooms_->Await(*hosts);
}

bool OnlineUIHelper::IsChoosing() const { return rooms_ && rooms_->IsShown(); }

void OnlineUIHelper::ShowRooms(const std::vector<RealTimeRoomInfo>& rooms) { rooms_->Show(rooms); }

void OnlineUIHelper::ShowCounters(const models::CounterResponse& counters) {
  OnlineDoor::counters = counters;
  OnlineDoor::counted.Invoke();
}

// --- The room ---

void OnlineUIHelper::ShowRoom(const RoomView& room) {
  const auto& map = online_->games.Info();
  if (!map) return;
  if (!lostLink_.IsAwaited() && !online_->room.queue.IsSyncing()) CloseCover();
  if (room.meta.roomState >= models::RoomState::Started) {
    // Disconnects the chat while the player is at a table, because it would slow down the game's connection.
    if (!std::exchange(isAtTable_, true)) {
      ChatManager::instance->CloseAndDisconnect();
      if (room.IsWithFriends()) TimeForFriends::NoteCompany();
    }
    Around().Show(room, *map);
    if (room.meta.haveVisitor) {
      Visitors().Show(room, *map);
      // Decides which parts of the screen lie in front. For players it is their sheet of ready phrases, which may cover
      // the number of spectators. For spectators it is their own panels, which may cover the sign for the quality of
      // the connection.
      Object& around = Around().GetObject();
      Object& visitors = Visitors().GetObject();
      Object& above = room.IsMember() ? around : visitors;
      const int other = (room.IsMember() ? visitors : around).SiblingIndex();
      if (above.SiblingIndex() < other) above.SetSiblingIndex(other);
    }
  } else {
    WaitingRoom().Show(room, *map);
  }
}

void OnlineUIHelper::ShowZoruZada(const ZoruZadaView& room) {
  const auto& map = online_->games.Info();
  if (!map) return;
  // Keeps the waiting page on the screen until the talk has begun: below it the player would still see the form for a
  // new room, and could make a second one.
  if (!lostLink_.IsAwaited() && room.setup.roomState >= models::RoomState::Started) CloseCover();
  ZoruZada().Show(room, *map);
}

void OnlineUIHelper::ShowLowConnection(const std::string& playerId, bool isLow) {
  if (around_) around_->ShowLowConnection(playerId, isLow);
}

void OnlineUIHelper::ShowSyncing(bool isSyncing) {
  if (isSyncing) {
    return Cover().Show(online_->room.IsVisitor() ? sittingDown : returningToGame, WaitPage::Sign::Return, true);
  }
  CloseCover();
  if (visitors_) visitors_->OnSynced();
}

void OnlineUIHelper::DisableHokmChoice() { TableSeats::DisableHokmUI(); }

void OnlineUIHelper::SetFastForward() { online_->room.queue.SetFastForward(); }

void OnlineUIHelper::OnLeft(const Leaving& leaving) {
  isAtTable_ = false;
  if (!isInside_) return;  // the player has already left online play, so none of its screens has to be closed
  // A player who was still choosing from the list of rooms sees that list again, unless they are on their way to a
  // certain table or to the main menu.
  if (IsChoosing() && !isReturning_ && !leaving.goesToMainMenu) return CloseCover();
  lostLink_.Stop();
  UIManager& ui = *UIManager::instance;
  const auto& map = online_->games.Info();
  // Whether the player leaves a waiting room that they had entered through the online lobby.
  const bool cameFromMaps = IsWaitingForGame() && !isReturning_;
  if (leaving.needsCoolDown && map) {
    OnlineDoor::coolsUntil[map->id] = Time::SinceStart() + GameSettings::Setting("online_cooldown", 120);
  }
  // Counts a duel that the player gives up as lost; at other tables the computer plays on for them.
  const bool isDuel = map && (map->IsGlobalDuel() || map->IsClanDuel());
  if (isDuel && leaving.wasPlaying && leaving.needsCoolDown) LastGames::SaveLastGame(map->id, "l");
  if (around_) {
    around_->voice->Leave();
    around_->GetObject().SetActive(false);
  }
  if (visitors_) visitors_->ResetVisitorUI();
  if (zoruZada_) zoruZada_->Leave();
  ui.Leave();
  CloseCover();
  isReturning_ = false;
  if (const auto back = wayBack_.OnLeft(leaving.roomId, leaving.becomesInactive)) {
    isInside_ = false;
    // Leads a spectator back to the screen from which they had come to the table, but only after all other code that
    // leads them to the menu has run.
    World::Get().queue.Post(back);
  } else if (!leaving.goesToMainMenu && !(map && map->isPrivate)) {
    OpenOnlinePanel();
    if (cameFromMaps && map) OnlineDoor::lobby->ShowMap(*map);
    if (leaving.becomesInactive) wayBack_.OnLobby();
  }
}

}  // namespace veloria
