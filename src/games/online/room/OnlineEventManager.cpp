/*
 * Stands between the callbacks of the room service and the managers that act on them. Most
 * callbacks only put a handler into pipe_, and Update runs the next one before the managers take
 * their steps. Events about a room carry a RoomMoment taken on arrival, which also decides which
 * engine gets them. A lost link is additionally reported at once, and remarks from other players
 * go straight to the listeners of the core. Begin has to come first: until then, Update, OnPause
 * and OnEnable do nothing.
 */
#include "games/online/room/OnlineEventManager.h"

namespace veloria {

using net::PlayerState;

// The functions of this class that the games of other players can call over the network, and the name by which they
// call the class.
const RpcMethods OnlineEventManager::rpcs =
    RpcMethods("OnlineSystem.Cores.OnlineEventManager")
        .Add("OnEmojiReaction", &OnlineEventManager::OnEmojiReaction)
        .Add("OnTextReaction", &OnlineEventManager::OnTextReaction)
        .Add("OnPlayerReactionReceived", &OnlineEventManager::OnPlayerReactionReceived)
        .Add("OnPlayerCommentReceived", &OnlineEventManager::OnPlayerCommentReceived)
        .Add("OnZoruZadaPlayerReactionReceived", &OnlineEventManager::OnZoruZadaPlayerReactionReceived)
        .Add("OnZoruZadaPlayerCommentReceived", &OnlineEventManager::OnZoruZadaPlayerCommentReceived);

void OnlineEventManager::Begin(OnlineCoreManager& core, RoomEngines& engines, OnlineRoomManager& room,
                               OnlineActionsManager& actions) {
  core_ = &core;
  engines_ = &engines;
  room_ = &room;
  // Lets the room's queue ask whether events still wait here, in which case what it knows of the
  // room isn't the latest.
  room.queue.isBehind = [this] { return !pipe_.IsEmpty(); };
  actions_ = &actions;
  handLock_.emplace(core, room);
  // If the component was enabled before Begin, OnEnable found no core and didn't register. This
  // makes up for it.
  if (IsActiveAndEnabled()) OnEnable();
}

void OnlineEventManager::OnEnable() {
  if (core_) core_->service.callbacks.AddCallbackTarget(*this);
}

// Stops new events only. Those already in pipe_ stay there until they are run or ClearPipeline
// removes them.
void OnlineEventManager::OnDisable() {
  if (core_) core_->service.callbacks.RemoveCallbackTarget(*this);
}

void OnlineEventManager::OnPause(bool isPaused) {
  if (!core_) return;
  core_->service.SetIsAppPaused(isPaused);
  // Only going to the background concerns the room, which then starts syncing its running game. On
  // the return just the service is told.
  if (isPaused) room_->OnHidden();
}

void OnlineEventManager::Update() {
  if (!core_) return;
  // Comes first, so that the steps below already see what this event has changed.
  pipe_.RunNext();
  core_->Step();
  actions_->Step();
  room_->Step();
  // Begin sets handLock_ together with core_, so the check above covers both.
  handLock_->Step();
}

void OnlineEventManager::Add(const char* kind, std::function<void()> handle) {
  pipe_.Add(kind, [handle = std::move(handle)](ActionPipe::Turn) { handle(); });
}

// The moment is taken in the capture, so when the event arrives and not when it is handled. If a
// player leaves a room while two other events wait, the handler runs two turns later but still
// sees the room as it was.
void OnlineEventManager::AddForRoom(const char* kind, std::function<void(RoomEngine&, const RoomMoment&)> handle) {
  Add(kind, [this, handle = std::move(handle), now = RoomMoment(core_->service)] {
    // An event from outside any room goes to the engine that is present when it is handled.
    // Otherwise the type of the room at arrival decides, even if the player has moved on since.
    handle(now.roomId.empty() ? engines_->Present() : engines_->For(now.roomType), now);
  });
}

// --- From the service ---

void OnlineEventManager::OnConnected() {
  Add("ConnectDone", [this] { actions_->OnConnected(); });
}

void OnlineEventManager::OnConnectFail(std::int32_t errorCode, const std::string& message) {
  // The handler runs after this call has returned, so it keeps its own copy of the message.
  Add("ConnectFail", [=, this] { actions_->OnConnectFail(errorCode, message); });
}

void OnlineEventManager::OnDisconnected() {
  Add("Disconnect", [this] { actions_->OnDisconnected(); });
}

void OnlineEventManager::OnLocalClientStateChanged(PlayerState state) {
  // Doesn't wait for its turn in the pipeline: questions that the server won't answer any more
  // must be gone before later events are handled.
  if (state != PlayerState::Connected) actions_->OnLinkLost();
  AddForRoom("LocalClientStateChanged", [=, this](RoomEngine& engine, const RoomMoment& now) {
    actions_->OnLocalPlayerStateChanged(state);
    // The actions manager hears of each change, but an engine only if the player was in a room
    // when the change arrived.
    if (!now.roomId.empty()) engine.OnLocalPlayerStateChanged(now, state);
  });
}

void OnlineEventManager::OnCreatedRoom() {
  AddForRoom("CreatedRoom", [](RoomEngine& engine, const RoomMoment& now) { engine.OnCreatedRoom(now); });
}

void OnlineEventManager::OnCreateRoomFailed(std::int32_t returnCode, const std::string& message) {
  Add("CreatedRoom", [=, this] { actions_->OnCreateRoomFailed(returnCode, message); });
}

void OnlineEventManager::OnJoinedRoom() {
  AddForRoom("JoinedRoom", [](RoomEngine& engine, const RoomMoment& now) { engine.OnJoinedRoom(now); });
}

void OnlineEventManager::OnJoinRoomFailed(std::int32_t returnCode, const std::string& message) {
  Add("JoinRoomFailed", [=, this] { actions_->OnJoinRoomFailed(returnCode, message); });
}

void OnlineEventManager::OnLeftRoom(bool becomeInactive) {
  AddForRoom("LocalPlayerLeftRoom",
             [=](RoomEngine& engine, const RoomMoment&) { engine.OnLocalPlayerLeftRoom(becomeInactive); });
}

void OnlineEventManager::OnPlayerLeftRoom(RealTimePlayer& player, bool becomeInactive) {
  // Keeps the player's id rather than the reference, because the player may no longer be in the
  // room when the handler runs.
  AddForRoom("RemotePlayerLeftRoom",
             [id = player.id](RoomEngine& engine, const RoomMoment& now) { engine.OnRemotePlayerLeftRoom(now, id); });
}

void OnlineEventManager::OnRoomPropertiesUpdate(const RoomProperties&) {
  // The changed properties aren't passed on. The engine reads the whole state from the moment,
  // which was taken when this change arrived.
  AddForRoom("RoomPropertiesUpdate",
             [](RoomEngine& engine, const RoomMoment& now) { engine.OnRoomPropertiesUpdate(now); });
}

void OnlineEventManager::OnPlayerPropertiesUpdate(RealTimePlayer& player, const RoomProperties&) {
  // Changes to other players are dropped here and take no turn in the pipeline.
  if (!player.isLocal) return;
  AddForRoom("LocalPlayerPropertiesUpdate",
             [](RoomEngine& engine, const RoomMoment& now) { engine.OnLocalPlayerPropertiesUpdate(now); });
}

void OnlineEventManager::OnPlayerStateChanged(RealTimePlayer& player, PlayerState state) {
  AddForRoom("PlayerStateChange", [=, id = player.id](RoomEngine& engine, const RoomMoment& now) {
    engine.OnRemotePlayerStateChanged(now, id, state);
  });
}

void OnlineEventManager::OnRoomSendDataReceived(RealTimePlayer& sender, const net::Bytes& data, const net::SendOption&,
                                                net::SendType) {
  // Copies the bytes, since the buffer belongs to the caller. Each message takes a turn of its
  // own, so messages and changes of the room are handled in the order in which they arrived.
  AddForRoom("RoomSend", [=, id = sender.id](RoomEngine& engine, const RoomMoment& now) {
    engine.OnRoomSendDataReceived(now, id, data);
  });
}

void OnlineEventManager::OnRoomListReceived(const std::vector<RealTimeRoomInfo>& rooms) {
  // The list is copied for the later turn. The actions manager gives it to the oldest search that
  // still waits for an answer.
  Add("RoomList", [=, this] { actions_->OnRoomListReceived(rooms); });
}

// --- From other players ---

void OnlineEventManager::OnEmojiReaction(int emoji, const std::string& sender) {
  core_->said.Invoke({Remark::Kind::Emoji, emoji, sender});
}

void OnlineEventManager::OnTextReaction(int text, const std::string& sender) {
  core_->said.Invoke({Remark::Kind::Phrase, text, sender});
}

void OnlineEventManager::OnPlayerReactionReceived(ReactionType reaction, const std::string& sender) {
  // Spectators can only send hearts this way; other reactions are ignored.
  if (reaction == ReactionType::Heart) core_->said.Invoke({Remark::Kind::FromSpectator, Remark::heart, sender});
}

void OnlineEventManager::OnPlayerCommentReceived(int comment, const std::string& sender) {
  // The number comes from another player's game, so negative values are dropped. 0 is the lowest
  // that passes.
  if (comment >= 0) core_->said.Invoke({Remark::Kind::FromSpectator, comment, sender});
}

void OnlineEventManager::OnZoruZadaPlayerReactionReceived(ReactionType reaction, const std::string& sender) {
  // Follows the same rule as for spectators, but marks the remark as one from a talk room, so that
  // listeners can tell them apart.
  if (reaction == ReactionType::Heart) core_->said.Invoke({Remark::Kind::InZoruZada, Remark::heart, sender});
}

void OnlineEventManager::OnZoruZadaPlayerCommentReceived(int comment, const std::string& sender) {
  if (comment >= 0) core_->said.Invoke({Remark::Kind::InZoruZada, comment, sender});
}

}  // namespace veloria
