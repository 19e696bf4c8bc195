/*
 * Follows a talk room from joining to its end. Joining and reconnecting both take in the new
 * moment, set the player's properties if the room doesn't list them yet, and end in Follow, which
 * also handles the ordinary changes. Follow acts on each phase of the room once, compares the
 * player's sent messages with the room's chat, and then updates the screen. It keeps the records
 * in last_, from which Kick reads the roles.
 */
#include "games/online/zoruzada/OnlineZoruZadaRoomManager.h"

#include "base/Random.h"
#include "engine/platform/Preferences.h"
#include "games/online/core/DebugUtil.h"
#include "games/online/core/RejoinRecord.h"
#include "net/packets/Chat.h"

namespace veloria {

using models::RoomState;

void OnlineZoruZadaRoomManager::OnJoinedRoom(const RoomMoment& moment) {
  if (!core_.currentGameModeData) return Dispose(false);
  DebugUtil::LogNormal(Name(), "OnJoinedRoom", "Local Player Joined To Room " + moment.roomId);
  const bool isWell = DebugUtil::Guard(Name(), "OnJoinedRoom", [&] {
    const RoomMoment now = Take(moment);
    const ZoruZadaView room(now);
    // A talk that is already over isn't followed: the player gets a message, the listener of
    // onFollowed learns the final state, and the player leaves.
    if (room.setup.roomState == RoomState::Ended) {
      core_.screens.ShowPopup(gameWasOver);
      if (onFollowed) onFollowed(room, true);
      return KickPlayerOut({});
    }
    if (!room.FindPlayer(now.localPlayerId)) SetCurrentPlayerProperties(now);
    Follow(now, true);
  });
  // This happens, for example, when a record is missing and ZoruZadaView throws.
  if (!isWell) LeaveAfterError({.becomesInactive = true, .goesToMainMenu = true});
}

void OnlineZoruZadaRoomManager::OnLocalPlayerStateChanged(const RoomMoment& moment, net::PlayerState state) {
  // Two empty ids would count as equal, so the last check is needed while the player is in no
  // room.
  if (state != net::PlayerState::Connected || moment.roomId != roomId_ || roomId_.empty()) return;
  DebugUtil::Guard(Name(), "OnLocalPlayerStateChanged", [&] {
    const RoomMoment now = Take(moment);
    if (!ZoruZadaView(now).FindPlayer(now.localPlayerId)) SetCurrentPlayerProperties(now);
    Follow(now, true);
  });
}

void OnlineZoruZadaRoomManager::Follow(const RoomMoment& now, bool isAnswered) {
  const ZoruZadaView room(now);
  const RoomState state = room.setup.roomState;
  // The flag is only set when the state fits, and std::exchange gives its old value, so further
  // moments in the same state do nothing here.
  if (state == RoomState::Preparing && !std::exchange(isGamePreparing_, true)) core_.screens.ShowReadyGame();
  if (state == RoomState::Started && !std::exchange(isGameStarted_, true)) {
    // Whoever joins after the start has skipped the preparation; the ready screen must not appear
    // for them later.
    isGamePreparing_ = true;
    if (core_.currentGameModeData) {
      RejoinRecord::SetOrUpdateRoomName(roomId_, core_.CurrentServerId(), *core_.currentGameModeData);
    }
    // Has a guard of its own, so that an error in it doesn't keep the rest of this function from
    // running.
    if (onStarted) DebugUtil::Guard(Name(), "PayRoomCost", [&] { onStarted(room); });
    Preferences::Save();  // saves the room's id and the fee paid for the talk at once, in case the game crashes
  }
  if (state == RoomState::Ended && !std::exchange(hasEnded_, true)) RejoinRecord::Forget(roomId_);
  // A message counts as heard once its key appears in the room's chat. The text wouldn't do, since
  // the same words may be sent twice.
  for (const models::zoruzada::RoomChatData& line : room.state.chatData) {
    const auto key = line.properties.find(net::repeatKey);
    if (key == line.properties.end()) continue;
    std::erase_if(unheard_, [&](const Unheard& said) { return said.key == key->second; });
  }
  // Removes chat messages that couldn't be sent because the room's chat was closed, so that they don't appear when it
  // opens again.
  if (!room.state.canChat && !room.IsLocalLeader()) unheard_.clear();
  if (isAnswered) {
    // Sent again only after the heard ones were removed. If the player sent three messages and the
    // room lists two, just the third goes out, with its old key.
    for (const Unheard& said : unheard_) calls.Call("OnNewChat", {said.line});
  }
  if (onFollowed) onFollowed(room, isAnswered || hasEnded_);
  core_.screens.ShowZoruZada(room);
  last_ = now.records;
}

void OnlineZoruZadaRoomManager::Ask(const char* function, net::Value::List arguments) {
  const auto& player = core_.service.LocalPlayer();
  // The sender's id always comes first: OnChooseSpeaker for "p2" sends the local id, "p2" and the
  // choice. Without a local player the id is empty.
  arguments.insert(arguments.begin(), player ? player->id : "");
  calls.Call(function, arguments);
}

void OnlineZoruZadaRoomManager::Kick(const std::string& playerId) {
  const auto* const state = last_.Find<models::zoruzada::RoomDynamicData>();
  if (!state) return;
  const bool isAdmin = state->adminId == playerId;
  const bool speaks = std::ranges::any_of(state->speakerPlayerIds, [&](const auto& id) { return id == playerId; });
  if (!isAdmin && !speaks) return Ask("OnKickPlayer", {playerId});
  // An admin loses both roles; without the second request they could stay among the speakers.
  if (isAdmin) OnResetAdmin();
  OnChooseSpeaker(playerId, false);
}

void OnlineZoruZadaRoomManager::OnNewChat(const std::string& message,
                                          const std::map<std::string, std::string>& properties) {
  const auto& player = core_.service.LocalPlayer();
  models::zoruzada::RoomChatData line{.senderId = player ? player->id : "", .message = message};
  line.properties = {};
  for (const auto& [key, value] : properties) line.properties[key] = value;
  const std::string key = NewRandomId();
  // Set after the caller's properties, so that none of them can replace the key.
  line.properties[net::repeatKey] = key;
  unheard_.push_back({key, ToString(line)});
  // Doesn't go through Ask, because the line itself already contains the sender's id.
  calls.Call("OnNewChat", {unheard_.back().line});
}

}  // namespace veloria
