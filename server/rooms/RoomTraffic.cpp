#include "server/rooms/Room.h"

#include "models/room/RecordPlaces.h"

// This file has the functions of the class Room by which players and the game's rules change the room's properties, and
// by which players send each other messages.
namespace veloria::server {

namespace {

// The most bytes that the properties of a room, or of one player, may take together. Players can't add more; the game's
// rules can.
constexpr std::size_t mostProperties = 256 * 1024;

std::size_t SizeOf(const Properties& properties) {
  std::size_t size = 0;
  for (const auto& [key, value] : properties) size += key.size() + value.size();
  return size;
}

// Players send ready-made phrases at a table as remote calls to this class; calls to any other class are refused. The
// last argument of each call is the id of the player who speaks.
constexpr std::string_view tableTalk = "OnlineSystem.Cores.OnlineEventManager";

bool NamesLast(const net::RpcRequestPacket& call, const std::string& player) {
  if (!call.functionParameters || call.functionParameters->empty()) return false;
  const auto* const name = std::get_if<std::string>(&call.functionParameters->back().kind);
  return name && *name == player;
}

}  // namespace

std::size_t Room::Size() const {
  std::size_t size = SizeOf(properties_);
  for (const auto& [player, seat] : seats_) size += SizeOf(seat.info.properties.value_or(Properties()));
  return size;
}

void Room::Merge(Properties& properties, const Properties& changes, bool byRules) {
  // The size limit for a room's properties applies to players only. The rules of the game may always write, since a
  // player could otherwise stop the game by filling the room.
  if (!byRules && SizeOf(properties) + SizeOf(changes) > mostProperties) {
    // Measures the size of the room's properties as it would be after the change, since most changes replace existing
    // values.
    Properties merged = changes;
    merged.insert(properties.begin(), properties.end());
    if (SizeOf(merged) > mostProperties) throw RoomRefusal(RoomRefusal::InternalError, "Too many properties");
  }
  for (const auto& [key, value] : changes) properties[key] = value;
}

void Room::RequireOwn(const std::string& author, const std::string& property) const {
  if (author != id_ && (areAllRuled_ || ruledProperties_.contains(property))) {
    throw RoomRefusal(RoomRefusal::PlayerIsNotRoomCreator, "The property " + property + " belongs to the game");
  }
}

void Room::SetProperties(const std::string& author, const Properties& changes, bool notifies) {
  for (const auto& [key, value] : changes) RequireOwn(author, key);
  Merge(properties_, changes, author == id_);
  NoteChange();
  std::erase_if(shownRecords_, [&](const auto& record) { return changes.contains(record.first); });
  if (author == id_) {
    // Lists of rooms show these records without the room's password. Only records that the server's own code (the
    // game's rules) has written are decoded for this: decoding whatever players send would let them keep the server
    // busy.
    shownRecords_.merge(HidePassword(changes).records);
    shownRecords_.merge(rules_->ForView(Rules::outside, changes));
    for (const auto& [key, value] : changes) ruledProperties_.insert(key);
    // The voice server must know who may speak before the players are told that they may.
    if (changes.contains(models::propertyOf<models::RoomPlayersData>) ||
        changes.contains(models::propertyOf<models::zoruzada::RoomDynamicData>)) {
      TellVoices();
    }
  }
  SendRecords(Action::RoomPropertiesUpdate, changes, [&](const Properties& records) {
    return net::Encode(net::RoomPropertiesResponsePacket{
        .roomId = id_, .playerId = author, .roomProperties = records, .notifyPlayer = notifies});
  });
}

void Room::RemoveProperties(const std::string& author, const std::vector<std::string>& keys, bool notifies) {
  for (const std::string& key : keys) RequireOwn(author, key);
  for (const std::string& key : keys) {
    properties_.erase(key);
    shownRecords_.erase(key);
  }
  SendToAll(Action::RoomPropertiesRemove,
            net::RoomPropertiesResponsePacket{
                .roomId = id_, .playerId = author, .keysToRemove = keys, .notifyPlayer = notifies});
}

void Room::SetPlayerProperties(const std::string& author, const std::string& player, const Properties& changes,
                               bool notifies) {
  Merge(*seats_.at(player).info.properties, changes, author == id_);
  SendToAll(Action::RoomPlayerPropertiesUpdate,
            net::RoomPlayerPropertiesResponsePacket{
                .roomId = id_, .playerId = player, .playerProperties = changes, .notifyPlayer = notifies});
}

void Room::RemovePlayerProperties(const std::string& player, const std::vector<std::string>& keys, bool notifies) {
  for (const std::string& key : keys) seats_.at(player).info.properties->erase(key);
  SendToAll(Action::RoomPlayerPropertiesRemove,
            net::RoomPlayerPropertiesResponsePacket{
                .roomId = id_, .playerId = player, .keysToRemove = keys, .notifyPlayer = notifies});
}

void Room::ChangeSetting(const std::string& player, const net::RoomDataRequestPacket& request) {
  using enum net::RoomActions;
  net::RoomDataResponsePacket event;
  event.action = request.action;
  const auto change = [&](auto& setting, const auto& wanted, auto& shown) {
    if (setting == wanted) return;
    const bool isRuled = !ruledProperties_.empty();
    if (player != id_ && (isRuled || player != master_)) {
      throw RoomRefusal(RoomRefusal::PlayerIsNotRoomCreator, "Only the room's rules or master may change its settings");
    }
    setting = wanted;
    shown = wanted;
    TellSetting(event, player);
  };
  const auto lifeTime = [](std::int32_t seconds) { return seconds <= 0 ? -1 : seconds; };
  switch (request.action) {
    case SetPassword: {
      // Keeps the new password out of the message to the members, who only learn that there is one.
      std::string unshown;
      return change(password_, request.password.value_or(""), unshown);
    }
    case SetIsOpen:
      return change(isOpen_, request.isOpen, event.isOpen);
    case SetIsVisible:
      return change(isVisible_, request.isVisible, event.isVisible);
    case SetTtl:
      return change(option_.emptyRoomTtl, lifeTime(request.emptyTtl), event.emptyTtl);
    case SetPlayersTtl:
      return change(option_.playersTtl, lifeTime(request.playersTtl), event.playersTtl);
    case SetMasterClient:
      if (!HasSeat(request.masterClientId.value_or(""))) {
        throw RoomRefusal(RoomRefusal::RoomPlayerNotExist, "The new master is not in the room");
      }
      return change(master_, *request.masterClientId, event.masterClientId);
    default:
      return;
  }
}

void Room::TellSetting(net::RoomDataResponsePacket event, const std::string& author) {
  event.roomId = id_;
  event.playerId = author;
  SendToAll(Action::RoomData, event);
}

void Room::Call(const std::string& player, const net::RpcRequestPacket& request) {
  if (!request.fullMethodName) {
    return Play([&](Rules& rules) {
      rules.OnRpc(player, request.functionName.value_or(""), request.functionParameters.value_or(net::Value::List()));
    });
  }
  if (*request.fullMethodName != tableTalk) {
    throw RoomRefusal(RoomRefusal::InternalError, "No game knows this class");
  }
  if (!NamesLast(request, player)) {
    throw RoomRefusal(RoomRefusal::PlayerIsNotRoomCreator, "Nobody speaks for somebody else");
  }
  using enum net::RpcActions;
  // A remote call to all players in the room isn't sent back to the player who made it, because their game has already
  // carried it out. Only the two kinds of calls with `ViaServer` in their names are sent back, too.
  const bool comesBack = request.action == AllViaServer || request.action == AllBufferedViaServer;
  SendToAll(Action::RoomRpc, net::Encode(request), [&](const std::string& member) {
    return request.action == MasterClient ? member == master_ : comesBack || member != player;
  });
}

void Room::SendData(const std::string& player, const net::RoomSendDataRequestPacket& request, net::SendType sendType) {
  const net::Bytes bytes = request.rawData.value_or(net::Bytes());
  const std::string_view data(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  const net::SendOption option = request.sendOption.value_or(net::SendOption());
  const net::RoomSendDataResponsePacket event{request.roomId, player, request.sendOption, request.rawData};
  const auto isMeant = [&](const std::string& member) {
    if (option.targetPlayers) {
      return std::find(option.targetPlayers->begin(), option.targetPlayers->end(), member) !=
             option.targetPlayers->end();
    }
    if (option.receiverType == net::ReceiverType::MasterClient) return member == master_;
    return option.receiverType == net::ReceiverType::All || member != player;
  };
  const auto getsIt = [&](const std::string& member) {
    return isMeant(member) && rules_->PassesOn(player, member, data);
  };
  SendToAll(Action::RoomSendData, net::Encode(event), getsIt, sendType);
}

}  // namespace veloria::server
