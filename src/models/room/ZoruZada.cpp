/*
 * Ties the fields of the voice room records to numeric keys, and works out from a room's state and
 * settings whether another speaker fits in. That answer needs both records: the state lists the
 * present speakers, and the settings give the limit.
 */
#include "models/room/ZoruZada.h"

#include "models/json/Members.h"

namespace veloria::models::zoruzada {

const Members RoomStaticData::members = MembersOf<RoomStaticData>({
    {"0", &RoomStaticData::roomType},
    {"1", &RoomStaticData::roomState},
    {"2", &RoomStaticData::roomName},
    {"3", &RoomStaticData::roomFee},
    {"4", &RoomStaticData::playersCount},
    {"5", &RoomStaticData::speakersCount},
    {"6", &RoomStaticData::listenerCount},
    {"7", &RoomStaticData::lifeTimeInMinutes},
    {"8", &RoomStaticData::donationSteps},
    {"9", &RoomStaticData::roomPassword},
    {"10", &RoomStaticData::roomBio},
    {"11", &RoomStaticData::extraTimeSteps},
});

const Members RoomChatData::members = MembersOf<RoomChatData>({
    {"0", &RoomChatData::id},
    {"1", &RoomChatData::senderId},
    {"2", &RoomChatData::message},
    {"3", &RoomChatData::properties},
    {"4", &RoomChatData::sendTimeInUnix},
    {"5", &RoomChatData::isDeleted},
});

const Members RoomDynamicData::members = MembersOf<RoomDynamicData>({
    {"0", &RoomDynamicData::bio},
    {"1", &RoomDynamicData::creatorId},
    {"2", &RoomDynamicData::adminId},
    {"3", &RoomDynamicData::createdInUnix},
    {"4", &RoomDynamicData::endAtInUnix},
    {"5", &RoomDynamicData::speakerPlayerIds},
    {"6", &RoomDynamicData::canDonate},
    {"7", &RoomDynamicData::donationGoal},
    {"8", &RoomDynamicData::canChat},
    {"9", &RoomDynamicData::chatData},
    {"10", &RoomDynamicData::bannedPlayerIds},
});

bool RoomDynamicData::IsSpeaker(std::string_view player) const {
  return std::ranges::any_of(speakerPlayerIds, [&](const Text& id) { return id == player; });
}

// Adds a reserved place for the admin and for the creator, unless they are already among the
// speakers and so counted there. With speakersCount 4 and the admin and one guest speaking, 2 + 1
// < 4 leaves a place; after a second guest, 3 + 1 < 4 is false.
bool RoomDynamicData::HasSpeakerPlace(const RoomStaticData& setup) const {
  const int kept = (IsSpeaker(adminId) ? 0 : 1) + (IsSpeaker(creatorId) ? 0 : 1);
  // The cast keeps the comparison signed. A limit of 0, the default, never leaves a place.
  return static_cast<int>(speakerPlayerIds.size()) + kept < setup.speakersCount;
}

}  // namespace veloria::models::zoruzada
