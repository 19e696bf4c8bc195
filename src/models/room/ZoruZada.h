#pragma once

#include "models/json/Model.h"
#include "models/room/Types.h"

// The records of the voice rooms.
namespace veloria::models::zoruzada {

using models::ToString;
using models::operator==;

// The room property "room_static_data": the set-up, written by the creating client.
struct RoomStaticData {
  RoomType roomType = RoomType::None;
  RoomState roomState = RoomState::None;
  Text roomName;
  std::int32_t roomFee = -1;
  std::int32_t playersCount = 0;
  std::int32_t speakersCount = 0;  // The seats of the creator and the admin included.
  std::int32_t listenerCount = 0;
  std::int32_t lifeTimeInMinutes = 0;
  List<std::int32_t> donationSteps;
  Text roomPassword;
  Text roomBio;
  List<std::int32_t> extraTimeSteps;  // The price of each extra-time offer.

  static const Members members;
};

// A line of the room's chat. The server gives it its id and time.
struct RoomChatData {
  Text id = nullptr;
  Text senderId = nullptr;
  Text message = nullptr;
  Dictionary<std::string, Text> properties = nullptr;
  std::int64_t sendTimeInUnix = 0;
  bool isDeleted = false;

  bool IsValid() const { return !senderId.empty() && !message.empty(); }

  static const Members members;
};

// The room property "room_dynamic_data" of a voice room: its live state, written by the server.
struct RoomDynamicData {
  Text bio = nullptr;
  Text creatorId = nullptr;
  Text adminId = nullptr;
  std::int64_t createdInUnix = 0;
  std::int64_t endAtInUnix = 0;
  List<Text> speakerPlayerIds;
  bool canDonate = false;
  std::int32_t donationGoal = 0;
  bool canChat = false;  // When off, only creator and admin may write.
  List<RoomChatData> chatData = nullptr;
  List<Text> bannedPlayerIds;

  bool IsSpeaker(std::string_view player) const;
  // Whether one more may speak. Places are kept for the admin, and for the creator while he is away.
  bool HasSpeakerPlace(const RoomStaticData& setup) const;

  static const Members members;
};

}  // namespace veloria::models::zoruzada
