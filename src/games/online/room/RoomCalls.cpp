/*
 * Packs the player's requests and sends them to the room. Call and Tell both end in Send, as does
 * the notice to a single player, so the check for a connection and the guard against errors are in
 * one place. The result says only that something was sent, not that the server has accepted it.
 */
#include "games/online/room/RoomCalls.h"

#include "games/online/core/DebugUtil.h"
#include "games/online/room/OnlineEventManager.h"
#include "models/json/Packing.h"

namespace veloria {

bool RoomCalls::FourStonesPlayCard(int cardIndex, int setIndex) {
  models::FourStonePlayCard card;
  card.playedAs = Me();
  card.playedBy = nullptr;
  // Indexes travel as single bytes, so a value above 255 would wrap: 256 would arrive as 0.
  card.cardIndex = static_cast<std::uint8_t>(cardIndex);
  card.setIndex = static_cast<std::uint8_t>(setIndex);
  return Call("OnPlayCard", {ToString(card)});
}

bool RoomCalls::SetOrUpdatePassCard(const std::string& targetPlayer) {
  models::PassCard pass;
  pass.fromPlayer = Me();
  pass.targetPlayer = targetPlayer;
  return Call("OnPassCard", {Me(), ToString(pass)});
}

bool RoomCalls::NotifyLowConnectionReport(const std::string& playerId) {
  // This goes out as raw data instead of a function call, and ReadNotice unpacks the same type at
  // the other end.
  const std::string packed = models::Serialize(models::RoomNotifyData{.type = models::RoomNotifyType::ReportPlayer});
  return Send("ReportPlayer", [&](RealTimeRoom& room) {
    return room.SendData(net::Bytes(packed.begin(), packed.end()),
                         {.receiverType = net::ReceiverType::Others, .targetPlayers = {{playerId}}});
  });
}

bool RoomCalls::Call(const std::string& function, const net::Value::List& arguments) {
  return Send(function, [&](RealTimeRoom& room) { return room.Rpc(function, arguments); });
}

bool RoomCalls::Tell(const std::string& function, int what, net::RpcActions to) {
  // The sender's id goes along as the second argument, so that the receivers can tell who reacted.
  return Send(function, [&](RealTimeRoom& room) { return room.Rpc<OnlineEventManager>(function, to, {what, Me()}); });
}

bool RoomCalls::Send(const std::string& what, const std::function<bool(RealTimeRoom& room)>& send) {
  // The shared pointer keeps the room alive until the sending is done, even if the service drops
  // it meanwhile.
  const std::shared_ptr<RealTimeRoom> room = service_.CurrentRoom();
  if (!room || !service_.IsConnected()) return false;
  bool isSent = false;
  DebugUtil::Guard("RoomCalls", what, [&] { isSent = send(*room); });
  return isSent;
}

// Callers build their arguments before Send checks the connection, so this must also work without
// a local player.
std::string RoomCalls::Me() const { return service_.LocalPlayer() ? service_.LocalPlayer()->id : std::string(); }

models::PlayCard RoomCalls::Card(int cardIndex, int setIndex, int roundIndex) const {
  models::PlayCard card;
  card.playedAs = Me();
  card.playedBy = nullptr;
  card.cardIndex = static_cast<std::uint8_t>(cardIndex);
  card.setIndex = static_cast<std::uint8_t>(setIndex);
  card.roundIndex = static_cast<std::uint8_t>(roundIndex);
  return card;
}

std::optional<models::RoomNotifyData> ReadNotice(const net::Bytes& data) {
  return models::Deserialize<models::RoomNotifyData>(
      std::string_view(reinterpret_cast<const char*>(data.data()), data.size()));
}

}  // namespace veloria
