#pragma once

#include "models/json/Model.h"
#include "models/room/Types.h"

// The records that describe voice rooms, in which people talk instead of playing.
namespace veloria::models::zoruzada {

using models::ToString;
using models::operator==;

// The settings of a voice room. The game of the room's creator writes them into the room's property "room_static_data".
struct RoomStaticData {
  RoomType roomType = RoomType::None;
  RoomState roomState = RoomState::None;
  Text roomName;
  std::int32_t roomFee = -1;
  std::int32_t playersCount = 0;
  std::int32_t speakersCount = 0;  // how many people may speak in the talk room, including its creator and its admin
  std::int32_t listenerCount = 0;
  std::int32_t lifeTimeInMinutes = 0;
  List<std::int32_t> donationSteps;
  Text roomPassword;
  Text roomBio;
  List<std::int32_t> extraTimeSteps;  // the prices for keeping the talk room open for 15, 30 and 60 more minutes

  static const Members members;
};

// A message in the chat of a voice room. The server adds its id and time.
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

// The present state of a voice room. The server writes it into the room's property "room_dynamic_data".
struct RoomDynamicData {
  Text bio = nullptr;
  Text creatorId = nullptr;
  Text adminId = nullptr;
  std::int64_t createdInUnix = 0;
  std::int64_t endAtInUnix = 0;
  List<Text> speakerPlayerIds;
  bool canDonate = false;
  std::int32_t donationGoal = 0;
  // Whether everybody may write in the talk room's chat; if not, only the creator and the admin may.
  bool canChat = false;
  List<RoomChatData> chatData = nullptr;
  List<Text> bannedPlayerIds;

  bool IsSpeaker(std::string_view player) const;
  // Whether one more person can become a speaker in the voice room. One place is reserved for the admin, and one for
  // the creator while they are away.
  bool HasSpeakerPlace(const RoomStaticData& setup) const;

  static const Members members;
};

}  // namespace veloria::models::zoruzada
