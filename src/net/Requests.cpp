/*
 * Turns a request into payload bytes, after checking that clients may send the action and that the
 * packet has the type that belongs to it. A table pairs each action with a packet type and, for
 * the two actions that can create a room, with a function that completes the packet. HandleAction
 * finds the row, compares the types, completes the packet in place and encodes it. A new action
 * can be sent once it has a row here.
 */
#include "net/Requests.h"

#include "net/packets/Chat.h"
#include "net/packets/InRoom.h"

namespace veloria::net {

namespace {

// One row of the table. The reference to the type stays valid, because the results of typeid live
// until the program ends.
struct RequestHandler {
  OutgoingPacketActions action;
  const std::type_info& type;
  void (*prepare)(void* packet) = nullptr;
};

// Corrects the options of a new room before they are sent: an empty password is left out, because servers refuse it,
// and a time limit of 0 becomes -1, which means that there is no limit.
template <typename Packet>
void FillRoomOption(void* packet) {
  auto& option = static_cast<Packet*>(packet)->roomOption;
  // A request without room options is sent as it is; no default options are made up for it.
  if (!option) return;
  if (option->password && option->password->empty()) option->password.reset();
  if (!option->properties) option->properties.emplace();
  if (option->playersTtl == 0) option->playersTtl = -1;
  if (option->emptyRoomTtl == 0) option->emptyRoomTtl = -1;
}

using enum OutgoingPacketActions;

// Several actions share a packet type, such as RoomPropertiesUpdate and RoomPropertiesRemove, so
// the type alone can't tell which action is meant.
const RequestHandler handlers[] = {
    {ConnectWithRemoteConfig, typeid(ConnectPacket)},
    {Mirror, typeid(MirrorPacket)},
    {Counter, typeid(CounterRequestPacket)},
    {CreateRoom, typeid(CreateRoomRequestPacket), FillRoomOption<CreateRoomRequestPacket>},
    {FindRooms, typeid(FindRoomsRequestPacket)},
    {JoinOrCreateRoom, typeid(JoinOrCreateRoomRequestPacket), FillRoomOption<JoinOrCreateRoomRequestPacket>},
    {JoinRoom, typeid(JoinRoomRequestPacket)},
    {LeaveRoom, typeid(LeaveRoomRequestPacket)},
    {RoomRpc, typeid(RpcRequestPacket)},
    {RoomData, typeid(RoomDataRequestPacket)},
    {RoomPropertiesUpdate, typeid(RoomPropertiesRequestPacket)},
    {RoomPropertiesRemove, typeid(RoomPropertiesRequestPacket)},
    {RoomPlayerPropertiesUpdate, typeid(RoomPlayerPropertiesRequestPacket)},
    {RoomPlayerPropertiesRemove, typeid(RoomPlayerPropertiesRequestPacket)},
    {RoomSendData, typeid(RoomSendDataRequestPacket)},
    {SubscribeTextChannel, typeid(ChatSubscribeRequest)},
    {UnSubscribeTextChannel, typeid(ChatUnSubscribeRequest)},
    {PublishMessage, typeid(ChannelMessage)},
    {SendPrivateMessage, typeid(PrivateMessage)},
    {RemoveChannelMessage, typeid(RemoveChannelMessageRequest)},
    {RemovePrivateMessage, typeid(RemovePrivateMessageRequest)},
    {PrivateMessageReceivers, typeid(PrivateMessageReceiverRequest)},
    {PrivateMessageHistory, typeid(PrivateMessageHistoryRequest)},
    {UpdateChannelMessage, typeid(UpdateChannelMessageRequest)},
    {UpdatePrivateMessage, typeid(UpdatePrivateMessageRequest)},
    {CountChannelSubscribers, typeid(CountSubscribersRequest)},
    {SubscribeVoiceChannel, typeid(VoiceSubscribeRequest)},
    {UnSubscribeVoiceChannel, typeid(VoiceUnSubscribeRequest)},
    {VoicePublishData, typeid(VoicePublishDataRequest)},
    {VoiceSetOrUpdateProperties, typeid(VoiceSetOrUpdatePropertiesRequest)},
};

}  // namespace

Bytes HandleAction(OutgoingPacketActions action, const OpRequest& request) {
  for (const RequestHandler& handler : handlers) {
    if (handler.action != action) continue;
    // Must come before `prepare`, which casts the untyped pointer to the packet type of this row.
    if (handler.type != request.type) {
      throw Error("Action " + std::to_string(static_cast<int>(action)) + " takes another packet");
    }
    // Changes the caller's own packet, so the caller sees the corrected options after the call.
    if (handler.prepare) handler.prepare(request.packet);
    return request.Encode();
  }
  throw Error("Clients can't send action " + std::to_string(static_cast<int>(action)));
}

}  // namespace veloria::net
