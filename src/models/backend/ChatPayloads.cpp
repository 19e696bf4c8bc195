/*
 * Ties the numbered keys of chat payloads to the fields of four structs. Each table counts from 1
 * on its own, so the same key means different things: "1" is a room's id, a content's id or a tab
 * of the shop. The writers of the payloads use these numbers too, so changing one here would leave
 * a field unread or fill the wrong one.
 */
#include "models/backend/ChatPayloads.h"

#include "models/json/Members.h"

namespace veloria::models {

const Members DozuRizRoomPayload::members = MembersOf<DozuRizRoomPayload>({
    {"1", &DozuRizRoomPayload::roomId},
    {"2", &DozuRizRoomPayload::serverId},
    {"3", &DozuRizRoomPayload::gameMode},
    {"4", &DozuRizRoomPayload::creatorPlayer},
    {"5", &DozuRizRoomPayload::roomFee},
    {"6", &DozuRizRoomPayload::currentPlayers},
    {"7", &DozuRizRoomPayload::maxPlayers},
    {"8", &DozuRizRoomPayload::winCondition},
    {"9", &DozuRizRoomPayload::password},
    {"10", &DozuRizRoomPayload::playersCount},
    {"11", &DozuRizRoomPayload::ludoGameType},
    {"12", &DozuRizRoomPayload::yasa},
    {"13", &DozuRizRoomPayload::scoreDeference},
});

const Members DozuRizCinemaPayload::members = MembersOf<DozuRizCinemaPayload>({
    {"1", &DozuRizCinemaPayload::contentId},
});

// Here `contentId` is an integer, whereas the cinema's payload holds it as text.
const Members DozuRizNewsPayload::members = MembersOf<DozuRizNewsPayload>({
    {"1", &DozuRizNewsPayload::contentId},
    {"2", &DozuRizNewsPayload::titleEn},
    {"3", &DozuRizNewsPayload::titleFa},
    {"4", &DozuRizNewsPayload::imageURL},
});

const Members DozuRizShopPayload::members = MembersOf<DozuRizShopPayload>({
    {"1", &DozuRizShopPayload::tabIndex},
    {"2", &DozuRizShopPayload::position},
});

}  // namespace veloria::models
