/*
 * Ties each field of the three notice records to a short numeric key. A key has to stay with its
 * field, because text written under the old number would otherwise fill the wrong field.
 */
#include "models/room/Notices.h"

#include "models/json/Members.h"

namespace veloria::models {

const Members RoomLockHand::members = MembersOf<RoomLockHand>({
    {"0", &RoomLockHand::isLocked},
    {"1", &RoomLockHand::playerId},
});

const Members RoomNotifyData::members = MembersOf<RoomNotifyData>({
    {"0", &RoomNotifyData::type},
    {"1", &RoomNotifyData::payload},
});

const Members PlayerMessageData::members = MembersOf<PlayerMessageData>({
    {"0", &PlayerMessageData::type},
    {"1", &PlayerMessageData::level},
    {"2", &PlayerMessageData::textPayloadEn},
    {"3", &PlayerMessageData::textPayloadFa},
    {"4", &PlayerMessageData::kickPlayerOut},
    {"5", &PlayerMessageData::properties},
});

}  // namespace veloria::models
